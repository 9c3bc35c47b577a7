// Makes a test page believe that it runs in the desktop client. Import it for its effect before everything else:
// the page looks for its host once, when it loads.
import { createBridge } from "@/bridge/create-bridge";
import type { Payload } from "@/shared/bridge/bridge";
import type {
  HostMessage,
  HostMessages,
  PageMessage,
  PageMessages,
  Request,
  Requests,
} from "@/shared/bridge/channels";
import { decodeMessage, encodeMessage, type HostToPage, type PageToHost } from "@/shared/bridge/wire";

const answers = new Map<string, (payload: never) => unknown>();
const messages: PageToHost[] = [];
let receive = (_text: string) => {};

function post(message: HostToPage): void {
  receive(encodeMessage(message));
}

async function hear(text: string): Promise<void> {
  const message = decodeMessage<PageToHost>(text);
  messages.push(message);
  if (message.kind === "message") return;
  const { id, channel } = message;
  // The page hears nothing of a request before its call has ended.
  await Promise.resolve();
  try {
    const answer = answers.get(channel);
    if (!answer) throw new Error(`No handler for "${channel}"`);
    post({ kind: "answer", id, payload: await answer(message.payload as never) });
  } catch (error) {
    const { name, message } = error as Error;
    post({ kind: "failure", id, name, message });
  }
}

/** The host as a test plays it. */
export const desktopHost = {
  answer<C extends Request>(
    channel: C,
    handler: (payload: Requests[C]["payload"]) => Requests[C]["answer"] | Promise<Requests[C]["answer"]>,
  ): void {
    answers.set(channel, handler);
  },
  tell<C extends HostMessage>(channel: C, ...[payload]: Payload<HostMessages[C]>): void {
    post({ kind: "message", channel, payload });
  },
  /** What the page has told the host on a channel, oldest first. */
  heard<C extends PageMessage>(channel: C): PageMessages[C][] {
    return messages
      .filter((message) => message.channel === channel)
      .map((message) => message.payload as PageMessages[C]);
  },
};

globalThis.appBridge = createBridge(
  {
    arguments: [],
    post: (text) => void hear(text),
    receive: (receiver) => {
      receive = receiver;
    },
    zoomFactor: () => 1,
  },
  {
    windowType: "main-app",
    clientSessionId: "session_test",
    popoutWindowId: null,
    serviceUrl: location.origin,
    clientVersion: null,
  },
);
