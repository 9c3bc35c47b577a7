import type { CollaborationDocument } from "@/shared/collaboration/document-name";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { type Person, people } from "../records/people";
import { canOpen, canWrite, isMember } from "../rights/levels";
import { findSession } from "../sessions/sessions";

/** Somebody who has a shared document open at one window. */
export interface Guest {
  readonly sessionId: string;
  readonly person: Person;
  readonly canEdit: boolean;
  /** Reads the canvas as one of its people, not only as anybody who has the link. */
  readonly isMember: boolean;
}

/** How a session may take part in a document now; undefined when it may not even read it. */
export function admit(
  service: ServiceContext,
  document: CollaborationDocument,
  sessionId: string | undefined,
): Guest | undefined {
  const { store } = service;
  const session = sessionId ? findSession(service, sessionId) : undefined;
  const person = session && people(store).get(session.user_id);
  const canvas = canvases(store).get(document.canvasId);
  if (!session || person?.status !== "active" || canvas?.organization_id !== document.orgId) return undefined;
  const belongs = isMember(store, person, canvas);
  // Who only has the link reads the text, and nothing of what the canvas's people do around it.
  if (!canOpen(store, person, canvas) || (document.isActionItems && !belongs)) return undefined;
  return { sessionId: session.id, person, canEdit: canWrite(store, person, canvas), isMember: belongs };
}
