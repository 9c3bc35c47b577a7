/*
 * Turns application and window events into log lines, many of them with a snapshot of the main
 * window's state at that moment. Besides logging it changes one thing: before a quit it gives the
 * main window a reason for hiding. Failures of the process go to an optional handler first and are
 * logged here only when that handler declines them.
 */
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { MainWindow } from "@/host/windows/main-window/main-window";

export interface LifecycleLogOptions {
  readonly platform: Platform;
  readonly log: Log;
  readonly mainWindow: MainWindow;
  /** True when somebody has taken the failure off this log's hands. */
  readonly handleProcessFailure?: (label: string, failure: unknown) => boolean;
}

/** One line for each turn in the life of the process and of its windows. */
export function logAppLifecycle(options: LifecycleLogOptions): void {
  const { platform, log, mainWindow } = options;
  const { application, windows } = platform;
  // A function and not a value: each call reads the state anew, so a line tells how things stood
  // at its own event and not at registration.
  const snapshot = () => ({
    appHidden: application.isHidden(),
    windowDestroyed: mainWindow.isDestroyed(),
    windowVisible: mainWindow.isVisible(),
    windowFocused: mainWindow.isFocused(),
  });

  application.on("will-finish-launching", () => log.info("App will-finish-launching"));
  application.on("did-resign-active", () => log.info("App resigned active", snapshot()));
  application.on("open-file", ({ path }) => log.info("App open-file", { filePath: path }));
  application.on("second-instance", ({ arguments: commandLine, workingFolder }) =>
    log.info("App second-instance", {
      commandLineCount: commandLine.length,
      workingDirectory: workingFolder,
      ...snapshot(),
    }),
  );
  application.on("process-gone", (details) =>
    logEnd(log, "Child process gone", { details, ...snapshot() }, details.reason),
  );
  application.on("before-quit", () => {
    log.info("App before-quit", snapshot());
    mainWindow.setPendingHideReason("app-before-quit");
  });
  application.on("will-quit", () => log.info("App will-quit", snapshot()));
  application.on("quit", ({ exitCode }) => log.info("App quit", { exitCode, ...snapshot() }));

  windows.on("created", (window) => {
    log.debug("Browser window created", { windowId: window.id });
    window.page.on("gone", (details) => {
      const fields = { webContentsId: window.page.id, details, ...snapshot() };
      logEnd(log, "Render process gone", fields, details.reason);
    });
  });
  // Compares with the window that the main window holds when the event fires, so one that was made
  // anew since registration is still recognised.
  const describe = (window: { id: number }) => ({
    windowId: window.id,
    isMainWindow: window === mainWindow.getWindow(),
  });
  windows.on("focus", (window) => log.debug("Browser window focused", describe(window)));
  windows.on("blur", (window) => log.debug("Browser window blurred", describe(window)));

  logProcessFailures(options);
}

function logEnd(log: Log, text: string, fields: object, reason: string): void {
  // An end with the reason "clean-exit" is ordinary and goes to info; any other reason goes to
  // error.
  if (reason === "clean-exit") log.info(text, fields);
  else log.error(text, fields);
}

/** The process goes on: a failure in one room must not take the others down. */
function logProcessFailures({
  platform,
  log,
  handleProcessFailure = () => false,
}: LifecycleLogOptions): void {
  platform.application.on("failure", ({ kind, error }) => {
    // True means that the handler has dealt with the failure and nothing more is logged here. The
    // default answers false, so without a handler each failure gets its line.
    if (handleProcessFailure(kind, error)) return;
    // A promise can reject with any value, not just an Error, so the reason travels in a field of
    // its own.
    if (kind === "uncaughtException") log.error("Main process uncaught exception", error);
    else log.error("Main process unhandled rejection", { reason: error });
  });
}
