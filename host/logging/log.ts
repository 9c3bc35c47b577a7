/**
 * The host's one log. Fields are written as JSON: never give it a token, code or verifier, only its length.
 * `error` also reports to crash reporting, unless the network or a full disk is to blame.
 */
export interface Log {
  error(message: unknown, ...details: unknown[]): void;
  warn(message: string, fields?: object): void;
  info(message: string, fields?: object): void;
  debug(message: string, fields?: object): void;
}
