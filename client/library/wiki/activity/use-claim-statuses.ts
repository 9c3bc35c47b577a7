/*
 * Lays people's own changes to claim statuses over what the entries say, until both agree. A
 * toggle writes the expected status as an override and marks the claim as pending, then sends the
 * change. It takes over the stored status, or drops the override and shows an error when the
 * request fails. The overrides, the pending keys and the entries' statuses are all keyed by
 * `claimKey`.
 */
import { useState } from "react";
import type { WikiClaimStatus } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { UpdateClaimStatus } from "./use-update-claim-status";
import { claimKey, type WikiActivityEntry, type WikiClaimChip } from "./wiki-activity";

/** By the claims' keys. */
export type ClaimStatuses = ReadonlyMap<string, WikiClaimStatus>;

/** What people make of claims shows at once; the wiki's own data follows. */
export function useClaimStatuses(
  entries: readonly WikiActivityEntry[],
  update: UpdateClaimStatus | undefined,
) {
  const [statusOverrides, setStatusOverrides] = useState<ClaimStatuses>(() => new Map());
  const [pendingClaims, setPendingClaims] = useState<ReadonlySet<string>>(() => new Set());

  const known = statusesOf(entries);
  // An override lives only while the entries say something else, so later changes in them show
  // again. Setting state while rendering ends by itself here: the next pass finds nothing left to
  // drop.
  const open = [...statusOverrides].filter(([key, status]) => known.get(key) !== status);
  if (open.length < statusOverrides.size) setStatusOverrides(new Map(open));

  const toggle = async (pageId: string, chip: WikiClaimChip) => {
    const key = claimKey(pageId, chip.slug);
    // A second press while the first is on its way does nothing.
    if (!update || pendingClaims.has(key)) return;
    const isContested = (statusOverrides.get(key) ?? chip.status) === "contested";
    const status = isContested ? "supported" : "contested";
    setStatusOverrides((overrides) => new Map(overrides).set(key, status));
    setPendingClaims((pending) => new Set(pending).add(key));
    try {
      const stored = await update({ canvasId: pageId, claimSlug: chip.slug, status });
      // The entries may have caught up by now and cleared the override; then it isn't put back.
      setStatusOverrides((overrides) =>
        overrides.has(key) ? new Map(overrides).set(key, stored) : overrides,
      );
    } catch (error) {
      setStatusOverrides((overrides) => new Map([...overrides].filter(([name]) => name !== key)));
      showErrorToast(error, "Could not update this claim");
    } finally {
      setPendingClaims((pending) => new Set([...pending].filter((name) => name !== key)));
    }
  };

  // Counts over the entries, so an override for a claim that they don't hold is left out.
  const contestedCount = [...known].filter(
    ([key, status]) => (statusOverrides.get(key) ?? status) === "contested",
  ).length;
  return { statusOverrides, pendingClaims, contestedCount, toggle: update && toggle };
}

function statusesOf(entries: readonly WikiActivityEntry[]): ClaimStatuses {
  return new Map(
    entries.flatMap(({ id, digestRow }) =>
      (digestRow?.chips ?? []).map(({ slug, status }) => [claimKey(id, slug), status] as const),
    ),
  );
}
