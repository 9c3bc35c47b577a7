import type { Editor } from "@tiptap/core";

/** The present match of a search through several editors. */
export interface SearchPosition {
  readonly total: number;
  /** Counted from 1 over all editors. */
  readonly position: number;
}

const countIn = (editor: Editor | undefined): number => editor?.storage.findInCanvas.matchCount ?? 0;

export function searchPosition(editors: readonly Editor[], current: number): SearchPosition {
  const count = (some: readonly Editor[]) => some.reduce((sum, editor) => sum + countIn(editor), 0);
  const index = editors[current]?.storage.findInCanvas.currentIndex ?? 0;
  return { total: count(editors), position: count(editors.slice(0, current)) + index + 1 };
}

/** The current editor or, when nothing is found there, the first with matches. They may come while texts still load. */
export function editorWithMatches(editors: readonly Editor[], current: number): number {
  if (countIn(editors[current]) > 0) return current;
  return Math.max(
    0,
    editors.findIndex((editor) => countIn(editor) > 0),
  );
}

/** The next editor in that direction that has matches, at last the current one again. */
export function nextEditorWithMatches(
  editors: readonly Editor[],
  current: number,
  direction: 1 | -1,
): number {
  for (let step = 1; step <= editors.length; step++) {
    const index = (current + direction * step + editors.length * step) % editors.length;
    if (countIn(editors[index]) > 0) return index;
  }
  return current;
}

/** Goes to the next match, from the last one of an editor to the next editor. Answers which editor is the current one. */
export function goToMatch(editors: readonly Editor[], current: number, direction: 1 | -1): number {
  const editor = editors[current];
  const count = countIn(editor);
  if (!editor || count === 0) return current;
  const isLeaving = editor.storage.findInCanvas.currentIndex === (direction === 1 ? count - 1 : 0);
  if (!isLeaving) {
    if (direction === 1) editor.commands.goToNextMatch();
    else editor.commands.goToPreviousMatch();
    return current;
  }
  const next = nextEditorWithMatches(editors, current, direction);
  editors[next]?.commands.goToMatch(direction === 1 ? 0 : Math.max(0, countIn(editors[next]) - 1));
  return next;
}
