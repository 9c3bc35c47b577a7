import { expect, test } from "vitest";
import { formatExportFileSize } from "./format-export-file-size";

const KB = 1024;

// Pins the labels at the edges where the unit or the decimals change, and that GB is never
// outgrown.
test.each([
  [null, "-"],
  [0, "0 B"],
  [1023, "1023 B"],
  [1536, "1.5 KB"],
  [10 * KB - 1, "10.0 KB"],
  [10 * KB, "10 KB"],
  [KB ** 2, "1.0 MB"],
  [5000 * KB ** 3, "5000 GB"],
])("%s bytes read %s", (bytes, text) => {
  expect(formatExportFileSize(bytes)).toBe(text);
});
