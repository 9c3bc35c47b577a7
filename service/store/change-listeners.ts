/** Has something told once what is being stored is stored. */
export type Announce = (tell: () => void) => void;

/** Has memory brought back to what was stored before, should what is being stored fail. */
export type AtFailure = (undo: () => void) => void;

/** Who hears of the changes of one kind of record. */
export class ChangeListeners<Change> {
  private readonly name: string;
  private readonly announce: Announce;
  private readonly listeners = new Set<(change: Change) => void>();

  constructor(name: string, announce: Announce) {
    this.name = name;
    this.announce = announce;
  }

  /** Answers the function that ends it. */
  add(listener: (change: Change) => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  tell(change: Change): void {
    if (this.listeners.size === 0) return;
    this.announce(() => {
      for (const listener of [...this.listeners]) {
        try {
          listener(change);
        } catch (error) {
          // The change is stored: neither who made it nor who else listens has failed.
          console.error(`Something couldn't follow a change of ${this.name}`, error);
        }
      }
    });
  }
}
