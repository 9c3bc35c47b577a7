const PICTURE = String.raw`[\p{ExtPict}\p{EMod}][\uFE0F\p{EMod}]?`;

/** Flags, keys and pictures; of pictures several may be joined into one. */
const EMOJI = new RegExp(
  String.raw`^(?:\p{RI}{1,2}|[\d#*]\uFE0F?\u20E3|${PICTURE}[\u{E0020}-\u{E007F}]{0,8}(?:\u200D${PICTURE}){0,8})$`,
  "u",
);

/** Whether a text is one emoji, and so as wide as a character. */
export function isEmoji(text: string): boolean {
  return EMOJI.test(text);
}
