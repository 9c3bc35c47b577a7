/*
 * Hands log lines to the crash reporter as breadcrumbs, with the level translated and the
 * remaining fields as data.
 */
import Transport from "winston-transport";
import type { CrashLevel } from "@/shared/crash-reports/crash-event";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";
import { type LogLine, messageText } from "./line-format";

/**
 * The two levels below debug are folded into it, and a level missing here is passed as info.
 */
const LEVELS: Readonly<Record<string, CrashLevel>> = {
  error: "error",
  warn: "warning",
  info: "info",
  debug: "debug",
  verbose: "debug",
  silly: "debug",
};

/** Lets a crash report tell what was logged before it. */
export class BreadcrumbLogTransport extends Transport {
  readonly #reports: CrashReporter;

  constructor(reports: CrashReporter) {
    super();
    this.#reports = reports;
  }

  override log({ level, message, stack, ...metadata }: LogLine, done: () => void): void {
    this.#reports.addBreadcrumb({
      category: "logger",
      message: messageText(message),
      level: LEVELS[level] ?? "info",
      data: { ...(stack !== undefined && { stack }), ...metadata },
    });
    // The stream holds back the lines that follow until this is called.
    done();
  }
}
