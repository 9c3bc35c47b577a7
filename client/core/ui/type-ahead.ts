import { isWriting, TEXT_FIELDS } from "./text-fields";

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
  let isOpen = () => true;
  let isHandingOver = false;

  const isWritingElsewhere = () => hasPressed && isWriting();
  const keep = (event: KeyboardEvent) => {
    if (!isOpen() || isWritingElsewhere()) return;
    // The keyboard's ways out of where one is.
    if (event.key === "Tab" || event.key === "Escape") hasPressed = true;
    // A button that was pressed meanwhile can be pressed again.
    if (hasPressed && event.key === " " && document.activeElement !== document.body) return;
    const next = typeOn(text, event);
    if (next === undefined && (event.key !== "Enter" || hasPressed)) return;
    text = next ?? text;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const press = () => {
    hasPressed = true;
  };
  const end = () => {
    // What is typed until the field has the text belongs behind it.
    if (!isHandingOver) listening.abort();
  };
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
        if (!(target instanceof Element) || left.has(target) || !isOpen()) return;
        const isField = target.matches(TEXT_FIELDS);
        // A dialog without a field wants the next keys for itself.
        if (!isField && !target.closest("[role$=dialog]")) return;
        isHandingOver = true;
        // An editor places its caret right after it has got the focus.
        setTimeout(() => {
          listening.abort();
          if (!text || !isField) return;
          document.execCommand("insertText", false, text);
          text = "";
        });
      };
      window.addEventListener("focusin", begin, { signal });
    },
    /** Its writer has gone on elsewhere. What they typed before waits until they open what is new. */
    waitFor(isOpenNow: () => boolean): void {
      if (text) isOpen = isOpenNow;
      else end();
    },
  };
}

/** The text after a key was pressed behind it, if that is one that writes. */
export function typeOn(text: string, event: Pick<KeyboardEvent, "key" | "ctrlKey" | "altKey" | "metaKey">) {
  const { key, ctrlKey, altKey, metaKey } = event;
  if (key === "Backspace") return text.slice(0, -1);
  // Two of them held down at once are the way to further letters.
  return key.length === 1 && ctrlKey === altKey && !metaKey ? text + key : undefined;
}
