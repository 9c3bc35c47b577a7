const KINDS: readonly (readonly [type: string, isKind: (bytes: Uint8Array) => boolean])[] = [
  ["image/png", startsWith("\x89PNG\r\n\x1a\n")],
  ["image/jpeg", startsWith("\xff\xd8\xff")],
  ["image/gif", (bytes) => startsWith("GIF87a")(bytes) || startsWith("GIF89a")(bytes)],
  ["image/webp", (bytes) => startsWith("RIFF")(bytes) && startsWith("WEBP")(bytes.subarray(8))],
];

const LONGEST_START = 12;

/** The type of the picture that a file holds, whatever its name says; nothing for any other file. */
export async function imageKind(file: Blob): Promise<string | undefined> {
  const bytes = new Uint8Array(await file.slice(0, LONGEST_START).arrayBuffer());
  return KINDS.find(([, isKind]) => isKind(bytes))?.[0];
}

function startsWith(text: string): (bytes: Uint8Array) => boolean {
  return (bytes) => Array.from(text).every((character, index) => bytes[index] === character.charCodeAt(0));
}
