import "./comment-highlights.css";
import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { Mapping, StepMap } from "@tiptap/pm/transform";
import { Decoration, DecorationSet, type EditorView } from "@tiptap/pm/view";
import type { CommentAnchor } from "@/api/types";
import { withoutUndoBreak } from "@/client/editor/collaboration/carets/steady-caret";
import { type ChangedRange, changedRange } from "@/client/editor/extensions/changed-range";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { resolveCommentAnchor } from "./comment-anchor";
import { getCommentableRanges } from "./commentable-ranges";
import { openOnPress } from "./open-on-press";

/** Text that was deleted seldom comes back: it is looked for when nobody writes. */
const LOST_TEXT_REST_MS = 300;

export interface CommentHighlightThread {
  readonly id: string;
  readonly anchor: CommentAnchor;
}

export interface CommentHighlightOptions {
  readonly threads: readonly CommentHighlightThread[];
  readonly activeId: string | null;
  readonly onOpen: (threadId: string) => void;
}

interface Highlights {
  readonly options: CommentHighlightOptions;
  readonly marks: DecorationSet;
}

/** New options mark everything anew; threads alone are looked up again where their text changed. */
type HighlightChange =
  { readonly options: CommentHighlightOptions } | { readonly threads: readonly CommentHighlightThread[] };

const highlightsKey = new PluginKey<Highlights>("canvas-comment-highlights");

const NO_THREADS: CommentHighlightOptions = { threads: [], activeId: null, onOpen: () => {} };

/**
 * Has the marks ready before there are threads: a plugin that joins an editor later makes all others begin anew, which
 * draws a shared document a second time and forgets what could be undone.
 */
export const commentHighlights = Extension.create({
  name: "commentHighlights",
  addProseMirrorPlugins: () => [highlightsPlugin(NO_THREADS)],
});

/** Marks the text of comment threads, and opens a thread from there. */
export function setCommentThreadHighlights(editor: Editor, options: CommentHighlightOptions): void {
  if (editor.isDestroyed) return;
  if (!highlightsKey.getState(editor.state)) editor.registerPlugin(highlightsPlugin(options));
  change(editor.view, { options });
}

function change(view: EditorView, what: HighlightChange): void {
  view.dispatch(withoutUndoBreak(view.state.tr.setMeta(highlightsKey, what)));
}

function highlightsPlugin(initial: CommentHighlightOptions): Plugin<Highlights> {
  return new Plugin<Highlights>({
    key: highlightsKey,
    state: {
      init: (_, state) => ({ options: initial, marks: allMarks(state, initial) }),
      apply(transaction, highlights, _previous, state) {
        const made: HighlightChange | undefined = transaction.getMeta(highlightsKey);
        if (made && "options" in made) return { ...made, marks: allMarks(state, made.options) };
        if (made) return { ...highlights, marks: withNewMarks(state, highlights, made.threads) };
        if (!transaction.docChanged || highlights.options.threads.length === 0) return highlights;
        const marks = highlights.marks.map(stepsOf(transaction), transaction.doc);
        return { ...highlights, marks };
      },
    },
    props: {
      decorations: (state) => highlightsKey.getState(state)?.marks,
      ...openOnPress((view, threadIds) => {
        const highlights = highlightsKey.getState(view.state);
        if (highlights) highlights.options.onOpen(nextThread(highlights, threadIds));
      }),
    },
    view: followText,
  });
}

/** The thread that a click opens where several mark the text: the one with the shortest text, then the next. */
function nextThread({ options, marks }: Highlights, threadIds: readonly string[]): string {
  const length = (id: string) => marksWith(marks, id).reduce((sum, { from, to }) => sum + to - from, 0);
  const closestFirst = threadIds.toSorted((one, other) => length(one) - length(other));
  const place = closestFirst.indexOf(options.activeId ?? "");
  return closestFirst[(place + 1) % closestFirst.length] ?? "";
}

/** Somebody else's edit replaces the whole document: what it really changed moves the marks. */
function stepsOf(transaction: Transaction): Mapping {
  if (!isFromSharedDocument(transaction)) return transaction.mapping;
  const range = changedRange(transaction.before, transaction.doc);
  const map = range && new StepMap([range.from, range.oldTo - range.from, range.to - range.from]);
  return new Mapping(map ? [map] : []);
}

function allMarks(state: EditorState, options: CommentHighlightOptions): DecorationSet {
  const marks = options.threads.flatMap((thread) => marksOf(state, thread, options));
  return DecorationSet.create(state.doc, marks);
}

function withNewMarks(
  state: EditorState,
  { options, marks }: Highlights,
  threads: readonly CommentHighlightThread[],
): DecorationSet {
  const old = threads.flatMap(({ id }) => marksWith(marks, id));
  const current = threads.flatMap((thread) => marksOf(state, thread, options));
  return marks.remove(old).add(state.doc, current);
}

function marksOf(
  state: EditorState,
  { id, anchor }: CommentHighlightThread,
  { activeId }: CommentHighlightOptions,
): Decoration[] {
  const attributes = {
    // With an element of its own each thread keeps its attributes where several overlap.
    nodeName: "span",
    "data-comment-thread": id,
    class: `canvas-comment-highlight${id === activeId ? " is-active" : ""}`,
    role: "button",
    tabindex: "0",
    "aria-description": "Open comment thread",
  };
  return placesOf(state, anchor).map(({ from, to }) =>
    Decoration.inline(from, to, attributes, { threadId: id }),
  );
}

function placesOf(state: EditorState, anchor: CommentAnchor) {
  const range = resolveCommentAnchor(state, anchor);
  return range ? getCommentableRanges(state.doc, range.from, range.to) : [];
}

function marksWith(marks: DecorationSet, threadId: string): Decoration[] {
  return marks.find(undefined, undefined, (spec) => spec.threadId === threadId);
}

/** Looks threads up again whose text changed. With the keys typed elsewhere there is nothing to do. */
function followText(view: EditorView) {
  const touched = new Set<string>();
  let lookForLost: ReturnType<typeof setTimeout> | undefined;

  const lookUp = (isWanted: (threadId: string, marks: readonly Decoration[]) => boolean) => {
    const highlights = highlightsKey.getState(view.state);
    if (view.isDestroyed || !highlights) return;
    const moved = highlights.options.threads.filter(({ id, anchor }) => {
      const marks = marksWith(highlights.marks, id);
      return isWanted(id, marks) && !isSame(marks, placesOf(view.state, anchor));
    });
    if (moved.length > 0) change(view, { threads: moved });
  };
  // The shared document takes over what was typed after this editor has drawn it.
  const lookUpTouched = () => {
    const ids = new Set(touched);
    touched.clear();
    lookUp((id) => ids.has(id));
  };

  return {
    update(_: EditorView, previous: EditorState) {
      const before = highlightsKey.getState(previous);
      if (!before || before.options.threads.length === 0 || previous.doc === view.state.doc) return;
      const range = changedRange(previous.doc, view.state.doc);
      if (!range) return;
      if (touched.size === 0) queueMicrotask(lookUpTouched);
      for (const { spec } of marksAround(before.marks, previous.doc, range)) touched.add(spec.threadId);
      clearTimeout(lookForLost);
      lookForLost = setTimeout(() => lookUp((_id, marks) => marks.length === 0), LOST_TEXT_REST_MS);
    },
    destroy: () => clearTimeout(lookForLost),
  };
}

/** Of several equal letters nobody can tell which one is new: all marks of a line count as touched. */
function marksAround(marks: DecorationSet, doc: Node, { from, oldTo }: ChangedRange): Decoration[] {
  const [first, last] = [doc.resolve(from), doc.resolve(oldTo)];
  return marks.find(
    first.parent.isTextblock ? first.start() : from,
    last.parent.isTextblock ? last.end() : oldTo,
  );
}

type Place = Pick<Decoration, "from" | "to">;

function isSame(one: readonly Place[], other: readonly Place[]): boolean {
  return (
    one.length === other.length &&
    one.every(({ from, to }, index) => other[index]?.from === from && other[index].to === to)
  );
}
