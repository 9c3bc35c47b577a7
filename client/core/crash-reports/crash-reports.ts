import { dropNetworkFailures } from "@/shared/crash-reports/crash-event";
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

/** Tells the makers of a failure that the person in front of the page can't mend. */
export function reportException(error: unknown, extra?: Record<string, unknown>): void {
  crashReporter.captureException(error, extra);
}
