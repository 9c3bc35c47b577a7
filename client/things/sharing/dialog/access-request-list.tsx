/*
 * Renders one row for each access request, with buttons that hand the decision to the parent
 * through callbacks. Nothing is stored or sent from here, so a row goes away only when the parent
 * passes a list without it. The level shown beside the name is the very one that Approve passes
 * on, so what is read is what is granted.
 */
import { useId } from "react";
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { capitalize } from "@/client/core/format/words";
import { Button } from "@/client/kit/buttons/button";
import { GrantRowFrame, GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { ProfileLink } from "@/client/things/sharing/grants/user-grant-row";
import { SHARE_CATEGORY } from "./canvas-levels";

interface AccessRequestListProps {
  /** The requests alone. */
  readonly permissions: readonly CanvasPermission[];
  /**
   * Takes a level along because it can differ from the one asked for: a request for owner arrives
   * here as editor.
   */
  readonly approveAccessRequest: (userId: string, level: PermissionLevel) => void;
  readonly denyAccessRequest: (userId: string) => void;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
}

/** Who waits to be let in. */
export function AccessRequestList({
  permissions,
  approveAccessRequest,
  denyAccessRequest,
  onNavigateToUserProfile,
}: AccessRequestListProps) {
  // Names the list by its visible heading through aria-labelledby. It has to stay above the early
  // return, because hooks must run in the same order on every render.
  const titleId = useId();
  // Without requests the heading and its explanation go too, not just the rows.
  if (permissions.length === 0) return null;
  return (
    <div className="flex flex-col">
      <h3 id={titleId} className="font-medium text-sm">
        Access Requests
      </h3>
      <p className="text-secondary-foreground text-xs">These users have requested access to this canvas.</p>
      <GrantRowList aria-labelledby={titleId} className="mt-1">
        {permissions.map(({ grantee_user: user, permission_level }) => {
          // Both callbacks need a user id, so an entry without its user gets no row.
          if (!user) return null;
          // Nobody becomes an owner by asking.
          const level = permission_level === "viewer" ? "viewer" : "editor";
          // Used twice: as the plain name of the row's frame, and inside the link together with
          // the level.
          const name = userDisplayName(user);
          return (
            <GrantRowFrame
              key={user.id}
              name={name}
              control={
                <div className="flex shrink-0 gap-2">
                  <Button
                    variant="outline"
                    size="xs"
                    analyticsId="decline-access-request"
                    analyticsCategory={SHARE_CATEGORY}
                    onClick={() => denyAccessRequest(user.id)}
                  >
                    Deny
                  </Button>
                  <Button
                    size="xs"
                    analyticsId="approve-access-request"
                    analyticsCategory={SHARE_CATEGORY}
                    onClick={() => approveAccessRequest(user.id, level)}
                  >
                    Approve
                  </Button>
                </div>
              }
            >
              <ProfileLink
                user={user}
                name={
                  <>
                    {name} <span className="font-normal text-secondary-foreground">{capitalize(level)}</span>
                  </>
                }
                detail={user.email}
                analyticsCategory={SHARE_CATEGORY}
                onNavigate={onNavigateToUserProfile}
              />
            </GrantRowFrame>
          );
        })}
      </GrantRowList>
    </div>
  );
}
