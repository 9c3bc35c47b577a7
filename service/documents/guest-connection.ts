import { Connection, MessageType, OutgoingMessage } from "@hocuspocus/server";
import { createDecoder, readVarString, readVarUint } from "lib0/decoding";
import type { Guest } from "./guests";
import { readsTooLittle } from "./unread-messages";

/** A document open at one window. Whoever only has the link sees text and title, not who else is there. */
export class GuestConnection extends Connection {
  declare private toldClock: number | undefined;

  override send(message: Uint8Array): void {
    // What somebody wrote last may still be waiting: their window leaves the document after that.
    if (this.webSocket.readyState !== this.webSocket.OPEN) return;
    if (readsTooLittle(this.webSocket)) {
      this.webSocket.terminate();
      return;
    }
    const { isMember }: Guest = this.context;
    if (isMember || typeOf(message) !== MessageType.Awareness) {
      super.send(message);
      return;
    }
    // The service tells the title as a window tells its person.
    const { awareness, clientID, name } = this.document;
    const clock = awareness.meta.get(clientID)?.clock;
    if (clock === undefined || clock === this.toldClock) return;
    this.toldClock = clock;
    super.send(new OutgoingMessage(name).createAwarenessUpdateMessage(awareness, [clientID]).toUint8Array());
  }
}

function typeOf(message: Uint8Array): MessageType {
  const decoder = createDecoder(message);
  readVarString(decoder);
  return readVarUint(decoder);
}
