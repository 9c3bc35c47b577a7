/*
 * Checks how parseDelimitedText splits text into rows and cells, numbers the rows, handles an
 * unclosed quote and counts what lies beyond its limits.
 */
import { expect, test } from "vitest";
import { parseDelimitedText } from "./read-delimited";

const WARNING = "This file appears malformed (unterminated quoted value); the preview may be inaccurate.";

// Each case holds a name, the text, the expected cells and the row numbers. Numbers count records
// and not lines: after the quoted line break "d,e" is 2, though it stands on the third line. An
// empty record is left out but still counted, hence 1 and 3, and the short row "c" is filled up
// with an empty cell.
test.each([
  ["a quoted delimiter", 'a,"b,c"\n', [["a", "b,c"]], [1]],
  ["a doubled quote", '"say ""hi""",b', [['say "hi"', "b"]], [1]],
  [
    "a quoted line break",
    '"a\r\nb",c\nd,e',
    [
      ["a\nb", "c"],
      ["d", "e"],
    ],
    [1, 2],
  ],
  ["quotes within a field", 'a" b "c,d', [["a b c", "d"]], [1]],
  [
    "an empty line between rows",
    "a,b\n\nc",
    [
      ["a", "b"],
      ["c", ""],
    ],
    [1, 3],
  ],
  ["every kind of line end", "a\r\nb\nc\rd", [["a"], ["b"], ["c"], ["d"]], [1, 2, 3, 4]],
  ["blanks only", " , \n x ,", [["x", ""]], [2]],
])("reads %s", (_, text, rows, numbers) => {
  const [sheet] = parseDelimitedText(text, { delimiter: "," }).sheets;
  expect(sheet?.rows.map((row) => row.map(({ value }) => value))).toEqual(rows);
  expect(sheet?.rowNumbers).toEqual(numbers);
});

// The open quote takes in the rest of the text, line break included, so "d\ne" is one cell.
test("reads a text that ends within quotes as far as it goes, and warns", () => {
  const { sheets, warning } = parseDelimitedText('a\tb\nc\t"d\ne', { delimiter: "\t", sheetName: "Stock" });
  expect(warning).toBe(WARNING);
  expect(sheets[0]).toMatchObject({
    name: "Stock",
    rows: [
      [{ value: "a" }, { value: "b" }],
      [{ value: "c" }, { value: "d\ne" }],
    ],
  });
});

// With a limit of 2, the third record is still read and counted as omitted. Given 3 records the
// count is exact; given 4 it is only a lower bound, as reading stopped before the last.
test.each([
  [3, { omittedRows: 1, rowCount: 3, nonEmptyRowCountIsLowerBound: false }],
  [4, { omittedRows: 1, rowCount: 3, nonEmptyRowCountIsLowerBound: true }],
  [100_000, { omittedRows: 1, rowCount: 3, rowCountIsLowerBound: true, columnCountIsLowerBound: true }],
])("stops one record after its limit of 2, given %d", (count, expected) => {
  // Each record has three cells, such as "0,b,c", so a limit of 2 columns omits one.
  const text = Array.from({ length: count }, (_, index) => `${index},b,c`).join("\n");
  const [sheet] = parseDelimitedText(text, { delimiter: ",", maxRows: 2, maxColumns: 2 }).sheets;
  expect(sheet).toMatchObject({ ...expected, visibleColumnCount: 2, omittedColumns: 1 });
  expect(sheet?.rows).toHaveLength(2);
});
