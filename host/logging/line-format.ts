import { plainValue } from "@/shared/errors/plain-value";

/** A log line as the logging library hands it to formats and transports. */
export type LogLine = { readonly level: string; readonly message: unknown } & Readonly<
  Record<string, unknown>
>;

/** One JSON object a line: level and message first, so that a file reads well without a tool. */
export function fileLine(line: LogLine): string {
  const { level, message, ...fields } = line;
  if (level === undefined || message === undefined) return JSON.stringify(plainValue(line));
  return JSON.stringify({ level, message: plainValue(message), ...fieldsOf(fields) });
}

const RESET = "\u001b[0m";
const DIM = "\u001b[2m";
const GREY = "\u001b[90m";
const DEBUG = "\u001b[34mDEBG";
const LABELS: Readonly<Record<string, string>> = {
  error: "\u001b[31mERRR",
  warn: "\u001b[33mWARN",
  info: "\u001b[32mINFO",
  debug: DEBUG,
};

/** For the terminal of a development run: one line to skim, one more for each field. */
export function consoleLine({ level, message, timestamp, processName, ...fields }: LogLine): string {
  const time = String(timestamp).slice("2027-01-01T".length, "2027-01-01T00:00:00.000".length);
  const head = `${LABELS[level] ?? DEBUG}${RESET} ${DIM}[${time}]${RESET} ${messageText(message)} ${DIM}[${processName}]${RESET}`;
  const details = Object.entries(fieldsOf(fields)).map(
    ([key, value]) => `    ${key}: ${JSON.stringify(value)}`,
  );
  return details.length === 0 ? head : `${head}\n${GREY}${details.join("\n")}${RESET}`;
}

export function messageText(message: unknown): string {
  return typeof message === "string" ? message : (JSON.stringify(plainValue(message)) ?? String(message));
}

function fieldsOf(fields: Readonly<Record<string, unknown>>): Record<string, unknown> {
  return plainValue(fields) as Record<string, unknown>;
}
