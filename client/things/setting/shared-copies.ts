type Show<Value> = (change: (current: Value) => Value) => void;

/**
 * The copies of one record that views show with their changes. A view that opens while a change of another is on its
 * way, as after a quick "Back", begins with that change and hears of its answer.
 */
export class SharedCopies<Value extends { readonly id: string }, Changes extends object> {
  readonly #views = new Set<Show<Value>>();
  /** What was asked for and isn't answered yet, with the record's id: another account may have signed in. */
  readonly #waiting = new Map<Changes, string>();
  readonly #apply: (value: Value, changes: Changes) => Value;

  constructor(apply: (value: Value, changes: Changes) => Value) {
    this.#apply = apply;
  }

  /** Tells the view of every change. Gives the function that ends it. */
  readonly follow = (view: Show<Value>): (() => void) => {
    this.#views.add(view);
    return () => this.#views.delete(view);
  };

  readonly show: Show<Value> = (change) => {
    for (const view of this.#views) view(change);
  };

  /** Shows changes that are about to be sent. */
  readonly ask = (id: string, changes: Changes): void => {
    this.#waiting.set(changes, id);
    this.show((current) => this.#apply(current, changes));
  };

  readonly answered = (asked: readonly Changes[]): void => {
    for (const changes of asked) this.#waiting.delete(changes);
  };

  /** The record with all that still waits for an answer. */
  readonly withWaiting = (value: Value): Value =>
    [...this.#waiting]
      .filter(([, id]) => id === value.id)
      .reduce((current, [changes]) => this.#apply(current, changes), value);
}
