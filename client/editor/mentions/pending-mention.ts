import type { Editor, Range } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { answeredQuestion, isFocusFree } from "@/client/core/ui/focus-after-wait";
import { FollowedText } from "@/client/editor/extensions/followed-text";

/** A mention whose place the typed text holds, until it is known whether it may take it. */
export class PendingMention {
  readonly #editor: Editor;
  readonly #node: Node;
  readonly #place: FollowedText;
  readonly #typedText: string;
  #isInserted = false;
  /** Whether its writer was still here when it was looked at last: a question takes the focus of whoever is asked. */
  #isWriterHere = true;

  constructor(editor: Editor, node: Node, range: Range) {
    this.#editor = editor;
    this.#node = node;
    this.#place = new FollowedText(editor, range);
    this.#typedText = editor.state.doc.textBetween(range.from, range.to);
  }

  get isInserted(): boolean {
    return this.#isInserted;
  }

  readonly isStillIntact = (): boolean => {
    this.#isWriterHere = isFocusFree(this.#editor.view.dom);
    return this.#findPlace() !== undefined;
  };

  /** Puts the mention in, once. Tells whether it did. */
  readonly insert = (): boolean => {
    const range = this.#isInserted ? undefined : this.#findPlace();
    if (!range) return false;
    const { from, to } = range;
    const { view } = this.#editor;
    // Before the change: a browser misplaces the caret of a text that changed while a dialog had the focus.
    if (this.#isWriterHere && isFocusFree(view.dom, answeredQuestion())) view.focus();
    const { doc, schema, tr } = view.state;
    const marks = doc.resolve(to).marks();
    const isBlankBehind = /^\s/.test(textBehind(doc, to));
    const blank = isBlankBehind ? [] : [schema.text(" ", marks)];
    view.dispatch(tr.replaceWith(from, to, [this.#node.mark(marks), ...blank]));
    this.#isInserted = true;
    return true;
  };

  end(): void {
    this.#place.end();
  }

  #findPlace(): Range | undefined {
    const { isDestroyed, isEditable, state } = this.#editor;
    if (isDestroyed || !isEditable) return undefined;
    const range = this.#place.find();
    if (!range || range.to > state.doc.content.size) return undefined;
    const $from = state.doc.resolve(range.from);
    const isWhole =
      range.to - range.from === this.#typedText.length &&
      $from.sameParent(state.doc.resolve(range.to)) &&
      state.doc.textBetween(range.from, range.to) === this.#typedText;
    return isWhole && canHoldMentions($from.parent) ? range : undefined;
  }
}

export function canHoldMentions(block: Node): boolean {
  return block.type.name === "paragraph" || block.type.name === "heading";
}

function textBehind(doc: Node, position: number): string {
  return doc.resolve(position).nodeAfter?.text ?? "";
}
