import { flushSync } from "react-dom";
import type { TabStore } from "@/client/shell/tabs/store/tab-store";
import { CardCarrier } from "./card-carrier";
import { glide } from "./glide";
import { layoutOf, type StripLayout } from "./strip-layout";
import { placeInStrip } from "./strip-places";

const SCROLL_EDGE_PX = 32;
const SCROLL_STEP_PX = 8;

/**
 * A tab on its way along the strip. The others make room at once, but the window's tabs change their order only when it
 * is let go: nothing is drawn anew on the way.
 */
export class StripDrag {
  readonly #tabs: TabStore;
  readonly #strip: HTMLElement;
  readonly #card: HTMLElement;
  /** From the card's left edge to the pointer. */
  readonly #grabX: number;
  readonly #carriers = new Map<HTMLElement, CardCarrier>();
  #layout: StripLayout;
  #home = 0;
  #index = 0;
  #clientX = 0;
  #frame = 0;

  constructor(tabs: TabStore, strip: HTMLElement, card: HTMLElement, grabX: number) {
    this.#tabs = tabs;
    this.#strip = strip;
    this.#card = card;
    this.#grabX = grabX;
    this.#layout = this.#begin();
  }

  follow(clientX: number): void {
    this.#clientX = clientX;
    if (this.#hasOtherTabs()) this.#restart();
    // What is measured comes first: once a tab has moved, the window would be laid out anew for the answer.
    if (this.#frame === 0) this.#scrollNearEdge();
    const { widths, gap, left, right } = this.#layout;
    // The pointer may be beside the strip; the tab isn't.
    const inView = Math.max(left, Math.min(clientX - this.#grabX, right - (widths[this.#home] ?? 0)));
    const x = inView - left + this.#strip.scrollLeft;
    const place = placeInStrip(x, widths.toSpliced(this.#home, 1), gap);
    const homeStart = widths.slice(0, this.#home).reduce((sum, width) => sum + width + gap, 0);
    if (place.index !== this.#index) this.#makeRoomAt(place.index);
    this.#carrierOf(this.#card).moveTo(place.left - homeStart);
  }

  /** The tab leaves the strip, and the others close up. */
  leave(): void {
    this.#stopScrolling();
    glide(this.#others(), () => {
      this.#clear();
      Object.assign(this.#card.style, { position: "absolute", visibility: "hidden" });
    });
  }

  comeBack(): void {
    glide(this.#others(), () => {
      Object.assign(this.#card.style, { position: "", visibility: "" });
      this.#restart();
    });
  }

  /** Leaves the tab where it is now. Without its id it goes back to where it was. */
  end(tabId?: string): void {
    if (tabId !== undefined && this.#hasOtherTabs()) this.follow(this.#clientX);
    this.#stopScrolling();
    glide(this.#layout.cards, () => {
      if (tabId !== undefined) flushSync(() => this.#tabs.moveTab(tabId, this.#index));
      this.#clear();
      this.#card.style.zIndex = "";
    });
  }

  #begin(): StripLayout {
    const layout = layoutOf(this.#strip);
    this.#home = layout.cards.indexOf(this.#card);
    this.#index = this.#home;
    this.#card.style.zIndex = "1";
    return layout;
  }

  /** A tab has opened or closed meanwhile. */
  #hasOtherTabs(): boolean {
    return this.#strip.querySelectorAll("[data-tab-id]").length !== this.#layout.cards.length;
  }

  #restart(): void {
    this.#clear();
    this.#layout = this.#begin();
  }

  #makeRoomAt(index: number): void {
    const [from, to] = [Math.min(index, this.#index), Math.max(index, this.#index)];
    this.#index = index;
    const { cards, widths, gap } = this.#layout;
    const room = (widths[this.#home] ?? 0) + gap;
    for (const [place, card] of cards.entries()) {
      if (place < from || place > to || place === this.#home) continue;
      const shift =
        place > this.#home && place <= index ? -room : place < this.#home && place >= index ? room : 0;
      this.#carrierOf(card).glideTo(shift);
    }
  }

  /** Goes on for as long as the pointer stays there. */
  #scrollNearEdge(): void {
    this.#frame = 0;
    const { left, right } = this.#strip.getBoundingClientRect();
    const before = this.#strip.scrollLeft;
    if (this.#clientX < left + SCROLL_EDGE_PX) this.#strip.scrollLeft -= SCROLL_STEP_PX;
    else if (this.#clientX > right - SCROLL_EDGE_PX) this.#strip.scrollLeft += SCROLL_STEP_PX;
    if (this.#strip.scrollLeft === before) return;
    this.#frame = requestAnimationFrame(() => {
      this.#scrollNearEdge();
      this.follow(this.#clientX);
    });
  }

  #stopScrolling(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = 0;
  }

  #others(): HTMLElement[] {
    return this.#layout.cards.filter((card) => card !== this.#card);
  }

  #clear(): void {
    for (const carrier of this.#carriers.values()) carrier.release();
    this.#carriers.clear();
  }

  #carrierOf(card: HTMLElement): CardCarrier {
    const carrier = this.#carriers.get(card) ?? new CardCarrier(card);
    this.#carriers.set(card, carrier);
    return carrier;
  }
}
