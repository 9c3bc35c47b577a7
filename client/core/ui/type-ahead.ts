import { TEXT_FIELDS } from "@/client/core/ui/text-fields";

/** A page that stands for so long and has given no field the focus wants nothing typed. */
const LATEST_MS = 5000;

/**
 * Keeps what is typed while a new page is on its way, and hands it over to the field with which that page begins. In
 * the document that is being left, others would read it.
 */
export function typeAhead() {
  const listening = new AbortController();
  const { signal } = listening;
  let text = "";

  const keep = (event: KeyboardEvent) => {
    // Two of them held down at once are the way to further letters.
    const isLetter = event.key.length === 1 && event.ctrlKey === event.altKey && !event.metaKey;
    if (isLetter) text += event.key;
    else if (event.key === "Backspace") text = text.slice(0, -1);
    else if (event.key !== "Enter") return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const end = () => listening.abort();
  window.addEventListener("keydown", keep, { capture: true, signal });
  // Somebody turns to something else meanwhile.
  window.addEventListener("pointerdown", end, { capture: true, signal });

  return {
    end,
    endSoon: () => void setTimeout(end, LATEST_MS),
    /** The page begins to open now. */
    handOver(): void {
      const left = document.activeElement;
      const begin = ({ target }: FocusEvent) => {
        if (!(target instanceof Element) || target === left || !target.matches(TEXT_FIELDS)) return;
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
