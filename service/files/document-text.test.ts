/*
 * Checks the limit on unpacked bytes with a tiny workbook whose zip directory claims far larger
 * sheets.
 */
import { zipSync } from "fflate";
import { expect, test } from "vitest";
import { documentText } from "./document-text";

const sheet = Buffer.from("<row><c><v>1</v></c></row>");

/** A table whose list of contents says of each sheet that it is so large. */
function tableOf(sheets: number, sheetBytes: number): Buffer {
  const names = Array.from({ length: sheets }, (_, index) => `xl/worksheets/sheet${index + 1}.xml`);
  const file = Buffer.from(zipSync(Object.fromEntries(names.map((name) => [name, sheet])), { level: 0 }));
  const entry = Buffer.from("PK\x01\x02");
  for (let place = file.indexOf(entry); place >= 0; place = file.indexOf(entry, place + 1)) {
    // In a central directory entry, offset 24 holds the unpacked size. Only this claim grows; the
    // sheets stay tiny.
    file.writeUInt32LE(sheetBytes, place + 24);
  }
  return file;
}

test("of a small file that would fill the memory only a part is unpacked", async () => {
  // Two claims of 60 MiB fit into 128 MiB, a third does not.
  const file = tableOf(5, 60 * 2 ** 20);
  const text = await documentText(file, "costs.xlsx", new AbortController().signal);
  expect(text?.match(/\[Sheet \d\]/g)).toEqual(["[Sheet 1]", "[Sheet 2]"]);
});
