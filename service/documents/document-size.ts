import type { Connection } from "@hocuspocus/server";
import type { Guest } from "./guests";
import { countDeleted } from "./large-edit";
import type { Room } from "./room";
import type { Rooms } from "./rooms";

/**
 * A document of this size takes some 400 MB of memory. It is several times what editors let people write: only who sends
 * edits without one gets there.
 */
const LARGEST = 400_000;
/** With so much open, a person can open nothing more. */
const LARGEST_TOGETHER = 500_000;
/** What is open by then can still be written in. */
const WITH_NEW_WORDS = 600_000;

/** After so many bytes of edits it is reckoned again how much their writer has open. */
const STEP_BYTES = 20_000;

/** How large an edit a document takes in. When there is no more space, it may still get shorter. */
export function spaceFor(
  edit: Uint8Array,
  { context, document }: Connection,
  room: Room,
  rooms: Rooms,
): number {
  const stored = room.journalBytes();
  const isStep = Math.floor(stored / STEP_BYTES) < Math.floor((stored + edit.length) / STEP_BYTES);
  const { person }: Guest = context;
  const left = LARGEST - room.size();
  const leftTogether = isStep ? WITH_NEW_WORDS - sizeOpenTo(person.id, rooms) : left;
  const space = Math.min(left, leftTogether);
  return space > 0 ? space : countDeleted(document, edit);
}

/** Whether somebody may open one more document. */
export function hasSpaceToOpen(room: Room, personId: string, rooms: Rooms): boolean {
  return sizeOpenTo(personId, rooms) + countedSize(room) <= LARGEST_TOGETHER;
}

function sizeOpenTo(personId: string, rooms: Rooms): number {
  const isThere = ({ context }: Connection) => (context as Guest).person.id === personId;
  const open = rooms.list().filter(({ document }) => document.getConnections().some(isThere));
  return open.reduce((sum, room) => sum + countedSize(room), 0);
}

/** One that has become larger before there was a limit can still be opened, and made shorter. */
const countedSize = (room: Room) => Math.min(room.size(), LARGEST);
