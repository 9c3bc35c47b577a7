import type { Node } from "@tiptap/pm/model";

/** Reads the cards of an editor from markdown and writes them. Whoever draws cards brings it. */
export interface CardMarkdown {
  /** Gives the items of a document, which markdown tells as records, their cards. */
  readonly completeCards: (document: Node) => Node;
  /** Writes into the records what people changed in the cards. */
  readonly settleCards: (node: Node) => Node;
}

declare module "@tiptap/core" {
  interface Storage {
    cardMarkdown?: CardMarkdown;
  }
}
