import type { IncomingMessage } from "node:http";
import { Hocuspocus, type onAuthenticatePayload } from "@hocuspocus/server";
import type { WebSocket } from "ws";
import { applyUpdate, encodeStateAsUpdate } from "yjs";
import type { ServiceContext } from "../context";
import { accessLevel, allows } from "../records/access";
import { type CanvasRecord, canvasAccess, canvases } from "../records/canvases";
import { folders } from "../records/folders";
import { people } from "../records/people";
import { sessions } from "../sessions/sessions";
import { redeemWebsocketToken } from "../sessions/websocket-tokens";
import { readDocumentName } from "./document-name";

/** Edits are stored this long after somebody pauses, and at the latest this long after the first one. */
const PAUSE_MS = 300;
const LATEST_MS = 2000;

/** Messages that go to everybody in a document, their sender included. */
const BROADCAST = "korvel:";

/** Without a message: that somebody is refused is no fault to log. */
const REFUSED = new Error();

interface ConnectionContext {
  readonly sessionId?: string;
}

export interface DocumentServer {
  accept(socket: WebSocket, request: IncomingMessage): void;
  /** Stores what isn't stored yet. */
  stop(): void;
}

/** Keeps shared documents and passes every edit on to all who have them open. */
export function createDocumentServer(service: ServiceContext): DocumentServer {
  const { store } = service;
  const server = new Hocuspocus({
    quiet: true,
    debounce: PAUSE_MS,
    maxDebounce: LATEST_MS,
    async onAuthenticate(request) {
      return admit(service, request);
    },
    async onLoadDocument({ document, documentName }) {
      const stored = store.bytes.get(storageKey(documentName));
      if (stored) applyUpdate(document, stored);
    },
    async onStoreDocument({ document, documentName }) {
      store.bytes.put(storageKey(documentName), encodeStateAsUpdate(document));
    },
    async onStateless({ document, payload }) {
      if (payload.startsWith(BROADCAST)) document.broadcastStateless(payload);
    },
  });

  const closeConnections = (
    isOver: (canvasId: string | undefined, context: ConnectionContext) => boolean,
  ) => {
    for (const [name, document] of server.documents) {
      const canvasId = readDocumentName(name)?.memoId;
      for (const connection of document.getConnections()) {
        if (isOver(canvasId, connection.context)) connection.close();
      }
    }
  };
  // Who lost a right or signed out is let in again only as far as they may be now.
  const subscriptions = [
    canvases(store).onChange((change) => {
      const { previous } = change;
      const isSame = change.kind === "put" && accessText(change.record) === accessText(previous);
      if (!isSame) closeConnections((canvasId) => canvasId === previous?.id);
    }),
    folders(store).onChange(() => closeConnections(() => true)),
    sessions(store).onChange((change) => {
      if (change.kind === "remove") closeConnections((_, { sessionId }) => sessionId === change.previous.id);
    }),
  ];

  return {
    accept: (socket, request) => server.handleConnection(socket, request),
    stop() {
      for (const end of subscriptions) end();
      for (const [name, document] of server.documents) {
        store.bytes.put(storageKey(name), encodeStateAsUpdate(document));
      }
    },
  };
}

/** Lets a connection into a document, for reading only where the person may not change the canvas. */
function admit(service: ServiceContext, request: onAuthenticatePayload): ConnectionContext {
  const { store, clock } = service;
  const sessionId = redeemWebsocketToken(clock, request.token);
  const session = sessionId ? sessions(store).get(sessionId) : undefined;
  const person = session && people(store).get(session.user_id);
  const name = readDocumentName(request.documentName);
  const canvas = name && canvases(store).get(name.memoId);
  if (person?.status !== "active" || !canvas || canvas.organization_id !== name.orgId) throw REFUSED;
  const level = accessLevel(store, person, canvasAccess(canvas));
  if (!level) throw REFUSED;
  request.connectionConfig.readOnly = !allows(level, "editor");
  return { sessionId };
}

function accessText(canvas: CanvasRecord | undefined): string {
  return JSON.stringify([canvas?.grants, canvas?.folder_id]);
}

function storageKey(documentName: string): string {
  return `document:${documentName}`;
}
