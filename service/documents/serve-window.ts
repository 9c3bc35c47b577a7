import type { IncomingMessage as Request } from "node:http";
import {
  type Connection,
  IncomingMessage,
  MessageReceiver,
  MessageType,
  OutgoingMessage,
} from "@hocuspocus/server";
import type { WebSocket } from "ws";
import { messageYjsSyncStep1 } from "y-protocols/sync";
import { BROADCAST_PREFIX } from "@/shared/collaboration/broadcasts";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
  parseCollaborationDocumentName,
} from "@/shared/collaboration/document-name";
import { MOST_BLOCKS } from "@/shared/document/longest-text";
import type { ServiceContext } from "../context";
import { during } from "../long-work/watch-stalls";
import { redeemWebsocketToken } from "../sessions/websocket-tokens";
import { editShape } from "./edit-shape";
import { GuestConnection } from "./guest-connection";
import { admit, type Guest } from "./guests";
import { showPresence } from "./presence";
import type { Room } from "./room";
import type { Rooms } from "./rooms";
import { DEEPEST } from "./sound-blocks";

/** A window that doesn't answer for so long is gone, although its socket may not know. */
const HEARTBEAT_MS = 30_000;

/** Windows send a few messages at once, and go on when they are answered. */
const MOST_EARLY = 1000;

/** So long after somebody was lowered to a reader, what they were writing still arrives. */
const LAST_WORDS_MS = 1000;

/**
 * Serves one window: all documents that it has open travel over its one socket, each message under its document's
 * name. A document opens with a token, and as often as the window likes: a refused one may be tried again.
 */
export function serveWindow(
  service: ServiceContext,
  rooms: Rooms,
  socket: WebSocket,
  request: Request,
): void {
  /** What came for documents that are being prepared. */
  const early = new Map<string, Uint8Array[]>();
  const open = new Map<string, { readonly connection: Connection; readonly room: Room }>();

  const leave = (name: string) => {
    const entry = open.get(name);
    if (!entry) return;
    open.delete(name);
    entry.room.document.removeConnection(entry.connection);
    rooms.leave(entry.room);
  };

  const enter = (name: string, token: string) => {
    const place = readName(name);
    const sessionId = redeemWebsocketToken(service.clock, token);
    const preparing = place && !open.has(name) && admit(service, place, sessionId) && rooms.prepare(place);
    if (!preparing) return join(name, place, sessionId);
    early.set(name, []);
    const goOn = () => {
      const messages = early.get(name) ?? [];
      early.delete(name);
      if (socket.readyState !== socket.OPEN) return;
      join(name, place, sessionId);
      for (const message of messages) hear(message);
    };
    void preparing
      // Then it is read here, however long that takes.
      .catch((error) => console.error(`${place.canvasId} can't be prepared`, error))
      .then(() => listen(goOn));
  };

  const join = (name: string, place: CollaborationDocument | undefined, sessionId?: string) => {
    const guest = place && admit(service, place, sessionId);
    const known = open.get(name);
    if (!guest) {
      leave(name);
      socket.send(new OutgoingMessage(name).writePermissionDenied("permission-denied").toUint8Array());
    } else if (known) {
      changeGuest(known.connection, guest);
    } else {
      const room = rooms.enter(place);
      socket.send(new OutgoingMessage(name).writeAuthenticated(!guest.canEdit).toUint8Array());
      const connection = new GuestConnection(socket, request, room.document, "", guest, !guest.canEdit);
      connection.onClose(() => leave(name));
      open.set(name, { connection, room });
    }
  };

  const hear = (data: Uint8Array) => {
    const message = new IncomingMessage(data);
    const name = message.readVarString();
    const waiting = early.get(name);
    if (waiting) {
      if (waiting.push(data) > MOST_EARLY) throw new Error(`Too much was sent before ${name} was open`);
      return;
    }
    const start = message.decoder.pos;
    const type: MessageType = message.readVarUint();
    if (type === MessageType.Auth) {
      // The kind of the message: from a window only a token comes.
      message.readVarUint();
      enter(name, message.readVarString());
      return;
    }
    const connection = open.get(name)?.connection;
    if (!connection) return;
    if (type === MessageType.Awareness) showPresence(service, connection, message.readVarUint8Array());
    else if (type === MessageType.Stateless) broadcast(connection, message.readVarString());
    else if (type === MessageType.CLOSE) leave(name);
    else if (type === MessageType.Sync || type === MessageType.SyncReply) {
      const isEdit = message.readVarUint() !== messageYjsSyncStep1;
      if (isEdit && !connection.readOnly) checkEdit(connection.document.name, message.readVarUint8Array());
      message.decoder.pos = start;
      message.writeVarString(name);
      new MessageReceiver(message).apply(connection.document, connection);
    }
  };

  let isAlive = true;
  const heartbeat = setInterval(() => {
    if (!isAlive) socket.terminate();
    isAlive = false;
    socket.ping();
  }, HEARTBEAT_MS);
  socket.on("pong", () => {
    isAlive = true;
  });
  socket.on("error", () => socket.terminate());
  socket.on("close", () => {
    clearInterval(heartbeat);
    for (const name of [...open.keys()]) leave(name);
  });
  const listen = (work: () => void) => {
    try {
      during("a document's window", work);
    } catch (error) {
      console.error("A window sent what isn't understood", error);
      socket.terminate();
    }
  };
  socket.on("message", (data: Buffer) => listen(() => hear(data)));
}

/** Windows send no such edits: they tell their people first. */
function checkEdit(name: string, edit: Uint8Array): void {
  const { depth, blocks } = editShape(edit);
  if (depth > DEEPEST) throw new Error(`${name} can't hold blocks in so many others`);
  // Each block may come with its words, which Yjs keeps apart.
  if (blocks > 2 * MOST_BLOCKS) throw new Error(`${name} can't take in so many blocks at once`);
}

/** Lets a guest go on with other rights, and tells the window so. */
export function changeGuest(connection: Connection, guest: Guest): void {
  const before: Guest = connection.context;
  connection.context = guest;
  if (guest.canEdit || before.person.id !== guest.person.id) connection.readOnly = !guest.canEdit;
  else {
    setTimeout(() => {
      const { canEdit }: Guest = connection.context;
      connection.readOnly = !canEdit;
    }, LAST_WORDS_MS).unref();
  }
  connection.send(
    new OutgoingMessage(connection.document.name).writeAuthenticated(!guest.canEdit).toUint8Array(),
  );
}

/** Passes a message on to the canvas's people, the sender included. */
function broadcast(connection: Connection, text: string): void {
  const { canEdit }: Guest = connection.context;
  if (canEdit && text.startsWith(BROADCAST_PREFIX)) broadcastTo(connection.document, text);
}

export function broadcastTo(document: Room["document"], text: string): void {
  document.broadcastStateless(text, ({ context }) => (context as Guest).isMember);
}

/** Undefined for what isn't a name, and for a second spelling of one: it would be edited apart from the first. */
function readName(name: string): CollaborationDocument | undefined {
  try {
    const place = parseCollaborationDocumentName(name);
    return buildCollaborationDocumentName(place) === name ? place : undefined;
  } catch {
    return undefined;
  }
}
