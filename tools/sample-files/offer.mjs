/*
 * Builds a Word document from nested objects and gives it back as a Buffer. All content is one
 * flat list of paragraphs and tables in reading order, in a single section, whose header and
 * footer therefore repeat on each page. Small helpers make the recurring paragraphs, and the map
 * comes in from the caller as PNG bytes.
 */
import {
  AlignmentType,
  Document,
  Footer,
  Header,
  HeadingLevel,
  ImageRun,
  Packer,
  PageBreak,
  PageNumber,
  Paragraph,
  Table,
  TableCell,
  TableRow,
  TextRun,
  WidthType,
} from "docx";

/**
 * The first entry is the head: `row === 0` makes it bold and shaded and marks it as the row that
 * repeats when the table runs over a page. Prices are plain words, shown as they stand here.
 */
const TOURS = [
  ["Tour", "Boat", "Guests", "Price"],
  ["Morning round", "Alma", "24", "480 €"],
  ["Fish market and back", "Alma", "24", "560 €"],
  ["Evening on the water", "Freja", "60", "1,450 €"],
];

/** An offer on four pages: headings, a list, a table, a picture, and a line above and below each page. */
export async function writeOffer(map) {
  // `more` replaces whole properties and doesn't merge them: the line about the prices passes
  // `spacing: { before: 200 }` and so loses the 160 after it.
  const text = (words, more = {}) =>
    new Paragraph({ spacing: { after: 160 }, children: [new TextRun(words)], ...more });
  const heading = (words, level = HeadingLevel.HEADING_1) => new Paragraph({ text: words, heading: level });
  // A break can't stand between paragraphs by itself, so it gets one of its own. Three calls make
  // four pages, as long as each part fits on one.
  const nextPage = () => new Paragraph({ children: [new PageBreak()] });
  // The page number is a field that the reading program fills in. The picture's 560 by 350 keeps
  // the map's proportions of 8 to 5. The nine terms are counted from the index: the first reads
  // "1." with 10 days, the last "9." with 2.
  const document = new Document({
    creator: "Northwind",
    title: "Offer for a summer of tours",
    sections: [
      {
        headers: { default: new Header({ children: [new Paragraph("Northwind · Offer 2027-014")] }) },
        footers: {
          default: new Footer({
            children: [
              new Paragraph({
                alignment: AlignmentType.CENTER,
                children: [new TextRun({ children: ["Page ", PageNumber.CURRENT] })],
              }),
            ],
          }),
        },
        children: [
          new Paragraph({ text: "Offer for a summer of tours", heading: HeadingLevel.TITLE }),
          text(
            "Dear Ms Berg, thank you for your visit at the harbour. This is what we can do for your teams from May to September.",
          ),
          new Paragraph({
            spacing: { after: 160 },
            children: [
              new TextRun("Every tour has a guide. "),
              new TextRun({ text: "Rain moves a tour, it never cancels it.", bold: true }),
              new TextRun({ text: " Ask us about groups above sixty.", italics: true, color: "4B5BD6" }),
            ],
          }),
          heading("What is included", HeadingLevel.HEADING_2),
          ...["Life jackets in all sizes", "Coffee, tea and water", "A map for every guest"].map((words) =>
            text(words, { bullet: { level: 0 } }),
          ),
          nextPage(),
          heading("Tours and prices"),
          new Table({
            width: { size: 100, type: WidthType.PERCENTAGE },
            rows: TOURS.map(
              (cells, row) =>
                new TableRow({
                  tableHeader: row === 0,
                  children: cells.map(
                    (words) =>
                      new TableCell({
                        ...(row === 0 && { shading: { fill: "E6EEF2" } }),
                        children: [
                          new Paragraph({ children: [new TextRun({ text: words, bold: row === 0 })] }),
                        ],
                      }),
                  ),
                }),
            ),
          }),
          text("Prices hold until 31 March 2027.", { spacing: { before: 200 } }),
          nextPage(),
          heading("Where we start"),
          new Paragraph({
            children: [new ImageRun({ type: "png", data: map, transformation: { width: 560, height: 350 } })],
          }),
          text("The boats lie at the north quay, two minutes from the ferry."),
          nextPage(),
          heading("Terms"),
          ...Array.from({ length: 9 }, (_, index) =>
            text(
              `${index + 1}. A tour can be moved free of charge up to ${10 - index} days before it begins. Later changes are agreed by telephone, and both sides write them down.`,
            ),
          ),
        ],
      },
    ],
  });
  // Packing is asynchronous, so the caller gets the Buffer by way of the promise.
  return Packer.toBuffer(document);
}
