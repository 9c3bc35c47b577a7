import type { ServiceContext } from "../context";
import { type CanvasRecord, canvases } from "../records/canvases";
import { folders } from "../records/folders";
import { groups } from "../records/groups";
import { people } from "../records/people";
import { sessions } from "../sessions/sessions";
import { admit, type Guest } from "./guests";
import type { Rooms } from "./rooms";
import { changeGuest } from "./serve-window";

/** Whoever loses or gains a right while a document is open goes on with what they may do now. */
export function watchAccess(service: ServiceContext, rooms: Rooms): () => void {
  const { store } = service;
  const review = () => {
    for (const { place, document } of rooms.list()) {
      for (const connection of document.getConnections()) {
        const before: Guest = connection.context;
        const guest = admit(service, place, before.sessionId);
        if (!guest) connection.close();
        else if (!isSame(guest, before)) changeGuest(connection, guest);
      }
    }
  };
  const endings = [
    canvases(store).onChange((change) => {
      if (change.kind === "remove" || accessText(change.record) !== accessText(change.previous)) review();
    }),
    folders(store).onChange(review),
    groups(store).onChange(review),
    people(store).onChange(review),
    sessions(store).onChange(({ kind }) => {
      if (kind === "remove") review();
    }),
  ];
  return () => {
    for (const end of endings) end();
  };
}

function isSame(one: Guest, other: Guest): boolean {
  return one.person === other.person && one.canEdit === other.canEdit && one.isMember === other.isMember;
}

function accessText(canvas: CanvasRecord | undefined): string {
  return JSON.stringify([canvas?.grants, canvas?.folder_id]);
}
