/*
 * Builds the bridge object that a page uses to talk to its host, on top of a port that carries
 * only text. Incoming text is decoded and goes either to the listeners of a channel or, by its id,
 * to the request it answers. Outgoing requests, messages and log lines all leave through one
 * `post`. The maps and the counter live in the closure, so each call of `createBridge` has a state
 * of its own.
 */
import type { AppBridge } from "@/shared/bridge/bridge";
import { KEPT_CHANNELS, type LogLine, QUIET_CHANNELS } from "@/shared/bridge/channels";
import type { HostPort } from "@/shared/bridge/host-port";
import type { WindowIdentity } from "@/shared/bridge/window-arguments";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";
import { plainValue } from "@/shared/errors/plain-value";

interface PendingRequest {
  resolve(answer: unknown): void;
  reject(error: Error): void;
}

interface Subscription {
  hear(payload: unknown): void;
  isForOne: boolean;
}

/** The page's side of the bridge: subscriptions, open requests, and a log line for each message. */
export function createBridge(port: HostPort, identity: WindowIdentity): AppBridge {
  /** Answers to requests of the page before a reload must not settle those of this one. */
  const load = crypto.randomUUID();
  const sessionId = identity.clientSessionId ?? load;
  const requests = new Map<string, PendingRequest>();
  const subscriptions = new Map<string, Set<Subscription>>();
  /** Came before anybody listened, oldest first. */
  const kept = new Map<string, unknown[]>();
  let requestCount = 0;

  port.receive((text) => {
    const message = decodeMessage<HostToPage>(text);
    if (message.kind === "message") return deliver(message.channel, message.payload);
    const request = requests.get(message.id);
    // Removed before it is settled, so a second answer with the same id finds nothing. An unknown
    // id is passed over in the same way.
    requests.delete(message.id);
    if (message.kind === "answer" && message.held) {
      // Bytes don't come with the answer, only addresses to fetch them from. The request settles
      // once all are there, and a fetched member replaces one of the same name in the payload.
      fetchHeld(message.held).then(
        (bytes) => request?.resolve({ ...(message.payload as object), ...bytes }),
        request?.reject,
      );
    } else if (message.kind === "answer") request?.resolve(message.payload);
    else request?.reject(Object.assign(new Error(message.message), { name: message.name }));
  });

  function deliver(channel: string, payload: unknown): void {
    // A copy, so that a listener added while this message is being delivered doesn't hear it as
    // well.
    const listeners = [...(subscriptions.get(channel) ?? [])];
    if (listeners.length === 0 && KEPT_CHANNELS.has(channel)) {
      kept.set(channel, [...(kept.get(channel) ?? []), payload]);
      return;
    }
    for (const subscription of listeners) {
      // An earlier listener may have ended this one.
      if (!subscriptions.get(channel)?.has(subscription)) continue;
      // Taken out before it is called: if the listener causes another message on this channel, it
      // must not hear that one too.
      if (subscription.isForOne) subscriptions.get(channel)?.delete(subscription);
      logEvent(subscription.isForOne ? "received once" : "received", channel);
      try {
        subscription.hear(payload);
      } catch (error) {
        // Raises the error as an uncaught one, without keeping the remaining listeners from their
        // turn.
        reportError(error);
      }
    }
  }

  function subscribe(channel: string, hear: (payload: never) => void, isForOne: boolean): () => void {
    const subscription = { hear, isForOne } as Subscription;
    const others = subscriptions.get(channel) ?? new Set();
    subscriptions.set(channel, others.add(subscription));
    const missed = kept.get(channel) ?? [];
    // Cleared before delivery, because `deliver` may keep some again. With A and B waiting, a
    // `once` listener takes A and is gone, so B is put back for the next subscriber. All this
    // happens before `subscribe` returns.
    kept.delete(channel);
    for (const payload of missed) deliver(channel, payload);
    return () => void subscriptions.get(channel)?.delete(subscription);
  }

  function post(message: PageToHost): void {
    port.post(encodeMessage(message));
  }

  function logEvent(verb: string, channel: string): void {
    if (!QUIET_CHANNELS.has(channel)) log("info", `[${identity.windowType}] ${verb} event: ${channel}`);
  }

  // Posts directly and not through `send`, which would log the log line in turn without end. The
  // session id comes last, so metadata can't override it.
  function log(level: LogLine["level"], message: string, metadata: Record<string, unknown> = {}): void {
    const fields = plainValue(metadata) as Record<string, unknown>;
    const line: LogLine = { level, message: String(message), metadata: { ...fields, session_id: sessionId } };
    post({ kind: "message", channel: "log", payload: line });
  }

  return {
    ...identity,
    logger: {
      info: (message, metadata) => log("info", message, metadata),
      warn: (message, metadata) => log("warn", message, metadata),
      error: (message, metadata) => log("error", message, metadata),
      debug: (message, metadata) => log("debug", message, metadata),
    },
    on: (channel, callback) => subscribe(channel, callback, false),
    once: (channel, callback) => void subscribe(channel, callback, true),
    removeAllListeners: (channel) => void subscriptions.delete(channel),
    invoke(channel, payload?: unknown) {
      logEvent("invoked", channel);
      requestCount += 1;
      const id = `${load}:${requestCount}`;
      return new Promise((resolve, reject) => {
        // Posted before it is entered in the map: if encoding throws, the promise rejects and no
        // entry stays behind.
        post({ kind: "request", id, channel, payload });
        requests.set(id, { resolve: resolve as PendingRequest["resolve"], reject });
      });
    },
    send(channel, payload?: unknown) {
      logEvent("sent", channel);
      post({ kind: "message", channel, payload });
      // Says only that the message was posted, as the host gives no receipt for it.
      return true;
    },
  };
}

/**
 * Fetches all members at once. A single failure rejects the whole, so a caller never gets an
 * answer with some bytes missing.
 */
async function fetchHeld(addresses: Record<string, string>): Promise<Record<string, Uint8Array>> {
  const members = Object.entries(addresses).map(async ([name, address]) => {
    const response = await fetch(address);
    if (!response.ok) throw new Error("The host's answer is no longer there.");
    return [name, new Uint8Array(await response.arrayBuffer())];
  });
  return Object.fromEntries(await Promise.all(members));
}
