import "./figure-quotes.css";
import { findParentNodeClosestToPos, InputRule, isNodeActive } from "@tiptap/core";
import type { Node, NodeRange } from "@tiptap/pm/model";
import {
  type EditorState,
  NodeSelection,
  Plugin,
  PluginKey,
  Selection,
  type Transaction,
} from "@tiptap/pm/state";
import { blockquoteFigure } from "@/shared/document/schema/figure-quote";

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    blockquoteFigure: {
      /** Makes a quote of the blocks that the selection touches; refused where one of them is more than text. */
      setBlockquote: () => ReturnType;
      /** Leaves the paragraphs of the quote around the selection, without their caption. */
      unsetBlockquote: () => ReturnType;
      toggleBlockquote: () => ReturnType;
    };
  }
}

const CAPTIONS = ["quoteCaption", "figcaption"];

/** Quotes with their commands and keys. */
export const figureQuotes = blockquoteFigure.extend({
  addCommands() {
    return {
      setBlockquote:
        () =>
        ({ tr, dispatch }) =>
          quoteSelectedBlocks(tr, dispatch !== undefined),
      unsetBlockquote:
        () =>
        ({ tr, dispatch }) =>
          unwrapQuote(tr, dispatch !== undefined),
      toggleBlockquote:
        () =>
        ({ state, commands }) =>
          isNodeActive(state, this.type) ? commands.unsetBlockquote() : commands.setBlockquote(),
    };
  },
  addInputRules: () => [
    new InputRule({
      find: /^\s*>\s$/,
      handler({ state: { tr }, range }) {
        if (!quoteSelectedBlocks(tr, false)) return null;
        tr.delete(range.from, range.to);
        quoteSelectedBlocks(tr, true);
        return undefined;
      },
    }),
  ],
  addKeyboardShortcuts() {
    return {
      Enter: () =>
        this.editor.commands.command(({ state, tr }) => leaveCaption(state, tr) || leaveQuote(state, tr)),
      Backspace: () => isAtStartOfPlainQuote(this.editor.state) && this.editor.commands.unsetBlockquote(),
    };
  },
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("figureQuotes"),
      props: {
        handleDOMEvents: {
          // Only what stands in a quote is dragged by hand; the quote itself would leave with a slip of the mouse.
          dragstart(_view, event) {
            const isFigure =
              event.target instanceof Element && event.target.matches('[data-type="blockquoteFigure"]');
            if (isFigure) event.preventDefault();
            return isFigure;
          },
        },
      },
    }),
  ],
});

function quoteSelectedBlocks(tr: Transaction, isMeant: boolean): boolean {
  const { blockquoteFigure: figure, quote, quoteCaption, paragraph } = tr.doc.type.schema.nodes;
  const range = textBlocksIn(tr.selection);
  if (!range || !figure || !quote || !quoteCaption || !paragraph) return false;
  if (!range.parent.canReplaceWith(range.startIndex, range.endIndex, figure)) return false;
  if (!isMeant) return true;
  const { start, depth, startIndex, endIndex } = range;
  tr.setBlockType(start, range.end, paragraph);
  const $start = tr.doc.resolve(start);
  const paragraphs = $start.node(depth).children.slice(startIndex, endIndex);
  const end = $start.posAtIndex(endIndex, depth);
  tr.replaceWith(start, end, figure.create(null, [quote.create(null, paragraphs), quoteCaption.create()]));
  tr.setSelection(Selection.near(tr.doc.resolve(start + 2))).scrollIntoView();
  return true;
}

/** The whole blocks that a selection touches; none where a list, a table or another quote is among them. */
function textBlocksIn({ $from, $to, ranges }: Selection): NodeRange | null {
  const range = ranges.length === 1 ? $from.blockRange($to) : null;
  const blocks = range?.parent.children.slice(range.startIndex, range.endIndex);
  return blocks?.every((block) => block.isTextblock) ? range : null;
}

function unwrapQuote(tr: Transaction, isMeant: boolean): boolean {
  const figure = quoteAround(tr.selection);
  const quote = figure?.node.firstChild;
  if (!figure || quote?.type.name !== "quote") return false;
  if (!isMeant) return true;
  const { from } = tr.selection;
  const { pos, node } = figure;
  tr.replaceWith(pos, pos + node.nodeSize, quote.content);
  // Both the figure and the quote in it began before the text.
  const caret = Math.min(Math.max(pos, from - 2), pos + quote.content.size);
  tr.setSelection(Selection.near(tr.doc.resolve(caret), -1)).scrollIntoView();
  return true;
}

function quoteAround(selection: Selection): { readonly node: Node; readonly pos: number } | undefined {
  if (selection instanceof NodeSelection && selection.node.type.name === blockquoteFigure.name) {
    return { node: selection.node, pos: selection.from };
  }
  return findParentNodeClosestToPos(selection.$from, ({ type }) => type.name === blockquoteFigure.name);
}

/** Enter at the end of a caption goes on below the figure. */
function leaveCaption({ selection, schema }: EditorState, tr: Transaction): boolean {
  const { $from, empty } = selection;
  const isAtEnd = empty && CAPTIONS.includes($from.parent.type.name) && $from.pos === $from.end();
  if (!isAtEnd || !schema.nodes.paragraph) return false;
  const isInFigure = $from.node(-1)?.type.name === blockquoteFigure.name;
  const below = isInFigure ? $from.after(-1) : $from.after();
  tr.insert(below, schema.nodes.paragraph.create());
  tr.setSelection(Selection.near(tr.doc.resolve(below + 1))).scrollIntoView();
  return true;
}

/** A second Enter at the end of a quote goes on below it, as at the end of a list. */
function leaveQuote({ selection: { $from, empty }, schema }: EditorState, tr: Transaction): boolean {
  const quote = $from.node(-1);
  const isLastLine = quote?.type.name === "quote" && $from.index(-1) === quote.childCount - 1;
  if (!isLastLine || !empty || $from.parent.content.size > 0 || !schema.nodes.paragraph) return false;
  if (quote.childCount === 1) return unwrapQuote(tr, true);
  const below = $from.after(-2);
  tr.insert(below, schema.nodes.paragraph.create());
  tr.setSelection(Selection.near(tr.doc.resolve(below + 1)));
  tr.delete($from.before(), $from.after()).scrollIntoView();
  return true;
}

function isAtStartOfPlainQuote({ selection: { $from, empty } }: EditorState): boolean {
  const figure = $from.node(-2);
  const isQuote = figure?.type.name === blockquoteFigure.name && figure.lastChild?.content.size === 0;
  return isQuote && empty && $from.parentOffset === 0 && $from.index(-1) === 0;
}
