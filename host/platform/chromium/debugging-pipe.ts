/*
 * Talks to a browser over two streams: commands go out on one, answers and events come in on the
 * other. Each command gets a number, and its promise waits in the pipe until an answer with that
 * number arrives. Messages without a number are events and go to the session they name, or else to
 * the browser's. Sessions have no connection of their own and send through the pipe. When a page
 * or the browser ends, the commands that still wait for it are rejected, so that no caller hangs.
 */
import type { Readable, Writable } from "node:stream";
import { StringDecoder } from "node:string_decoder";
import { Emitter } from "../events";
import type { ProtocolCommands, ProtocolEvents } from "./protocol";

/**
 * A command without its answer yet. The method goes into error messages, and the session tells
 * which commands to give up when a page closes.
 */
interface Waiting {
  readonly method: string;
  readonly sessionId: string | undefined;
  resolve(result: never): void;
  reject(error: Error): void;
}

/** What answers commands and tells events: the browser as a whole, or one of its pages. */
export class Session extends Emitter<ProtocolEvents> {
  /**
   * Undefined for the browser as a whole. JSON leaves undefined fields out, so its commands name
   * no session.
   */
  readonly id: string | undefined;
  readonly #pipe: DebuggingPipe;

  constructor(pipe: DebuggingPipe, id?: string) {
    super();
    this.#pipe = pipe;
    this.id = id;
  }

  /**
   * The conditional tuple makes the compiler demand parameters for commands that have them and
   * refuse them for the others.
   */
  send<Method extends keyof ProtocolCommands>(
    method: Method,
    ...[params]: ProtocolCommands[Method][0] extends undefined ? [] : [ProtocolCommands[Method][0]]
  ): Promise<ProtocolCommands[Method][1]> {
    return this.#pipe.send(method, params, this.id);
  }

  /** Sends what nobody waits for. A page that closed meanwhile needs it no more. */
  tell<Method extends keyof ProtocolCommands>(
    method: Method,
    ...params: ProtocolCommands[Method][0] extends undefined ? [] : [ProtocolCommands[Method][0]]
  ): void {
    this.send(method, ...params).catch(() => {});
  }
}

/** Messages are JSON, each ended by a zero byte. */
export class DebuggingPipe {
  readonly browser = new Session(this);
  readonly #sessions = new Map<string, Session>();
  readonly #waiting = new Map<number, Waiting>();
  readonly #output: Writable;
  #isOpen = true;
  #lastId = 0;
  #rest = "";

  constructor(input: Readable, output: Writable) {
    this.#output = output;
    // A chunk can end in the middle of a character of several bytes. The decoder keeps the first
    // bytes until the rest arrives.
    const decoder = new StringDecoder("utf8");
    // The browser's session tells of a closed page, so the event is passed on to the page's own
    // session. Removing that session keeps `#end` from telling it a second time.
    this.browser.on("Target.detachedFromTarget", ({ sessionId }) => {
      this.#sessions.get(sessionId)?.emit("Target.detachedFromTarget", { sessionId });
      this.#sessions.delete(sessionId);
      this.#giveUp("the page closed", (waiting) => waiting.sessionId === sessionId);
    });
    input.on("data", (chunk: Buffer) => this.#read(decoder.write(chunk)));
    input.on("close", () => this.#end());
    // A browser that ended takes no more messages; `close` of the input tells whoever waits.
    output.on("error", () => {});
  }

  get isOpen(): boolean {
    return this.#isOpen;
  }

  /**
   * Gives the same object for the same id, whether a caller or an event names it first, so
   * listeners and events meet.
   */
  session(id: string): Session {
    const session = this.#sessions.get(id) ?? new Session(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  send<Method extends keyof ProtocolCommands>(
    method: Method,
    params: ProtocolCommands[Method][0] | undefined,
    sessionId: string | undefined,
  ): Promise<ProtocolCommands[Method][1]> {
    this.#lastId += 1;
    const id = this.#lastId;
    return new Promise((resolve, reject) => {
      if (!this.#isOpen) {
        reject(new Error(`${method}: the browser ended`));
        return;
      }
      // Noted before the message is written, so that an answer can't arrive without its entry.
      this.#waiting.set(id, { method, sessionId, resolve, reject });
      this.#output.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  #read(text: string): void {
    const messages = (this.#rest + text).split("\0");
    // The last piece has no zero byte yet. After `{"id":1}\0{"id` the first message is handled and
    // `{"id` waits for the next chunk; text that ends with a zero byte leaves an empty rest.
    this.#rest = messages.pop() ?? "";
    for (const message of messages) this.#receive(JSON.parse(message));
  }

  #receive(message: {
    id?: number;
    result?: never;
    error?: { message: string };
    method?: keyof ProtocolEvents;
    params?: never;
    sessionId?: string;
  }): void {
    if (message.id !== undefined) {
      const waiting = this.#waiting.get(message.id);
      this.#waiting.delete(message.id);
      // An answer may come for a command that was given up when its page closed. It finds no entry
      // and is dropped.
      if (message.error) waiting?.reject(new Error(`${waiting.method}: ${message.error.message}`));
      else waiting?.resolve(message.result as never);
      return;
    }
    if (!message.method) return;
    const session = message.sessionId ? this.session(message.sessionId) : this.browser;
    session.emit(message.method, message.params as never);
  }

  #end(): void {
    // Set first, so that a listener that sends a command while it hears of the end gets a
    // rejection and not an endless wait.
    this.#isOpen = false;
    this.#giveUp("the browser ended", () => true);
    for (const [sessionId, session] of this.#sessions) {
      session.emit("Target.detachedFromTarget", { sessionId, hasBrowserEnded: true });
    }
    this.#sessions.clear();
  }

  #giveUp(reason: string, concerns: (waiting: Waiting) => boolean): void {
    for (const [id, waiting] of this.#waiting) {
      if (!concerns(waiting)) continue;
      this.#waiting.delete(id);
      waiting.reject(new Error(`${waiting.method}: ${reason}`));
    }
  }
}
