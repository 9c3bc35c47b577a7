/*
 * Renders those who have added a share as a count followed by a pill for each, or a sentence when
 * there are none.
 */
import type { User } from "@/api/types";
import { countPeople } from "@/client/connections/sharing/model/share-grantees";
import { UserPill } from "@/client/kit/people/user-pill";

interface ShareInstallersProps {
  readonly users: readonly User[];
  readonly onNavigateAway: () => void;
}

/** Who uses a share. */
export function ShareInstallers({ users, onNavigateAway }: ShareInstallersProps) {
  // Without this case an empty list would read "Added by 0 people" with nothing after it.
  if (users.length === 0) {
    return <p className="text-secondary-foreground text-xs">Nobody has added this share yet.</p>;
  }
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-1.5 text-xs">
      <span className="text-secondary-foreground">Added by {countPeople(users.length)}</span>
      {users.map((user) => (
        <UserPill key={user.id} user={user} onClick={onNavigateAway} />
      ))}
    </div>
  );
}
