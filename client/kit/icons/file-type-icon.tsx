/*
 * Picks an icon for a file by testing its content type and its name against an ordered list of
 * patterns, then draws it. The component only hands the chosen name and its remaining props to
 * `Icon`, so the choice can also be had without drawing anything.
 */
import { Icon, type IconProps } from "./icon";
import type { IconName } from "./registry";

/** The first that fits counts. */
const FILE_TYPES: readonly (readonly [pattern: RegExp, icon: IconName])[] = [
  [/^image\/|\.(png|jpe?g|gif|webp|svg|heic|avif)$/, "IconImages3"],
  [/^video\/|\.(mp4|mov|webm|mkv)$/, "IconVideo"],
  [/^audio\/|\.(mp3|wav|m4a|ogg|flac)$/, "IconWaveform"],
  [/spreadsheet|ms-excel|\/csv|\.(csv|tsv|xlsx?|numbers)$/, "IconTable"],
  [/json|javascript|typescript|x-sh|\.(jsx?|tsx?|py|rb|go|rs|java|c|cpp|css|sh|ya?ml)$/, "IconCode"],
  [/^text\/|pdf|word|\.(txt|md|pdf|docx?|html?)$/, "IconFileText"],
];

interface FileTypeIconProps extends Omit<IconProps, "name"> {
  readonly contentType: string | null | undefined;
  readonly filename: string | null | undefined;
}

/** The icon of a kind of file. */
export function FileTypeIcon({ contentType, filename, ...props }: FileTypeIconProps) {
  return <Icon name={fileTypeIcon(contentType, filename)} {...props} />;
}

/** The name of that icon. */
export function fileTypeIcon(
  contentType: string | null | undefined,
  filename: string | null | undefined,
): IconName {
  const marks = [contentType, filename].map((mark) => mark?.toLowerCase() ?? "");
  // The order of the patterns decides, not that of the marks: `text/csv` gets `IconTable`, since
  // that row stands before the one for `^text\/`.
  const known = FILE_TYPES.find(([pattern]) => marks.some((mark) => pattern.test(mark)));
  return known?.[1] ?? "IconFileBend";
}
