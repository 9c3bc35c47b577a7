import type { FileRecord } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import { fetchFileContent } from "./stored-files";

/** The archive is made in memory. */
export const MAX_ZIP_DOWNLOAD_BYTES = 100 * 1024 * 1024;

/** The browser reads the archive for a while after the click. */
const ADDRESS_KEPT_MS = MINUTE_MS;
const UNNAMED = "file";

type NamedFile = Pick<FileRecord, "id" | "filename">;

/**
 * Saves stored files together. One that can't be had ends the whole, with words that name it: nobody takes a part for
 * everything.
 */
export async function downloadFilesAsZip(files: readonly NamedFile[], archiveName: string): Promise<void> {
  const fetches = new AbortController();
  try {
    const contents = Promise.all(files.map((file) => readFile(file, fetches.signal)));
    const [{ zipSync }, bytes] = await Promise.all([import("fflate"), contents]);
    const names = uniqueZipEntryNames(files.map(({ filename }) => filename));
    const entries = Object.fromEntries(bytes.map((content, index) => [names[index], content]));
    saveBlob(new Blob([zipSync(entries, { level: 0 })], { type: "application/zip" }), archiveName);
  } catch (error) {
    fetches.abort();
    throw error;
  }
}

async function readFile({ id, filename }: NamedFile, signal: AbortSignal): Promise<Uint8Array> {
  try {
    const response = await fetchFileContent(id, signal);
    if (response.ok) return new Uint8Array(await response.arrayBuffer());
  } catch (cause) {
    throw new Error(failureOf(filename), { cause });
  }
  throw new Error(failureOf(filename));
}

function failureOf(filename: string): string {
  return `Failed to download ${filename}`;
}

/** Names for one folder: none leads out of it, and none stands twice. */
export function uniqueZipEntryNames(filenames: readonly string[]): string[] {
  const taken = new Set<string>();
  return filenames.map((filename) => {
    const name = plainName(filename);
    const dot = name.lastIndexOf(".");
    const [base, extension] = dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ""];
    let unique = name;
    for (let count = 2; taken.has(unique); count += 1) unique = `${base} (${count})${extension}`;
    taken.add(unique);
    return unique;
  });
}

function plainName(filename: string): string {
  const name = filename.replaceAll(/[\\/]/g, "_");
  return /^\.{0,2}$/.test(name) ? UNNAMED : name;
}

function saveBlob(blob: Blob, filename: string): void {
  const address = URL.createObjectURL(blob);
  const link = document.createElement("a");
  link.href = address;
  link.download = filename;
  document.body.append(link);
  try {
    link.click();
  } finally {
    link.remove();
    setTimeout(() => URL.revokeObjectURL(address), ADDRESS_KEPT_MS);
  }
}
