/*
 * Wraps a log so that an error goes to the crash reporter before it is logged, while the other
 * levels pass straight through.
 */
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import { isNetworkError } from "@/shared/errors/network-error";
import { plainValue } from "@/shared/errors/plain-value";
import { messageText } from "./line-format";
import type { Log } from "./log";

/** The same log, whose errors are reported too. Lost connections are logged only. */
export function withCrashReporting(log: Log, reports: CrashReporter): Log {
  return {
    ...log,
    error(message, ...details) {
      // An Error's message and stack aren't enumerable, so JSON would lose them.
      const logged = details.map((detail) => (detail instanceof Error ? plainValue(detail) : detail));
      if (!details.some(involvesNetworkError)) {
        // Keys are positions: two details become { 0: …, 1: … }.
        const extra = logged.length > 0 ? { ...logged } : undefined;
        if (message instanceof Error) reports.captureException(message, extra);
        else reports.captureMessage(messageText(message), "error", extra);
      }
      log.error(message, ...logged);
    },
  };
}

/**
 * Looks one level deep: { error } is found, { cause: { error } } is not.
 */
function involvesNetworkError(detail: unknown): boolean {
  if (isNetworkError(detail)) return true;
  return typeof detail === "object" && detail !== null && Object.values(detail).some(isNetworkError);
}
