import { createDecoder, readVarString, readVarUint } from "lib0/decoding";
import { messageYjsUpdate } from "y-protocols/sync";

/** Nobody misses what others do for so long. */
const GATHER_MS = 100;
/** Whoever writes looks at their own letters: what the others do is drawn together with one of those. */
const GATHER_WHILE_WRITING_MS = 150;
/** Somebody who has written nothing for so long reads again. */
const PAUSE_MS = 250;

const SYNC_MESSAGE = 0;
const AWARENESS_MESSAGE = 1;
/** The service's word that it has stored what this window sent. */
const STORED_MESSAGE = 8;

/**
 * Gathers what others type and where their carets go, since drawing a long document costs the same for one letter as
 * for several.
 */
export class OthersChanges<Message extends { readonly data: unknown }> {
  readonly #apply: (messages: readonly Message[]) => void;
  #waiting: Message[] = [];
  #timer: ReturnType<typeof setTimeout> | undefined;
  #appliedAt = Number.NEGATIVE_INFINITY;
  #wroteAt = Number.NEGATIVE_INFINITY;

  constructor(apply: (messages: readonly Message[]) => void) {
    this.#apply = apply;
  }

  /**
   * Takes a message that can wait; any other one is the caller's, after those that came before it unless it
   * only confirms what was sent.
   */
  take(message: Message): boolean {
    const kind = kindOf(message.data as ArrayBuffer);
    if (kind === "other") this.applyAll();
    if (kind !== "change") return false;
    this.#waiting.push(message);
    const now = performance.now();
    const isWriting = now - this.#wroteAt < PAUSE_MS;
    const waitMs = isWriting ? PAUSE_MS : this.#appliedAt + GATHER_MS - now;
    if (waitMs <= 0) this.applyAll();
    else this.#timer ??= setTimeout(() => this.applyAll(), waitMs);
    return true;
  }

  /** The document is drawn anyway, because this user changed it: what waits comes along. */
  followOwnChange(): void {
    this.#wroteAt = performance.now();
    const isTime = this.#wroteAt - this.#appliedAt >= GATHER_WHILE_WRITING_MS;
    if (isTime && this.#waiting.length > 0) queueMicrotask(() => this.applyAll());
  }

  applyAll(): void {
    const messages = this.#waiting;
    this.drop();
    if (messages.length === 0) return;
    this.#appliedAt = performance.now();
    this.#apply(messages);
  }

  drop(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#waiting = [];
  }
}

function kindOf(message: ArrayBuffer): "change" | "receipt" | "other" {
  const decoder = createDecoder(new Uint8Array(message));
  readVarString(decoder);
  const type = readVarUint(decoder);
  if (type === STORED_MESSAGE) return "receipt";
  const isChange =
    type === AWARENESS_MESSAGE || (type === SYNC_MESSAGE && readVarUint(decoder) === messageYjsUpdate);
  return isChange ? "change" : "other";
}
