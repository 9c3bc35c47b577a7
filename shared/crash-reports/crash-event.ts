/*
 * Turns whatever was thrown into the plain data of a crash report, and holds the filters that name
 * events not worth one. A failure is followed through its causes, and each cause's stack text is
 * parsed into frames. The filters run on the finished event together with the raw failure, so they
 * depend on the exceptions having been described first.
 */
import { isDiskFullError, isNetworkError } from "@/shared/errors/network-error";
import { plainValue } from "@/shared/errors/plain-value";

export type CrashLevel = "error" | "warning" | "info" | "debug";

export interface StackFrame {
  readonly function: string;
  readonly filename: string;
  readonly lineno: number;
  readonly colno: number;
}

/** One failure of a chain of causes. */
export interface CrashException {
  readonly type: string;
  readonly value: string;
  readonly stacktrace?: { readonly frames: readonly StackFrame[] };
}

export interface CrashUser {
  readonly id: string;
  readonly email?: string;
  readonly organization?: { readonly id: string };
}

/** An event shortly before a failure, told with its report. */
export interface Breadcrumb {
  readonly category: string;
  readonly message: string;
  readonly level: CrashLevel;
  readonly data?: Readonly<Record<string, unknown>>;
}

export interface CrashEvent {
  readonly event_id: string;
  readonly timestamp: string;
  readonly platform: "javascript";
  readonly level: CrashLevel;
  readonly release: string;
  readonly environment: string;
  readonly message?: string;
  readonly exception?: { readonly values: readonly CrashException[] };
  readonly extra?: unknown;
  readonly user?: CrashUser;
  readonly breadcrumbs?: { readonly values: readonly Breadcrumb[] };
}

/** Says that an event, made from `failure`, isn't worth a report. */
export type CrashEventFilter = (event: CrashEvent, failure: unknown) => boolean;

/**
 * The event is searched as well because a captured message comes without a failure, and because
 * the fault may be a cause further down.
 */
export const dropNetworkFailures: CrashEventFilter = (event, failure) =>
  isNetworkError(failure) ||
  exceptionsOf(event).some(({ type, value }) => isNetworkError({ name: type, message: value }));

export const dropFullDisks: CrashEventFilter = (event, failure) =>
  isDiskFullError(failure) || exceptionsOf(event).some(({ value }) => isDiskFullError(value));

function exceptionsOf(event: CrashEvent): readonly CrashException[] {
  return event.exception?.values ?? [];
}

/** The failure and its causes, the innermost first, as crash reports list them. */
export function describeFailure(failure: unknown): CrashException[] {
  const chain = new Set<unknown>();
  // The set ends a chain of causes that leads back to itself. A cause that isn't an `Error` is
  // still listed, as the last link; a falsy failure gives an empty list.
  for (let next = failure; next && !chain.has(next); next = next instanceof Error ? next.cause : undefined) {
    chain.add(next);
  }
  return [...chain].map(describeOne).reverse();
}

function describeOne(failure: unknown): CrashException {
  if (!(failure instanceof Error)) return { type: "Error", value: textOf(failure) };
  // Where no line reads as a frame, `stacktrace` is left out altogether: spreading `false` adds
  // nothing.
  const frames = parseStack(failure.stack ?? "");
  return {
    type: failure.name,
    value: failure.message,
    ...(frames.length > 0 && { stacktrace: { frames } }),
  };
}

export function textOf(value: unknown): string {
  // `JSON.stringify` returns undefined for what JSON can't express, hence the fallback to
  // `String`.
  return typeof value === "string" ? value : (JSON.stringify(plainValue(value)) ?? String(value));
}

/**
 * "at load (app.js:10:5)" gives load, app.js, 10 and 5; "at app.js:10:5" has no name, which
 * becomes "?". Lines of another form, such as the message on top, don't match and are dropped.
 */
const FRAME = /^\s*at (?:(.+?) \()?(.+?):(\d+):(\d+)\)?$/;

/** The frames of a stack text, the oldest call first. */
export function parseStack(stack: string): StackFrame[] {
  return stack
    .split("\n")
    .map((line) => FRAME.exec(line))
    .filter((match) => match !== null)
    .map(([, name = "?", filename = "", line, column]) => ({
      function: name,
      filename,
      lineno: Number(line),
      colno: Number(column),
    }))
    .reverse();
}
