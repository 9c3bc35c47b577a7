/*
 * Sows one canvas whose list of grants is the point of it. Most entries go through a small helper
 * that marks them as direct, while the one for everyone is a changed copy of a shared constant.
 * The canvas is written in a single transaction.
 */
import type { ServiceContext } from "../context";
import type { Grant } from "../records/grants";
import { canvasId, EVERYONE, sowCanvas } from "./canvas-seed";

const INVESTOR_UPDATE = canvasId("investorupdate");

/**
 * Takes a grant without its source, so that no entry in the list can name another one.
 */
const grant = (entry: Omit<Grant, "source">): Grant => ({ ...entry, source: "direct" });

/** A canvas with every kind of grantee: admins get in by its folder too, one invitation was never sent. */
export function seedSharing({ store }: ServiceContext): void {
  store.transaction(() => {
    // The level written after the EVERYONE spread replaces whatever the constant holds, and the
    // constant itself stays as it is. An invitation counts as unsent by lacking
    // invitation_sent_at, so that field is left out and not set to null.
    sowCanvas(store, {
      id: INVESTOR_UPDATE,
      title: "Investor update",
      creator_id: "user_ana",
      folder: "folder_board",
      updated_at: "2026-12-21T11:30:00.000Z",
      grants: [
        grant({ grantee_type: "user", grantee_user_id: "user_ben", permission_level: "editor" }),
        grant({ grantee_type: "user", grantee_user_id: "user_mila", permission_level: "viewer" }),
        grant({ grantee_type: "group", grantee_group_id: "group_engineering", permission_level: "editor" }),
        grant({ grantee_type: "admins", permission_level: "viewer" }),
        { ...EVERYONE, permission_level: "viewer" },
        grant({ grantee_type: "public", permission_level: "viewer" }),
        grant({
          grantee_type: "pending_invitation",
          email: "ada.berg@fjordbank.example",
          permission_level: "viewer",
          invitation_sent_at: "2026-12-30T09:00:00.000Z",
        }),
        grant({
          grantee_type: "pending_invitation",
          email: "tom.reyes@fjordbank.example",
          permission_level: "viewer",
        }),
        grant({ grantee_type: "request_access", grantee_user_id: "user_noah", permission_level: "editor" }),
      ],
      content: `Revenue grew by a third, and **forty teams** wait for the beta.

## What we ask for

- Introductions to two banks
- An hour with the new chief of finance
`,
    });
  });
}
