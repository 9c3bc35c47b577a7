import { extname, posix } from "node:path";
import type { MeetingImportSurface } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { readZip } from "../files/zip-archive";
import { readTable } from "./read-table";

/** What another service has kept of a meeting. */
export interface ImportedNote {
  readonly title: string;
  /** When the meeting took place, where that is known. */
  readonly held_at: string | null;
  /** As markdown. */
  readonly text: string;
}

export interface ReadNotes {
  readonly notes: readonly ImportedNote[];
  /** Of a table: how many rows name no meeting. */
  readonly skippedRows: number;
}

/** The columns that exports use, in the order of preference. */
const COLUMNS = {
  title: ["title", "meeting title", "meeting", "name"],
  date: ["date", "start time", "created at", "created_at", "created"],
  notes: ["notes", "summary", "content"],
  transcript: ["transcript"],
};

/** Of some years. Whoever sends millions of lines would hold everybody up for minutes. */
const MOST_NOTES = 10_000;
/** Of a table, also those that name no meeting. */
const MOST_ROWS = 50_000;

/** What exports add to the name of each page. */
const PAGE_ID = / [0-9a-f]{32}$/;
const HEADING = /^\s*# +(.+)/;
const DATE_LINE = /^(?:Date|Created|Created time):(.+)$/m;

/** The notes in an uploaded file. Refuses what is of another kind, damaged or empty. */
export async function readNotes(
  { accepted_extensions: accepted = [] }: MeetingImportSurface,
  filename: string,
  bytes: Buffer,
): Promise<ReadNotes> {
  const kind = extname(filename).toLowerCase();
  if (!accepted.includes(kind)) {
    throw new ServiceError(422, `This import takes ${accepted.join(" and ")} files only`);
  }
  const found = await readers[kind]?.(bytes, filename);
  if (!found || found.notes.length === 0)
    throw new ServiceError(422, "There are no meeting notes in this file");
  if (found.notes.length > MOST_NOTES) throw tooMany(MOST_NOTES, "meetings");
  return found;
}

const readers: Readonly<Record<string, (bytes: Buffer, filename: string) => ReadNotes | Promise<ReadNotes>>> =
  {
    ".csv": (bytes) => notesInTable(textOf(bytes)),
    ".md": (bytes, filename) => ({ notes: noteInPage(textOf(bytes), filename), skippedRows: 0 }),
    async ".zip"(bytes) {
      const pages = [...(await readZip(bytes))].filter(([place]) => extname(place).toLowerCase() === ".md");
      return { notes: pages.flatMap(([place, page]) => noteInPage(textOf(page), place)), skippedRows: 0 };
    },
  };

function notesInTable(text: string): ReadNotes {
  const [names = [], ...rows] = readTable(text, MOST_ROWS) ?? [];
  if (rows.length >= MOST_ROWS) throw tooMany(MOST_ROWS, "rows");
  const known = names.map((name) => name.trim().toLowerCase());
  const columnOf = (wanted: readonly string[]) =>
    wanted.map((name) => known.indexOf(name)).find((column) => column >= 0) ?? -1;
  const [title, date, notes, transcript] = [
    COLUMNS.title,
    COLUMNS.date,
    COLUMNS.notes,
    COLUMNS.transcript,
  ].map(columnOf);
  if (title === undefined || title < 0) throw damaged();
  const cellOf = (row: readonly string[], column = -1) => row[column]?.trim() ?? "";
  const found = rows.filter((row) => cellOf(row, title));
  return {
    notes: found.map((row) => {
      const said = cellOf(row, transcript);
      const parts = [cellOf(row, notes), said && `## Transcript\n\n${said}`];
      return {
        title: cellOf(row, title),
        held_at: timeOf(cellOf(row, date)),
        text: parts.filter(Boolean).join("\n\n"),
      };
    }),
    skippedRows: rows.length - found.length,
  };
}

/** An empty page is no note. */
function noteInPage(text: string, place: string): ImportedNote[] {
  if (!text.trim()) return [];
  const heading = HEADING.exec(text);
  return [
    {
      title: heading?.[1]?.trim() || posix.basename(place, extname(place)).replace(PAGE_ID, ""),
      held_at: timeOf(DATE_LINE.exec(text)?.[1]?.trim() ?? ""),
      text: text.slice(heading?.[0].length ?? 0).trim(),
    },
  ];
}

function timeOf(text: string): string | null {
  const time = Date.parse(text);
  return Number.isNaN(time) ? null : new Date(time).toISOString();
}

function textOf(bytes: Buffer): string {
  try {
    const text = new TextDecoder("utf-8", { fatal: true }).decode(bytes);
    if (!text.includes("\0")) return text;
  } catch {
    // Said below.
  }
  throw damaged();
}

function damaged(): ServiceError {
  return new ServiceError(422, "This file is damaged, or no export of meeting notes");
}

function tooMany(most: number, parts: string): ServiceError {
  const reason = `This file holds more than ${most.toLocaleString("en")} ${parts}. Import them in several parts`;
  return new ServiceError(422, reason);
}
