import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { type CanvasRecord, canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { isPublishable, type PublicationRecord, publications, publicationsOf } from "../records/publications";
import { canvasFor } from "../rights/canvases-and-folders";
import { isMember, isOwner } from "../rights/levels";
import type { Store } from "../store/store";

/** The automation, for one of its owners: only they offer it to others. */
export function sourceFor(store: Store, person: Person, canvasId: string): CanvasRecord {
  const canvas = canvasFor(store, person, canvasId, "owner");
  if (canvas.organization_id !== person.organization_id || !isPublishable(store, canvas)) {
    throw new ServiceError(422, "This can't be published to the Marketplace");
  }
  return canvas;
}

/** The automation, for those who share it: they see how far its publications are. */
export function sharedSourceFor(store: Store, person: Person, canvasId: string): CanvasRecord {
  const canvas = canvasFor(store, person, canvasId, "viewer");
  if (!isMember(store, person, canvas)) throw forbidden("This automation isn't shared with you");
  return canvas;
}

/** The automation, for those who see what became of each of its publications: admins compare them. */
export function historySourceFor(store: Store, person: Person, canvasId: string): CanvasRecord {
  const canvas = canvases(store).get(canvasId);
  const isReviewer = person.role === "admin" && canvas?.organization_id === person.organization_id;
  if (canvas && isReviewer && publicationsOf(store, canvasId).length > 0) return canvas;
  return sharedSourceFor(store, person, canvasId);
}

/** The publication, for admins, its submitter and the automation's owners. */
export function publicationFor(store: Store, person: Person, id: string): PublicationRecord {
  const publication = publications(store).get(id);
  if (publication?.organization_id !== person.organization_id) throw notFound("Publication");
  const source = canvases(store).get(publication.canvas_id);
  const isOpen =
    person.role === "admin" ||
    publication.created_by_user_id === person.id ||
    (source !== undefined && isOwner(store, person, source));
  if (!isOpen) throw notFound("Publication");
  return publication;
}

export function checkReviewer({ role }: Person): void {
  if (role !== "admin") throw forbidden("Only admins review what is published to the Marketplace");
}

/** The publication, as long as it awaits a decision. */
export function pendingFor(store: Store, person: Person, id: string): PublicationRecord {
  const publication = publicationFor(store, person, id);
  if (publication.status !== "pending") {
    throw new ServiceError(409, "This publication no longer awaits a decision", {
      code: "publication_not_pending",
    });
  }
  return publication;
}
