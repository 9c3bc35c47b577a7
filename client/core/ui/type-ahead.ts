import { TEXT_FIELDS } from "./text-fields";

/** What stands for so long and has given no field the focus wants nothing typed. */
const LATEST_MS = 5000;

/**
 * Keeps what is typed while something new to write in is on its way, and hands it over to the field with which that
 * begins. In the document that is being left, others would read it. Whoever presses into a field meanwhile writes there.
 */
export function typeAhead() {
  const listening = new AbortController();
  const { signal } = listening;
  let text = "";
  let hasPressed = false;

  const isWritingElsewhere = () => hasPressed && Boolean(document.activeElement?.matches(TEXT_FIELDS));
  const keep = (event: KeyboardEvent) => {
    if (isWritingElsewhere()) return;
    // A button that was pressed meanwhile can be pressed again.
    if (hasPressed && event.key === " " && document.activeElement !== document.body) return;
    // Two of them held down at once are the way to further letters.
    const isLetter = event.key.length === 1 && event.ctrlKey === event.altKey && !event.metaKey;
    if (isLetter) text += event.key;
    else if (event.key === "Backspace") text = text.slice(0, -1);
    else if (event.key !== "Enter" || hasPressed) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const press = () => {
    hasPressed = true;
  };
  const end = () => listening.abort();
  window.addEventListener("keydown", keep, { capture: true, signal });
  window.addEventListener("pointerdown", press, { capture: true, signal });

  return {
    isWritingElsewhere,
    end,
    endSoon: () => void setTimeout(end, LATEST_MS),
    /** What is new begins to open now. */
    handOver(): void {
      const left = new Set(document.querySelectorAll(TEXT_FIELDS));
      const begin = ({ target }: FocusEvent) => {
        if (!(target instanceof Element) || left.has(target) || !target.matches(TEXT_FIELDS)) return;
        // An editor places its caret right after it has got the focus.
        setTimeout(() => {
          end();
          if (text) document.execCommand("insertText", false, text);
        });
      };
      window.addEventListener("focusin", begin, { signal });
    },
  };
}
