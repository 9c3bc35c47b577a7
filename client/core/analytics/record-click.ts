/** A click on a named control. Ids and categories are fixed words of the interface, never user data. */
export interface RecordedClick {
  id: string;
  category: string | undefined;
}

type ClickListener = (click: RecordedClick) => void;

const listeners = new Set<ClickListener>();

export function recordClick(click: RecordedClick): void {
  for (const listener of listeners) listener(click);
}

/** Hears every recorded click; answers the function that stops it. */
export function onRecordedClick(listener: ClickListener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
