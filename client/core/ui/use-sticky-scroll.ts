import { type RefObject, type UIEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import {
  endOf,
  type LineAtEdge,
  lineAtEdge,
  returnToPlace,
  TOLERANCE_PX,
  topOfLine,
} from "./return-to-place";

interface StickyScrollOptions {
  /** What makes the list longer. Their number stays the same. */
  readonly scrollDependencies: readonly unknown[];
  /** Where the window remembers the place for the next time the list is shown. */
  readonly storageKey?: string;
  /** Lines whose heights are only estimated while they are out of sight: the place is then that of one of them. */
  readonly findLines?: () => HTMLCollection | undefined;
  readonly disabled?: boolean;
  readonly initScrollAtBottom?: boolean;
  /** False until the list has its content. */
  readonly shouldInitScrollPosition?: boolean;
}

interface StickyScroll<Container extends HTMLElement> {
  readonly scrollContainerRef: RefObject<Container | null>;
  readonly handleStickyScroll: (event: UIEvent<HTMLElement>) => void;
  readonly isSticky: boolean;
  readonly isScrollPositionInitialized: boolean;
  /** Follows the end of the list from now on. */
  readonly forceStickyScrolling: () => void;
  readonly scrollToBottom: (behavior?: ScrollBehavior) => void;
}

/** Keeps a growing list at its end for as long as the user hasn't scrolled away from it. */
export function useStickyScroll<Container extends HTMLElement = HTMLDivElement>({
  scrollDependencies,
  storageKey,
  findLines,
  disabled = false,
  initScrollAtBottom = false,
  shouldInitScrollPosition = true,
}: StickyScrollOptions): StickyScroll<Container> {
  const [container, setContainer] = useState<Container | null>(null);
  const [scrollContainerRef] = useState(() => observedRef<Container>(setContainer));
  const [isSticky, setIsSticky] = useState(true);
  const [isScrollPositionInitialized, setIsInitialized] = useState(false);
  const shouldStick = useRef(false);
  /** Where a scroll of our own is on its way to: the places it passes aren't the user's. */
  const target = useRef<number>(null);
  const lastTop = useRef(0);
  /** Gives up the way back to the stored place, while there is one. The places it passes aren't the user's either. */
  const giveUpReturn = useRef<() => void>(null);

  const scrollTo = (element: HTMLElement, behavior: ScrollBehavior) => {
    giveUpReturn.current?.();
    giveUpReturn.current = null;
    // Without a way to go no scroll event would come to say that it has arrived.
    target.current = isAtBottom(element) ? null : endOf(element);
    element.scrollTo({ top: endOf(element), behavior });
  };

  useLayoutEffect(() => {
    if (!container || !shouldInitScrollPosition || isScrollPositionInitialized) return;
    const stored = storageKey
      ? getStorageItem<number>({ key: storageKey, storageType: "sessionStorage" })
      : null;
    let line: Element | undefined;
    const noticeEnd = () => {
      giveUpReturn.current = null;
      if (storageKey && line) rememberPlace(container, storageKey, findLines?.());
      if (isAtBottom(container)) shouldStick.current = true;
    };
    if (stored === null && initScrollAtBottom) {
      container.scrollTo({ top: endOf(container), behavior: "instant" });
    }
    const place = getStorageItem<LineAtEdge>({ key: `${storageKey}-line`, storageType: "sessionStorage" });
    // Once found it is kept: what others wrote meanwhile may come above it on the way, and it has another number then.
    const findTop = () => {
      if (place && !line?.isConnected) line = findLines?.()?.[place.index];
      return place && line ? topOfLine(container, line, place.hiddenPx) : (stored ?? 0);
    };
    if (stored === null) noticeEnd();
    else giveUpReturn.current = returnToPlace(container, findTop, noticeEnd);
    setIsInitialized(true);
  }, [
    container,
    shouldInitScrollPosition,
    isScrollPositionInitialized,
    storageKey,
    findLines,
    initScrollAtBottom,
  ]);

  useEffect(() => () => giveUpReturn.current?.(), []);

  useEffect(() => {
    if (!container) return undefined;
    const takeOver = () => {
      target.current = null;
    };
    // The last one ends a scroll that was cut short, for instance by a grip on the scroll bar.
    const events = ["wheel", "touchstart", "keydown", "scrollend"] as const;
    for (const event of events) container.addEventListener(event, takeOver, { passive: true });
    return () => {
      for (const event of events) container.removeEventListener(event, takeOver);
    };
  }, [container]);

  // What grew while nothing was followed has left the user where they read.
  const wasDisabled = useRef(disabled);
  useEffect(() => {
    if (container && wasDisabled.current && !disabled) shouldStick.current &&= isAtBottom(container);
    wasDisabled.current = disabled;
  }, [container, disabled]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the caller says what makes the list longer.
  useEffect(() => {
    if (!container || disabled || !isScrollPositionInitialized) return;
    if (shouldStick.current && !isAtBottom(container)) scrollTo(container, "smooth");
  }, [...scrollDependencies, disabled]);

  return {
    scrollContainerRef,
    isSticky,
    isScrollPositionInitialized,
    handleStickyScroll({ currentTarget: element }) {
      const isMovingUp = element.scrollTop < lastTop.current;
      lastTop.current = element.scrollTop;
      if (giveUpReturn.current) return;
      if (target.current !== null) {
        // A list that became shorter ends before the target.
        const end = Math.min(target.current, endOf(element));
        if (element.scrollTop >= end - TOLERANCE_PX) target.current = null;
        return;
      }
      if (storageKey) rememberPlace(element, storageKey, findLines?.());
      // Where the list grows while it scrolls, the rest of the way comes without a target. Only upwards leads away.
      shouldStick.current = isAtBottom(element) || (shouldStick.current && !isMovingUp);
      setIsSticky(shouldStick.current);
    },
    forceStickyScrolling() {
      shouldStick.current = true;
      setIsSticky(true);
    },
    scrollToBottom(behavior = "smooth") {
      if (!container) return;
      shouldStick.current = true;
      setIsSticky(true);
      scrollTo(container, behavior);
    },
  };
}

function rememberPlace(container: HTMLElement, key: string, lines: HTMLCollection | undefined): void {
  setStorageItem({ key, value: container.scrollTop, storageType: "sessionStorage" });
  if (!lines) return;
  setStorageItem({ key: `${key}-line`, value: lineAtEdge(container, lines), storageType: "sessionStorage" });
}

function isAtBottom(element: HTMLElement): boolean {
  return element.scrollTop >= endOf(element) - TOLERANCE_PX;
}

/** A ref like any other, for the list and for whoever needs its element, that also tells when it is set. */
function observedRef<Value>(onChange: (value: Value | null) => void): RefObject<Value | null> {
  let current: Value | null = null;
  return {
    get current() {
      return current;
    },
    set current(value) {
      current = value;
      onChange(value);
    },
  };
}
