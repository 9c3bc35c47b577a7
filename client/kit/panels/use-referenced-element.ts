import { type RefObject, useEffect, useState } from "react";

/** The element that a reference holds, also when it appears later or another takes its place. */
export function useReferencedElement<Held extends Element>(reference: RefObject<Held | null>): Held | null {
  const [element, setElement] = useState<Held | null>(null);
  useEffect(() => setElement(reference.current));

  useEffect(() => {
    if (element) return undefined;
    // A part of the page that is drawn without its parent may bring the element.
    const observer = new MutationObserver(() => setElement(reference.current));
    observer.observe(document, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [element, reference]);

  return element;
}
