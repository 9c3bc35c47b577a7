import type { CanvasPermission, ConnectionShare, PermissionLevel, ShareGrantee } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import type { PermissionLevelsByGrantee } from "@/client/things/sharing/model/grants";

const ONLY_LEVEL: readonly PermissionLevel[] = ["viewer"];

/** What somebody may do with a share says its restriction: here they are only in or out. */
export const SHARE_PERMISSION_LEVELS: PermissionLevelsByGrantee = {
  user: ONLY_LEVEL,
  group: ONLY_LEVEL,
  admins: ONLY_LEVEL,
  organization: ONLY_LEVEL,
};

/** A grantee of a share or of an access list, which may be of further kinds. */
type AnyGrantee = Pick<CanvasPermission, "grantee_type"> & Omit<ShareGrantee, "grantee_type">;

/** Tells grantees apart, such as "user:ID". */
export function granteeKey({ grantee_type, grantee_user_id, grantee_group_id }: AnyGrantee): string {
  const id = grantee_user_id ?? grantee_group_id;
  return id ? `${grantee_type}:${id}` : grantee_type;
}

/** Entries of an access list in the form in which shares name people, without levels and names. */
export function toShareGrantees(list: readonly AnyGrantee[]): ShareGrantee[] {
  return list.map(({ grantee_type, grantee_user_id, grantee_group_id }) => {
    switch (grantee_type) {
      case "user":
        return { grantee_type, grantee_user_id };
      case "group":
        return { grantee_type, grantee_group_id };
      case "admins":
      case "organization":
        return { grantee_type };
      default:
        throw new Error("Unknown grantee type");
    }
  });
}

/** For whom connections are shared, in a few words. */
export function summarizeShareGrantees(shares: readonly Pick<ConnectionShare, "grantees">[]): string {
  const grantees = shares.flatMap((share) => share.grantees);
  const has = (type: ShareGrantee["grantee_type"]) =>
    grantees.some(({ grantee_type }) => grantee_type === type);
  if (has("organization")) return "Shared with everyone";
  const people = new Set(grantees.flatMap(({ grantee_user_id }) => grantee_user_id ?? [])).size;
  const groups = new Set(grantees.flatMap(({ grantee_group_id }) => grantee_group_id ?? [])).size;
  const parts = [
    has("admins") && "admins",
    people > 0 && countPeople(people),
    groups > 0 && countOf(groups, "group"),
  ].filter(Boolean);
  return parts.length === 0 ? "Not shared with anyone yet" : `Shared with ${parts.join(", ")}`;
}

export function countPeople(count: number): string {
  return `${count} ${count === 1 ? "person" : "people"}`;
}
