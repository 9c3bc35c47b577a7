/*
 * Gives shapeComputerUseResult answers within and beyond its limits, and checks what is kept, what
 * is dropped, and that a loss shows in the text or in degraded. The pictures are encoded by sharp
 * itself, so the real conversion runs.
 */
import { randomFillSync } from "node:crypto";
import sharp from "sharp";
import { expect, test } from "vitest";
import { answerOf } from "../testing";
import { IMAGE_LIMIT } from "./fit-image";
import { shapeComputerUseResult, TEXT_LIMIT } from "./shape-computer-use-result";

/** A picture that hardly gets smaller, whatever is done. */
async function noise(width: number, height: number): Promise<string> {
  const raw = { width, height, channels: 3 as const };
  // Three random bytes for each dot: 1000 × 1000 dots are 3,000,000 bytes, or about 4,000,000
  // characters of base64, twice what IMAGE_LIMIT allows.
  const dots = randomFillSync(Buffer.alloc(width * height * 3));
  return (await sharp(dots, { raw }).png({ compressionLevel: 0 }).toBuffer()).toString("base64");
}

const withPicture = (dataBase64: string) => ({
  ...answerOf("Done"),
  images: [{ mimeType: "image/png", dataBase64 }],
});

test("a picture passes as it is, else in fewer bytes, else not at all", async () => {
  // A picture of 1200 bytes of colour is far below the limit, so the very same base64 has to come
  // back, not a new encoding of it.
  const small = await noise(20, 20);
  const fitting = await shapeComputerUseResult(withPicture(small));
  expect(fitting.images).toEqual([{ mime_type: "image/png", data_base64: small }]);

  const large = await shapeComputerUseResult(withPicture(await noise(1000, 1000)));
  expect(large.images).toMatchObject([{ mime_type: "image/jpeg" }]);
  expect(large.images[0]?.data_base64.length).toBeLessThanOrEqual(IMAGE_LIMIT);

  // The last one is the valid picture cut to 400 characters. Its beginning is intact, so the
  // damage shows only when the picture is read whole.
  for (const damaged of ["", "bm90IGEgcGljdHVyZQ==", small.slice(0, 400)]) {
    expect(await shapeComputerUseResult(withPicture(damaged))).toMatchObject({
      images: [],
      text: "The screenshot was unavailable.\n\nDone",
      degraded: true,
    });
  }
});

test("a long text is cut to the limit, and says so first", async () => {
  // Each emoji takes two places, so the text is 120,000 long. The notice counts towards the limit,
  // and no half of a character may be left at the cut.
  const { text, degraded } = await shapeComputerUseResult(answerOf("😀".repeat(TEXT_LIMIT)));
  expect(text).toMatch(/^The result text was truncated to fit the size limit\.\n\n😀/);
  expect([text.length, text.isWellFormed(), degraded]).toEqual([TEXT_LIMIT, true, true]);
});

// An array, broken JSON and an object of more than 60,000 characters are all left out and
// reported. Where there was no structured data, nothing is lost, so the last row isn't degraded.
test.each([
  { structuredJson: "[1]", kept: null, degraded: true },
  { structuredJson: "{", kept: null, degraded: true },
  { structuredJson: `{"a":"${"b".repeat(100_000)}"}`, kept: null, degraded: true },
  { structuredJson: '{"a":1}', kept: { a: 1 }, degraded: false },
  { structuredJson: undefined, kept: null, degraded: false },
])("of structured data only a small object is kept: $kept", async ({ structuredJson, kept, degraded }) => {
  const result = await shapeComputerUseResult({ ...answerOf(""), structuredJson } as never);
  expect(result).toMatchObject({ structured: kept, degraded });
});

test("what the driver refused is an error, even if it doesn't call it one", async () => {
  // isError is false in this answer: the status alone makes it an error, and the code is taken
  // from the structured data because the answer has none of its own.
  const refused = answerOf("No", { status: "refused", code: "protected_app" });
  expect(await shapeComputerUseResult(refused)).toMatchObject({
    is_error: true,
    error_code: "protected_app",
  });
});
