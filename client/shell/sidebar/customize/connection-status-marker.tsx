/*
 * Picks at most one marker for the end of a connection's row. Trouble comes first and hides the
 * sharer; without trouble the sharer is shown, and without either nothing is. Each trouble has a
 * short name for screen readers and a longer explanation for the tooltip.
 */
import type { Connection } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SidebarWarningBadge } from "@/client/shell/sidebar/menu/sidebar-warning-badge";
import { formatReauthorizeDescription } from "@/client/things/connection/connection";
import type { SharedBy } from "./customize-connections";

interface ConnectionStatusMarkerProps {
  readonly connection: Connection;
  readonly sharedBy: SharedBy | undefined;
}

/** What keeps a connection from working, or else whose it is when it isn't the user's own. */
export function ConnectionStatusMarker({ connection, sharedBy }: ConnectionStatusMarkerProps) {
  const trouble = troubleOf(connection);
  if (trouble) {
    return (
      <SidebarWarningBadge tooltip={trouble.explanation}>
        <Icon name="IconTriangleExclamation" />
        <span className="sr-only">{trouble.name}</span>
      </SidebarWarningBadge>
    );
  }
  return sharedBy ? <Sharer {...sharedBy} /> : null;
}

/**
 * The order decides which trouble is named. A share that is granted but not available, on a
 * connection that should also be reauthorized, gives "Unavailable", because it is the owner who
 * has to reconnect it. A connection without a share skips straight to the last check.
 */
function troubleOf({ share, should_reauthorize, reauthorize_description }: Connection) {
  if (share && !share.granted) {
    return { name: "No longer shared", explanation: "No longer shared with you" };
  }
  if (share && !share.available) {
    const owner = userDisplayName(share.owner);
    return {
      name: "Unavailable",
      explanation: `${owner} needs to reconnect it before it can be used.`,
    };
  }
  if (!should_reauthorize) return undefined;
  return { name: "Needs reconnecting", explanation: formatReauthorizeDescription(reauthorize_description) };
}

function Sharer({ user, withOrg }: SharedBy) {
  const name = user && userDisplayName(user);
  // Parts that don't apply are falsy and drop out: with the org and a known Ben it reads "Shared
  // with the org by Ben", with an unknown user just "Shared with the org".
  const text = ["Shared", withOrg && "with the org", name && `by ${name}`].filter(Boolean).join(" ");
  return (
    <Tooltip side="right" content={text}>
      <span className="ms-auto inline-flex shrink-0">
        {user && (
          <UserAvatar
            size="sm"
            aria-hidden
            src={user.profile_picture_url}
            fullName={name}
            alt=""
            fallbackColorKey={user.id}
          />
        )}
        <span className="sr-only">{text}</span>
      </span>
    </Tooltip>
  );
}
