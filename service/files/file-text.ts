import { spawn } from "node:child_process";
import { extname } from "node:path";
import { text as readText } from "node:stream/consumers";
import { fileURLToPath } from "node:url";

const PROGRAM = fileURLToPath(new URL("file-text-process.mjs", import.meta.url));
const MEMORY_MB = 512;
const TIMEOUT_MS = 30_000;

const DOCUMENTS = new Set([".pdf", ".docx", ".pptx", ".xlsx", ".odt", ".odp", ".ods"]);

/** A zero so near the beginning stands in no text. */
const LOOKED_AT = 8192;

/** The words of a file: of plain texts, and of common documents by their ending. Undefined where there are none. */
export async function fileText(
  bytes: Buffer,
  name: string,
  signal: AbortSignal,
): Promise<string | undefined> {
  const ending = extname(name).toLowerCase();
  if (bytes.subarray(0, 5).toString() === "%PDF-") return convert(bytes, "pdf", signal);
  if (DOCUMENTS.has(ending)) return convert(bytes, ending.slice(1), signal);
  return bytes.subarray(0, LOOKED_AT).includes(0) ? undefined : bytes.toString("utf8");
}

async function convert(bytes: Buffer, kind: string, signal: AbortSignal): Promise<string | undefined> {
  const child = spawn(process.execPath, [`--max-old-space-size=${MEMORY_MB}`, PROGRAM, kind], {
    env: {},
    stdio: ["pipe", "pipe", "ignore"],
    signal: AbortSignal.any([signal, AbortSignal.timeout(TIMEOUT_MS)]),
    killSignal: "SIGKILL",
  });
  const ended = new Promise<boolean>((resolve) => {
    child.on("error", () => resolve(false));
    child.on("close", (code) => resolve(code === 0));
  });
  // It may give up before it has read everything.
  child.stdin.on("error", () => {});
  child.stdin.end(bytes);
  const [text, isRead] = await Promise.all([readText(child.stdout).catch(() => ""), ended]);
  signal.throwIfAborted();
  return isRead && text.trim() ? text : undefined;
}
