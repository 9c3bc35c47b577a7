import { plainValue } from "@/shared/errors/plain-value";
import {
  type Breadcrumb,
  type CrashEvent,
  type CrashEventFilter,
  type CrashLevel,
  type CrashUser,
  describeFailure,
  parseStack,
} from "./crash-event";

export interface CrashReporterOptions {
  /** The address to which reports go: "https://KEY@host/PROJECT". Without one they are only recorded. */
  readonly dsn: string | undefined;
  readonly release: string;
  readonly environment: string;
  /** An event that one of these names is dropped. */
  readonly filters: readonly CrashEventFilter[];
}

export interface CrashReporter {
  captureException(failure: unknown, extra?: unknown): void;
  captureMessage(message: string, level: CrashLevel, extra?: unknown): void;
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  setUser(user: CrashUser | null): void;
  /** The newest events, kept when there is no address to send them to. */
  readonly recorded: readonly CrashEvent[];
}

const MAX_BREADCRUMBS = 100;
const MAX_RECORDED = 100;

/** The client of the crash-report service. No call waits, and none fails: a report must never be a second fault. */
export function createCrashReporter(options: CrashReporterOptions): CrashReporter {
  const breadcrumbs: Breadcrumb[] = [];
  const recorded: CrashEvent[] = [];
  let user: CrashUser | null = null;

  function report(level: CrashLevel, failure: unknown, content: Partial<CrashEvent>, extra?: unknown) {
    const event: CrashEvent = {
      event_id: crypto.randomUUID().replaceAll("-", ""),
      timestamp: new Date().toISOString(),
      platform: "javascript",
      level,
      release: options.release,
      environment: options.environment,
      ...content,
      ...(extra !== undefined && { extra: plainValue(extra) }),
      ...(user && { user }),
      breadcrumbs: { values: [...breadcrumbs] },
    };
    if (options.filters.some((drops) => drops(event, failure))) return;
    if (options.dsn) send(options.dsn, event);
    else keepNewest(recorded, event, MAX_RECORDED);
  }

  return {
    recorded,
    captureException(failure, extra) {
      report("error", failure, { exception: { values: describeFailure(failure) } }, extra);
    },
    captureMessage(message, level, extra) {
      const frames = parseStack(new Error(message).stack ?? "");
      const exception = { values: [{ type: "Message", value: message, stacktrace: { frames } }] };
      report(level, undefined, { message, exception }, extra);
    },
    addBreadcrumb: (breadcrumb) => keepNewest(breadcrumbs, breadcrumb, MAX_BREADCRUMBS),
    setUser: (next) => {
      user = next;
    },
  };
}

function keepNewest<T>(list: T[], entry: T, limit: number) {
  list.push(entry);
  if (list.length > limit) list.shift();
}

function send(dsn: string, event: CrashEvent) {
  if (!URL.canParse(dsn)) return;
  const address = new URL(dsn);
  const [, folder = "", project = ""] = /^(.*)\/([^/]+)$/.exec(address.pathname) ?? [];
  const head = { event_id: event.event_id, sent_at: new Date().toISOString(), dsn };
  const body = [head, { type: "event" }, event].map((line) => JSON.stringify(line)).join("\n");
  fetch(`${address.origin}${folder}/api/${project}/envelope/`, {
    method: "POST",
    body,
    credentials: "omit",
  }).catch(() => {
    // A report that can't be delivered is lost: reporting that would only fail again.
  });
}
