/*
 * Checks readZip from outside: what it gives back for a sound archive, and with which words it
 * refuses a bad one. The sound archive mixes packed and unpacked files, folders, backslashes and a
 * link. Most bad ones start from a real archive in which a few bytes of the list of contents are
 * overwritten, so that list and content contradict each other.
 */
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { readZip } from "./zip-archive";

/**
 * Counted from an entry's mark, the place where the list notes the unpacked size.
 */
const LISTED_SIZE = 24;
const LONG = "one line, again and again\n".repeat(500);

/** An archive that says something else of its first file where it lists it. */
function changedList(change: (archive: Buffer, entry: number) => void): Buffer {
  const archive = Buffer.from(zipSync({ "SKILL.md": strToU8(LONG) }));
  // These four bytes are the mark 0x02014b50 in little-endian order; the first hit is the entry of
  // SKILL.md, the only file.
  change(archive, archive.indexOf(Buffer.from([0x50, 0x4b, 0x01, 0x02])));
  return archive;
}

test("every file comes out as it went in, packed or not, whichever system packed it", async () => {
  const archive = zipSync({
    "SKILL.md": strToU8(LONG),
    "pictures/größe.png": [new Uint8Array([0, 255, 7]), { level: 0 }],
    "examples\\short.md": strToU8("Short"),
    "./empty.txt": new Uint8Array(),
    "pictures/": new Uint8Array(),
    ".": new Uint8Array(),
    // As Unix notes it: a link to a file of whoever unpacks it.
    link: [strToU8("/etc/passwd"), { os: 3, attrs: 0o120777 << 16 }],
  });
  const files = await readZip(Buffer.from(archive));
  // Folders, the dot and the link are gone. Latin-1 turns each byte into one character, so bytes
  // that are no valid UTF-8 compare exactly.
  expect([...files].map(([place, bytes]) => [place, bytes.toString("latin1")])).toEqual([
    ["SKILL.md", LONG],
    ["pictures/größe.png", "\x00\xff\x07"],
    ["examples/short.md", "Short"],
    ["empty.txt", ""],
  ]);
});

// A size of 100,000,001 is one byte over the limit and is refused from the list alone. A size of
// 10 fails while unpacking, as LONG has 13,000 bytes.
test.each([
  ["no archive at all", Buffer.from("Not packed"), "no zip package"],
  ["nothing", Buffer.alloc(0), "no zip package"],
  ["one that was cut off", changedList(() => {}).subarray(40), "no zip package"],
  ...["../SKILL.md", "a/../../b.md", "/etc/notes", "C:\\notes.md", "..\\notes.md"].map(
    (name): [string, Buffer, string] => [
      name,
      Buffer.from(zipSync({ [name]: strToU8("Out") })),
      `“${name}” would lie outside`,
    ],
  ),
  [
    "more than it may hold",
    changedList((archive, entry) => archive.writeUInt32LE(100_000_001, entry + LISTED_SIZE)),
    "larger than 100 MB",
  ],
  [
    "more than it says",
    changedList((archive, entry) => archive.writeUInt32LE(10, entry + LISTED_SIZE)),
    "“SKILL.md” is damaged",
  ],
  [
    "other bytes than it says",
    changedList((archive, entry) => archive.writeUInt32LE(1, entry + 16)),
    "“SKILL.md” is damaged",
  ],
  ["a locked file", changedList((archive, entry) => archive.writeUInt16LE(1, entry + 8)), "password"],
])("refuses %s", async (_, archive, reason) => {
  await expect(readZip(archive)).rejects.toMatchObject({
    status: 422,
    detail: expect.stringContaining(reason),
  });
});
