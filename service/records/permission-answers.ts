import type { CanvasPermission } from "@/api/types";
import { strongestEntries } from "@/shared/access/permission-level";
import type { ServiceContext } from "../context";
import { repeatedParts } from "../contract/repeated-parts";
import { folderAbove, isOwner, type WithGrants } from "../rights/levels";
import { onceFor } from "../rights/once-a-reading";
import type { Store } from "../store/store";
import type { Grant } from "./grants";
import { groupAnswer, groups } from "./groups";
import { type Person, userOf } from "./people";

interface EffectiveGrant extends Grant {
  readonly inherited: boolean;
}

/** The entries that hold for a canvas or folder, its own first, then one for each grantee of the folders above. */
export function effectiveGrants(store: Store, item: WithGrants): EffectiveGrant[] {
  const own = item.grants.map((grant) => ({ ...grant, inherited: false }));
  const folder = folderAbove(store, item);
  if (!folder) return own;
  const above = onceFor(`grants ${item.moved_by} ${folder.id}`, () => inheritedGrants(store, item));
  return [...own, ...above];
}

function inheritedGrants(store: Store, item: WithGrants): EffectiveGrant[] {
  const inherited: EffectiveGrant[] = [];
  /** Whoever put something there that isn't theirs only changes it, even in a folder of their own. */
  const movers = new Set([item.moved_by]);
  for (let folder = folderAbove(store, item); folder; folder = folderAbove(store, folder)) {
    for (const grant of folder.grants) {
      const { grantee_user_id: id, permission_level: level } = grant;
      const permission_level = level === "owner" && id && movers.has(id) ? "editor" : level;
      inherited.push({ ...grant, inherited: true, permission_level });
    }
    movers.add(folder.moved_by);
  }
  return strongestEntries(inherited, granteeOf);
}

function granteeOf({ grantee_type, grantee_user_id, grantee_group_id, email }: Grant): string {
  return `${grantee_type}:${grantee_user_id ?? grantee_group_id ?? email ?? ""}`;
}

/** Folders lie in each other fifty deep, and each entry of the lowest stands with everything there. */
const MOST_INHERITED = 200;

const entries = repeatedParts<CanvasPermission>();

/** What stands for everybody in an organisation, or everybody at all. */
const MANY = {};

export function permissionAnswers(
  service: ServiceContext,
  person: Person,
  item: WithGrants,
): CanvasPermission[] {
  const isOwned = isOwner(service.store, person, item);
  const own = item.grants.map((grant) => {
    const isChangeable = isOwned && grant.source !== "creator";
    return permissionAnswer(service, { ...grant, inherited: false }, isChangeable);
  });
  const folder = folderAbove(service.store, item);
  if (!folder) return own;
  const above = onceFor(`inherited ${item.moved_by} ${folder.id}`, () =>
    inheritedGrants(service.store, item)
      // Who lets in many is never left out.
      .toSorted((one, other) => Number(isForOne(one)) - Number(isForOne(other)))
      .slice(0, MOST_INHERITED)
      .map((grant) => permissionAnswer(service, grant, false)),
  );
  // Whoever made the thing owns it: what a folder gives them besides would only stand in the list twice.
  const creatorId = item.grants.find(({ source }) => source === "creator")?.grantee_user_id;
  const isSaidAlready = ({ grantee_type, grantee_user }: CanvasPermission) =>
    grantee_type === "user" && grantee_user !== null && grantee_user?.id === creatorId;
  return [...own, ...above.filter((entry) => !isSaidAlready(entry))];
}

function isForOne({ grantee_user_id, email }: Grant): boolean {
  return Boolean(grantee_user_id ?? email);
}

function permissionAnswer(
  service: ServiceContext,
  grant: EffectiveGrant,
  isChangeable: boolean,
): CanvasPermission {
  const group = grant.grantee_group_id ? groups(service.store).get(grant.grantee_group_id) : undefined;
  const entry: CanvasPermission = {
    grantee_type: grant.grantee_type,
    grantee_user: userOf(service, grant.grantee_user_id),
    grantee_group: group ? groupAnswer(service, group) : null,
    email: grant.email ?? null,
    invitation_sent_at: grant.invitation_sent_at ?? null,
    permission_level: grant.permission_level,
    source: grant.inherited ? "inherited" : grant.source,
    inherited: grant.inherited,
    mutable: isChangeable,
  };
  return grant.email ? entry : entries(entry.grantee_user ?? entry.grantee_group ?? MANY, entry);
}
