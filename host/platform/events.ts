/** Ends a subscription. A second call does nothing. */
export type Unsubscribe = () => void;

/** Something that tells of its events by name; the map gives each name what its listeners receive. */
export interface EventSource<Events> {
  on<Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void): Unsubscribe;
  /** Ends every subscription to the event and answers the listeners, the oldest first. */
  takeListeners<Name extends keyof Events>(name: Name): readonly ((event: Events[Name]) => void)[];
}

/** An event that a listener can keep from having its usual effect. */
export interface Cancellable {
  readonly cancelled: boolean;
  cancel(): void;
}

export function cancellable<Details extends object>(details: Details): Details & Cancellable {
  let cancelled = false;
  return Object.defineProperties({ ...details } as Details & Cancellable, {
    cancelled: { get: () => cancelled },
    cancel: {
      value: () => {
        cancelled = true;
      },
    },
  });
}

/** The event source that both implementations of the platform build on. */
export class Emitter<Events> implements EventSource<Events> {
  readonly #listeners = new Map<keyof Events, Set<(event: never) => void>>();

  on<Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void): Unsubscribe {
    // Wrapped, so that a listener given twice is two subscriptions with an end each.
    const entry = (event: Events[Name]) => listener(event);
    const entries = this.#listeners.get(name) ?? new Set();
    this.#listeners.set(name, entries.add(entry));
    return () => void entries.delete(entry);
  }

  takeListeners<Name extends keyof Events>(name: Name): readonly ((event: Events[Name]) => void)[] {
    const listeners = [...(this.#listeners.get(name) ?? [])];
    this.#listeners.delete(name);
    return listeners as ((event: Events[Name]) => void)[];
  }

  emit<Name extends keyof Events>(name: Name, event: Events[Name]): void {
    for (const listener of [...(this.#listeners.get(name) ?? [])]) {
      try {
        (listener as (event: Events[Name]) => void)(event);
      } catch (error) {
        // One failing listener must not keep the others from hearing; the process reports the failure.
        queueMicrotask(() => {
          throw error;
        });
      }
    }
  }
}
