/*
 * Opens a chat's event stream over HTTP as a given person and collects its parsed events in
 * `heard`, which grows in the background from the moment of the call. `next` searches that list
 * from the position `read` and, where nothing fits, sleeps until the reading loop calls `wake` or
 * the stream ends. There is one `wake`, so await each `next` before calling another.
 */
import { EventSourceParserStream } from "eventsource-parser/stream";
import type { ChatStreamEvent } from "@/api/types";
import type { TestService } from "../testing";

type EventName = ChatStreamEvent["event"];
type EventOf<Name extends EventName> = Extract<ChatStreamEvent, { event: Name }>;

/** A window of a test that follows a chat. */
export interface ChatListener {
  /** Every event of the chat so far. */
  readonly heard: ChatStreamEvent[];
  /** The next event of that name that hasn't been asked for yet, as soon as it is there. */
  next<Name extends EventName>(name: Name): Promise<EventOf<Name>["data"]>;
  /** Settles when the service ends the stream. */
  readonly ended: Promise<void>;
  leave(): void;
}

export function listenToChat(
  service: Pick<TestService, "address" | "signIn">,
  personId: string,
  chatId: string,
  query: Record<string, string> = {},
): ChatListener {
  const heard: ChatStreamEvent[] = [];
  const leaving = new AbortController();
  let read = 0;
  let wake = () => {};

  const follow = async () => {
    const address = `${service.address}/api/chats/${chatId}/stream?${new URLSearchParams(query)}`;
    const headers = { cookie: service.signIn(personId) };
    const response = await fetch(address, { headers, signal: leaving.signal });
    if (!response.ok || !response.body) throw new Error(`The stream was refused: ${response.status}`);
    const events = response.body
      .pipeThrough(new TextDecoderStream())
      .pipeThrough(new EventSourceParserStream());
    for await (const { event, data } of events) {
      heard.push({ event, data: JSON.parse(data) } as ChatStreamEvent);
      wake();
    }
  };
  // Leaving makes the pending fetch or read reject; that rejection is swallowed, so `ended`
  // resolves, while a refused stream or unparsable data still rejects it.
  const ended = follow().catch((error) => {
    if (!leaving.signal.aborted) throw error;
  });

  return {
    heard,
    ended,
    leave: () => leaving.abort(),
    async next(name) {
      for (;;) {
        // Without a match the place is -1, so `found` is undefined and the wait below begins.
        const place = heard.findIndex(({ event }, index) => index >= read && event === name);
        const found = heard[place];
        if (found) {
          // Skipped events are passed over for good: with a, b, a heard, asking for b sets `read`
          // to 2, and a then yields the last one.
          read = place + 1;
          return found.data as EventOf<typeof name>["data"];
        }
        // Nothing is awaited between the search and setting `wake`, so no event slips through
        // unnoticed.
        await Promise.race([
          new Promise<void>((resolve) => {
            wake = resolve;
          }),
          ended.then(() => Promise.reject(new Error(`The stream ended before ${name}`))),
        ]);
      }
    },
  };
}
