/*
 * Lays out who can reach a canvas in three parts: grants and invitations, then the organisation
 * and the public link, then open requests. Each change becomes a function from one permission list
 * to the next and goes to updateDraft under a key for its grantee, such as "user:ben" or
 * "organization". Nothing is sent from here. The rows read canvas.permissions, which the parent
 * passes with the drafts applied, so a change shows once the parent renders again.
 */
import type { Canvas, CanvasPermission, PermissionLevel } from "@/api/types";
import { Separator } from "@/client/kit/basics/separator";
import { GrantRowList } from "@/client/things/sharing/grants/grant-row";
import {
  removeAccessRequest,
  setAdminsGrant,
  setGroupGrant,
  setInvitationGrant,
  setOrganizationGrant,
  setPublicGrant,
  setUserGrant,
} from "@/client/things/sharing/model/grants";
import type { usePermissionDrafts } from "@/client/things/sharing/model/use-permission-drafts";
import { AccessRequestList } from "./access-request-list";
import { AdminsGrantRows, GroupGrantRows, UserGrantRows } from "./canvas-grant-rows";
import { OrganizationAccessRow } from "./organization-access-row";
import { PendingInvitationRow } from "./pending-invitation-row";
import { PublicLinkToggle } from "./public-link-toggle";

interface CanvasAccessProps {
  /** With its list as it is changed here. */
  readonly canvas: Canvas;
  /**
   * When false, the organisation and public rows get no update function, which makes them
   * read-only. The other rows get theirs either way; invitations and requests go by the mutable
   * flag of each entry.
   */
  readonly canManage: boolean;
  readonly updateDraft: ReturnType<typeof usePermissionDrafts>["updateDraft"];
  /** Whose invitations the next save sends. */
  readonly queuedEmails: readonly string[];
  /**
   * Asks for an e-mail without changing a grant, so it doesn't go through updateDraft.
   */
  readonly onQueueEmail: (email: string) => void;
  readonly onNavigateToUserProfile: () => void;
}

/** Who is in the list, who else gets in, and who asks for it. */
export function CanvasAccess({
  canvas,
  canManage,
  updateDraft,
  queuedEmails,
  onQueueEmail,
  onNavigateToUserProfile,
}: CanvasAccessProps) {
  const permissions = canvas.permissions ?? [];
  // A request that can't be changed is left out, as its row is there to be decided on. If none
  // remains, the separator and the whole section disappear.
  const requests = permissions.filter((entry) => entry.grantee_type === "request_access" && entry.mutable);
  // Serves both the rows for people and Approve. Denying uses the same "user:" key, so approving
  // and denying one person are changes to the same draft entry.
  const setUser = (id: string, level: PermissionLevel | null) =>
    updateDraft(`user:${id}`, (list) => setUserGrant(list, id, level));

  return (
    <>
      <GrantRowList aria-label="Who has access" className="flex flex-col">
        <UserGrantRows
          canvas={canvas}
          updateUserPermission={setUser}
          onNavigateToUserProfile={onNavigateToUserProfile}
        />
        <GroupGrantRows
          canvas={canvas}
          updateGroupPermission={(id, level) =>
            updateDraft(`group:${id}`, (list) => setGroupGrant(list, id, level))
          }
        />
        <AdminsGrantRows
          canvas={canvas}
          updateAdminsPermission={(level) => updateDraft("admins", (list) => setAdminsGrant(list, level))}
        />
        {permissions.filter(isInvitation).map((entry) => (
          <PendingInvitationRow
            key={entry.email}
            permission={entry}
            isInvitationQueued={queuedEmails.includes(entry.email ?? "")}
            updatePendingInvitationPermission={(email, level) =>
              updateDraft(`invitation:${email}`, (list) => setInvitationGrant(list, email, level))
            }
            sendInvitation={onQueueEmail}
          />
        ))}
      </GrantRowList>
      <Separator />
      <div className="flex flex-col">
        <OrganizationAccessRow
          canvas={canvas}
          updateOrganizationPermission={
            canManage
              ? (level) => updateDraft("organization", (list) => setOrganizationGrant(list, level))
              : undefined
          }
        />
        <PublicLinkToggle
          canvas={canvas}
          updatePublicAccess={
            canManage
              ? (isPublic) => updateDraft("public", (list) => setPublicGrant(list, isPublic))
              : undefined
          }
        />
      </div>
      {requests.length > 0 && <Separator />}
      <AccessRequestList
        permissions={requests}
        approveAccessRequest={setUser}
        denyAccessRequest={(id) => updateDraft(`user:${id}`, (list) => removeAccessRequest(list, id))}
        onNavigateToUserProfile={onNavigateToUserProfile}
      />
    </>
  );
}

/**
 * These entries are told apart by e-mail address and not by a user id: the row's key, the draft's
 * key and the lookup in queuedEmails all use it.
 */
function isInvitation({ grantee_type }: CanvasPermission): boolean {
  return grantee_type === "pending_invitation";
}
