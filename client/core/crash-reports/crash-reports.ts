import { dropNetworkFailures, textOf } from "@/shared/crash-reports/crash-event";
import { createCrashReporter } from "@/shared/crash-reports/crash-reporter";
import { env } from "@/shared/env/page-env";

const DESKTOP_PAGE = "desktop-page-";
const WEB_PAGE = "web-";

/** This page's crash reports. Only production builds send them; others keep the newest in a list. */
export const crashReporter = createCrashReporter({
  dsn: env.PROD ? env.CRASH_REPORT_DSN : undefined,
  release: env.CRASH_REPORT_RELEASE,
  environment: (env.DESKTOP_ENV ? DESKTOP_PAGE : WEB_PAGE) + env.ENV_NAME,
  filters: [dropNetworkFailures],
});

const reported = new WeakSet<object>();

/** Tells the makers of a failure that the person in front of the page can't mend: once, though several places see it. */
export function reportException(error: unknown, extra?: Record<string, unknown>): void {
  if (typeof error === "object" && error !== null) {
    if (reported.has(error)) return;
    reported.add(error);
  }
  crashReporter.captureException(error, extra);
}

/** Reports what nobody catches, and what is written to the console as an error. Gives the function that ends it. */
export function reportUncaughtErrors(): () => void {
  // Without an error it is the browser's own remark, or comes from a script of another site.
  const onError = ({ error }: ErrorEvent) => error && reportException(error);
  const onRejection = ({ reason }: PromiseRejectionEvent) => reportException(reason);
  const writeError = console.error;
  console.error = (...words: unknown[]) => {
    writeError(...words);
    reportException(words.flatMap(errorsIn)[0] ?? words.map(textOf).join(" "));
  };
  window.addEventListener("error", onError);
  window.addEventListener("unhandledrejection", onRejection);
  return () => {
    console.error = writeError;
    window.removeEventListener("error", onError);
    window.removeEventListener("unhandledrejection", onRejection);
  };
}

/** The word itself, or the error of a record such as our log lines carry. */
function errorsIn(word: unknown): Error[] {
  const error = typeof word === "object" && word !== null && "error" in word ? word.error : word;
  return error instanceof Error ? [error] : [];
}
