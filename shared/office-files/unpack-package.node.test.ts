/*
 * Checks that unpackPackage limits how much it unpacks and refuses what is damaged. The archives
 * come from zipSync, and two of the tests then overwrite fields in the list of contents, so that
 * it states other sizes or places than the true ones.
 */
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { MAX_UNPACKED_BYTES, unpackPackage } from "./unpack-package";

const TEXT = strToU8("<a/>".repeat(1000));

/** A package whose list of contents says another unpacked size of its one part. */
function claiming(size: number): Uint8Array {
  const archive = zipSync({ "a.xml": TEXT });
  const view = new DataView(archive.buffer);
  // The end record takes the last 22 bytes, as the archive has no comment. Its offset 16 tells
  // where the list of contents begins, and offset 24 of an entry there is the unpacked size.
  const end = archive.length - 22;
  view.setUint32(view.getUint32(end + 16, true) + 24, size, true);
  return archive;
}

test("a small package doesn't fill the window's memory", async () => {
  // Nothing but zeros: a thousandth of its size.
  const part = new Uint8Array(MAX_UNPACKED_BYTES / 8 + 1);
  const names = Array.from({ length: 8 }, (_, index) => `${index}.bin`);
  const archive = zipSync(Object.fromEntries(names.map((name) => [name, part])), { level: 1 });
  // Each part is one byte over an eighth of the limit, so eight are too many, while one alone
  // fits.
  await expect(unpackPackage(archive)).rejects.toThrow("too large");
  await expect(unpackPackage(archive, (name) => name === "0.bin")).resolves.toHaveProperty("size", 1);
});

test("many parts that name the same bytes are counted each", async () => {
  const names = Array.from({ length: 8 }, (_, index) => `${index}.bin`);
  const bytes = new Uint8Array(MAX_UNPACKED_BYTES / 8 + 1);
  const archive = zipSync(
    { a: bytes, ...Object.fromEntries(names.map((name) => [name, TEXT])) },
    { level: 0 },
  );
  const view = new DataView(archive.buffer);
  let entry = view.getUint32(archive.length - 6, true);
  for (const name of ["a", ...names]) {
    // Makes each entry point to the stored bytes of the first part and state an unpacked size of
    // 0, so the limit can't rest on stated sizes.
    view.setUint32(entry + 20, bytes.length, true);
    view.setUint32(entry + 24, 0, true);
    view.setUint32(entry + 42, 0, true);
    entry += 46 + name.length;
  }
  await expect(unpackPackage(archive)).rejects.toThrow("too large");
});

test("nothing is unpacked beyond the size that the package states", async () => {
  const parts = await unpackPackage(claiming(10));
  // The part really holds 4,000 bytes.
  expect(parts.get("a.xml")).toHaveLength(10);
  await expect(unpackPackage(claiming(4_000_000_000))).rejects.toThrow();
});

test("what is no whole package is refused", async () => {
  const archive = zipSync({ "a.xml": TEXT });
  for (const file of [new Uint8Array(), TEXT, archive.subarray(0, archive.length / 2)]) {
    await expect(unpackPackage(file)).rejects.toThrow();
  }
});
