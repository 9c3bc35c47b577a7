import type { Invitation, OrganizationRole } from "@/api/types";
import { collection, type Store, type StoredRecord } from "../store/store";

/** Somebody outside was asked by e-mail to join an organisation. There is one for each address. */
export interface InvitationRecord extends StoredRecord {
  readonly organization_id: string;
  /** In small letters. */
  readonly email: string;
  readonly role: OrganizationRole;
  readonly state: "pending" | "accepted" | "revoked";
  readonly updated_at: string;
}

export const invitations = collection<InvitationRecord>("invitations");

export function invitationsTo(store: Store, email: string): InvitationRecord[] {
  const address = email.toLowerCase();
  return invitations(store)
    .list()
    .filter((invitation) => invitation.email === address);
}

export function invitationAnswer({ id, email, role, state, updated_at }: InvitationRecord): Invitation {
  return { id, email, role, state, updated_at };
}
