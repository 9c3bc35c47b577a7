/*
 * Builds a plain-text report on the client: facts about the page and browser first, then, in the
 * desktop app, what the host tells over the bridge, and last the context that the caller adds. The
 * lines gather in one array and are joined at the end. When something fails on the way, the error
 * is logged and written into the report, so the caller still gets a text.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp, isMacUserAgent, isWindowsUserAgent } from "@/client/core/device/device";
import { env } from "@/shared/env/page-env";

interface ReportSubject {
  readonly userId?: string | undefined;
  readonly additionalContext?: string | undefined;
}

/** What support wants to know of the client that somebody writes from, as plain text. */
export async function buildSystemStateReport({ userId, additionalContext }: ReportSubject): Promise<string> {
  const lines = ["System State:", "-".repeat(12)];
  try {
    // Pushed before the host is asked, so these lines stay in the report when the host fails.
    lines.push(...pageLines(), "");
    if (isDesktopApp()) lines.push(...(await desktopLines(userId)));
  } catch (error) {
    appBridge.logger.error("Failed to gather system state", { error });
    const reason = error instanceof Error ? error.message : String(error);
    lines.push(`Error gathering system information: ${reason}`, "");
  }
  // Stands after the catch, so the context also follows an error line. An empty context adds no
  // heading.
  if (additionalContext) lines.push("Additional Context:", "-".repeat(19), additionalContext);
  // Each entry ends its own line, the last one too, and an empty entry makes a blank line.
  return lines.map((line) => `${line}\n`).join("");
}

function pageLines(): string[] {
  const isDark = matchMedia("(prefers-color-scheme: dark)").matches;
  return [
    `Version: ${env.VERSION}`,
    `Platform: ${platformName()}`,
    `User agent: ${navigator.userAgent}`,
    `Platform (navigator): ${navigator.platform}`,
    `Screen resolution: ${screen.width}x${screen.height}`,
    `Window size: ${innerWidth}x${innerHeight}`,
    `Color scheme: ${isDark ? "Dark" : "Light"}`,
    `Language: ${navigator.language}`,
    `Current Route: ${location.pathname}`,
    `Route Parameters: ${location.search}`,
    `Route Hash: ${location.hash}`,
  ];
}

async function desktopLines(userId: string | undefined): Promise<string[]> {
  // The four questions go out together. If one is rejected, none of the desktop lines is added,
  // and the report has the error line instead.
  const [debugData, opensAtLogin, wasOpenedAtLogin, recording] = await Promise.all([
    appBridge.invoke("get-debug-data"),
    appBridge.invoke("get-open-at-login"),
    appBridge.invoke("get-was-opened-at-login"),
    appBridge.invoke("get-ongoing-recording"),
  ]);
  const appData = debugData?.appData;
  const logs = userId && logViewAddress(userId);
  return [
    `Open at login: ${opensAtLogin}`,
    `Was opened at login: ${wasOpenedAtLogin}`,
    `Ongoing recording: ${recording ? "Yes" : "No"}`,
    `App path: ${appData?.appPath}`,
    `App data path: ${appData?.appDataPath}`,
    `User data path: ${appData?.userDataPath}`,
    `Logs directory: ${appData?.logsDir}`,
    "",
    ...(logs ? [`Application Logs (GCP): ${logs}`, ""] : []),
  ];
}

function platformName(): string {
  // Comes before the system checks, so a browser on a Mac gives "Web" and not "macOS".
  if (!isDesktopApp()) return "Web";
  if (isMacUserAgent()) return "macOS";
  return isWindowsUserAgent() ? "Windows" : "Linux";
}

/** Where this person's log lines can be read, if there is such a place. */
function logViewAddress(userId: string): string {
  // Encoding also turns "$" into "%24", which replace would otherwise read as a pattern of its
  // own.
  return env.LOG_VIEW_URL.replace("{user_id}", encodeURIComponent(userId));
}
