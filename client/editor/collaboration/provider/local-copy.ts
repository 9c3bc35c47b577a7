import { applyUpdate, type Doc, encodeStateAsUpdate, transact } from "yjs";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { originOf } from "@/shared/collaboration/document-origin";
import { joinPieces } from "@/shared/collaboration/join-pieces";

const CHANGES = "changes";
/** The document's origin, under this key beside its changes. */
const ORIGIN = "origin";

/** From so many pieces on they are put together when the copy is opened. */
const MANY_PIECES = 200;

/**
 * Keeps a shared document in the browser's database, so that what was typed without a connection is still there after
 * a reload. Where there is no such database, the document lives without a copy.
 */
export class LocalCopy {
  readonly #name: string;
  readonly #document: Doc;
  #database: IDBDatabase | undefined;
  #storedOrigin: number | undefined;
  #isKept = true;
  #answersForOthers = false;
  readonly #closing = new AbortController();
  #waiting: Uint8Array[] = [];
  /** Opening, and all that was written since. */
  #work: Promise<unknown>;

  constructor(name: string, document: Doc) {
    this.#name = name;
    this.#document = document;
    if (document.store.clients.size > 0) this.#waiting.push(encodeStateAsUpdate(document));
    document.on("update", this.#keep);
    this.#answerForOthers();
    this.#work = this.#try(() => this.#open());
  }

  /**
   * Whether this window, of all that have the copy open, takes care of what windows that are gone have left in it. If
   * each of them did, it would be there several times.
   */
  get answersForOthers(): boolean {
    return this.#answersForOthers;
  }

  /** Whether what is typed now will survive a reload. */
  get isKept(): boolean {
    return this.#isKept;
  }

  /** Settles once the document holds what the copy held, or it is clear that there is none. */
  get whenLoaded(): Promise<unknown> {
    return this.#work;
  }

  /** Ends the copying. What changed until now is still written. */
  async close(): Promise<void> {
    this.#closing.abort();
    this.#document.off("update", this.#keep);
    await this.#work;
    this.#database?.close();
    this.#database = undefined;
  }

  async remove(): Promise<void> {
    await this.close();
    await answer(indexedDB.deleteDatabase(this.#name));
  }

  #answerForOthers(): void {
    const { signal } = this.#closing;
    const hold = () => {
      this.#answersForOthers = true;
      return new Promise<void>((resolve) => signal.addEventListener("abort", () => resolve()));
    };
    const locks = globalThis.navigator?.locks;
    // Who closes the copy before the turn has come gives up the place in the queue.
    if (locks) locks.request(this.#name, { signal }, hold).catch(() => {});
    else void hold();
  }

  readonly #keep = (change: Uint8Array, origin: unknown) => {
    if (origin === this) return;
    this.#waiting.push(change);
    // At once, and never behind the change before it: the page may go any moment.
    if (this.#database) this.#work = Promise.all([this.#work, this.#try(() => this.#write())]);
  };

  async #open(): Promise<void> {
    const opening = indexedDB.open(this.#name, 1);
    opening.onupgradeneeded = () => {
      opening.result.createObjectStore(CHANGES, { autoIncrement: true });
      opening.result.createObjectStore(ORIGIN);
    };
    const database = await answer(opening);
    // Another tab removes the copy.
    database.onversionchange = () => database.close();
    const transaction = database.transaction([CHANGES, ORIGIN], "readwrite");
    const store = transaction.objectStore(CHANGES);
    this.#storedOrigin = await answer(transaction.objectStore(ORIGIN).get(ORIGIN));
    const origin = originOf(this.#document);
    const isOther = origin !== undefined && this.#storedOrigin !== undefined && origin !== this.#storedOrigin;
    if (isOther) store.clear();
    let pieces: Uint8Array[] = await answer(store.getAll());
    if (pieces.length > MANY_PIECES) {
      pieces = [joinPieces(pieces)];
      // In the same transaction, so that no piece of another tab is lost.
      store.clear();
      store.add(pieces[0]);
    }
    transaction.commit();
    transact(
      this.#document,
      () => {
        for (const piece of pieces) applyUpdate(this.#document, piece, this);
      },
      this,
      false,
    );
    this.#database = database;
    await this.#write();
  }

  async #write(): Promise<void> {
    const changes = this.#waiting.splice(0);
    if (changes.length === 0 || !this.#database) return;
    const transaction = this.#database.transaction([CHANGES, ORIGIN], "readwrite");
    for (const change of changes) transaction.objectStore(CHANGES).add(change);
    const origin = originOf(this.#document);
    if (origin !== this.#storedOrigin) transaction.objectStore(ORIGIN).put(origin, ORIGIN);
    this.#storedOrigin = origin;
    // Otherwise the browser waits for the page's next turn, and forgets all of it if there is none.
    transaction.commit();
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
  }

  async #try(step: () => Promise<void>): Promise<void> {
    if (!this.#isKept) return;
    try {
      await step();
    } catch (error) {
      // No database, or no room left in it: the document goes on, and nobody is told that it is kept here.
      this.#isKept = false;
      this.#document.off("update", this.#keep);
      this.#waiting = [];
      appBridge.logger.warn("No local copy of a document", { error });
    }
  }
}

function answer<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
