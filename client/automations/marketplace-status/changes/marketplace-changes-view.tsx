/*
 * Renders an automation's submitted version beside its current one, with one DiffSection for each
 * supported field named in changed_fields. The fields are not compared here to decide what
 * changed: that list settles it, and a field it leaves out renders nothing. Title, icon and model
 * are placed straight into their views, while content and policy first go through a diff function
 * in a small component of their own. All sections share one set of labels and flags, built once
 * from the baseline version.
 */
import type { PublicationSourceChanges } from "@/api/types";
import { DiffMarker } from "@/client/things/publication/diff/diff-marker";
import { DiffSection } from "@/client/things/publication/diff/diff-section";
import { DiffBlockList } from "@/client/things/publication/diff/instructions/diff-block-list";
import { diffMarkdownBlocks } from "@/client/things/publication/diff/instructions/diff-markdown-blocks";
import { ModelLabel } from "@/client/things/publication/diff/model-label";
import { diffRestrictionPolicy } from "@/client/things/publication/diff/policy/diff-restriction-policy";
import { RestrictionPolicyView } from "@/client/things/publication/diff/policy/restriction-policy-view";
import { AutomationIconView } from "./automation-icon-view";

/** An automation as it was submitted beside as it is now, in the fields that differ. */
export function MarketplaceChangesView({ changes }: { readonly changes: PublicationSourceChanges }) {
  const { baseline, current, changed_fields, baseline_version } = changes;
  // True as soon as one of the given names is listed. The icon passes two names because either may
  // change alone: with changed_fields of ["icon_file_id"], the Icon section still appears.
  const hasChanged = (...fields: readonly string[]) => fields.some((field) => changed_fields.includes(field));
  // Spread into each section ahead of its own label and contents. Both flags can be constant,
  // since a section is rendered just for a field that changed and there is a baseline to show.
  // With baseline_version 3 the left side is headed "Version 3".
  const section = {
    previousLabel: `Version ${baseline_version}`,
    proposedLabel: "Current",
    changed: true,
    hasPrevious: true,
  };
  return (
    <div className="flex flex-col gap-6">
      {hasChanged("title") && (
        <DiffSection
          {...section}
          label="Title"
          previous={<DiffMarker marker="removed">{baseline.title || "Untitled automation"}</DiffMarker>}
          proposed={<DiffMarker marker="added">{current.title || "Untitled automation"}</DiffMarker>}
        />
      )}
      {hasChanged("icon", "icon_file_id") && (
        <DiffSection
          {...section}
          label="Icon"
          previous={<AutomationIconView state={baseline} url={changes.baseline_icon_url} />}
          proposed={<AutomationIconView state={current} url={changes.current_icon_url} />}
        />
      )}
      {hasChanged("content") && <InstructionsSection {...changes} section={section} />}
      {hasChanged("default_model") && (
        <DiffSection
          {...section}
          label="Model"
          previous={
            <DiffMarker marker="removed">
              <ModelLabel model={baseline.default_model} />
            </DiffMarker>
          }
          proposed={
            <DiffMarker marker="added">
              <ModelLabel model={current.default_model} />
            </DiffMarker>
          }
        />
      )}
      {hasChanged("policy") && <PolicySection {...changes} section={section} />}
    </div>
  );
}

/**
 * The parent spreads the whole of its changes into these components; they rely on nothing beyond
 * the two states and the shared section props.
 */
interface ComparedProps extends Pick<PublicationSourceChanges, "baseline" | "current"> {
  readonly section: {
    readonly previousLabel: string;
    readonly proposedLabel: string;
    readonly changed: boolean;
    readonly hasPrevious: boolean;
  };
}

function InstructionsSection({ baseline, current, section }: ComparedProps) {
  // One call yields both sides, so the blocks marked on the left and on the right come from the
  // same comparison.
  const { previous, proposed } = diffMarkdownBlocks(baseline.content, current.content);
  return (
    <DiffSection
      {...section}
      label="Instructions"
      previous={<DiffBlockList blocks={previous} />}
      proposed={<DiffBlockList blocks={proposed} />}
    />
  );
}

function PolicySection({ baseline, current, section }: ComparedProps) {
  // A missing policy is treated as an empty one, so a policy that was added or dropped as a whole
  // can still be compared and drawn on both sides.
  const [before, after] = [baseline.policy ?? {}, current.policy ?? {}];
  const diff = diffRestrictionPolicy(before, after);
  return (
    <DiffSection
      {...section}
      label="Restriction policy"
      previous={<RestrictionPolicyView policy={before} diff={diff.previous} />}
      proposed={<RestrictionPolicyView policy={after} diff={diff.proposed} />}
    />
  );
}
