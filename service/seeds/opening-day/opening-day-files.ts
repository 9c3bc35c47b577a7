/*
 * Stores the files that the chat about opening day refers to and returns their records under fixed
 * names. Small drawings, a PDF, a table and texts are written out in the code, while the large
 * logs are empty files stretched to their size. Files sent by people have no source, those made by
 * the assistant carry "assistant", and Ana owns both kinds. The two groups of logs are sized
 * around the archive limit, one exactly at it and one just above.
 */
import { truncateSync } from "node:fs";
import type { ServiceContext } from "../../context";
import { filePath, files, newFile, type StoredFile, storeFile } from "../../files/files";
import { NORTHWIND } from "../northwind";
import { FILM } from "./film";

/** What the client puts into one archive at most. */
const ARCHIVE_LIMIT_BYTES = 100 * 1024 * 1024;
const FIRST_LOG_BYTES = 60 * 1024 * 1024;

/**
 * The shapes use a plane of 320 by 200, shown at three times that size. Later shapes cover earlier
 * ones.
 */
const drawing = (shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 200" width="960" height="600"><rect width="320" height="200" fill="#f6f5f2"/>${shapes}</svg>`;
const rect = (x: number, y: number, width: number, height: number, fill: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="4" fill="${fill}"/>`;

const STAGE = drawing(
  rect(40, 120, 240, 40, "#7a5c3e") + rect(70, 40, 180, 70, "#ffffff") + rect(90, 60, 90, 10, "#4b5bd6"),
);
/**
 * Three rows of eight. Seat 23 lands at x 257 and y 130, still inside the drawing. Seats 3, 8, 13,
 * 18 and 23 are orange.
 */
const SEATS = drawing(
  Array.from({ length: 24 }, (_, seat) =>
    rect(
      40 + (seat % 8) * 31,
      50 + Math.floor(seat / 8) * 40,
      22,
      26,
      seat % 5 === 3 ? "#e09a2d" : "#2c8a57",
    ),
  ).join(""),
);
const MARKED_PAGE = drawing(
  rect(30, 24, 260, 152, "#ffffff") +
    rect(50, 48, 180, 8, "#c9c6bf") +
    rect(50, 68, 210, 8, "#c9c6bf") +
    rect(46, 92, 150, 34, "#f3d9a4"),
);

/**
 * Length 93 counts the bytes from BT to ET, so a change to the words on the page needs a new
 * number there.
 */
const PROGRAMME_PDF = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 420 595]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>endobj
4 0 obj<</Length 93>>stream
BT /F1 22 Tf 48 520 Td (Opening day) Tj /F1 13 Tf 0 -40 Td (10:00 Doors, 11:00 Welcome) Tj ET
endstream endobj
5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
trailer<</Root 1 0 R>>
%%EOF
`;

/**
 * With the header as row 1, Tom's "no" is cell C4, which an annotation in the talk points to.
 * Moving rows or columns would leave that remark on the wrong cell.
 */
const GUESTS =
  "name,team,comes\nKim Larsen,Fjord Logistics,yes\nAda Berg,Fjord Bank,yes\nTom Reyes,Fjord Bank,no\n";

const WELCOME = `# Welcome

Good morning, and thank you for coming.

1. What the beta showed
2. What opens today
3. Where to find us

> Two minutes, no slides.
`;

const SHORT_WELCOME = "Good morning. Korvel is open. Come and write something with us.\n";

/** Everything that people and the assistant show in the chat about opening day. */
export function sowOpeningDayFiles(service: ServiceContext) {
  const sow = (filename: string, content_type: string, bytes: string | Uint8Array, source: string | null) => {
    const file = { organization_id: NORTHWIND, owner_id: "user_ana", filename, content_type, size: 0 };
    return storeFile(service, { ...newFile(service, file), source }, bytes);
  };
  const sent = (name: string, type: string, bytes: string | Uint8Array) => sow(name, type, bytes, null);
  const made = (name: string, type: string, bytes: string) => sow(name, type, bytes, "assistant");
  /** Such a file has its size, but takes no room on the disk. */
  const log = (name: string, size: number): StoredFile => {
    // The empty file must exist before it can be stretched. The record was made for empty content,
    // so the new size is put into it afterwards.
    const file = made(name, "application/x-tar", "");
    truncateSync(filePath(service, file), size);
    return files(service.store).put({ ...file, size });
  };

  // Both pairs of logs add up to the limit, 60 and 40 MiB. The short text beside the camera logs
  // is what takes that group over it.
  return {
    stage: sent("stage.svg", "image/svg+xml", STAGE),
    seats: sent("seats.svg", "image/svg+xml", SEATS),
    film: sent("rehearsal.webm", "video/webm", FILM),
    programme: sent("Programme.pdf", "application/pdf", PROGRAMME_PDF),
    guests: sent("guests.csv", "text/csv", GUESTS),
    markedPage: sent("marked-page.svg", "image/svg+xml", MARKED_PAGE),
    markedCell: sent("marked-cell.svg", "image/svg+xml", SEATS),
    welcome: made("Welcome speech.md", "text/markdown", WELCOME),
    shortWelcome: made("Welcome in a sentence.txt", "text/plain", SHORT_WELCOME),
    justFitting: [
      log("stream-logs-morning.tar", FIRST_LOG_BYTES),
      log("stream-logs-evening.tar", ARCHIVE_LIMIT_BYTES - FIRST_LOG_BYTES),
    ],
    tooLarge: [
      log("camera-logs-left.tar", FIRST_LOG_BYTES),
      log("camera-logs-right.tar", ARCHIVE_LIMIT_BYTES - FIRST_LOG_BYTES),
      made("read-me-first.txt", "text/plain", "Left and right are seen from the stage.\n"),
    ],
  };
}

export type OpeningDayFiles = ReturnType<typeof sowOpeningDayFiles>;
