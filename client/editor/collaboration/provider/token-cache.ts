interface Entry {
  readonly promise: Promise<string>;
  readonly requestedAt: number;
  readonly session: unknown;
  token?: string;
}

/** Fetches one token for all documents that open at about the same time. */
export class CollaborationTokenCache {
  #entry: Entry | undefined;
  readonly #fetchToken: () => Promise<string>;
  readonly #reuseMs: number;
  readonly #getSession: () => unknown;

  constructor(fetchToken: () => Promise<string>, reuseMs: number, getSession: () => unknown) {
    this.#fetchToken = fetchToken;
    this.#reuseMs = reuseMs;
    this.#getSession = getSession;
  }

  get(): Promise<string> {
    const session = this.#getSession();
    const known = this.#entry;
    const isFresh = known && Date.now() - known.requestedAt < this.#reuseMs;
    return isFresh && known.session === session ? known.promise : this.#fetch(session);
  }

  /** The next one who asks gets another token than this. */
  forget(token: string | undefined): void {
    if (token !== undefined && this.#entry?.token === token) this.#entry = undefined;
  }

  #fetch(session: unknown): Promise<string> {
    const entry: Entry = { promise: this.#fetchToken(), requestedAt: Date.now(), session };
    this.#entry = entry;
    entry.promise.then(
      (token) => {
        entry.token = token;
      },
      () => {
        // Whoever asked hears of the failure; the next one tries anew.
        if (this.#entry === entry) this.#entry = undefined;
      },
    );
    return entry.promise;
  }
}
