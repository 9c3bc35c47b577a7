import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type Person, people } from "../records/people";
import { findSession, type Session, sessions } from "../sessions/sessions";
import { type EventStream, eventStream } from "./event-stream";

interface Reader {
  readonly service: ServiceContext;
  readonly session: Session | undefined;
  readonly headers: Headers;
}

/** All windows of one person together follow fewer things at once. */
const MOST_STREAMS = 300;
const openStreams = new Map<string, number>();

/**
 * An event stream for somebody who is signed in. It ends when they sign out, and sends nothing more once they are
 * disabled or may no longer read what it tells.
 */
export function sessionStream(
  { service, session, headers }: Reader,
  mayRead: (person: Person) => boolean,
  start: (stream: EventStream) => undefined | (() => void),
): Response {
  if (!session) throw new ServiceError(401, "Please sign in");
  const { store } = service;
  const { user_id: userId } = session;
  const countOpen = (change: number) => openStreams.set(userId, (openStreams.get(userId) ?? 0) + change);
  if ((openStreams.get(userId) ?? 0) >= MOST_STREAMS) {
    throw new ServiceError(429, "Too much is open at once. Close some windows.", { retryAfter: "30" });
  }
  const isReading = () => {
    const person = findSession(service, session.id) && people(store).get(session.user_id);
    return person?.status === "active" && mayRead(person);
  };
  return eventStream((stream) => {
    const endWatching = sessions(store).onChange((change) => {
      if (change.kind === "remove" && change.previous.id === session.id) stream.close();
    });
    const end = start({
      send: (event) => (isReading() ? stream.send(event) : stream.close()),
      close: stream.close,
    });
    countOpen(1);
    return () => {
      countOpen(-1);
      endWatching();
      end?.();
    };
  }, headers);
}
