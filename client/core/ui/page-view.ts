import { createContext, useContext, useEffect, useEffectEvent, useRef } from "react";

/** A page that may wait behind another tab of its window. Its effects have ended then, but not its state. */
export interface PageView {
  /** False from just before the page goes out of sight. */
  readonly isInView: () => boolean;
  /** Runs the callback once the page is gone for good, unless that is called off. */
  readonly onGone: (callback: () => void) => () => void;
  /** Gives a waiting page up: who comes back to its tab finds it drawn anew. */
  readonly giveUp: () => void;
}

const alwaysInView: PageView = { isInView: () => true, onGone: () => () => {}, giveUp: () => {} };

/** Set around each page of a window with tabs. Everywhere else what isn't in view is gone. */
export const PageViewContext = createContext(alwaysInView);

interface Lasting {
  readonly subject: unknown;
  readonly end: () => void;
  readonly callOff: () => void;
}

/**
 * An effect for what is too dear to begin anew each time that somebody comes back to a tab. It goes on while the page
 * waits, and ends with it, or when its subject is another one.
 */
export function useLastingEffect<Subject>(
  subject: Subject,
  begin: (subject: Subject) => (() => void) | undefined,
): void {
  const page = useContext(PageViewContext);
  const waiting = useRef<Lasting>(undefined);
  const start = useEffectEvent(begin);

  useEffect(() => {
    const before = waiting.current;
    waiting.current = undefined;
    before?.callOff();
    const isSame = before?.subject === subject;
    if (!isSame) before?.end();
    const end = isSame && before ? before.end : (start(subject) ?? (() => {}));
    return () => {
      if (page.isInView()) return end();
      waiting.current = { subject, end, callOff: page.onGone(end) };
    };
  }, [subject, page]);
}
