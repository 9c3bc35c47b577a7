/*
 * Checks the refusal text at its borders: a file of exactly the limit passes, and one byte more is
 * refused.
 */
import { expect, test } from "vitest";
import { imageRefusal } from "./image-rules";

const TEN_MEBIBYTES = 10_485_760;

// The limit of 1,572,864 bytes is 1.5 times 1,048,576 and reads as 2 MB, so the message rounds it.
test.each([
  ["image/png", TEN_MEBIBYTES, TEN_MEBIBYTES, "MB", undefined],
  ["image/png", TEN_MEBIBYTES + 1, TEN_MEBIBYTES, "MB", "Image file must be smaller than 10MB"],
  ["image/svg+xml", TEN_MEBIBYTES + 1, TEN_MEBIBYTES, " MB", "Image file must be smaller than 10 MB"],
  ["image/jpeg", 2_000_000, 1_572_864, " MB", "Image file must be smaller than 2 MB"],
  ["image/gif", 10, TEN_MEBIBYTES, "MB", "Please select a JPG, PNG, or SVG image file"],
] as const)("%s of %i bytes under a limit of %i", (type, size, limit, megabytes, refusal) => {
  expect(imageRefusal({ type, size }, limit, megabytes)).toBe(refusal);
});
