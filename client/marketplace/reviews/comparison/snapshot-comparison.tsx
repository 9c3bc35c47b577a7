/*
 * Shows a submission's fields in sections, narrowed to the changed ones if there is an earlier
 * version. The changed fields are computed once and serve three ends: the count in the heading,
 * the choice of sections and the flag that each section gets. The sections themselves come from a
 * table keyed by field, and the two tabs switch between the changes and the whole snapshot.
 */
import { useState } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { FilterTab } from "@/client/kit/table/filter-tabs";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";
import { changedFields, SNAPSHOT_FIELDS } from "./changed-fields";
import { SNAPSHOT_SECTIONS } from "./snapshot-sections";

interface SnapshotComparisonProps {
  readonly proposed: AgentTemplatePublication;
  /** What was live before. */
  readonly previous: AgentTemplatePublication | null;
  /** What that one is called, such as "Currently live". */
  readonly previousLabel: string;
  /** Why there is nothing to compare with. */
  readonly unavailableReason: string | null;
}

/** What was submitted, field by field, beside the version that was live before. */
export function SnapshotComparison({
  proposed,
  previous,
  previousLabel,
  unavailableReason,
}: SnapshotComparisonProps) {
  // Kept even while the tabs are hidden, but without a previous version it has no effect on what
  // is shown.
  const [view, setView] = useState<"changes" | "all">("changes");
  // With no previous snapshot, every field counts as changed.
  const changed = changedFields(previous?.snapshot, proposed.snapshot);
  // Both lists are in the order of SNAPSHOT_FIELDS, so switching tabs adds or removes sections
  // without reordering them. If just the title and the model differ, the first tab shows those two
  // and the second all seven. The list can be empty in the changes view alone, which is when the
  // note at the end appears.
  const shown = previous && view === "changes" ? changed : SNAPSHOT_FIELDS;
  // Lowercased because it stands in the middle of sentences: "Currently live" becomes "the
  // currently live version".
  const label = previousLabel.toLowerCase();
  return (
    <div className="flex flex-col gap-6">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        <div className="flex min-w-0 flex-col gap-0.5">
          <h3 className="font-medium text-base">
            {unavailableReason
              ? "Submitted snapshot"
              : previous
                ? `Compared with ${label}`
                : "New Marketplace listing"}
          </h3>
          <p className="text-secondary-foreground text-sm">
            {unavailableReason ??
              (previous
                ? `${countOf(changed.length, "field")} ${changed.length === 1 ? "has" : "have"} changed from the ${label} version.`
                : "There is no previously approved snapshot to compare.")}
          </p>
        </div>
        {previous && !unavailableReason && (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look and role.
          <div role="group" aria-label="Snapshot comparison view" className="flex gap-1">
            <FilterTab
              label="Changed fields"
              isActive={view === "changes"}
              analyticsId="marketplace-review-show-changes"
              analyticsCategory={REVIEWS_CATEGORY}
              onClick={() => setView("changes")}
            />
            <FilterTab
              label="Full snapshot"
              isActive={view === "all"}
              analyticsId="marketplace-review-show-full-snapshot"
              analyticsCategory={REVIEWS_CATEGORY}
              onClick={() => setView("all")}
            />
          </div>
        )}
      </div>
      {shown.map((field) => {
        // The capital letter is needed: JSX would take a lowercase name for an HTML element and
        // not for this variable.
        const Section = SNAPSHOT_SECTIONS[field];
        return (
          <Section
            key={field}
            proposed={proposed}
            previous={previous}
            previousLabel={previousLabel}
            isChanged={changed.includes(field)}
          />
        );
      })}
      {shown.length === 0 && (
        <div className="flex flex-col gap-0.5 rounded-lg bg-accent px-3 py-2.5 text-sm">
          <p className="font-medium">No reviewed fields changed</p>
          <p className="text-secondary-foreground">Open the full snapshot to review every submitted field.</p>
        </div>
      )}
    </div>
  );
}
