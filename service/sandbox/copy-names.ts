/** Disks take 255 bytes; a number may still be added. */
const MAX_BYTES = 200;

/** What some disk refuses, what leads into another folder and what a terminal wouldn't show. */
const UNFIT = /[/\\<>:"|?*\p{Cc}\p{Cf}]+/gu;

/**
 * The name under which something lies in a shell's folder. Titles are anybody's words: none of them leads out of the
 * folder, hides a file or reads like an option of a command.
 */
export function copyName(title: string, isTaken: (name: string) => boolean): string {
  const plain = title
    .toWellFormed()
    .normalize("NFC")
    .replace(UNFIT, "-")
    .replace(/^[\s.-]+|(?<![\s.])[\s.]+$/g, "");
  const [, stem = "", ending = ""] = /^(.+?)(\.[^.\s]{1,16})?$/su.exec(plain) ?? [];
  const name = (shorten(stem, MAX_BYTES) || "file") + ending;
  return isTaken(name) ? freeName(name, isTaken) : name;
}

/** "notes-2.md" for a second "notes.md". */
export function freeName(name: string, isTaken: (name: string) => boolean): string {
  const dot = name.lastIndexOf(".");
  const [stem, ending] = dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ""];
  for (let number = 2; ; number++) {
    const free = `${stem}-${number}${ending}`;
    if (!isTaken(free)) return free;
  }
}

function shorten(text: string, bytes: number): string {
  let kept = "";
  let length = 0;
  for (const character of text) {
    length += Buffer.byteLength(character);
    if (length > bytes) break;
    kept += character;
  }
  return kept;
}
