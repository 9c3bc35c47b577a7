import type { Awareness } from "y-protocols/awareness";

/** Says for one editor view whether the window's caret is its to publish and to clear. */
export interface CursorGate {
  readonly shouldPublishCursor: () => boolean;
  readonly didPublishCursor: () => void;
  readonly shouldClearCursor: () => boolean;
  readonly didClearCursor: () => void;
}

/**
 * The same awareness, except that an editor without the focus can't touch the caret that another one in this window
 * has published.
 */
export function createFocusGatedAwareness(awareness: Awareness, gate: CursorGate): Awareness {
  const setLocalStateField = (field: string, value: unknown) => {
    if (field !== "cursor") {
      awareness.setLocalStateField(field, value);
    } else if (value !== null && gate.shouldPublishCursor()) {
      awareness.setLocalStateField(field, value);
      gate.didPublishCursor();
    } else if (value === null && gate.shouldClearCursor()) {
      awareness.setLocalStateField(field, value);
      gate.didClearCursor();
    }
  };
  return new Proxy(awareness, {
    get(target, key) {
      if (key === "setLocalStateField") return setLocalStateField;
      const value = Reflect.get(target, key);
      return typeof value === "function" ? value.bind(target) : value;
    },
  });
}
