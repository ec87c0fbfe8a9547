/*
 * Turns log calls into entries, writes them to the console and, when sending is on, hands them to
 * the log server. The message is masked once, before both; the data goes on as it came, and each
 * of the two outputs prepares it for itself.
 */
import { Injectable, inject } from '@angular/core';
import { BUILD_ENVIRONMENT } from '../platform/build-environment';
import { CLOCK, CONSOLE } from '../platform/browser';
import { describeLogData } from './log-data';
import { LogEntry, LogLevel } from './log-entry';
import { LogServer } from './log-server';
import { maskSecrets } from './mask-secrets';

const CONSOLE_METHOD = { error: 'error', warning: 'warn', info: 'info', debug: 'debug', data: 'debug' } as const;

/** The one place where the application logs. Callers never pass passwords or tokens. */
@Injectable({ providedIn: 'root' })
export class LoggerService {
  /** Where entries are sent; set once the configuration is known. */
  loggerURL = '';
  /**
   * Counts only together with loggerURL; entries logged before both are set reach the console
   * alone and are not sent later.
   */
  serverLogEnabled = false;

  private readonly clock = inject(CLOCK);
  private readonly console = inject(CONSOLE);
  private readonly production = inject(BUILD_ENVIRONMENT).production;
  private readonly server = inject(LogServer);

  logError(message: string, category: string, data?: unknown): void {
    this.log('error', message, category, data);
  }

  logWarning(message: string, category: string, data?: unknown): void {
    this.log('warning', message, category, data);
  }

  logInfo(message: string, category: string): void {
    this.log('info', message, category);
  }

  logDebug(message: string, category: string, data?: unknown): void {
    this.log('debug', message, category, data);
  }

  logData(message: string, category: string): void {
    this.log('data', message, category);
  }

  private log(level: LogLevel, message: string, category: string, data?: unknown): void {
    // Entries of level 'data' still pass in production, although they share the console's debug
    // method.
    if (this.production && level === 'debug') return;
    const entry: LogEntry = { time: this.clock.now(), level, category, message: maskSecrets(message), data };
    this.writeToConsole(entry);
    if (this.serverLogEnabled && this.loggerURL) this.server.send(entry, this.loggerURL);
  }

  private writeToConsole({ level, category, message, data }: LogEntry): void {
    // Without data there is no second argument, so the console shows no stray undefined.
    const details = data === undefined ? [] : [data instanceof Error ? withoutSecrets(data) : describeLogData(data)];
    this.console[CONSOLE_METHOD[level]](`[${category}] ${message}`, ...details);
  }
}

/** The error itself, whose stack leads to the source, unless it repeats a secret. */
function withoutSecrets(error: Error): Error | string {
  // An error may have no stack; its name and message then take the place.
  const text = error.stack ?? String(error);
  const masked = maskSecrets(text);
  // Equal text means that nothing was masked, so the error object can go out whole.
  return masked === text ? error : masked;
}
