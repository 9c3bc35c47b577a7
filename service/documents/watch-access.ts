import type { ServiceContext } from "../context";
import { onAccessChange } from "../rights/access-changes";
import { admit, type Guest } from "./guests";
import type { Rooms } from "./rooms";
import { changeGuest } from "./serve-window";

/** Whoever loses or gains a right while a document is open goes on with what they may do now. */
export function watchAccess(service: ServiceContext, rooms: Rooms): () => void {
  return onAccessChange(service.store, () => {
    for (const room of rooms.list()) {
      const { place, document } = room;
      for (const connection of document.getConnections()) {
        const before: Guest = connection.context;
        const guest = admit(service, place, before.sessionId);
        if (!guest) connection.close();
        else if (!isSame(guest, before)) changeGuest(connection, guest, room);
      }
    }
  });
}

function isSame(one: Guest, other: Guest): boolean {
  return one.person === other.person && one.canEdit === other.canEdit && one.isMember === other.isMember;
}
