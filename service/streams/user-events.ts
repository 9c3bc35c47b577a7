import type { UserEvent } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { StreamEvent } from "./event-stream";

/** An event without its id, which it gets when it is published. */
type NewUserEvent = UserEvent extends infer Event
  ? Event extends unknown
    ? Omit<Event, "id">
    : never
  : never;

interface PublishedEvent extends StreamEvent {
  readonly id: string;
  readonly userId: string;
}

type Listener = (event: StreamEvent) => void;

/** So many events are kept for clients that come back after a break. */
const KEPT = 500;

/** What happens to one person while their clients are open. It needn't outlive the service. */
export interface UserEvents {
  publish(userId: string, event: NewUserEvent): void;
  /**
   * Hears of what came behind the id `after`, then of every new event. An id that isn't known is older than all that is
   * kept: the service has started anew, or much has happened. Answers the function that ends it.
   */
  follow(userId: string, after: string | undefined, listener: Listener): () => void;
}

export function createUserEvents(): UserEvents {
  const published: PublishedEvent[] = [];
  const listeners = new Map<Listener, string>();
  return {
    publish(userId, event) {
      const stamped = { ...event, id: createId("event"), userId };
      published.push(stamped);
      if (published.length > KEPT) published.shift();
      for (const [listener, follower] of [...listeners]) if (follower === userId) listener(stamped);
    },
    follow(userId, after, listener) {
      const last = published.findIndex(({ id }) => id === after);
      const missed = after ? published.slice(last + 1).filter((event) => event.userId === userId) : [];
      for (const event of missed) listener(event);
      listeners.set(listener, userId);
      return () => listeners.delete(listener);
    },
  };
}
