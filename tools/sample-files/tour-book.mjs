/*
 * Builds a workbook in memory and returns its bytes as a Buffer. Cell values come from constants
 * and loop indexes, not from chance or the clock, so each run gives the same cells. exceljs
 * doesn't calculate formulas, so their results are worked out here and must be kept in step with
 * the rows.
 */
import excel from "exceljs";

const BOATS = ["Alma", "Freja", "Kaja", "Nora"];
/**
 * Months count from zero, so this is 1 May; UTC keeps every step of DAY_MS a whole day.
 */
const FIRST_DAY = Date.UTC(2026, 4, 1);
const DAY_MS = 24 * 3_600_000;

/** A workbook with dates, formulas, colours, a joined cell, a very wide sheet and an empty one. */
export async function writeTourBook() {
  const book = new excel.Workbook();
  book.created = new Date(FIRST_DAY);
  book.modified = new Date(FIRST_DAY);

  const tours = book.addWorksheet("Tours");
  tours.columns = [
    { header: "Day", key: "day", width: 14, style: { numFmt: "yyyy-mm-dd" } },
    { header: "Boat", key: "boat", width: 12 },
    { header: "Guests", key: "guests", width: 10 },
    { header: "Price", key: "price", width: 12, style: { numFmt: '#,##0.00 "€"' } },
    { header: "Filled", key: "filled", width: 10, style: { numFmt: "0 %" } },
    { header: "Went out", key: "wentOut", width: 10 },
    { header: "Income", key: "income", width: 14, style: { numFmt: '#,##0.00 "€"' } },
  ];
  for (let index = 0; index < 120; index += 1) {
    // Stays within 8 and 24, so the share of 24 below never passes 100 %.
    const guests = 8 + ((index * 7) % 17);
    const price = 18.5 + (index % 4) * 3;
    // Headers take row 1, so index 0 lands in row 2 and its income reads C2*D2.
    const row = tours.addRow({
      day: new Date(FIRST_DAY + index * DAY_MS),
      boat: BOATS[index % BOATS.length],
      guests,
      price,
      filled: guests / 24,
      wentOut: index % 11 !== 0,
      income: { formula: `C${index + 2}*D${index + 2}`, result: guests * price },
    });
    if (index % 11 === 0) fill(row.getCell("boat"), "FFF3D9A4");
  }
  tours.getRow(1).eachCell((cell) => {
    cell.font = { bold: true, color: { argb: "FFFFFFFF" } };
    fill(cell, "FF2C5A57");
  });

  const summary = book.addWorksheet("Summary");
  summary.mergeCells("A1:C1");
  summary.getCell("A1").value = "Season 2026";
  BOATS.forEach((boat, index) => {
    summary.getCell(index + 3, 1).value = boat;
    // 120 tours shared in turn by four boats make 30 each; another count of either changes this
    // result.
    summary.getCell(index + 3, 2).value = { formula: `COUNTIF(Tours!B:B,A${index + 3})`, result: 30 };
  });
  summary.getCell("A9").value = {
    richText: [{ text: "Written " }, { font: { bold: true }, text: "by hand" }],
  };
  summary.getCell("A10").value = { text: "Harbour office", hyperlink: "https://harbour.northwind.example" };
  summary.getCell("A11").value = { error: "#DIV/0!" };

  const hours = book.addWorksheet("Hours of the year");
  hours.addRow(["Boat", ...Array.from({ length: 365 }, (_, day) => `Day ${day + 1}`)]);
  for (const boat of BOATS) hours.addRow([boat, ...Array.from({ length: 365 }, (_, day) => (day * 3) % 9)]);

  book.addWorksheet("Next season");
  return Buffer.from(await book.xlsx.writeBuffer());
}

function fill(cell, argb) {
  cell.fill = { type: "pattern", pattern: "solid", fgColor: { argb } };
}
