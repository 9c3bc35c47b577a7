import type { Popover } from "@base-ui/react/popover";
import { type Ref, type RefObject, useLayoutEffect, useState } from "react";
import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { focusPage, watchForNewPage } from "@/client/core/ui/focus-page";
import { mergeRefs } from "@/client/kit/merge-refs";
import { type FindOpener, findWayBack } from "./dialog-opener";

type FinalFocus = Popover.Popup.Props["finalFocus"];
type ClosedBy = Parameters<Extract<FinalFocus, (...closing: never) => unknown>>[0];

interface PopupFocus {
  readonly ref?: Ref<HTMLDivElement> | undefined;
  readonly finalFocus?: FinalFocus;
  /** Finds the trigger, which may be drawn anew together with the popup. */
  readonly findTrigger?: RefObject<FindOpener> | undefined;
}

/** Whether the last thing that was pressed on the page is Escape. */
let isEscaping = false;
for (const type of ["keydown", "pointerdown"] as const) {
  const notice = (event: Event) => {
    isEscaping = event instanceof KeyboardEvent && event.key === "Escape";
  };
  document.addEventListener(type, notice, { capture: true, passive: true });
}

/** What had the focus before the element that has it now. */
let left: EventTarget | null = null;
document.addEventListener("focusin", ({ relatedTarget }) => {
  left = relatedTarget;
});

/**
 * These two properties of a popup, so that it gives the focus back as soon as Escape closes it, also to a button that was
 * drawn anew meanwhile, and takes it from nobody who has gone on elsewhere while it faded away.
 */
export function usePopupFocus({ ref, finalFocus = true, findTrigger }: PopupFocus) {
  const [way] = useState(() => new WayBack());
  useLayoutEffect(() => way.leadTo(finalFocus, findTrigger), [way, finalFocus, findTrigger]);
  return { ref: mergeRefs(way.watch, ref), finalFocus: finalFocus && way.findPlace };
}

/** From a popup to where somebody was before. */
class WayBack {
  #finalFocus: FinalFocus = true;
  #findTrigger: RefObject<FindOpener> | undefined;
  #findOpener: FindOpener = () => null;
  #hasLedAway = () => false;
  #popup: HTMLElement | null = null;
  /** The popup while it is open. Its reference is given and taken away each time that it is drawn. */
  #opened: HTMLElement | null = null;

  leadTo(finalFocus: FinalFocus, findTrigger: RefObject<FindOpener> | undefined): void {
    this.#finalFocus = finalFocus;
    this.#findTrigger = findTrigger;
  }

  readonly watch = (popup: HTMLDivElement | null): (() => void) | undefined => {
    this.#popup = popup;
    if (!popup) return undefined;
    const observer = new MutationObserver(this.#follow);
    observer.observe(popup, { attributeFilter: ["data-open"] });
    this.#follow();
    return () => observer.disconnect();
  };

  readonly findPlace = (closedBy: ClosedBy) => {
    // What was opened from the popup stands beside it there.
    const closing = this.#popup?.closest("[data-base-ui-portal]");
    if (!isFocusFree(closing)) return false;
    const finalFocus = this.#finalFocus;
    const place = typeof finalFocus === "function" ? finalFocus(closedBy) : finalFocus;
    if (!place) return place;
    const opener = place === true ? (this.#findOpener() ?? this.#findTrigger?.current()) : elementOf(place);
    if (!this.#hasLedAway() || opener?.closest("main")) return opener ?? place === true;
    // What was chosen in it has led to another page, and people go on there, not beside it.
    focusPage();
    return false;
  };

  readonly #follow = (): void => {
    const popup = this.#popup;
    const isOpen = popup?.hasAttribute("data-open");
    if (popup && isOpen && this.#opened !== popup) {
      this.#opened = popup;
      const { activeElement } = document;
      // Some of its own fields take the focus before it is seen here, others a moment later.
      const opener = popup.contains(activeElement) ? left : activeElement;
      this.#findOpener = findWayBack(opener instanceof Element ? opener : null);
      this.#hasLedAway = watchForNewPage();
    } else if (!isOpen && this.#opened) {
      this.#opened = null;
      // What is typed from here on isn't meant for a popup that fades away.
      if (isEscaping) queueMicrotask(this.#giveBack);
    }
  };

  readonly #giveBack = (): void => {
    if (!this.#popup?.contains(document.activeElement)) return;
    const place = this.#finalFocus && this.findPlace("keyboard");
    if (place instanceof HTMLElement) place.focus({ preventScroll: true });
  };
}

function elementOf(place: HTMLElement | RefObject<HTMLElement | null>): HTMLElement | null {
  return "current" in place ? place.current : place;
}
