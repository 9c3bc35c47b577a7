import { useQuery, useQueryClient } from "@tanstack/react-query";
import { userDisplayName } from "@/client/core/format/people";
import { mentionChipClassName, mentionLinkClassName } from "@/client/core/mentions/mention-chip";
import { fetchUsersByIds, userByIdKey } from "@/client/core/queries/users";
import { AppLink } from "@/client/kit/basics/app-link";
import { MINUTE_MS } from "@/shared/durations";
import { UserHoverCardForUser } from "./user-hover-card";

const STALE_MS = MINUTE_MS;
const UNKNOWN_NAME = "Unknown user";

export interface UserMentionProps {
  userId: string;
  /** The name until the person is loaded, or if they can't be. */
  fallbackLabel?: string | undefined;
  /** The text that the mention was read from. */
  mentionToken?: string | undefined;
  analyticsCategory: string;
  className?: string | undefined;
  linkToProfile?: boolean;
}

/** Somebody's name inside a text. Draws an `a`, or a `span` without a link. */
export function UserMention({
  userId,
  fallbackLabel,
  mentionToken,
  analyticsCategory,
  className,
  linkToProfile = true,
}: UserMentionProps) {
  const { data: user, isError } = useUser(userId);
  const name = (user && userDisplayName(user)) || fallbackLabel || UNKNOWN_NAME;
  const chip = linkToProfile ? (
    <AppLink
      unstyled
      to="/users/$userId"
      params={{ userId }}
      className={mentionLinkClassName(className)}
      data-tab-title={name}
      data-mention-token={mentionToken}
      analyticsId="view-user-profile"
      analyticsCategory={analyticsCategory}
    >
      @{name}
    </AppLink>
  ) : (
    <span className={mentionChipClassName(className)} data-mention-token={mentionToken}>
      @{name}
    </span>
  );
  const hint = isError ? "Could not load this user" : UNKNOWN_NAME;
  return (
    <UserHoverCardForUser user={user} unknownHint={user ? undefined : hint}>
      {chip}
    </UserHoverCardForUser>
  );
}

/** The person, or null when the service doesn't know the id. */
function useUser(userId: string) {
  const queryClient = useQueryClient();
  return useQuery({
    queryKey: userByIdKey(userId),
    queryFn: async () => (await fetchUsersByIds(queryClient, [userId])).get(userId) ?? null,
    staleTime: STALE_MS,
  });
}
