interface ErrorTexts {
  readonly summary: string;
  /** What only helps whoever mends it, such as a log. */
  readonly dump: string | null;
}

/** Shorter beginnings say too little. */
const LEAST_SUMMARY = 12;
/** A colon further back ends no label. */
const LAST_LABEL_END = 80;
/** Less than this isn't worth a part of its own. */
const LEAST_DUMP = 40;
const MOST_SUMMARY = 160;

/** Parts what an outside system has answered into what people read and the rest. */
export function splitErrorMessage(message: string): ErrorTexts {
  const text = message.trim();
  const lineEnd = /\r?\n[^\S\n]*\r?\n/.exec(text) ?? /\r?\n/.exec(text);
  if (lineEnd) return parts(text, lineEnd.index, lineEnd.index + lineEnd[0].length);

  const colon = text.indexOf(": ");
  const isLabel = colon >= LEAST_SUMMARY && colon <= LAST_LABEL_END;
  if (isLabel && text.slice(colon + 2).trim().length >= LEAST_DUMP) return parts(text, colon, colon + 2);

  const sentence = /^.*?[.!?](?=\s+\S)/.exec(text)?.[0].length;
  if (sentence && text.slice(sentence).trim().length >= LEAST_DUMP) return parts(text, sentence, sentence);

  if (text.length <= MOST_SUMMARY) return { summary: text, dump: null };
  const space = text.lastIndexOf(" ", MOST_SUMMARY);
  if (space >= LEAST_SUMMARY) return parts(text, space, space);
  return { summary: `${text.slice(0, MOST_SUMMARY)}…`, dump: text };
}

function parts(text: string, summaryEnd: number, dumpStart: number): ErrorTexts {
  return { summary: text.slice(0, summaryEnd).trim(), dump: text.slice(dumpStart).trim() || null };
}
