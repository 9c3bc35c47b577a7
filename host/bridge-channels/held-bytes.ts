import { randomUUID } from "node:crypto";
import type { Platform } from "@/host/platform/platform";
import { MINUTE_MS } from "@/shared/durations";

const SCHEME = "korvel-bytes";
/** Fewer are there sooner in the answer itself. */
const MIN_HELD_BYTES = 1_000_000;
/** A page that has gone away meanwhile never asks for them. */
const HOLD_MS = 5 * MINUTE_MS;

/**
 * Keeps the large bytes of answers until their page fetches them. As a text in the answer they would hold the page up
 * for seconds.
 */
export class HeldBytes {
  readonly #clock: Platform["clock"];
  readonly #held = new Map<string, Uint8Array<ArrayBuffer>>();

  constructor({ network, clock }: Pick<Platform, "network" | "clock">) {
    this.#clock = clock;
    network.declareScheme(SCHEME);
    network.handleScheme(SCHEME, async ({ url }) => {
      const bytes = this.#held.get(url);
      this.#held.delete(url);
      return bytes ? new Response(bytes) : new Response(null, { status: 404 });
    });
  }

  /** Leaves them out of the answer, and says where the page finds each of them, once. */
  takeFrom(answer: unknown): { payload: unknown; held?: Record<string, string> } {
    if (answer === null || typeof answer !== "object" || answer instanceof Uint8Array)
      return { payload: answer };
    const large = Object.entries(answer).filter(
      ([, value]) => value instanceof Uint8Array && value.byteLength >= MIN_HELD_BYTES,
    );
    if (large.length === 0) return { payload: answer };
    const held = Object.fromEntries(large.map(([name, bytes]) => [name, this.#hold(bytes)]));
    const rest = Object.entries(answer).filter(([name]) => !(name in held));
    return { payload: Object.fromEntries(rest), held };
  }

  #hold(bytes: Uint8Array<ArrayBuffer>): string {
    const address = `${SCHEME}://held/${randomUUID()}`;
    this.#held.set(address, bytes);
    this.#clock.after(HOLD_MS, () => this.#held.delete(address));
    return address;
  }
}
