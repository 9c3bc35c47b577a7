/*
 * Builds small XLSX and ODS packages in memory and checks what the two readers make of them. The
 * helpers xlsx and ods put a frame of XML around the given rows or tables, pack zips the parts,
 * and valuesOf reduces a sheet to its displayed texts for comparison. The cases cover displayed
 * values, totals beyond the limits and input that must be refused. Element prefixes are arbitrary
 * here, so the readers have to go by the names after them.
 */
import { strToU8, zipSync } from "fflate";
import { describe, expect, test } from "vitest";
import { readOdsWorkbook } from "./read-ods";
import { readXlsxWorkbook } from "./read-xlsx";
import type { SpreadsheetSheet } from "./spreadsheet-workbook";

/**
 * A missing sheet gives undefined, so the comparison fails rather than this line.
 */
const valuesOf = (sheet: SpreadsheetSheet | undefined) =>
  sheet?.rows.map((row) => row.map(({ value }) => value));

function pack(parts: Readonly<Record<string, string>>): Uint8Array {
  return zipSync(Object.fromEntries(Object.entries(parts).map(([path, text]) => [path, strToU8(text)])));
}

describe("XLSX", () => {
  const RELATIONSHIPS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

  /** A workbook of the given sheets, whose parts are prefixed as some writers do. */
  function xlsx(sheets: readonly string[], more: Readonly<Record<string, string>> = {}): Uint8Array {
    // Sheets have targets relative to the workbook and the strings an absolute one, so both ways
    // are resolved. Strings and styles are named even when a test adds no such parts, which the
    // reader has to bear.
    const relations = [...sheets.map((_, index) => [`s${index}`, "worksheet", `worksheets/s${index}.xml`])]
      .concat([
        ["t", "sharedStrings", "/xl/strings.xml"],
        ["y", "styles", "styles.xml"],
      ])
      .map(
        ([id, type, target]) =>
          `<Relationship Id="${id}" Type="${RELATIONSHIPS}/${type}" Target="${target}"/>`,
      );
    const names = sheets.map(
      (_, index) => `<x:sheet name="Q${index + 1}" sheetId="${index + 1}" r:id="s${index}"/>`,
    );
    // The row inside the control element lies outside sheetData and must not count. Since more is
    // spread last, a test can replace any part made here as well as add new ones.
    return pack({
      "xl/workbook.xml": `<x:workbook xmlns:x="urn:x" xmlns:r="urn:r"><x:sheets>${names.join("")}</x:sheets></x:workbook>`,
      "xl/_rels/workbook.xml.rels": `<Relationships>${relations.join("")}</Relationships>`,
      ...Object.fromEntries(
        sheets.map((rows, index) => [
          `xl/worksheets/s${index}.xml`,
          `<worksheet><sheetData>${rows}</sheetData><control><from><row>4</row></from></control></worksheet>`,
        ]),
      ),
      ...more,
    });
  }

  test("shows each kind of value as its program does", async () => {
    // Cells without a reference follow the one before: after A2 and C2 the error lands in D, and
    // the formula without a result in I. The last would be J, but its blank text result shows
    // nothing, so the sheet stays 9 columns wide.
    const cells = [
      '<c r="A2" t="s"><v>1</v></c>',
      '<c r="C2" t="b"><v>1</v></c>',
      '<c t="e"><v>#DIV/0!</v></c>',
      '<c t="str"><f>A1</f><v>a &amp; b</v></c>',
      '<c t="inlineStr"><is><t>in</t></is></c>',
      '<c s="1"><v>46023</v></c>',
      '<c s="2"><v>0.5</v></c>',
      "<c><f>SUM(G2)</f><v/></c>",
      '<c t="str"><f>A1</f><v></v></c>',
    ];
    // Style 1 shows 46023 as a date, style 2 shows 0.5 as a percentage and brings the second fill.
    // Row 9 is kept for the fill of its one blank cell, while the row after it has no cells and
    // isn't counted.
    const { sheets } = await readXlsxWorkbook(
      xlsx([`<row r="2">${cells.join("")}</row><row r="9"><c r="B9" s="2"/></row><row/>`], {
        "xl/strings.xml":
          "<sst><si><t>no</t></si><si><r><t>ri</t></r><r><t>ch</t></r><rPh><t>spoken</t></rPh></si></sst>",
        "xl/styles.xml": `<styleSheet><numFmts><numFmt numFmtId="170" formatCode="0 &quot;h&quot;"/></numFmts>
          <fills><fill/><fill><patternFill patternType="solid"><fgColor rgb="FF000080"/></patternFill></fill></fills>
          <cellXfs><xf/><xf numFmtId="15" fillId="0"/><xf numFmtId="10" fillId="1"/></cellXfs></styleSheet>`,
      }),
    );
    // The two runs join to "rich" without the spoken text, and the second row is filled up with
    // blanks to the full width.
    expect(valuesOf(sheets[0])).toEqual([
      ["rich", "", "TRUE", "#DIV/0!", "a & b", "in", "1-Jan-26", "50.00%", "=SUM(G2)"],
      ["", "", "", "", "", "", "", "", ""],
    ]);
    // rowCount is the number of the last row that holds something, not how many there are: rows 2
    // and 9 give 9.
    expect(sheets[0]).toMatchObject({
      name: "Q1",
      rowNumbers: [2, 9],
      rowCount: 9,
      columnCount: 9,
      omittedRows: 0,
    });
    expect(sheets[0]?.rows[1]?.[1]).toEqual({ value: "", backgroundColor: "#000080" });
  });

  test("counts what lies beyond the limits", async () => {
    // Each row has cells in columns A and E. With 2 columns and 3 rows allowed, 5 - 2 = 3 columns
    // and 5 - 3 = 2 rows are omitted. The digit in E1 plays no part, as only the letters are read.
    const rows = '<row><c><v>1</v></c><c r="E1"><v>2</v></c></row>'.repeat(5);
    const workbook = await readXlsxWorkbook(xlsx([rows, rows, rows]), {
      maxSheets: 2,
      maxRows: 3,
      maxColumns: 2,
    });
    expect(workbook).toMatchObject({ sheetCount: 3, omittedSheets: 1 });
    expect(workbook.sheets.map(({ name }) => name)).toEqual(["Q1", "Q2"]);
    expect(workbook.sheets[0]).toMatchObject({ nonEmptyRowCount: 5, omittedRows: 2, omittedColumns: 3 });
    expect(valuesOf(workbook.sheets[0])).toEqual([
      ["1", ""],
      ["1", ""],
      ["1", ""],
    ]);
  });

  test("shows the tables of a workbook in which a chart has a sheet of its own", async () => {
    const relations = ["chartsheet", "worksheet"].map(
      (type, index) =>
        `<Relationship Id="s${index}" Type="${RELATIONSHIPS}/${type}" Target="worksheets/s${index}.xml"/>`,
    );
    const workbook = await readXlsxWorkbook(
      xlsx(["", "<row><c><v>1</v></c></row>"], {
        "xl/_rels/workbook.xml.rels": `<Relationships>${relations.join("")}</Relationships>`,
        "xl/worksheets/s0.xml": "<chartsheet/>",
      }),
      { maxSheets: 1 },
    );
    // The chart doesn't use up the limit of 1, so Q2 is shown. It still counts as a sheet, which
    // leaves 2 - 1 = 1 omitted.
    expect(workbook.sheets.map((sheet) => [sheet.name, valuesOf(sheet)])).toEqual([["Q2", [["1"]]]]);
    expect(workbook).toMatchObject({ sheetCount: 2, omittedSheets: 1 });
  });

  test("refuses what can't be read", async () => {
    const missing = "Spreadsheet sheet relationship is missing";
    await expect(
      readXlsxWorkbook(xlsx([""], { "xl/_rels/workbook.xml.rels": "<Relationships/>" })),
    ).rejects.toThrow(missing);
    // An unclosed element has to be an error, not a sheet of the rows read so far.
    await expect(
      readXlsxWorkbook(xlsx([""], { "xl/worksheets/s0.xml": "<worksheet><row>" })),
    ).rejects.toThrow();
    // Cut short, the archive loses its list of contents, which stands at the end of a ZIP file.
    await expect(readXlsxWorkbook(xlsx([""]).slice(0, 300))).rejects.toThrow();
    await expect(readXlsxWorkbook(strToU8("no package"))).rejects.toThrow();
  });

  test("refuses a small file whose one long text fills every cell", async () => {
    // 50 cells in each of 1,000 rows refer to one text of 10,000,000 characters, which would
    // display 500,000,000,000 characters from a file that packs down to very little.
    const repeated = '<c t="s"><v>0</v></c>'.repeat(50);
    const strings = { "xl/strings.xml": `<sst><si><t>${"x".repeat(10_000_000)}</t></si></sst>` };
    await expect(readXlsxWorkbook(xlsx([`<row>${repeated}</row>`.repeat(1_000)], strings))).rejects.toThrow(
      "too large",
    );
  });
});

describe("ODS", () => {
  function ods(tables: string, styles = ""): Uint8Array {
    // Styles must come before the tables, as the reader knows a colour only once its style has
    // gone by.
    const content = `<o:content xmlns:o="urn:o"><o:automatic-styles>${styles}</o:automatic-styles><o:body><o:spreadsheet>${tables}</o:spreadsheet></o:body></o:content>`;
    return pack({ "content.xml": content });
  }
  // The text goes in unescaped, so it may hold elements or even end the paragraph and begin
  // another. Attributes such as a repeat count go into more.
  const cell = (text: string, more = "") => `<t:table-cell ${more}><x:p>${text}</x:p></t:table-cell>`;
  // Blank rows and cells up to the far end of a sheet. They must neither be copied nor add to any
  // total.
  const REST =
    '<t:table-row t:number-rows-repeated="1048000"><t:table-cell t:number-columns-repeated="16384"/></t:table-row>';

  test("reads texts, covered and repeated cells, and leaves out the empty rest", async () => {
    // One repeated cell fills columns 1 and 2, the covered cell leaves 3 blank, and 4 joins two
    // paragraphs. The header row is row 1 and three blank rows follow, so the 7 stands in row 5;
    // it comes from the value attribute, as the only paragraph there belongs to a note.
    const { sheets } = await readOdsWorkbook(
      ods(`<t:table t:name="Plan"><t:table-header-rows><t:table-row>${cell("a<x:s x:c='2'/>b", 't:number-columns-repeated="2"')}
          <t:covered-table-cell/>${cell("<x:span>c</x:span></x:p><x:p>d")}<t:table-cell t:number-columns-repeated="16000"/></t:table-row></t:table-header-rows>
          <t:table-row t:number-rows-repeated="3"><t:table-cell/></t:table-row>
          <t:table-row><t:table-cell t:value="7"><o:annotation><x:p>note</x:p></o:annotation></t:table-cell></t:table-row>${REST}</t:table>`),
    );
    expect(valuesOf(sheets[0])).toEqual([
      ["a  b", "a  b", "", "c\nd"],
      ["7", "", "", ""],
    ]);
    expect(sheets[0]).toMatchObject({ name: "Plan", rowNumbers: [1, 5], rowCount: 5, columnCount: 4 });
  });

  test("counts repeated rows without making them", async () => {
    const rows = `<t:table-row t:number-rows-repeated="1000">${cell("x")}</t:table-row>`;
    const workbook = await readOdsWorkbook(
      ods(`<t:table>${rows}${REST}</t:table><t:table>${rows}</t:table><t:table>${rows}</t:table>`),
      { maxRows: 4, maxSheets: 2 },
    );
    // The third table is over the limit and only counted. In the second, 4 of 1,000 rows are kept
    // and 996 omitted.
    expect(workbook).toMatchObject({ sheetCount: 3, omittedSheets: 1 });
    expect(workbook.sheets.map(({ name }) => name)).toEqual(["Sheet 1", "Sheet 2"]);
    expect(workbook.sheets[1]).toMatchObject({
      rowNumbers: [1, 2, 3, 4],
      rowCount: 1000,
      nonEmptyRowCount: 1000,
      omittedRows: 996,
    });
  });

  test("shows colours of cells and columns, but not those that go on to the sheet's end", async () => {
    const style = '<s:style s:name="c1"><s:table-cell-properties f:background-color="#FFEE00"/></s:style>';
    const { sheets } = await readOdsWorkbook(
      ods(
        `<t:table><t:table-column/><t:table-column t:default-cell-style-name="c1"/>
          <t:table-row><t:table-cell t:style-name="c1"/>${cell("x")}<t:table-cell t:style-name="c1" t:number-columns-repeated="16000"/></t:table-row>
          <t:table-row t:number-rows-repeated="1048000"><t:table-cell t:style-name="c1"/></t:table-row></t:table>`,
        style,
      ),
    );
    // The blank first cell has a style of its own, and "x" takes the colour of column 2. The
    // blanks repeated 16,000 times exceed the column limit and the coloured row repeated 1,048,000
    // times the row limit, so one row of two cells is left.
    expect(sheets[0]?.rows).toEqual([
      [
        { value: "", backgroundColor: "#ffee00" },
        { value: "x", backgroundColor: "#ffee00" },
      ],
    ]);
  });

  // Each text is tried as the package itself and as content.xml in a whole package. Text without
  // any element must not pass for an empty workbook.
  test.each(["no package", "content"])("refuses a damaged file: %s", async (text) => {
    await expect(readOdsWorkbook(strToU8(text))).rejects.toThrow();
    await expect(readOdsWorkbook(pack({ "content.xml": text }))).rejects.toThrow();
  });
});
