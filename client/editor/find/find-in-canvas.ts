import { type CommandProps, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { placeOfText } from "@/client/editor/extensions/place-of-text";
import { MatchFinder, type MatchRange, matchIndexAt } from "./find-matches";
import { MatchPainter } from "./match-painter";

interface FindInCanvasOptions {
  readonly caseSensitive: boolean;
}

/** One editor's search. Views read it after each command. */
interface FindInCanvasStorage {
  searchTerm: string;
  currentIndex: number;
  matchPositions: readonly MatchRange[];
  matchCount: number;
}

declare module "@tiptap/core" {
  interface Storage {
    findInCanvas: FindInCanvasStorage;
  }
  interface Commands<ReturnType> {
    findInCanvas: {
      setSearchTerm: (term: string) => ReturnType;
      clearSearch: () => ReturnType;
      goToNextMatch: () => ReturnType;
      goToPreviousMatch: () => ReturnType;
      goToMatch: (index: number) => ReturnType;
    };
  }
}

/** Finds a term in an editor's text, shows where it stands and moves from match to match. */
export const findInCanvas = Extension.create<FindInCanvasOptions, FindInCanvasStorage>({
  name: "findInCanvas",
  addOptions: () => ({ caseSensitive: false }),
  addStorage: () => ({ searchTerm: "", currentIndex: 0, matchPositions: [], matchCount: 0 }),

  addCommands() {
    const { storage, options } = this;
    const search =
      (term: string) =>
      ({ tr, dispatch }: CommandProps) => {
        if (!dispatch) return true;
        const finder = new MatchFinder({ term, isCaseSensitive: options.caseSensitive });
        finders.set(storage, finder);
        storage.searchTerm = term;
        keepMatches(storage, finder.find(tr.doc), 0);
        showWithoutEdit(storage, tr);
        return true;
      };
    const goTo =
      (choose: (current: number, count: number) => number) =>
      ({ editor, tr, dispatch }: CommandProps) => {
        const index = choose(storage.currentIndex, storage.matchCount);
        const match = storage.matchPositions[index];
        if (!match) return false;
        if (!dispatch) return true;
        storage.currentIndex = index;
        showWithoutEdit(storage, tr);
        scrollSmoothly(placeOfText(editor, match), "center");
        return true;
      };
    return {
      setSearchTerm: search,
      clearSearch: () => search(""),
      goToNextMatch: () => goTo((current, count) => (current + 1) % count),
      goToPreviousMatch: () => goTo((current, count) => (current - 1 + count) % count),
      goToMatch: (index) => goTo(() => index),
    };
  },

  onTransaction({ transaction }) {
    const { storage, editor } = this;
    const { doc } = editor.state;
    if (!storage.searchTerm || transaction.before === doc) return;
    const current = storage.matchPositions[storage.currentIndex];
    const matches = finders.get(storage)?.find(doc) ?? [];
    keepMatches(storage, matches, current ? indexAfter(matches, current, transaction.before, doc) : 0);
  },

  addProseMirrorPlugins() {
    const { storage } = this;
    return [
      new Plugin({
        key: new PluginKey("findInCanvas"),
        view(view) {
          const painter = new MatchPainter(view, () => storage);
          painters.set(storage, painter);
          return { update: painter.paintSoon, destroy: () => painter.destroy() };
        },
      }),
    ];
  },
});

/** The finders and painters of editors by their storage: views read that storage, and needn't know of these. */
const finders = new WeakMap<FindInCanvasStorage, MatchFinder>();
const painters = new WeakMap<FindInCanvasStorage, MatchPainter>();

/**
 * A search changes nothing in the editor. Told of a transaction, the shared document would compare all its blocks, for
 * as long as the search itself takes.
 */
function showWithoutEdit(storage: FindInCanvasStorage, transaction: Transaction): void {
  if (!transaction.docChanged) transaction.setMeta("preventDispatch", true);
  painters.get(storage)?.paintSoon();
}

function keepMatches(storage: FindInCanvasStorage, matches: readonly MatchRange[], current: number): void {
  storage.matchPositions = matches;
  storage.matchCount = matches.length;
  storage.currentIndex = Math.max(0, Math.min(current, matches.length - 1));
}

/** The match that was the current one before a change, or the next one when it is gone. */
function indexAfter(matches: readonly MatchRange[], { from }: MatchRange, before: Node, after: Node): number {
  const change = changedRange(before, after);
  const moved = change && from >= change.oldTo ? from + change.to - change.oldTo : from;
  return matchIndexAt(matches, moved);
}
