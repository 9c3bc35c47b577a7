/*
 * Stores a fixed set of sample files and hangs each of them on one canvas and in that canvas's
 * chat. Two tables say what to store, the sound files and the broken or locked ones, and both go
 * through the same inner step, which writes the file, its attachment and its place. That step
 * hands back the stored file, whose id then goes into the chat's messages, so files have to be
 * stored before the chat is sown. Ids and times are constants, so they come out the same on each
 * run.
 */
import { readFileSync } from "node:fs";
import type { ServiceContext } from "../../context";
import { newFile, type StoredFile, storeFile } from "../../files/files";
import { canvasAttachments } from "../../records/canvas-attachments";
import { chats, chatsOf } from "../../records/chats";
import { addPlace } from "../../records/file-places";
import { canvasId, EVERYONE, sowCanvas } from "../canvas-seed";
import { by, sowChat } from "../conversations";
import { NORTHWIND } from "../northwind";
import { FILM } from "../opening-day/film";
import { lockedPdf, lockedWorkbook, notesText, readings, rules, TIDES_PAGE } from "./sample-texts";

/** Beside this canvas and in its chat lies a file of every kind. */
export const HARBOUR_TOURS = canvasId("harbourtours");
const HARBOUR_CHAT = "chat_harbourtours";

/**
 * One time for the canvas, its chat, the files and the attachments.
 */
const AT = "2026-11-03T09:00:00.000Z";

const OFFICE = "application/vnd.openxmlformats-officedocument";
const WORD = `${OFFICE}.wordprocessingml.document`;
const WORKBOOK = `${OFFICE}.spreadsheetml.sheet`;
const DECK = `${OFFICE}.presentationml.presentation`;
const SHEET = "application/vnd.oasis.opendocument.spreadsheet";

/** What `tools/sample-files` has written. */
const read = (name: string) => readFileSync(new URL(name, import.meta.url));
/** As a transfer that broke off leaves it. */
const cutOff = (name: string) => {
  // The file is read whole and then cut at the middle, rounded down: of 1001 bytes, 500 remain.
  const bytes = read(name);
  return bytes.subarray(0, Math.floor(bytes.length / 2));
};

/**
 * The last member is a function, so building the tables reads no file and generates no text. That
 * happens only when the row is sown.
 */
type Sample = readonly [id: string, name: string, type: string, bytes: () => Uint8Array | string];

/**
 * Ids have to differ across this table and the next, since both feed the same file and attachment
 * ids.
 */
const SOUND: readonly Sample[] = [
  ["handbook", "Handbook.pdf", "application/pdf", () => read("handbook.pdf")],
  ["offer", "Offer.docx", WORD, () => read("offer.docx")],
  ["tourbook", "Tour book.xlsx", WORKBOOK, () => read("tour-book.xlsx")],
  ["stock", "Stock.ods", SHEET, () => read("stock.ods")],
  ["season", "The coming season.pptx", DECK, () => read("season.pptx")],
  ["readings", "tide-readings.csv", "text/csv", readings],
  ["rules", "tour-rules.ts", "text/typescript", rules],
  ["notes", "Notes of the season.md", "text/markdown", notesText],
  ["tides", "tides.html", "text/html", () => TIDES_PAGE],
  ["map", "harbour-map.png", "image/png", () => read("harbour-map.png")],
  ["film", "loading.webm", "video/webm", () => FILM],
];

/**
 * The PDF is cut twice, first to its half and then to at most 900 bytes of that. The locked ones
 * are generated whole and not cut.
 */
const BROKEN: readonly Sample[] = [
  ["brokenpdf", "Handbook, cut off.pdf", "application/pdf", () => cutOff("handbook.pdf").subarray(0, 900)],
  ["brokenword", "Offer, cut off.docx", WORD, () => cutOff("offer.docx")],
  ["brokenworkbook", "Tour book, cut off.xlsx", WORKBOOK, () => cutOff("tour-book.xlsx")],
  ["brokensheet", "Stock, cut off.ods", SHEET, () => cutOff("stock.ods")],
  ["brokendeck", "The coming season, cut off.pptx", DECK, () => cutOff("season.pptx")],
  ["lockedpdf", "Wages, locked.pdf", "application/pdf", lockedPdf],
  ["lockedworkbook", "Wages, locked.xlsx", WORKBOOK, lockedWorkbook],
];

/** One of every kind that opens in place, and what comes of them when something went wrong. */
export function seedSampleFiles(service: ServiceContext): void {
  const { store } = service;
  // Works on one row. The row "offer" becomes file_offer and attachment_harbouroffer.
  const sow = ([id, filename, content_type, bytes]: Sample): StoredFile => {
    // The bytes are produced only further down, so the size starts at 0 here.
    const place = { organization_id: NORTHWIND, owner_id: "user_ana", filename, content_type, size: 0 };
    // The fixed id and time come after the spread, so they win over those that newFile has set.
    const file = storeFile(
      service,
      { ...newFile(service, place), id: `file_${id}`, created_at: AT },
      bytes(),
    );
    canvasAttachments(store).put({
      ...{ id: `attachment_harbour${id}`, canvas_id: HARBOUR_TOURS, file_id: file.id, name: filename },
      ...{ author_id: "user_ana", version: 1, created_at: AT, updated_at: AT },
    });
    addPlace(store, file.id, { kind: "chat", id: HARBOUR_CHAT });
    return file;
  };

  // The canvas, its files and its chat are written in one transaction, in this order, because the
  // later records point to the earlier ones.
  store.transaction(() => {
    sowCanvas(store, {
      id: HARBOUR_TOURS,
      title: "Harbour tours",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: AT,
      content: "All papers of the season lie beside this page and in its chat.\n",
    });
    // Its chat is the one in which the files were shown.
    for (const { id } of chatsOf(store, HARBOUR_TOURS)) chats(store).remove(id);
    // Sows the rows and turns each stored file into a message part that refers to it by id.
    const shown = (samples: readonly Sample[]) =>
      samples.map(sow).map(({ id }) => ({ type: "file" as const, file_id: id }));
    const sound = shown(SOUND);
    const broken = shown(BROKEN);
    // The text argument stays empty in both messages, as their words stand in the content, ahead
    // of the files.
    sowChat(
      store,
      {
        ...{ id: HARBOUR_CHAT, canvas_id: HARBOUR_TOURS, creator_id: "user_ana" },
        ...{ is_shared: true, title: "Papers of the season", created_at: AT },
      },
      [
        by("user_ana", "", { content: [{ type: "text", text: "Here is everything we have." }, ...sound] }),
        by("user_ben", "", { content: [{ type: "text", text: "These don't open any more." }, ...broken] }),
      ],
    );
  });
}
