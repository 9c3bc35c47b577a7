import { createDecoder, readVarString, readVarUint } from "lib0/decoding";
import { messageYjsUpdate } from "y-protocols/sync";
import { throttle } from "@/client/core/ui/throttle";

/** Nobody misses what others do for so long. */
const GATHER_MS = 100;

const SYNC_MESSAGE = 0;
const AWARENESS_MESSAGE = 1;

/**
 * Gathers what others type and where their carets go, since drawing a long document costs the same for one letter as
 * for several.
 */
export class OthersChanges<Message extends { readonly data: unknown }> {
  readonly #apply: (messages: readonly Message[]) => void;
  readonly #applySoon = throttle(() => this.applyAll(), GATHER_MS);
  #waiting: Message[] = [];

  constructor(apply: (messages: readonly Message[]) => void) {
    this.#apply = apply;
  }

  /** Takes a message that can wait; any other one is the caller's, after those that came before it. */
  take(message: Message): boolean {
    if (!isChange(message.data as ArrayBuffer)) {
      this.applyAll();
      return false;
    }
    this.#waiting.push(message);
    this.#applySoon();
    return true;
  }

  /** The document is drawn anyway, because this user changed it: what waits comes along. */
  followOwnChange(): void {
    if (this.#waiting.length > 0) queueMicrotask(() => this.#applySoon.flush());
  }

  applyAll(): void {
    const messages = this.#waiting;
    this.#waiting = [];
    if (messages.length > 0) this.#apply(messages);
  }

  drop(): void {
    this.#applySoon.cancel();
    this.#waiting = [];
  }
}

function isChange(message: ArrayBuffer): boolean {
  const decoder = createDecoder(new Uint8Array(message));
  readVarString(decoder);
  const type = readVarUint(decoder);
  return type === AWARENESS_MESSAGE || (type === SYNC_MESSAGE && readVarUint(decoder) === messageYjsUpdate);
}
