import { appBridge } from "@/client/core/bridge/app-bridge";

/** For the cards' shadows. */
const MARGIN_PX = 24;
const THROTTLE_MS = 450;
/** The window grows before a card moves in, and fits it afterwards. */
const GROWTH_PX = 500;

/** Tells the host how high the window has to be. */
export class HeightReports {
  #contentHeight = 0;
  #extra = 0;
  #settling: ReturnType<typeof setTimeout> | undefined;

  /** Follows the height of the cards until the returned function is called. */
  follow(content: HTMLElement): () => void {
    this.#contentHeight = content.offsetHeight;
    this.#report();
    const observer = new ResizeObserver(() => this.#change(content.offsetHeight));
    observer.observe(content);
    return () => {
      observer.disconnect();
      clearTimeout(this.#settling);
      this.#settling = undefined;
    };
  }

  /** Room for what opens beside the cards. */
  setExtra(extra: number): void {
    if (extra === this.#extra) return;
    this.#extra = extra;
    this.#report();
  }

  #change(contentHeight: number): void {
    if (contentHeight === this.#contentHeight) return;
    this.#contentHeight = contentHeight;
    if (this.#settling !== undefined) return;
    this.#settling = setTimeout(() => {
      this.#settling = undefined;
      this.#report();
    }, THROTTLE_MS);
    this.#report();
  }

  #report(): void {
    const growth = this.#settling === undefined ? 0 : GROWTH_PX;
    const height = Math.ceil(this.#contentHeight + this.#extra + MARGIN_PX + growth);
    appBridge.send("notification-window:set-height", { height });
  }
}
