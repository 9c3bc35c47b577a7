import { type RefCallback, useEffect, useState } from "react";

/** Whether an element's one line of text is cut off; measured again with its content and its width. */
export function useIsTruncated(content: unknown): {
  ref: RefCallback<HTMLElement>;
  isTruncated: boolean;
} {
  const [element, setElement] = useState<HTMLElement | null>(null);
  const [isTruncated, setIsTruncated] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other content may be cut in the same width.
  useEffect(() => {
    if (!element) return undefined;
    const observer = new ResizeObserver(() => setIsTruncated(element.scrollWidth > element.clientWidth));
    observer.observe(element);
    return () => observer.disconnect();
  }, [element, content]);

  return { ref: setElement, isTruncated };
}
