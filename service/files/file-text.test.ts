/*
 * Runs fileText on whole files and compares the text that comes out. Small presentations are
 * zipped in memory, to test the unpacking limit and the order of slides, while workbooks come from
 * the seeded sample files.
 */
import { readFileSync } from "node:fs";
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { fileText } from "./file-text";

const read = (bytes: Buffer, name: string) => fileText(bytes, name, new AbortController().signal);

const sample = (name: string) =>
  read(readFileSync(new URL(`../seeds/sample-files/${name}`, import.meta.url)), name);

const slide = Buffer.from("<a:p>Words</a:p>");

/** Slides whose list of contents says of each that it is so large. */
function slidesOf(slides: number, slideBytes: number): Buffer {
  const names = Array.from({ length: slides }, (_, index) => `ppt/slides/slide${index + 1}.xml`);
  const file = Buffer.from(zipSync(Object.fromEntries(names.map((name) => [name, slide])), { level: 0 }));
  const entry = Buffer.from("PK\x01\x02");
  for (let place = file.indexOf(entry); place >= 0; place = file.indexOf(entry, place + 1)) {
    // Overwrites the unpacked size in each central directory entry, while the slide itself stays a
    // few bytes long.
    file.writeUInt32LE(slideBytes, place + 24);
  }
  return file;
}

test("of a small file that would fill the memory only a part is unpacked", async () => {
  // The limit of 128 MiB has room for two slides of 60 MiB, so the other three are left out.
  const text = await read(slidesOf(5, 60 * 2 ** 20), "costs.pptx");
  expect(text?.match(/\[Slide \d\]/g)).toEqual(["[Slide 1]", "[Slide 2]"]);
});

test("a workbook reads as people see it: sheets by name, cells by their place and in their format", async () => {
  const tours = await sample("tour-book.xlsx");
  // The line of column letters starts with a tab because the row numbers stand below that empty
  // corner.
  expect(tours).toContain("[Sheet “Tours”]\n\tA\tB\tC\tD\tE\tF\tG\n1\tDay\tBoat\t");
  expect(tours).toContain("\n2\t2026-05-01\tAlma\t8\t18.50 €\t33 %\tFALSE\t148.00 €\n");
  expect(await sample("stock.ods")).toContain("[Sheet “Stock”]\n\tA\tB\tC\n1\tPart\tShelf\tLeft\n");
});

test("slides are numbered as they are shown, wherever they lie in the file", async () => {
  const relation = (id: number) => `<Relationship Target="slides/slide${id}.xml" Id="r${id}"/>`;
  // The list names r2 before r1, so slide2.xml has to come out as the first slide, against the
  // order of the file names.
  const texts = {
    "ppt/presentation.xml": '<p:sldIdLst><p:sldId id="9" r:id="r2"/><p:sldId id="8" r:id="r1"/></p:sldIdLst>',
    "ppt/_rels/presentation.xml.rels": relation(1) + relation(2),
    "ppt/slides/slide1.xml": "<a:p>The end&#8230;</a:p>",
    "ppt/slides/slide2.xml": "<a:p>Welcome</a:p>",
  };
  const file = zipSync(
    Object.fromEntries(Object.entries(texts).map(([path, text]) => [path, strToU8(text)])),
  );
  // Each paragraph ends with a line break and slides are joined by two more, which makes three
  // after "Welcome".
  expect(await read(Buffer.from(file), "a.pptx")).toBe("[Slide 1]\nWelcome\n\n\n[Slide 2]\nThe end…\n");
});
