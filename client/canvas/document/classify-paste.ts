/** How long a pasted text and its HTML may be in UTF-16 code units before it counts as large. */
export interface PasteThresholds {
  readonly textLength: number;
  readonly htmlLength: number;
}

export interface PastedData {
  readonly text: string;
  readonly html: string;
}

export type PasteKind =
  | { readonly kind: "usual" }
  /** Too much to read in a document; the plain text is what is worth keeping. */
  | { readonly kind: "large_text"; readonly text: string }
  /** Too much markup, and nothing in it to keep. */
  | { readonly kind: "unusable" };

/** Some fifty pages, and markup that a browser needs seconds for. */
export const PASTE_THRESHOLDS: PasteThresholds = { textLength: 150_000, htmlLength: 3_000_000 };

export function classifyPaste({ text, html }: PastedData, thresholds: PasteThresholds): PasteKind {
  if (text.length < thresholds.textLength && html.length < thresholds.htmlLength) return { kind: "usual" };
  return text.trim() === "" ? { kind: "unusable" } : { kind: "large_text", text };
}
