/*
 * Draws a PDF of sixty pages line by line and gives back its bytes. Positions are in points from
 * the lower left corner, so writing down a page means lowering `y`. Sentences, drawings and the
 * odd pages follow from the page number alone, which keeps the content the same from run to run.
 */
import { degrees, PDFDocument, rgb, StandardFonts } from "pdf-lib";

const PAGE_COUNT = 60;
const A4 = [595.28, 841.89];
const WRITTEN_AT = new Date("2026-11-02T09:00:00Z");

const CHAPTERS = [
  "Before you set out",
  "Boats and their papers",
  "Weather and tides",
  "Guests on board",
  "When something breaks",
  "After the season",
];
const SENTENCES = [
  "Read the log of the last tour before you sign for the boat.",
  "Whoever finds a fault writes it down, even when it is mended at once.",
  "The harbour office answers on channel twelve from six in the morning.",
  "Life jackets hang on the left of the cabin door, the small ones below.",
  "A tour that begins in fog begins an hour later, and nobody argues.",
  "Count your guests at every landing, and say the number aloud.",
  "Fuel is noted in litres, tours in minutes.",
  "The tide table on the wall is right; the one in the drawer is from last year.",
];

/** A long document, with a wide page and a turned one among the others. */
export async function writeHandbook() {
  const document = await PDFDocument.create();
  document.setTitle("Handbook of the harbour tours");
  document.setCreationDate(WRITTEN_AT);
  document.setModificationDate(WRITTEN_AT);
  const serif = await document.embedFont(StandardFonts.TimesRoman);
  const sans = await document.embedFont(StandardFonts.HelveticaBold);
  const ink = rgb(0.13, 0.15, 0.2);

  for (let number = 1; number <= PAGE_COUNT; number += 1) {
    // Page 8 lies on its side, 841.89 wide and 595.28 high, because the two measures are swapped.
    const isWide = number === 8;
    const page = document.addPage(isWide ? [A4[1], A4[0]] : A4);
    const { width, height } = page.getSize();
    // Ten pages make a chapter: page 10 still has index 0, page 11 has 1 and page 60 has 5, the
    // last of six. More pages need more chapters.
    const chapter = Math.floor((number - 1) / 10);
    const title = number === 1 ? "Handbook of the harbour tours" : `${chapter + 1}. ${CHAPTERS[chapter]}`;
    page.drawText(title, { x: 64, y: height - 96, size: number === 1 ? 26 : 18, font: sans, color: ink });
    let y = height - 140;
    // An upright page starts at 701.89 and has room for 32 lines, the last at 112.89, which stays
    // clear of the page number at 48.
    for (let line = 0; y > 110; line += 1) {
      // Room for a drawing on every fifth page.
      if (number % 5 === 0 && y < height / 2) break;
      const isGap = line % 6 === 5;
      // Steps of three through eight sentences reach each index before one comes again, and the
      // page number shifts the start: page 1 begins with 1, 4, 7, 2.
      const sentence = SENTENCES[(line * 3 + number) % SENTENCES.length];
      if (!isGap) page.drawText(sentence, { x: 64, y, size: 12, font: serif, color: ink });
      y -= 19;
    }
    if (number % 5 === 0) drawTides(page, number, width - 128);
    page.drawText(`${number}`, { x: width / 2 - 6, y: 48, size: 10, font: serif, color: ink });
    // Turns only how the page is shown; what was drawn keeps its upright coordinates.
    if (number === 12) page.setRotation(degrees(90));
  }
  return document.save();
}

/**
 * Draws 24 bars over the given width. Their heights stay between 20 and 160 points, so the tops
 * reach 270 at most, below the text, which stops at half the page.
 */
function drawTides(page, number, width) {
  const bars = 24;
  for (let hour = 0; hour < bars; hour += 1) {
    page.drawRectangle({
      x: 64 + (hour * width) / bars,
      y: 110,
      width: width / bars - 4,
      height: 90 + 70 * Math.sin((hour + number) / 2),
      color: hour % 6 === 0 ? rgb(0.29, 0.36, 0.84) : rgb(0.62, 0.74, 0.86),
    });
  }
}
