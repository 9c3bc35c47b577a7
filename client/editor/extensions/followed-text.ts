import type { Editor, EditorEvents, Range } from "@tiptap/core";
import { findLetters, type TiedLetters, tieToLetters } from "@/client/editor/comments/comment-anchor";

/** A stretch of the document that is found again after any change, those of others included. */
export class FollowedText {
  readonly #editor: Editor;
  readonly #letters: TiedLetters | null;
  #range: Range;

  constructor(editor: Editor, range: Range) {
    this.#editor = editor;
    this.#range = range;
    this.#letters = tieToLetters(editor.state, range);
    if (!this.#letters) editor.on("transaction", this.#follow);
  }

  /** The range in which the text stands now; null when nothing is left of it. */
  find(): Range | null {
    if (this.#letters) return findLetters(this.#editor.state, this.#letters);
    return this.#range.from < this.#range.to ? this.#range : null;
  }

  end(): void {
    this.#editor.off("transaction", this.#follow);
  }

  /** Outside a shared document every change tells what became of its neighbours. */
  readonly #follow = ({ transaction, appendedTransactions }: EditorEvents["transaction"]) => {
    for (const { mapping } of [transaction, ...appendedTransactions]) {
      this.#range = { from: mapping.map(this.#range.from, 1), to: mapping.map(this.#range.to, -1) };
    }
  };
}
