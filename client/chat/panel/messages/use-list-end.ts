import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { followEnd, type ListEnd } from "./follow-end";

interface ListEndView {
  readonly scrollerRef: RefObject<HTMLDivElement | null>;
  readonly isAtEnd: boolean;
  readonly jumpToEnd: () => void;
}

/** Keeps the list's end in view until somebody scrolls away from it. A message that was just sent leads back there. */
export function useListEnd(sentMessageId: string | undefined): ListEndView {
  const scrollerRef = useRef<HTMLDivElement>(null);
  const listEnd = useRef<ListEnd>(null);
  const [isAtEnd, setIsAtEnd] = useState(true);

  useLayoutEffect(() => {
    if (!scrollerRef.current) return undefined;
    const started = followEnd(scrollerRef.current, setIsAtEnd);
    listEnd.current = started;
    return started.stop;
  }, []);

  useLayoutEffect(() => {
    if (sentMessageId) listEnd.current?.follow();
  }, [sentMessageId]);

  return { scrollerRef, isAtEnd, jumpToEnd: () => listEnd.current?.follow("smooth") };
}
