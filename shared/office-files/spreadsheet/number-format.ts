import { type FormatPiece, formatSerialDate } from "./serial-date";

/** The formats that files name by their number only. */
const BUILT_IN_FORMATS: Readonly<Record<number, string>> = {
  1: "0",
  2: "0.00",
  3: "#,##0",
  4: "#,##0.00",
  5: "$#,##0;($#,##0)",
  6: "$#,##0;($#,##0)",
  7: "$#,##0.00;($#,##0.00)",
  8: "$#,##0.00;($#,##0.00)",
  9: "0%",
  10: "0.00%",
  11: "0.00E+00",
  14: "m/d/yyyy",
  15: "d-mmm-yy",
  16: "d-mmm",
  17: "mmm-yy",
  18: "h:mm AM/PM",
  19: "h:mm:ss AM/PM",
  20: "h:mm",
  21: "h:mm:ss",
  22: "m/d/yyyy h:mm",
  37: "#,##0;(#,##0)",
  38: "#,##0;(#,##0)",
  39: "#,##0.00;(#,##0.00)",
  40: "#,##0.00;(#,##0.00)",
  41: '#,##0;(#,##0);"-"',
  42: '$#,##0;($#,##0);"-"',
  43: '#,##0.00;(#,##0.00);"-"',
  44: '$#,##0.00;($#,##0.00);"-"',
  45: "mm:ss",
  46: "[h]:mm:ss",
  47: "mm:ss.0",
  48: "0.0E+0",
};

/** Digits beyond these come from how machines store numbers. */
const SHOWN_DIGITS = 10;
/** More can't be asked of the page's own number formats. */
const MAX_DIGITS = 20;

export function builtInFormat(id: number): string | undefined {
  return BUILT_IN_FORMATS[id];
}

/** A cell's number as its format displays it; as it is where there is none, or one that isn't known. */
export function formatNumber(value: number, format: string | undefined, startsIn1904 = false): string {
  if (!format || /^(general|@)$/i.test(format)) return plainNumber(value);
  const { section, showsSign } = chooseSection(value, format);
  const pieces = splitSection(section);
  const codes = pieces.map(({ text, isLiteral }) => (isLiteral ? "" : text)).join(" ");
  if (/general/i.test(codes)) return plainNumber(value);
  if (/[ymdhs]/i.test(codes)) return formatSerialDate(value, pieces, startsIn1904) ?? plainNumber(value);
  // Fractions, as in "1 3/4".
  if (/[0#?] *\/ *[\d#?]/.test(codes)) return plainNumber(value);

  const percents = codes.split("%").length - 1;
  const text = fillDigits(Math.abs(value) * 100 ** percents, pieces).trim();
  return value < 0 && showsSign && /[1-9]/.test(text) ? `-${text}` : text;
}

function plainNumber(value: number): string {
  return String(Number.isInteger(value) ? value : Number(value.toPrecision(SHOWN_DIGITS)));
}

/** A format has sections for numbers above, below and of zero, or for those that meet a condition. */
function chooseSection(value: number, format: string): { section: string; showsSign: boolean } {
  const sections = splitSections(format);
  const [first = "", second, third] = sections;
  if (/\[[<>=]/.test(first)) {
    const fitting = sections.slice(0, 3).find((section) => meetsCondition(value, section));
    return { section: fitting ?? first, showsSign: true };
  }
  if (value < 0 && second) return { section: second, showsSign: false };
  return { section: value === 0 && third !== undefined ? third : first, showsSign: true };
}

function splitSections(format: string): string[] {
  const sections = [""];
  for (const [part] of format.matchAll(/"[^"]*"?|\\.|\[[^\]]*\]|[\s\S]/g)) {
    if (part === ";") sections.push("");
    else sections.push(`${sections.pop()}${part}`);
  }
  return sections;
}

function meetsCondition(value: number, section: string): boolean {
  const [, comparison, text] = /\[([<>=]+)(-?[\d.]+)\]/.exec(section) ?? [];
  const limit = Number(text);
  if (comparison === "<") return value < limit;
  if (comparison === "<=") return value <= limit;
  if (comparison === ">") return value > limit;
  if (comparison === ">=") return value >= limit;
  if (comparison === "=") return value === limit;
  return comparison !== "<>" || value !== limit;
}

/**
 * Quotes and backslashes make literals, "[$€-407]" names a currency. "_x" leaves room for a letter and "*x" fills the
 * cell, which a table doesn't need; other brackets hold colours and conditions, but for times that go beyond a day.
 */
function splitSection(section: string): FormatPiece[] {
  const parts = section.matchAll(
    /"([^"]*)"?|\\(.)|\[\$([^\]-]*)[^\]]*\]|[_*].|((?:\[(?:h+|m+|s+)\]|[^"\\[_*])+)|\[[^\]]*\]?/gi,
  );
  return [...parts].flatMap(([, quoted, escaped, currency, codes]): FormatPiece[] => {
    const literal = quoted ?? escaped ?? currency;
    if (literal !== undefined) return [{ text: literal, isLiteral: true }];
    return codes ? [{ text: codes, isLiteral: false }] : [];
  });
}

/** Places for digits, as "#,##0.00" or "0.0E+00". */
const DIGITS = /(?:[0#?][0#?,]*(?:\.[0#?]*)?|\.[0#?]+),*(?:E[+-]0+)?/gi;

function fillDigits(value: number, pieces: readonly FormatPiece[]): string {
  const groups = pieces.flatMap(({ text, isLiteral }) => (isLiteral ? [] : (text.match(DIGITS) ?? [])));
  const texts =
    groups.length > 1 ? spreadDigits(value, groups) : groups.map((group) => formatDigits(value, group));
  let next = 0;
  return pieces
    .map(({ text, isLiteral }) => (isLiteral ? text : text.replace(DIGITS, () => texts[next++] ?? "")))
    .join("");
}

function formatDigits(value: number, places: string): string {
  const [, exponentPlaces] = /E[+-](0+)/i.exec(places) ?? [];
  const [whole = "", decimals = ""] = places.replace(/E.*/i, "").split(".");
  const maximumFractionDigits = Math.min(decimals.replaceAll(",", "").length, MAX_DIGITS);
  if (exponentPlaces) {
    const [mantissa, exponent = ""] = value.toExponential(maximumFractionDigits).split("e");
    return `${mantissa}E${exponent[0]}${exponent.slice(1).padStart(exponentPlaces.length, "0")}`;
  }
  // Each comma at the end leaves out three digits: "0.0,," shows millions.
  const scale = 1000 ** (/,*$/.exec(places)?.[0].length ?? 0);
  const text = numberFormat(
    Math.min(Math.max(whole.split("0").length - 1, 1), MAX_DIGITS),
    Math.min(decimals.split("0").length - 1, maximumFractionDigits),
    maximumFractionDigits,
    /,[0#?]/.test(whole),
  ).format(value / scale);
  return whole.includes("0") ? text : text.replace(/^0(?=\.|$)/, "");
}

const numberFormats = new Map<string, Intl.NumberFormat>();

/** Making one takes longer than formatting a whole row. */
function numberFormat(
  minimumIntegerDigits: number,
  minimumFractionDigits: number,
  maximumFractionDigits: number,
  useGrouping: boolean,
): Intl.NumberFormat {
  const key = [minimumIntegerDigits, minimumFractionDigits, maximumFractionDigits, useGrouping].join();
  const known = numberFormats.get(key);
  if (known) return known;
  const options = { minimumIntegerDigits, minimumFractionDigits, maximumFractionDigits, useGrouping };
  const format = new Intl.NumberFormat("en-US", options);
  numberFormats.set(key, format);
  return format;
}

/** Digits with something between them, as in "000-00-0000": each group takes its own, from the end. */
function spreadDigits(value: number, groups: readonly string[]): string[] {
  const places = groups.join("").length;
  const needed = groups.join("").replace(/^[^0]*/, "").length;
  const digits = String(Math.round(value)).padStart(Math.min(needed, places), "0");
  let end = digits.length;
  return groups
    .toReversed()
    .map((group, index) => {
      const start = index === groups.length - 1 ? 0 : Math.max(end - group.length, 0);
      const text = digits.slice(start, end);
      end = start;
      return text;
    })
    .toReversed();
}
