import { once } from "node:events";
import { join } from "node:path";
import winston from "winston";
import type { Platform } from "@/host/platform/platform";
import { type CrashUser, dropFullDisks, dropNetworkFailures } from "@/shared/crash-reports/crash-event";
import { type CrashReporter, createCrashReporter } from "@/shared/crash-reports/crash-reporter";
import { env } from "@/shared/env/host-env";
import { BreadcrumbLogTransport } from "./breadcrumb-transport";
import { withCrashReporting } from "./crash-reporting";
import { DailyLogFile } from "./daily-log-file";
import { consoleLine, type LogLine, messageText } from "./line-format";
import type { Log } from "./log";
import { RemoteLogTransport } from "./remote-log-transport";

export interface ProcessLogger {
  readonly log: Log;
  readonly crashReports: CrashReporter;
  /** Where the log files lie. */
  readonly folder: string;
  /** Names the signed-in user in crash reports and remote log lines. */
  setUser(user: CrashUser | null): void;
  /** Resolves when every line so far is in the file. The log is closed then. */
  close(): Promise<void>;
}

/** The log of one process: a file for each day, a terminal in development, and whatever the environment adds. */
export function createProcessLogger(processName: string, platform: Platform): ProcessLogger {
  const { isPackaged } = platform.application;
  const instance = instanceIndex();
  const folder = logFolder(platform.application, instance);
  const crashReports = createCrashReporter({
    dsn: env.CRASH_REPORT_DSN,
    release: env.CRASH_REPORT_RELEASE,
    environment: env.ENV_NAME,
    filters: [dropNetworkFailures, dropFullDisks],
  });

  const transports: winston.transport[] = [];
  if (env.ENV_NAME !== "test") transports.push(dailyFile(folder, platform, instance));
  transports.push(isPackaged ? new BreadcrumbLogTransport(crashReports) : consoleTransport());
  const remote = env.LOG_INGEST_URL ? remoteTransport(env.LOG_INGEST_URL, platform, crashReports) : undefined;
  if (remote) transports.push(remote);

  const logger = winston.createLogger({
    level: env.LOG_LEVEL ?? "debug",
    defaultMeta: { processName, ...(!isPackaged && { appIndex: instance }) },
    format: winston.format.timestamp(),
    transports,
  });

  let isClosed = false;
  return {
    log: withCrashReporting(
      plainLog((line) => {
        // What still runs while the process ends has nowhere to write. The library takes a late line for a failure,
        // whose own line would be the next one.
        if (!isClosed) logger.log(line);
      }),
      crashReports,
    ),
    crashReports,
    folder,
    setUser(user) {
      crashReports.setUser(user);
      remote?.setUserId(user?.id);
    },
    async close() {
      if (isClosed) return;
      isClosed = true;
      const finished = transports.map((transport) => once(transport, "finish"));
      logger.end();
      await Promise.all(finished);
    },
  };
}

/** Development runs several copies side by side, told apart by this number. */
function instanceIndex(): number {
  return Number.parseInt(process.env.APP_INSTANCE_INDEX ?? "", 10) || 0;
}

function logFolder({ folders, isPackaged }: Platform["application"], instance: number): string {
  const userData = instance > 0 ? join(folders.userData, `instance-${instance}`) : folders.userData;
  return isPackaged ? userData : join(userData, "logs");
}

function dailyFile(folder: string, { application, clock }: Platform, instance: number): DailyLogFile {
  const name = instance > 0 ? `application-${instance}-` : "application-";
  return new DailyLogFile({
    folder,
    clock,
    prefix: application.isPackaged ? name : "",
    limits: application.isPackaged ? { fileBytes: 20 * 1024 * 1024, keptDays: 14 } : undefined,
  });
}

function consoleTransport(): winston.transport {
  return new winston.transports.Console({
    format: winston.format.printf((line) => consoleLine(line as LogLine)),
  });
}

function remoteTransport(url: string, { clock, application, system }: Platform, reports: CrashReporter) {
  return new RemoteLogTransport({
    url,
    appVersion: env.VERSION,
    os: system.name,
    clock,
    application,
    reports,
  });
}

/** The library would join an `error` field's message to the line's; here fields stay fields. */
function plainLog(add: (line: winston.LogEntry) => void): Log {
  const write =
    (level: keyof Log) =>
    (message: unknown, ...details: unknown[]) =>
      add({ ...fieldsOf(message, details), level, message: textOf(message) });
  return { error: write("error"), warn: write("warn"), info: write("info"), debug: write("debug") };
}

function textOf(message: unknown): string {
  return message instanceof Error ? message.message : messageText(message);
}

function fieldsOf(message: unknown, details: readonly unknown[]): Record<string, unknown> {
  const fields: Record<string, unknown> = message instanceof Error ? { error: message } : {};
  for (const [index, detail] of details.entries()) {
    if (typeof detail !== "object" || detail === null) fields[index] = detail;
    else if (isFailureRecord(detail)) fields.error = detail;
    else Object.assign(fields, detail);
  }
  return fields;
}

function isFailureRecord(detail: object): boolean {
  return detail instanceof Error || ("message" in detail && "stack" in detail);
}
