import { TEXT_FIELDS } from "./text-fields";
import { typeOn } from "./type-ahead";

/** Whoever hasn't typed for so long reads, or thinks. */
const PAUSE_MS = 1000;
/** It takes people so long to see that their keys go to a question now. */
const REACTION_MS = 600;

/**
 * For a question that comes after a wait: to be called when that begins. The answer is to be awaited before the question
 * is shown: whoever writes on is asked once they pause, and the keys of their next sentence answer nothing.
 */
export function followTyping(): () => Promise<void> {
  let hasTyped = false;
  const note = () => {
    hasTyped = true;
  };
  window.addEventListener("keydown", note, { capture: true, once: true });
  return async () => {
    window.removeEventListener("keydown", note, { capture: true });
    if (!hasTyped) return;
    await untilPause(PAUSE_MS, () => {});
    void untilPause(REACTION_MS, (event) => {
      const focused = document.activeElement;
      // Other dialogs are written in, and only a sentence is kept from an answer, not the keyboard's ways.
      if (!focused?.closest("[role$=dialog]") || focused.matches(TEXT_FIELDS)) return;
      if (event.key !== "Enter" && typeOn("", event) === undefined) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    });
  };
}

/** Settles when no key was pressed for so long. */
function untilPause(pauseMs: number, onKey: (event: KeyboardEvent) => void): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      window.removeEventListener("keydown", follow, { capture: true });
      resolve();
    };
    let timer = setTimeout(end, pauseMs);
    const follow = (event: KeyboardEvent) => {
      clearTimeout(timer);
      timer = setTimeout(end, pauseMs);
      onKey(event);
    };
    window.addEventListener("keydown", follow, { capture: true });
  });
}
