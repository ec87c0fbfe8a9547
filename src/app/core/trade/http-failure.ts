import { HttpErrorResponse } from '@angular/common/http';

/** What the log may know of a failed request: the body that comes with the error may hold tokens. */
export function httpFailure(error: unknown): unknown {
  return error instanceof HttpErrorResponse ? { status: error.status, message: error.message } : error;
}
