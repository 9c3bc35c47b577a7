import type { Connection } from "@hocuspocus/server";
import { createDecoder, readVarString, readVarUint } from "lib0/decoding";
import { createEncoder, toUint8Array, writeVarString, writeVarUint } from "lib0/encoding";
import { applyAwarenessUpdate } from "y-protocols/awareness";
import type { AwarenessState } from "@/api/types";
import type { ServiceContext } from "../context";
import { userAnswer } from "../records/people";
import type { Guest } from "./guests";

interface Entry {
  readonly clientId: number;
  readonly clock: number;
  /** Null when the client leaves. */
  readonly state: AwarenessState | null;
}

/** A window's person and caret take a few hundred. */
const MAX_UPDATE_BYTES = 20_000;

/**
 * Shows everybody what a window tells of its person: caret, recording, typing. A window speaks for itself only, and
 * who it belongs to is known from its session, not from what it says.
 */
export function showPresence(service: ServiceContext, connection: Connection, update: Uint8Array): void {
  if (update.length > MAX_UPDATE_BYTES) return;
  const { document, webSocket } = connection;
  const own = document.getClients(webSocket);
  const entry = readEntries(update).find(({ clientId }) =>
    own.size > 0 ? own.has(clientId) : isOwn(connection, clientId),
  );
  if (!entry) return;
  own.add(entry.clientId);
  const state = entry.state && identified(service, connection.context, entry.state);
  applyAwarenessUpdate(document.awareness, writeEntry({ ...entry, state }), webSocket);
}

function isOwn({ document, webSocket, context }: Connection, clientId: number): boolean {
  if (clientId === document.clientID) return false;
  for (const [socket, other] of document.connections) {
    if (socket === webSocket || !other.clients.has(clientId)) continue;
    // After a lost connection a window comes back before its old socket is known to be dead.
    if ((other.connection.context as Guest).sessionId !== (context as Guest).sessionId) return false;
    other.clients.delete(clientId);
  }
  return true;
}

/** The canvas's title, too, is the service's to tell. */
function identified(service: ServiceContext, { person }: Guest, state: AwarenessState): AwarenessState {
  const { title: _, user, ...rest } = state;
  if (!user) return rest;
  const { id, full_name, email, profile_picture_url } = userAnswer(service, person);
  const name = full_name || email || "Anonymous";
  return {
    ...rest,
    user: { ...user, id, name, email: email ?? null, avatarUrl: profile_picture_url ?? null },
  };
}

function readEntries(update: Uint8Array): Entry[] {
  const decoder = createDecoder(update);
  return Array.from({ length: readVarUint(decoder) }, () => ({
    clientId: readVarUint(decoder),
    clock: readVarUint(decoder),
    state: JSON.parse(readVarString(decoder)),
  }));
}

function writeEntry({ clientId, clock, state }: Entry): Uint8Array {
  const encoder = createEncoder();
  writeVarUint(encoder, 1);
  writeVarUint(encoder, clientId);
  writeVarUint(encoder, clock);
  writeVarString(encoder, JSON.stringify(state));
  return toUint8Array(encoder);
}
