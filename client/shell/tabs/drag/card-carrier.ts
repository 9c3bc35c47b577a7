import { glideDuration } from "./glide";

/** Farther than any strip is long. */
const REACH_PX = 100_000;

/**
 * Carries a card sideways by an animation that stands still, in which each millisecond is a pixel. For a change of the
 * card's style, or for an animation that runs, the browser would put all layers of the window together anew.
 */
export class CardCarrier {
  readonly #animation: Animation;
  #x = 0;
  #frame = 0;

  constructor(card: HTMLElement) {
    const transform = [`translateX(${-REACH_PX}px)`, `translateX(${REACH_PX}px)`];
    this.#animation = card.animate({ transform }, { duration: 2 * REACH_PX, fill: "both" });
    this.#animation.pause();
    this.moveTo(0);
  }

  moveTo(x: number): void {
    this.#x = x;
    this.#animation.currentTime = REACH_PX + x;
  }

  glideTo(x: number): void {
    cancelAnimationFrame(this.#frame);
    const from = this.#x;
    const started = performance.now();
    const duration = glideDuration();
    const glideOn = () => {
      const passed = performance.now() - started;
      if (passed >= duration) return this.moveTo(x);
      this.moveTo(from + (x - from) * (1 - (1 - passed / duration) ** 2));
      this.#frame = requestAnimationFrame(glideOn);
    };
    glideOn();
  }

  /** Leaves the card where it stands by itself. */
  release(): void {
    cancelAnimationFrame(this.#frame);
    this.#animation.cancel();
  }
}
