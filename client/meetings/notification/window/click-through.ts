import { appBridge } from "@/client/core/bridge/app-bridge";

interface Claims {
  /** The pointer is over a card. */
  isOver: boolean;
  /** Whoever drags the window has it in hand beside its cards too. */
  isDragging: boolean;
  /** Something is open that reaches beyond the cards. */
  isForced: boolean;
}

/** Lets clicks through to what lies behind the window wherever nothing of it is in use. */
export class ClickThrough {
  #claims: Claims = { isOver: false, isDragging: false, isForced: false };
  #isIgnoring: boolean | undefined;

  claim(change: Partial<Claims>): void {
    this.#claims = { ...this.#claims, ...change };
    const { isOver, isDragging, isForced } = this.#claims;
    const ignore = !(isOver || isDragging || isForced);
    if (ignore === this.#isIgnoring) return;
    this.#isIgnoring = ignore;
    appBridge.send("notification-window:set-ignore-mouse-events", { ignore });
  }

  /** The host lets clicks through with each card that it shows, also when the pointer is over one already. */
  claimAgain(): void {
    this.#isIgnoring = true;
    this.claim({});
  }
}
