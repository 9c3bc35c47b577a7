import { getErrorMessage } from "@/client/core/api/api-error";

/** Nobody is signed in, the app isn't for this person, or there is none. */
const NO_ACCESS_STATUSES: readonly number[] = [401, 403, 404];

/** Why the service didn't open an app. */
export class AppRequestError extends Error {
  override readonly name = "AppRequestError";
  readonly status: number;

  constructor(cause: unknown, status: number) {
    super(getErrorMessage(cause, "Could not open this app"), { cause });
    this.status = status;
  }
}

/** Trying again wouldn't help, unless somebody shares the app meanwhile. */
export function isAppOutOfReach(error: unknown): boolean {
  return error instanceof AppRequestError && NO_ACCESS_STATUSES.includes(error.status);
}
