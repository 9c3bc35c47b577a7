/*
 * Joins a WebSocket to a shell: typed text goes in, and output comes back through paceOutput at
 * the pace of the page. The listeners are set up first, then access is checked and the shell
 * opened; input that arrives meanwhile waits in early. Access is checked again whenever rights or
 * chats change, and a refusal closes the socket with a code that tells why. However the connection
 * ends, the shell is ended with it.
 */
import type { WebSocket } from "ws";
import { z } from "zod";
import type { TerminalServerMessage } from "@/api/types";
import { parseJson } from "@/shared/plain-values";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { chats } from "../records/chats";
import { people } from "../records/people";
import { onAccessChange } from "../rights/access-changes";
import { chatForCommands } from "../rights/chats";
import type { Sandboxes } from "../sandbox/sandboxes";
import type { Shell } from "../sandbox/shell";
import { findSession, type Session } from "../sessions/sessions";
import { paceOutput } from "./paced-output";

const CLOSED_AS_ASKED = 1000;
const CLOSED_BY_FAILURE = 1011;
/** What the other side sees when a connection ends without a word. */
const BROKEN = 1006;
/** Refusals close the socket with their status behind a 4: 4401, 4403, 4404. */
const REFUSED = 4000;

/**
 * Compared before a message is added, so the last one taken may carry the text beyond this.
 */
const MAX_EARLY = 64 * 1024;
const MAX_SIDE = 2000;
const side = z.number().int().min(1).max(MAX_SIDE);

const clientMessage = z.discriminatedUnion("type", [
  z.object({ type: z.literal("input"), data: z.string() }),
  z.object({ type: z.literal("resize"), cols: side, rows: side }),
]);

/** Connects a page with a shell in the sandbox of a chat, for as long as both are there and the person may use it. */
export async function openTerminal(
  service: ServiceContext,
  sandboxes: Sandboxes,
  socket: WebSocket,
  session: Session | undefined,
  chatId: string,
): Promise<void> {
  const { store } = service;
  let shell: Shell | undefined;
  /** What is typed before the shell stands. */
  let early = "";

  // Output and refusals can still come when the socket is closing; they are dropped then.
  const send = (frame: string) => void (socket.readyState === socket.OPEN && socket.send(frame));
  const output = paceOutput({ send, hold: (isHeld) => (isHeld ? shell?.pause() : shell?.resume()) });
  const close = (code: number, reason?: string) => {
    // What was printed last has to go out before the error and the closing.
    output.flush();
    const error: TerminalServerMessage | undefined = reason ? { type: "error", message: reason } : undefined;
    if (error) send(JSON.stringify(error));
    // The protocol forbids 1006 in a close frame, so the connection is cut without one.
    if (code === BROKEN) socket.terminate();
    else socket.close(code);
    // At once: the other side may take its time to close, and go on typing.
    shell?.end();
  };
  const refuse = (error: unknown) => {
    const status = error instanceof ServiceError ? error.status : 500;
    if ([401, 403, 404].includes(status)) {
      close(REFUSED + status);
    } else if (error instanceof ServiceError) {
      close(CLOSED_AS_ASKED, error.message);
    } else {
      console.error(`The terminal of ${chatId} failed`, error);
      close(CLOSED_BY_FAILURE);
    }
  };
  // Looks up session, person and chat anew at each call, since review relies on it to notice what
  // was withdrawn. No session counts as signed out.
  const findChat = () => {
    const person = session && findSession(service, session.id) && people(store).get(session.user_id);
    if (person?.status !== "active") throw new ServiceError(401, "Please sign in");
    return { chat: chatForCommands(store, person, chatId), person };
  };
  const review = () => {
    try {
      findChat();
    } catch (error) {
      refuse(error);
    }
  };

  // Node throws an error event that nobody listens to, which could end the whole process.
  socket.on("error", () => socket.terminate());
  socket.on("message", (data, isBinary) => {
    const message = isBinary ? undefined : clientMessage.safeParse(parseJson(String(data))).data;
    if (message?.type === "input") {
      if (shell) shell.write(message.data);
      else if (early.length < MAX_EARLY) early += message.data;
    } else if (message?.type === "resize") {
      shell?.resize(message);
      // A page reports its size in reply to ready, so each resize also counts as the answer to an
      // open question.
      output.answer();
    }
  });
  // Each entry is a function that ends its subscription; without calling them on close, the
  // service would keep hold of closed terminals.
  const endings = [
    onAccessChange(store, review),
    chats(store).onChange(review),
    service.trialDesk.onCloseTerminals(close),
  ];
  socket.on("close", () => {
    for (const end of endings) end();
    shell?.end();
  });

  try {
    const { chat, person } = findChat();
    const started = await sandboxes.openShell(chat, person, {
      onOutput: output.print,
      onEnd: (reason) => close(CLOSED_AS_ASKED, reason),
    });
    shell = started;
    // The socket may have closed while the shell was being opened, when its close listener had no
    // shell to end yet.
    if (socket.readyState !== socket.OPEN) started.end();
    // Makes the page send its size, as a resize that came before the shell stood had no effect.
    output.ask();
    if (early) started.write(early);
  } catch (error) {
    refuse(error);
  }
}
