// Reads the words of a document from its bytes. In a process of its own: some files take for ever, or all the memory.
import { buffer } from "node:stream/consumers";
import { strFromU8, unzipSync } from "fflate";

/** Of all parts that are unpacked: a small file may hold parts without end. */
const MAX_PARTS = 128 * 2 ** 20;
/** More than anybody reads. */
const LONGEST_TEXT = 5_000_000;
const ENTITIES = { amp: "&", lt: "<", gt: ">", quot: '"', apos: "'" };

/**
 * The kind comes as the first argument of the process and must be one of these keys.
 */
const readers = {
  pdf: readPdf,
  docx: readWords,
  odt: readWords,
  odp: readWords,
  pptx: readSlides,
  xlsx: readSheets,
};

const bytes = await buffer(process.stdin);
const text = await readers[process.argv[2]](new Uint8Array(bytes));
const isCut = text.length > LONGEST_TEXT;
const shown = isCut ? `${text.slice(0, LONGEST_TEXT)}\n[The rest of the document was left out.]` : text;
// The process exits only in the callback of the write, so the text has been handed over before it
// ends.
process.stdout.write(shown, () => process.exit());

async function readPdf(data) {
  const { getDocument } = await import("pdfjs-dist/legacy/build/pdf.mjs");
  const document = await getDocument({ data, isEvalSupported: false, useSystemFonts: true, verbosity: 0 })
    .promise;
  const pages = [];
  for (let number = 1; number <= document.numPages; number++) {
    const { items } = await (await document.getPage(number)).getTextContent();
    const words = items
      .map(({ str = "", hasEOL }) => (hasEOL ? `${str}\n` : str))
      .join("")
      .trim();
    // A scanned page is a picture.
    if (words) pages.push(`[Page ${number}]\n${words}`);
  }
  return pages.join("\n\n");
}

function readWords(data) {
  const parts = partsOf(data, /^(?:word\/document|content)\.xml$/);
  return parts.map(([, xml]) => wordsOf(xml)).join("\n");
}

function readSlides(data) {
  const slides = partsOf(data, /^ppt\/slides\/slide\d+\.xml$/);
  return slides.map(([, xml], index) => `[Slide ${index + 1}]\n${wordsOf(xml)}`).join("\n\n");
}

function readSheets(data) {
  // The defaults let a workbook without shared strings read on, with an empty list.
  const [[, shared = ""] = []] = partsOf(data, /^xl\/sharedStrings\.xml$/);
  // Cells refer to these strings by position, so empty entries must stay in the list.
  const strings = shared.split("</si>").map((entry) => wordsOf(entry).trim());
  const sheets = partsOf(data, /^xl\/worksheets\/sheet\d+\.xml$/);
  return sheets
    .map(([, xml], index) => {
      const rows = xml
        .split("</row>")
        .map((row) => row.split("</c>").flatMap((cell) => cellOf(cell, strings)));
      return `[Sheet ${index + 1}]\n${rows.map((cells) => cells.join("\t")).join("\n")}`;
    })
    .join("\n\n");
}

function cellOf(cell, strings) {
  const [, value] = /<v>([^<]*)/.exec(cell) ?? [];
  if (value === undefined) return /<is>/.test(cell) ? [wordsOf(cell).trim()] : [];
  // A cell with t="s" and value 3 shows the fourth shared string; any other value is shown as it
  // is written.
  return [/\st="s"/.test(cell) ? (strings[Number(value)] ?? "") : decode(value)];
}

/** The parts with such names, as their numbers say. */
function partsOf(data, names) {
  // The room is shared by all matching parts and taken by their stated sizes before unpacking. Of
  // parts of 60 MiB each, two fit into 128 MiB and the third is passed over, while a later part of
  // 8 MiB or less would still be taken.
  let room = MAX_PARTS;
  const parts = unzipSync(data, {
    filter({ name, originalSize }) {
      if (!names.test(name) || originalSize > room) return false;
      room -= originalSize;
      return true;
    },
  });
  // Numeric order puts slide2 before slide10, which plain text order would not.
  const order = new Intl.Collator("en", { numeric: true }).compare;
  return Object.entries(parts)
    .map(([name, content]) => [name, strFromU8(content)])
    .sort(([a], [b]) => order(a, b));
}

function wordsOf(xml) {
  // Ends of paragraphs and tabs become characters first, because the next step drops every
  // remaining tag and the words would run together.
  const lines = xml.replace(/<(?:\/(?:w:p|a:p|text:p|text:h)|w:br\/)>/g, "\n").replace(/<w:tab\/>/g, "\t");
  return decode(lines.replace(/<[^<>]*>/g, ""));
}

function decode(text) {
  // One pass decodes each entity once: "&amp;lt;" becomes "&lt;" and not "<".
  return text.replace(/&(amp|lt|gt|quot|apos);/g, (_, name) => ENTITIES[name]);
}
