import { useEffect, useState } from "react";
import "./highlight.css";

const HIGHLIGHT_MS = 3000;

/** A class that marks an element for a moment after a value has changed; the first value marks nothing. */
export function useHighlightOnChange(value: unknown): string {
  const [known, setKnown] = useState(value);
  const [changes, setChanges] = useState(0);
  const [highlighted, setHighlighted] = useState(0);
  if (!Object.is(known, value)) {
    setKnown(value);
    // A value that arrives late hasn't changed.
    if (known !== undefined) setChanges(changes + 1);
  }

  useEffect(() => {
    if (changes === 0) return undefined;
    // A frame without the class lets the animation of an element that is still marked begin again.
    const frame = requestAnimationFrame(() => setHighlighted(changes));
    const timer = setTimeout(() => {
      cancelAnimationFrame(frame);
      setHighlighted(0);
    }, HIGHLIGHT_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [changes]);

  return changes > 0 && highlighted === changes ? "animate-highlight" : "";
}
