import type { EditorView } from "@tiptap/pm/view";
import { lateStyles } from "@/client/core/ui/late-styles";
import { type MatchRange, matchIndexAt } from "./find-matches";
import look from "./match-painter.css?inline";
import { visibleRange } from "./visible-range";

interface Search {
  readonly matchPositions: readonly MatchRange[];
  readonly currentIndex: number;
}

const addLook = lateStyles(look);

/** The marks that the page paints for the matches of all editors together. */
const marks = { found: sharedMark("found-text", 0), current: sharedMark("current-found-text", 1) };

/**
 * Paints the matches of one editor that are in view. The document gets no element for them, and those out of view cost
 * nothing: a single letter may be found ten thousand times.
 */
export class MatchPainter {
  readonly #view: EditorView;
  readonly #getSearch: () => Search;
  readonly #painted = { found: [] as AbstractRange[], current: [] as AbstractRange[] };
  #isWaiting = false;

  constructor(view: EditorView, getSearch: () => Search) {
    this.#view = view;
    this.#getSearch = getSearch;
    // Scrolling doesn't bubble, and what scrolls may be any element around the text.
    document.addEventListener("scroll", this.paintSoon, { capture: true, passive: true });
    window.addEventListener("resize", this.paintSoon);
  }

  readonly paintSoon = (): void => {
    const { found, current } = this.#painted;
    if (this.#getSearch().matchPositions.length + found.length + current.length === 0) return;
    if (this.#isWaiting) return;
    this.#isWaiting = true;
    // With what else has changed, in one frame: each costs a long document several milliseconds.
    queueMicrotask(() => {
      this.#isWaiting = false;
      if (!this.#view.isDestroyed) this.#paint();
    });
  };

  destroy(): void {
    document.removeEventListener("scroll", this.paintSoon, { capture: true });
    window.removeEventListener("resize", this.paintSoon);
    this.#clear();
  }

  #paint(): void {
    this.#clear();
    const { matchPositions: matches, currentIndex } = this.#getSearch();
    if (matches.length === 0) return;
    addLook();
    const { from, to } = visibleRange(this.#view);
    for (let index = matchIndexAt(matches, from); index < matches.length; index++) {
      const match = matches[index];
      if (!match || match.from >= to) break;
      const kind = index === currentIndex ? "current" : "found";
      const range = this.#rangeOf(match);
      this.#painted[kind].push(range);
      marks[kind]?.add(range);
    }
  }

  #rangeOf({ from, to }: MatchRange): StaticRange {
    const start = this.#view.domAtPos(from, 1);
    const end = this.#view.domAtPos(to, -1);
    return new StaticRange({
      startContainer: start.node,
      startOffset: start.offset,
      endContainer: end.node,
      endOffset: end.offset,
    });
  }

  #clear(): void {
    for (const kind of ["found", "current"] as const) {
      for (const range of this.#painted[kind].splice(0)) marks[kind]?.delete(range);
    }
  }
}

function sharedMark(name: string, priority: number): Highlight | undefined {
  if (!CSS.highlights) return undefined;
  const mark = new Highlight();
  mark.priority = priority;
  CSS.highlights.set(name, mark);
  return mark;
}
