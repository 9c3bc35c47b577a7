import { randomBytes } from "node:crypto";

/** Answers what is to be written in the place of a part. */
let placeOf: ((part: object) => string) | undefined;

/** People differ in what they may do with a thing, and are told so. */
const MOST_FORMS = 20;

/**
 * Remembers what one kind of thing is answered with, such as people. What says the same of the same thing is the same
 * object every time: lists name it hundreds of times, and `createPartsWriter` writes it once.
 */
export function repeatedParts<Part extends object>(): (of: object, part: Part) => Part {
  const known = new WeakMap<object, Part[]>();
  return (of, part) => {
    const forms = known.get(of) ?? [];
    const before = forms.find((form) => hasSameFields(form, part));
    if (before) return before;
    // Copies don't have it, and are written out.
    Object.defineProperty(part, "toJSON", { value: writtenForm });
    known.set(of, [Object.freeze(part), ...forms.slice(0, MOST_FORMS - 1)]);
    return part;
  };
}

function writtenForm(this: object): unknown {
  return placeOf ? placeOf(this) : this;
}

/** What they hold themselves are values, or parts that were remembered too. */
function hasSameFields<Part extends object>(one: Part, other: Part): boolean {
  for (const key in other) if (!isSame(one[key], other[key])) return false;
  for (const key in one) if (!(key in other)) return false;
  return true;
}

function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (!Array.isArray(one) || !Array.isArray(other)) return false;
  return one.length === other.length && one.every((member, place) => member === other[place]);
}

/** Writes an `AnswerWithParts` piece by piece. */
export function createPartsWriter() {
  // Nobody who writes a text into the answer can know it.
  const mark = randomBytes(4).toString("base64url");
  const places = new Map<object, number>();
  const findPlace = (part: object) => {
    const place = places.get(part) ?? places.size;
    places.set(part, place);
    return mark + place;
  };
  return {
    write(piece: unknown): string {
      placeOf = findPlace;
      try {
        return JSON.stringify(piece);
      } finally {
        placeOf = undefined;
      }
    },
    /** The whole, given the answer's text. Nothing when no part stands in it. */
    withParts(text: string): string | undefined {
      if (places.size === 0) return undefined;
      const parts: string[] = [];
      // Parts hold others, which come behind them.
      for (const part of places.keys()) parts.push(this.write({ ...part }));
      return `{"mark":"${mark}","parts":[${parts.join()}],"answer":${text}}`;
    },
  };
}
