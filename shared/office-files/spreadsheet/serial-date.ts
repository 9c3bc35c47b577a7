/**
 * Writes a spreadsheet's serial day number as text by a date format. formatSerialDate splits the
 * pieces that aren't literal into codes, rounds the serial to the smallest unit shown, makes a
 * date of it and has datePart write each code. An "m" may be a month or a minute, so isMinute
 * looks at its neighbours, and minutes are passed on as "n". Dates are built and read in UTC
 * throughout, so the local time zone changes nothing.
 */
const DAY_MS = 86_400_000;
const DAY_SECONDS = 86_400;
/** Day 0, as counted from day 61 on: the first program counted a 29 February 1900 that never was. */
const FIRST_DAY = Date.UTC(1899, 11, 30);
const FIRST_DAY_OF_1904 = Date.UTC(1904, 0, 1);
/**
 * 31 December 9999, counted from FIRST_DAY.
 */
const LAST_DAY = 2_958_465;
const MISSING_DAY = 60;

const names = (options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat("en-US", { ...options, timeZone: "UTC" });
const MONTH = names({ month: "long" });
const SHORT_MONTH = names({ month: "short" });
const MONTH_LETTER = names({ month: "narrow" });
const WEEKDAY = names({ weekday: "long" });
const SHORT_WEEKDAY = names({ weekday: "short" });

/**
 * AM/PM has to match as one code, or its M would be read as a month. The last alternative takes
 * any other character singly, so nothing of the format is lost.
 */
const CODES = /\[(?:h+|m+|s+)\]|AM\/PM|A\/P|y+|m+|d+|h+|s+|\.0+|[\s\S]/gi;

/** A piece of a format: a text to show as it is, or codes for digits and dates. */
export interface FormatPiece {
  readonly text: string;
  readonly isLiteral: boolean;
}

/** Dates are counted in days, times as fractions of one. Nothing for a number that no date has. */
export function formatSerialDate(
  serial: number,
  pieces: readonly FormatPiece[],
  startsIn1904: boolean,
): string | undefined {
  if (serial < 0 || serial > LAST_DAY) return undefined;
  const codes = pieces.flatMap(({ text, isLiteral }): FormatPiece[] =>
    isLiteral ? [{ text, isLiteral }] : (text.match(CODES) ?? []).map((code) => ({ text: code, isLiteral })),
  );
  const decimals = codes.find(({ text, isLiteral }) => !isLiteral && /^\.0/.test(text))?.text.length ?? 1;
  // Steps per second: ".00" has length 3 and gives 10 ** 2 = 100, no fraction gives 1. Dates hold
  // no more than milliseconds, hence the 3.
  const step = 10 ** Math.min(decimals - 1, 3);
  // Rounded before it is split, so that all parts agree: 0.999999 is 86,399.9136 seconds, which
  // becomes 86,400 and so midnight of the next day.
  const seconds = Math.round(serial * DAY_SECONDS * step) / step;
  // Day 1 needs the extra day to be 1 January 1900; day 61 is 1 March without it.
  const firstDay = startsIn1904 ? FIRST_DAY_OF_1904 : FIRST_DAY + (serial < MISSING_DAY ? DAY_MS : 0);
  const date = new Date(firstDay + seconds * 1000);
  const hasHalfDays = codes.some(({ text, isLiteral }) => !isLiteral && /^a(m\/pm|\/p)$/i.test(text));
  return codes
    .map(({ text, isLiteral }, index) => {
      if (isLiteral) return text;
      const code = text.toLowerCase();
      return datePart(isMinute(codes, index) ? code.replaceAll("m", "n") : code, date, seconds, hasHalfDays);
    })
    .join("")
    .trim();
}

/** "m" is a minute after hours and before seconds, and else a month. */
function isMinute(codes: readonly FormatPiece[], index: number): boolean {
  if (!/^m{1,2}$/i.test(codes[index]?.text ?? "")) return false;
  const isTimePart = ({ text, isLiteral }: FormatPiece) => !isLiteral && /^\[?[ymdhs]/i.test(text);
  // Only the nearest code on each side counts: "mm" is a minute in "h:mm" and "mm:ss", but a month
  // in "yyyy-mm-dd".
  const before = codes.slice(0, index).findLast(isTimePart);
  const after = codes.slice(index + 1).find(isTimePart);
  return /^\[?h/i.test(before?.text ?? "") || /^\[?s/i.test(after?.text ?? "");
}

function datePart(code: string, date: Date, seconds: number, hasHalfDays: boolean): string {
  const padded = (value: number) => String(value).padStart(Math.min(code.replace(/\W/g, "").length, 2), "0");
  const hours = date.getUTCHours();
  // Bracketed codes count the whole time, not the time of day: 1.5 days give 36 for "[h]".
  if (/^\[h/.test(code)) return padded(Math.floor(seconds / 3600));
  if (/^\[m/.test(code)) return padded(Math.floor(seconds / 60));
  if (/^\[s/.test(code)) return padded(Math.floor(seconds));
  if (code === "am/pm") return hours < 12 ? "AM" : "PM";
  if (code === "a/p") return hours < 12 ? "A" : "P";
  if (/^y/.test(code)) return String(date.getUTCFullYear()).slice(code.length > 2 ? 0 : 2);
  // Longer codes are tested first, as the shorter patterns below would match them too.
  if (/^mmmmm$/.test(code)) return MONTH_LETTER.format(date);
  if (/^mmm/.test(code)) return (code.length > 3 ? MONTH : SHORT_MONTH).format(date);
  if (/^ddd/.test(code)) return (code.length > 3 ? WEEKDAY : SHORT_WEEKDAY).format(date);
  if (/^m/.test(code)) return padded(date.getUTCMonth() + 1);
  if (/^d/.test(code)) return padded(date.getUTCDate());
  // On the twelve-hour clock, 0 and 12 both show as 12.
  if (/^h/.test(code)) return padded(hasHalfDays ? hours % 12 || 12 : hours);
  if (/^n/.test(code)) return padded(date.getUTCMinutes());
  if (/^s/.test(code)) return padded(date.getUTCSeconds());
  if (/^\.0/.test(code))
    return (date.getUTCMilliseconds() / 1000).toFixed(Math.min(code.length - 1, 3)).slice(1);
  return code;
}
