/** What a tab has shown, oldest first, and where in it the tab stands. */
export interface TabHistory {
  readonly hrefs: readonly string[];
  readonly position: number;
}

const MAX_ENTRIES = 100;

const EMPTY: TabHistory = { hrefs: [], position: -1 };

/** Going on from an earlier page forgets the later ones. An address that the tab shows already is no step. */
export function pushHref(history: TabHistory = EMPTY, href: string): TabHistory {
  if (currentHref(history) === href) return history;
  const hrefs = [...history.hrefs.slice(0, history.position + 1), href].slice(-MAX_ENTRIES);
  return { hrefs, position: hrefs.length - 1 };
}

export function replaceHref(history: TabHistory = EMPTY, href: string): TabHistory {
  if (currentHref(history) === href) return history;
  if (history.position < 0) return pushHref(history, href);
  return { ...history, hrefs: history.hrefs.with(history.position, href) };
}

/** One step back or forward; nothing at either end. */
export function stepTo(history: TabHistory | undefined, step: -1 | 1): TabHistory | undefined {
  if (!history || !canStep(history, step)) return undefined;
  return { ...history, position: history.position + step };
}

export function canStep({ hrefs, position }: TabHistory = EMPTY, step: -1 | 1): boolean {
  return hrefs[position + step] !== undefined;
}

export function currentHref({ hrefs, position }: TabHistory): string | undefined {
  return hrefs[position];
}
