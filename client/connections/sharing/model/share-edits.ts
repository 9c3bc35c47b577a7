/*
 * Turns the edits of a share into what is sent and what is shown. One function builds the request
 * body for a single edit, the other lays a whole list of edits over a share, in order. A
 * restriction edit carries a function instead of a finished value, so it can run once on the
 * confirmed share for saving and again on the running result for display. Both start from
 * getShareSystemOverride, so a share whose policy doesn't name the system begins as read-only in
 * either case.
 */
import type {
  CanvasPermission,
  ConnectionShare,
  ConnectionShareUpdate,
  RestrictionSystemSchema,
  ShareGrantee,
} from "@/api/types";
import type { SystemOverride } from "@/client/things/restriction/policy/restriction-policy";
import { granteeKey } from "./share-grantees";
import { getShareSystemOverride, serializeShareRestriction } from "./share-restriction";

/** One change of a share, as somebody made it. */
export type ConnectionShareEdit =
  | {
      readonly kind: "grantees";
      readonly add: readonly ShareGrantee[];
      readonly remove: readonly ShareGrantee[];
    }
  | { readonly kind: "label"; readonly label: string | null }
  | { readonly kind: "restriction"; readonly change: (restriction: SystemOverride) => SystemOverride };

/** What an edit makes of the share that the service has confirmed last. */
export function shareUpdateBody(
  edit: ConnectionShareEdit,
  share: ConnectionShare,
  systemKey: string,
): ConnectionShareUpdate {
  switch (edit.kind) {
    case "grantees":
      // The edit's lists are readonly, so the body gets copies of its own.
      return { add_grantees: [...edit.add], remove_grantees: [...edit.remove] };
    case "label":
      return { label: edit.label };
    case "restriction":
      // The change runs on the restriction of the share passed in, and the policy goes out with
      // that whole system override, not with the difference. A stale share here would therefore
      // write back old resource overrides.
      return {
        policy: serializeShareRestriction(edit.change(getShareSystemOverride(share.policy, systemKey))),
      };
  }
}

interface EditedShare {
  readonly label: string | null;
  readonly restriction: SystemOverride;
  readonly permissions: readonly CanvasPermission[];
}

/** The share as it will be when all its edits are saved. Only who is added shows up later: with name and face. */
export function withShareEdits(
  share: ConnectionShare,
  edits: readonly ConnectionShareEdit[],
  systemKey: string,
  system?: RestrictionSystemSchema,
): EditedShare {
  let label = share.label ?? null;
  let restriction = getShareSystemOverride(share.policy, systemKey, system);
  // Keys of those whom the edits leave out. The last edit about a grantee wins: removing "user:7"
  // and then adding it again leaves the set empty, so the entry stays visible.
  const removed = new Set<string>();
  for (const edit of edits) {
    if (edit.kind === "label") label = edit.label;
    else if (edit.kind === "restriction") restriction = edit.change(restriction);
    else {
      // Additions come before removals, so a grantee named in both lists of one edit counts as
      // removed.
      for (const grantee of edit.add) removed.delete(granteeKey(grantee));
      for (const grantee of edit.remove) removed.add(granteeKey(grantee));
    }
  }
  // Access entries hold nested users and groups where edits hold bare ids. Both must give the same
  // key, such as "user:7", or "admins" for a kind without an id.
  const isRemoved = ({ grantee_type, grantee_user, grantee_group }: CanvasPermission) =>
    removed.has(
      granteeKey({ grantee_type, grantee_user_id: grantee_user?.id, grantee_group_id: grantee_group?.id }),
    );
  return {
    label,
    restriction,
    permissions: (share.permissions ?? []).filter((entry) => !isRemoved(entry)),
  };
}
