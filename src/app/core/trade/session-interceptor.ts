import {
  HTTP_INTERCEPTORS,
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { Injectable, Provider, inject } from '@angular/core';
import { Observable, catchError, from, switchMap, throwError } from 'rxjs';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { WITHOUT_SESSION } from '../connections/http-requests';
import { TradeRefreshTokenService } from './trade-refresh-token.service';

const UNAUTHORIZED = 401;

type SendSigned = (token: string | null) => Observable<HttpEvent<unknown>>;

/** Tells our own back ends who is asking. Foreign addresses never see a token. */
@Injectable({ providedIn: 'root' })
export class SessionInterceptor implements HttpInterceptor {
  private readonly configService = inject(ConfigService);
  private readonly tradeRefreshTokenService = inject(TradeRefreshTokenService);
  private readonly userState = UserState.getInstance();

  /** Registered by more than one module, so a request may come by again: then it is signed already. */
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const isSigned = request.headers.has('Authorization');
    if (isSigned || request.context.get(WITHOUT_SESSION) || !this.isOwn(request.url)) return next.handle(request);
    if (!this.userState.tradeRestApiEnabled) return next.handle(sign(request, this.userState.tradeDetails.SESN_ID));
    const send = (token: string | null) => next.handle(sign(request, token));
    return from(this.tradeRefreshTokenService.getAccessToken()).pipe(
      switchMap(token => send(token).pipe(catchError((error: unknown) => this.repeat(send, token, error)))),
    );
  }

  /** A token may end before its time; the request is tried once more with a new one. */
  private repeat(send: SendSigned, refused: string | null, error: unknown): Observable<HttpEvent<unknown>> {
    if (!(error instanceof HttpErrorResponse) || error.status !== UNAUTHORIZED) return throwError(() => error);
    // Another request may have had it renewed meanwhile: a second renewal would end the token that this one brought.
    const isRenewed = refused !== this.userState.accessToken;
    const { tradeRefreshTokenService: tokens } = this;
    return from(isRenewed ? tokens.getAccessToken() : tokens.renew()).pipe(
      switchMap(token => (token === null ? throwError(() => error) : send(token))),
    );
  }

  private isOwn(address: string): boolean {
    const { tradeRestApiUrl, searchServicesUrl, profileServiceUrl, advisoryUrl } = this.configService;
    const bases = [tradeRestApiUrl, searchServicesUrl, profileServiceUrl, advisoryUrl];
    return bases.some(base => base !== '' && address.startsWith(base) && /^([/?]|$)/.test(address.slice(base.length)));
  }
}

export const sessionInterceptorProvider: Provider = {
  provide: HTTP_INTERCEPTORS,
  useExisting: SessionInterceptor,
  multi: true,
};

function sign(request: HttpRequest<unknown>, token: string | null | undefined): HttpRequest<unknown> {
  return token ? request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }) : request;
}
