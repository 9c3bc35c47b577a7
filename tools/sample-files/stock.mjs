/*
 * Writes an OpenDocument spreadsheet by hand: small functions put together the XML of cells, rows
 * and tables, and the result is zipped with its type and manifest. Repeated rows and cells are
 * written once with a count, so a few rows of markup stand for a sheet of full size.
 */
import { strToU8, zipSync } from "fflate";

/** How many rows such a sheet has at most: office programs write the empty rest as one repeated row. */
const SHEET_ROWS = 1_048_576;

const NAMESPACES = [
  'xmlns:office="urn:oasis:names:tc:opendocument:xmlns:office:1.0"',
  'xmlns:table="urn:oasis:names:tc:opendocument:xmlns:table:1.0"',
  'xmlns:text="urn:oasis:names:tc:opendocument:xmlns:text:1.0"',
  'xmlns:style="urn:oasis:names:tc:opendocument:xmlns:style:1.0"',
  'xmlns:fo="urn:oasis:names:tc:opendocument:xmlns:xsl-fo-compatible:1.0"',
].join(" ");
const TYPE = "application/vnd.oasis.opendocument.spreadsheet";

/**
 * `words` goes into the XML as it is, so it must hold no bare "&" or "<". `style` is a whole
 * attribute with its leading space, like HEAD.
 */
const text = (words, style = "") =>
  `<table:table-cell office:value-type="string"${style}><text:p>${words}</text:p></table:table-cell>`;
/**
 * The attribute holds the value to reckon with, the paragraph the text to show.
 */
const number = (value) =>
  `<table:table-cell office:value-type="float" office:value="${value}"><text:p>${value}</text:p></table:table-cell>`;
/**
 * A count of 1 is the format's default and is left out.
 */
const row = (cells, repeated = 1) =>
  `<table:table-row${repeated > 1 ? ` table:number-rows-repeated="${repeated}"` : ""}>${cells}</table:table-row>`;
const empty = (repeated) => `<table:table-cell table:number-columns-repeated="${repeated}"/>`;
const table = (name, rows) => `<table:table table:name="${name}">${rows.join("")}</table:table>`;

const HEAD = ' table:style-name="head"';
const PARTS = [
  "Rope 12 mm",
  "Fender",
  "Lamp, green",
  "Lamp, red",
  "Life jacket, small",
  "Life jacket, large",
];

/** A sheet whose equal rows and cells are written once with a count, as office programs do. */
export function writeStock() {
  // The counts have to add up: 1 head, 6 parts, 3 empty rows and 1,200 boxes are 1,210, and the
  // last row fills the remaining 1,047,366. One part more makes that 1,211. Across, 3 cells and
  // 1,021 empty ones make 1,024. The parts run from shelf A1 with 4 left to A6 with 19.
  const stock = table("Stock", [
    row(["Part", "Shelf", "Left"].map((name) => text(name, HEAD)).join("") + empty(1021)),
    ...PARTS.map((part, index) => row(text(part) + text(`A${index + 1}`) + number(4 + index * 3))),
    row(empty(1024), 3),
    row(text("Box, not opened") + text("Cellar") + number(1), 1200),
    row(empty(1024), SHEET_ROWS - 1210),
  ]);
  // Here filled cells are repeated and joined: "Open" stands in five columns, and the closed cell
  // spans three. The two covered cells hold the places beneath it, so the 7 lands in the fourth
  // column.
  const week = table("Week", [
    row(
      text("Day", HEAD) +
        `<table:table-cell table:number-columns-repeated="5" office:value-type="string"><text:p>Open</text:p></table:table-cell>`,
    ),
    row(
      `<table:table-cell table:number-columns-spanned="3" office:value-type="string"><text:p>Closed for the <text:s text:c="2"/>stocktaking</text:p><text:p>Ask Ingrid</text:p></table:table-cell><table:covered-table-cell table:number-columns-repeated="2"/>` +
        number(7),
    ),
  ]);
  // The style's name "head" is what HEAD refers to; both must change together.
  const content = `<?xml version="1.0" encoding="UTF-8"?>
<office:document-content ${NAMESPACES} office:version="1.3"><office:automatic-styles><style:style style:name="head" style:family="table-cell"><style:table-cell-properties fo:background-color="#2c5a57"/></style:style></office:automatic-styles><office:body><office:spreadsheet>${stock}${week}</office:spreadsheet></office:body></office:document-content>`;
  const manifest = `<?xml version="1.0" encoding="UTF-8"?>
<manifest:manifest xmlns:manifest="urn:oasis:names:tc:opendocument:xmlns:manifest:1.0" manifest:version="1.3"><manifest:file-entry manifest:full-path="/" manifest:media-type="${TYPE}"/><manifest:file-entry manifest:full-path="content.xml" manifest:media-type="text/xml"/></manifest:manifest>`;
  const mtime = new Date("2026-11-02T09:00:00Z");
  // Entries are zipped in the order of the keys. OpenDocument wants `mimetype` first and
  // uncompressed, hence its place and level 0.
  return Buffer.from(
    zipSync(
      {
        // Whoever looks at the first bytes finds the type there.
        mimetype: [strToU8(TYPE), { level: 0 }],
        "content.xml": strToU8(content),
        "META-INF/manifest.xml": strToU8(manifest),
      },
      { mtime },
    ),
  );
}
