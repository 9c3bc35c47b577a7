import { useLocation } from "@tanstack/react-router";
import { type RefObject, useEffect, useRef } from "react";
import { scrollAtOnce } from "@/client/core/ui/scroll-smoothly";

const CARD_NAME = /^action-item-./;

/** Brings the card into view that the page's address names, as soon as it is drawn. */
export function useNamedCard(cards: RefObject<HTMLElement | null>): void {
  const { hash } = useLocation();
  // A page that comes back into sight stays where people left it.
  const wanted = useRef(CARD_NAME.test(hash) ? hash : null);
  useEffect(() => {
    const name = wanted.current;
    const place = cards.current;
    if (!name || !place) return undefined;
    const end = new AbortController();
    const observer = new MutationObserver(() => show());
    const stop = () => {
      observer.disconnect();
      end.abort();
    };
    const settle = () => {
      wanted.current = null;
      stop();
    };
    const show = () => {
      const card = place.querySelector(`#${CSS.escape(name)}`);
      if (!card) return;
      settle();
      scrollAtOnce(card, "start");
    };
    observer.observe(place, { childList: true, subtree: true });
    // Whoever has begun to read or write by then stays there.
    for (const type of ["wheel", "pointerdown", "keydown"]) {
      window.addEventListener(type, settle, { signal: end.signal, capture: true, passive: true });
    }
    show();
    return stop;
  }, [cards]);
}
