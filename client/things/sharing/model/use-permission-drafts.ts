import { useState } from "react";
import type { CanvasPermission } from "@/api/types";
import { applyStagedGrants, permissionListsDiffer } from "./grants";

type ListChange = (list: readonly CanvasPermission[]) => readonly CanvasPermission[];

interface Draft {
  /** Whom the change is about. */
  readonly key: string;
  readonly apply: ListChange;
}

interface DraftOptions {
  /** While a save is under way no edit gets in between. */
  readonly locked?: boolean;
}

type StagedUpdate =
  readonly CanvasPermission[] | ((staged: readonly CanvasPermission[]) => readonly CanvasPermission[]);

/**
 * What somebody changed in an access list and hasn't saved. Changes are kept as such, so they also hold for a list that
 * others have changed meanwhile.
 */
export function usePermissionDrafts(
  given: readonly CanvasPermission[],
  { locked = false }: DraftOptions = {},
) {
  const [drafts, setDrafts] = useState<readonly Draft[]>([]);
  const [stagedPermissions, setStaged] = useState<readonly CanvasPermission[]>([]);
  const withDrafts: ListChange = (list) => drafts.reduce((changed, draft) => draft.apply(changed), list);

  return {
    permissions: withDrafts(given),
    stagedPermissions,
    /** Makes all that is unsaved of another list, such as the one that the service has just now. */
    applyTo: (list: readonly CanvasPermission[]) => applyStagedGrants(withDrafts(list), stagedPermissions),
    updateDraft(key: string, change: ListChange): void {
      if (locked) return;
      setDrafts((current) => {
        const earlier = current.find((draft) => draft.key === key);
        const apply: ListChange = earlier ? (list) => change(earlier.apply(list)) : change;
        const others = current.filter((draft) => draft !== earlier);
        return permissionListsDiffer(given, apply(given)) ? [...others, { key, apply }] : others;
      });
    },
    updateStaged(next: StagedUpdate): void {
      if (!locked) setStaged(next);
    },
    discardStaged: () => setStaged([]),
    discardAll(): void {
      setDrafts([]);
      setStaged([]);
    },
  };
}
