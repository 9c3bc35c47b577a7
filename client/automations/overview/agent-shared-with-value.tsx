import type { ReactNode } from "react";
import type { Canvas, CanvasPermission } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { distinctById } from "@/shared/plain-values";

const SHOWN_PEOPLE = 5;

/** Who may open an automation besides whoever made it. */
export function AgentSharedWithValue({ canvas }: { readonly canvas: Canvas }) {
  const { user } = useSession();
  const { permissions = [], creator } = canvas;
  const ofType = (type: CanvasPermission["grantee_type"]) =>
    permissions.filter(({ grantee_type }) => grantee_type === type);
  const isForOrganization = ofType("organization").length > 0;
  const isPublic = ofType("public").length > 0;
  const people = distinctById(ofType("user").map(({ grantee_user }) => grantee_user)).filter(
    ({ id }) => id !== creator?.id,
  );
  const groups = distinctById(ofType("group").map(({ grantee_group }) => grantee_group));
  const invitations = ofType("pending_invitation");
  if (!isForOrganization && !isPublic && people.length + groups.length + invitations.length === 0) {
    return "Private";
  }
  return (
    <div className="flex min-w-0 flex-col items-end gap-1">
      {isPublic && <Audience icon="IconGlobus">Anyone with the link</Audience>}
      {(isForOrganization || people.length > 0) && (
        <div className="flex min-w-0 items-center gap-1.5">
          {isForOrganization ? (
            <Audience icon="IconBuilding">{user?.organization?.name || "Organization"}</Audience>
          ) : (
            "Private"
          )}
          {people.length > 0 && (
            <AvatarGroup
              size="md"
              maxDisplayed={SHOWN_PEOPLE}
              overflowType="popover"
              users={people.map(avatarGroupUser)}
            />
          )}
        </div>
      )}
      {groups.length > 0 && (
        <div className="flex flex-wrap justify-end gap-x-2 gap-y-1">
          {groups.map(({ id, name }) => (
            <Audience key={id} icon="IconPeopleGroup2">
              {name}
            </Audience>
          ))}
        </div>
      )}
      {invitations.length > 0 && (
        <span
          data-editor-tooltip={invitations.flatMap(({ email }) => email ?? []).join(", ")}
          className="text-muted-foreground text-xs"
        >
          +{countOf(invitations.length, "invite")} pending
        </span>
      )}
    </div>
  );
}

function Audience({ icon, children }: { readonly icon: IconName; readonly children: ReactNode }) {
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" />
      <span className="truncate">{children}</span>
    </span>
  );
}
