import type { IncomingMessage as Request } from "node:http";
import {
  type Connection,
  IncomingMessage,
  MessageReceiver,
  MessageType,
  OutgoingMessage,
} from "@hocuspocus/server";
import { writeVarUint } from "lib0/encoding";
import type { WebSocket } from "ws";
import { messageYjsSyncStep1, messageYjsSyncStep2 } from "y-protocols/sync";
import { BROADCAST_PREFIX } from "@/shared/collaboration/broadcasts";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
  parseCollaborationDocumentName,
} from "@/shared/collaboration/document-name";
import { joinPieces } from "@/shared/collaboration/join-pieces";
import { REFUSED_EDIT, TOO_MUCH_OPEN } from "@/shared/collaboration/refused-edit";
import type { ServiceContext } from "../context";
import { inWorker } from "../long-work/in-worker";
import { during } from "../long-work/watch-stalls";
import { redeemWebsocketToken } from "../sessions/websocket-tokens";
import { hasSpaceToOpen, spaceFor } from "./document-size";
import { checkEdit } from "./edit-shape";
import { GuestConnection } from "./guest-connection";
import { admit, type Guest } from "./guests";
import { forgetEarly, isLargeEdit } from "./large-edit";
import { lacksMuch } from "./long-document";
import { showPresence } from "./presence";
import type { Room } from "./room";
import type { Rooms } from "./rooms";

/** A window that doesn't answer for so long is gone, although its socket may not know. */
const HEARTBEAT_MS = 30_000;

/** Windows send a few messages at once, and go on when they are answered. */
const MOST_EARLY = 1000;
/** While more has to wait, nothing is read. */
const MOST_EARLY_BYTES = 1_000_000;

/** What one window tells the others at once: some sentences that are being spoken. */
const LONGEST_BROADCAST = 20_000;

/** So long after somebody was lowered to a reader, what they were writing still arrives. */
const LAST_WORDS_MS = 1000;

interface Entry {
  readonly connection: Connection;
  readonly room: Room;
}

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
  /** What came for documents that are being prepared, or take in a large edit. */
  const early = new Map<string, Uint8Array[]>();
  let earlyBytes = 0;
  const addEarly = (bytes: number) => {
    earlyBytes += bytes;
    if (earlyBytes > MOST_EARLY_BYTES) socket.pause();
    else socket.resume();
  };
  const open = new Map<string, Entry>();

  const leave = (name: string) => {
    const entry = open.get(name);
    if (!entry) return;
    open.delete(name);
    entry.room.document.removeConnection(entry.connection);
    rooms.leave(entry.room);
  };

  const deny = (name: string, reason: string) => {
    leave(name);
    socket.send(new OutgoingMessage(name).writePermissionDenied(reason).toUint8Array());
  };

  /** Brought together with the document again, the window would send the same edit. Its other documents go on. */
  const refuse = (name: string, error: unknown) => {
    console.error(`An edit was refused: ${error}`);
    deny(name, REFUSED_EDIT);
  };

  const enter = (name: string, token: string) => {
    const place = readName(name);
    const sessionId = redeemWebsocketToken(service.clock, token);
    const preparing = place && !open.has(name) && admit(service, place, sessionId) && rooms.prepare(place);
    if (!preparing) return join(name, place, sessionId);
    const isReady = preparing
      // Then it is read here, however long that takes.
      .catch((error) => console.error(`${place.canvasId} can't be prepared`, error));
    holdBack(name, isReady, () => join(name, place, sessionId));
  };

  /** What comes for the document waits until then. */
  const holdBack = (name: string, until: Promise<void>, first?: () => void) => {
    early.set(name, []);
    const goOn = () => {
      const messages = early.get(name) ?? [];
      early.delete(name);
      addEarly(-messages.reduce((sum, { length }) => sum + length, 0));
      try {
        first?.();
        for (const message of messages) hear(message);
      } finally {
        if (socket.readyState === socket.CLOSED && !early.has(name)) leave(name);
      }
    };
    void until.then(() => listen(goOn));
  };

  const join = (name: string, place: CollaborationDocument | undefined, sessionId?: string) => {
    if (socket.readyState !== socket.OPEN) return;
    const guest = place && admit(service, place, sessionId);
    const known = open.get(name);
    if (!guest) {
      deny(name, "permission-denied");
    } else if (known) {
      changeGuest(known.connection, guest, known.room);
    } else {
      const room = rooms.enter(place);
      if (!hasSpaceToOpen(room, guest.person.id, rooms)) {
        rooms.leave(room);
        return deny(name, TOO_MUCH_OPEN);
      }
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
      if (waiting.push(data) > MOST_EARLY) throw new Error(`Too much was sent while ${name} had to wait`);
      addEarly(data.length);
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
    const entry = open.get(name);
    if (!entry) return;
    const { connection, room } = entry;
    const isTaking = room.isTaking();
    if (isTaking) {
      holdBack(name, isTaking);
      hear(data);
    } else if (type === MessageType.Awareness) {
      showPresence(service, connection, message.readVarUint8Array());
    } else if (type === MessageType.Stateless) broadcast(connection, message.readVarString());
    else if (type === MessageType.CLOSE) leave(name);
    else if (type === MessageType.Sync || type === MessageType.SyncReply) {
      const isEdit = message.readVarUint() !== messageYjsSyncStep1;
      const content = message.readVarUint8Array();
      if (!isEdit && lacksMuch(connection.document, content)) return sendMuch(name, entry, content);
      const edit = isEdit && !connection.readOnly && content;
      if (edit) {
        const space = spaceFor(edit, connection, room, rooms);
        if (isLargeEdit(connection.document, edit)) return takeLargeEdit(name, entry, edit, space);
        try {
          checkEdit(edit, space);
        } catch (error) {
          return refuse(name, error);
        }
      }
      message.decoder.pos = start;
      message.writeVarString(name);
      new MessageReceiver(message).apply(connection.document, connection);
      if (edit) forgetEarly(connection.document);
    }
  };

  /** Brings a window together with a long document of which it knows little. */
  const sendMuch = (name: string, { connection, room }: Entry, known: Uint8Array) => {
    const pieces = room.readJournal();
    const send = (state: Uint8Array) => {
      // Whoever lost the right to read it meanwhile has been told.
      if (open.get(name)?.connection !== connection) return;
      const question = new OutgoingMessage(name).createSyncMessage().writeFirstSyncStepFor(room.document);
      const answer = new OutgoingMessage(name).createSyncMessage();
      writeVarUint(answer.encoder, messageYjsSyncStep2);
      writeVarUint(answer.encoder, state.length);
      // In this order: a window looks first whether it knows another document of that name.
      connection.send(question.toUint8Array());
      // Two parts of one message: joining them would take as long as sending them.
      socket.send(answer.toUint8Array(), { binary: true, fin: false });
      socket.send(state, { binary: true, fin: true });
    };
    const [whole] = pieces;
    if (whole && pieces.length === 1) send(whole);
    else {
      const state = inWorker("joinPieces", pieces, known)
        // Then it is done here, however long that takes. The document itself may hold half an edit.
        .catch(() => joinPieces(room.readJournal(), known));
      holdBack(name, state.then(send));
    }
  };

  const takeLargeEdit = (name: string, { connection, room }: Entry, edit: Uint8Array, space: number) => {
    const tellSaved = () => connection.send(new OutgoingMessage(name).writeSyncStatus(true).toUint8Array());
    const refuseIt = (error: unknown) => refuse(name, error);
    addEarly(edit.length);
    const isOver = room.takeLargeEdit(edit, connection, space).then(tellSaved, refuseIt);
    holdBack(
      name,
      isOver.finally(() => addEarly(-edit.length)),
    );
  };

  let isAlive = true;
  const heartbeat = setInterval(() => {
    if (!isAlive && !socket.isPaused) socket.terminate();
    isAlive = false;
    socket.ping();
  }, HEARTBEAT_MS);
  socket.on("pong", () => {
    isAlive = true;
  });
  socket.on("error", () => socket.terminate());
  socket.on("close", () => {
    clearInterval(heartbeat);
    for (const name of [...open.keys()]) if (!early.has(name)) leave(name);
  });
  const cutOff = (error: unknown) => {
    console.error("A window sent what isn't understood", error);
    socket.terminate();
  };
  const listen = (work: () => void) => {
    try {
      during("a document's window", work);
    } catch (error) {
      cutOff(error);
    }
  };
  socket.on("message", (data: Buffer) => listen(() => hear(data)));
}

/** Lets a guest go on with other rights, and tells the window so. */
export function changeGuest(connection: Connection, guest: Guest, room: Pick<Room, "isTaking">): void {
  const before: Guest = connection.context;
  connection.context = guest;
  if (guest.canEdit || before.person.id !== guest.person.id) connection.readOnly = !guest.canEdit;
  else {
    const takeNoMore = () => {
      const { canEdit }: Guest = connection.context;
      connection.readOnly = !canEdit;
    };
    setTimeout(() => {
      // What came in time may still wait for a large edit, and is heard right after that.
      const isTaking = room.isTaking();
      if (isTaking) void isTaking.then(() => setImmediate(takeNoMore));
      else takeNoMore();
    }, LAST_WORDS_MS).unref();
  }
  connection.send(
    new OutgoingMessage(connection.document.name).writeAuthenticated(!guest.canEdit).toUint8Array(),
  );
}

/** Passes a message on to the canvas's people, the sender included. */
function broadcast(connection: Connection, text: string): void {
  const { canEdit }: Guest = connection.context;
  if (text.length > LONGEST_BROADCAST) return;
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
