/** The marks of the two kinds of UTF-16, which some programs write. */
const UTF_16_MARKS = [
  [0xff, 0xfe, "utf-16le"],
  [0xfe, 0xff, "utf-16be"],
] as const;

/** A text's letters. Much of what office programs save as text isn't UTF-8 but the encoding of their system. */
export function decodeText(bytes: Uint8Array): string {
  const marked = UTF_16_MARKS.find(([first, second]) => bytes[0] === first && bytes[1] === second);
  if (marked) return new TextDecoder(marked[2]).decode(bytes);
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder("windows-1252").decode(bytes);
  }
}
