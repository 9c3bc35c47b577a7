import { attributeOf, childrenOf, numberOf } from "@/client/previews/package/package-xml";

export type Bullet =
  | { readonly type: "none" }
  | { readonly type: "text"; readonly text: string }
  | { readonly type: "number"; readonly format: string; readonly start: number };

const DOT = "•";

/** Letters of the symbol fonts that lists are made with. Other fonts lack their signs. */
const SYMBOLS: Readonly<Record<string, string>> = {
  "§": "▪",
  Ø: "➢",
  ü: "✓",
  v: "❖",
  q: "❑",
  l: "●",
  n: "■",
  u: "◆",
  o: "○",
  à: "➔",
};

/** What stands before a paragraph, if its properties say anything of it. */
export function readBullet(properties: Element | undefined): Bullet | undefined {
  const children = childrenOf(properties);
  for (const element of children) {
    switch (element.localName) {
      case "buNone":
        return { type: "none" };
      case "buBlip":
        return { type: "text", text: DOT };
      case "buAutoNum":
        return {
          type: "number",
          format: attributeOf(element, "type") ?? "",
          start: numberOf(element, "startAt", 1),
        };
      case "buChar": {
        const font = attributeOf(
          children.find(({ localName }) => localName === "buFont"),
          "typeface",
        );
        return { type: "text", text: signOf(attributeOf(element, "char") ?? DOT, font) };
      }
    }
  }
  return undefined;
}

/** Numbers the paragraphs of one text, which are handed in one after another. */
export function createBulletCounter(): (bullet: Bullet | undefined, level: number) => string | undefined {
  let counts: number[] = [];
  return (bullet, level) => {
    // A list within a list begins anew, and so does one after other text.
    counts = counts.slice(0, level + 1);
    if (bullet?.type !== "number") {
      counts[level] = 0;
      return bullet?.type === "text" ? bullet.text : undefined;
    }
    const count = counts[level] ?? 0;
    counts[level] = count + 1;
    return numberText(bullet.start + count, bullet.format);
  };
}

function signOf(char: string, font = ""): string {
  // These fonts have their letters a second time in the area for private use.
  const code = char.charCodeAt(0);
  const letter = code >= 0xf000 && code <= 0xf0ff ? String.fromCharCode(code - 0xf000) : char;
  if (/^wingdings/i.test(font)) return SYMBOLS[letter] ?? DOT;
  return letter === char && !/^symbol/i.test(font) ? char : DOT;
}

/** A format is a kind of number and what stands around it: "romanUcParenR". */
function numberText(value: number, format: string): string {
  const text = digitsOf(value, format);
  if (format.endsWith("ParenBoth")) return `(${text})`;
  if (format.endsWith("ParenR")) return `${text})`;
  return format.endsWith("Plain") ? text : `${text}.`;
}

function digitsOf(value: number, format: string): string {
  let text = String(value);
  if (format.startsWith("alpha")) text = lettersOf(value);
  else if (format.startsWith("roman")) text = romanOf(value);
  return /^(alpha|roman)Uc/.test(format) ? text.toUpperCase() : text;
}

/** a to z, then aa to zz. */
function lettersOf(value: number): string {
  const index = Math.max(value - 1, 0);
  return String.fromCharCode(97 + (index % 26)).repeat(Math.min(Math.floor(index / 26) + 1, 10));
}

const ROMAN_DIGITS: readonly (readonly [number, string])[] = [
  [1000, "m"],
  [900, "cm"],
  [500, "d"],
  [400, "cd"],
  [100, "c"],
  [90, "xc"],
  [50, "l"],
  [40, "xl"],
  [10, "x"],
  [9, "ix"],
  [5, "v"],
  [4, "iv"],
  [1, "i"],
];

function romanOf(value: number): string {
  let rest = Math.min(value, 3999);
  let text = "";
  for (const [worth, digit] of ROMAN_DIGITS) {
    while (rest >= worth) {
      text += digit;
      rest -= worth;
    }
  }
  return text;
}
