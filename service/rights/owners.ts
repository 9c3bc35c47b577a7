import type { Grant } from "../records/grants";
import { people } from "../records/people";
import { effectiveGrants } from "../records/permission-answers";
import type { Store } from "../store/store";
import type { Shared } from "./levels";

/** Whether somebody is left who can let others in. */
export function hasOwner(store: Store, item: Shared): boolean {
  return ownersOf(store, item).length > 0;
}

/**
 * The item's own access list once it lies elsewhere. Whoever owned it through its folder keeps it where nobody else
 * would: the person who made it may have left.
 */
export function grantsAfterMove(store: Store, before: Shared, after: Shared): readonly Grant[] {
  if (hasOwner(store, after)) return after.grants;
  const owners = new Map(ownersOf(store, before).map((id) => [id, ownerGrant(id)]));
  const others = after.grants.filter(
    ({ grantee_type, grantee_user_id }) => grantee_type !== "user" || !owners.has(grantee_user_id ?? ""),
  );
  return [...others, ...owners.values()];
}

function ownersOf(store: Store, item: Shared): string[] {
  return effectiveGrants(store, item).flatMap(({ grantee_type, grantee_user_id, permission_level }) => {
    const isOwner = grantee_type === "user" && permission_level === "owner" && grantee_user_id;
    return isOwner && people(store).get(grantee_user_id)?.status === "active" ? [grantee_user_id] : [];
  });
}

function ownerGrant(grantee_user_id: string): Grant {
  return { grantee_type: "user", grantee_user_id, permission_level: "owner", source: "direct" };
}
