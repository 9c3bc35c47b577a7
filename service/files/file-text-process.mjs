// Reads the words of a document from its bytes. In a process of its own: some files take for ever, or all the memory.
import { buffer } from "node:stream/consumers";
import { strFromU8, unzipSync } from "fflate";

/** Of all parts that are unpacked: a small file may hold parts without end. */
const MAX_PARTS = 128 * 2 ** 20;
/** More than anybody reads. */
const LONGEST_TEXT = 5_000_000;
const ENTITIES = { amp: "&", lt: "<", gt: ">", quot: '"', apos: "'" };

const readers = {
  pdf: readPdf,
  docx: readWords,
  odt: readWords,
  odp: readWords,
  pptx: readSlides,
  xlsx: readTable,
  ods: readTable,
};

const bytes = await buffer(process.stdin);
const [, , kind] = process.argv;
const text = await readers[kind](new Uint8Array(bytes), kind);
const isCut = text.length > LONGEST_TEXT;
const shown = isCut ? `${text.slice(0, LONGEST_TEXT)}\n[The rest of the document was left out.]` : text;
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
  return inShownOrder(data, slides)
    .map(([, xml], index) => `[Slide ${index + 1}]\n${wordsOf(xml)}`)
    .join("\n\n");
}

/** Who moves a slide changes the presentation's list, not the slides' numbers. */
function inShownOrder(data, slides) {
  const lists = new Map(partsOf(data, /^ppt\/(?:_rels\/)?presentation\.xml(?:\.rels)?$/));
  const relations = lists.get("ppt/_rels/presentation.xml.rels") ?? "";
  const names = new Map(
    [...relations.matchAll(/<(?:\w+:)?Relationship\s[^>]*>/g)].map(([tag]) => [
      /\sId="([^"]*)"/.exec(tag)?.[1],
      /\sTarget="[^"]*?([^"/]*)"/.exec(tag)?.[1],
    ]),
  );
  const listed = [
    ...(lists.get("ppt/presentation.xml") ?? "").matchAll(/<(?:\w+:)?sldId\s[^>]*?\w:id="([^"]*)"/g),
  ]
    .map(([, id]) => slides.find(([path]) => path.endsWith(`/${names.get(id)}`)))
    .filter(Boolean);
  return listed.length > 0 ? [...new Set(listed)] : slides;
}

/** As the preview shows it. The sources run as they are, whether the service itself was joined into one file or not. */
async function readTable(data, kind) {
  const { runSources } = await import("../long-work/run-sources.mjs");
  runSources();
  const { workbookText } = await import("./workbook-text.ts");
  return workbookText(data, kind);
}

/** The parts with such names, as their numbers say. */
function partsOf(data, names) {
  let room = MAX_PARTS;
  const parts = unzipSync(data, {
    filter({ name, originalSize }) {
      if (!names.test(name) || originalSize > room) return false;
      room -= originalSize;
      return true;
    },
  });
  const order = new Intl.Collator("en", { numeric: true }).compare;
  return Object.entries(parts)
    .map(([name, content]) => [name, strFromU8(content)])
    .sort(([a], [b]) => order(a, b));
}

function wordsOf(xml) {
  const lines = xml.replace(/<(?:\/(?:w:p|a:p|text:p|text:h)|w:br\/)>/g, "\n").replace(/<w:tab\/>/g, "\t");
  return decode(lines.replace(/<[^<>]*>/g, ""));
}

function decode(text) {
  return text.replace(
    /&(?:#(\d{1,7})|#x([\da-f]{1,6})|(amp|lt|gt|quot|apos));/gi,
    (written, digits, hex, name) => {
      if (name) return ENTITIES[name.toLowerCase()];
      const code = digits ? Number(digits) : Number.parseInt(hex, 16);
      return code <= 0x10ffff ? String.fromCodePoint(code) : written;
    },
  );
}
