import type { CollaborationDocument } from "@/shared/collaboration/document-name";
import type { ServiceContext } from "../context";
import { accessLevel, allows, isMember } from "../records/access";
import { canvasAccess, canvases } from "../records/canvases";
import { type Person, people } from "../records/people";
import { sessions } from "../sessions/sessions";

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
  { store }: ServiceContext,
  document: CollaborationDocument,
  sessionId: string | undefined,
): Guest | undefined {
  const session = sessionId ? sessions(store).get(sessionId) : undefined;
  const person = session && people(store).get(session.user_id);
  const canvas = canvases(store).get(document.canvasId);
  if (!session || person?.status !== "active" || canvas?.organization_id !== document.orgId) return undefined;
  const access = canvasAccess(canvas);
  const level = accessLevel(store, person, access);
  const belongs = isMember(store, person, access);
  // Who only has the link reads the text, and nothing of what the canvas's people do around it.
  if (!level || (document.isActionItems && !belongs)) return undefined;
  return { sessionId: session.id, person, canEdit: allows(level, "editor"), isMember: belongs };
}
