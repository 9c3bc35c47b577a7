/*
 * Maps each snapshot field to the component that shows it before and after. Grant, title, icon and
 * model go through one generic section that marks the whole value as removed or added.
 * Instructions, policy and audience compute a finer diff, whose two halves go to the two sides.
 * They all end in a DiffSection, whose shared props come from one helper.
 */
import type { ComponentType, ReactNode } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { PublicationIconLabel } from "@/client/marketplace/reviews/publication/publication-icon";
import { publicationTitle } from "@/client/marketplace/reviews/publication/publication-texts";
import { diffAudience } from "@/client/things/publication/diff/audience/diff-audience";
import { DiffMarker } from "@/client/things/publication/diff/diff-marker";
import { DiffSection } from "@/client/things/publication/diff/diff-section";
import {
  DiffBlockList,
  InstructionsMarkdown,
} from "@/client/things/publication/diff/instructions/diff-block-list";
import { diffMarkdownBlocks } from "@/client/things/publication/diff/instructions/diff-markdown-blocks";
import { ModelLabel } from "@/client/things/publication/diff/model-label";
import { diffRestrictionPolicy } from "@/client/things/publication/diff/policy/diff-restriction-policy";
import { RestrictionPolicyView } from "@/client/things/publication/diff/policy/restriction-policy-view";
import { AudienceList } from "./audience-list";
import type { SnapshotField } from "./changed-fields";

interface SnapshotSectionProps {
  readonly proposed: AgentTemplatePublication;
  readonly previous: AgentTemplatePublication | null;
  readonly previousLabel: string;
  readonly isChanged: boolean;
}

/**
 * The Record type demands an entry for every SnapshotField, so a field added to SNAPSHOT_FIELDS
 * won't compile until it has a section here.
 */
export const SNAPSHOT_SECTIONS: Readonly<Record<SnapshotField, ComponentType<SnapshotSectionProps>>> = {
  grant: (props) => (
    <ValueSection
      {...props}
      label="Grants user access"
      render={({ snapshot }) => (snapshot.grants_user_access ? "Yes" : "No")}
    />
  ),
  title: (props) => <ValueSection {...props} label="Title" render={publicationTitle} />,
  icon: (props) => (
    <ValueSection
      {...props}
      label="Icon"
      render={(publication) => <PublicationIconLabel publication={publication} />}
    />
  ),
  instructions: InstructionsSection,
  model: (props) => (
    <ValueSection
      {...props}
      label="Model"
      render={({ snapshot }) => <ModelLabel model={snapshot.default_model} />}
    />
  ),
  policy: PolicySection,
  audience: AudienceSection,
};

interface ValueSectionProps extends SnapshotSectionProps {
  readonly label: string;
  /**
   * Called once for the proposed version and, if there is one, once for the previous, so it has to
   * work from the publication it is given.
   */
  readonly render: (publication: AgentTemplatePublication) => ReactNode;
}

/** A field that is another one as a whole once it has changed. */
function ValueSection({ label, render, ...props }: ValueSectionProps) {
  const { proposed, previous, isChanged } = props;
  // Without a previous version every field arrives as changed, so isChanged alone would mark a
  // whole new listing as added. With a title going from "A" to "B", "A" is marked removed and "B"
  // added.
  const isMarked = previous !== null && isChanged;
  return (
    <DiffSection
      {...sectionProps(props)}
      label={label}
      previous={
        previous && <DiffMarker marker={isMarked ? "removed" : undefined}>{render(previous)}</DiffMarker>
      }
      proposed={<DiffMarker marker={isMarked ? "added" : undefined}>{render(proposed)}</DiffMarker>}
    />
  );
}

function InstructionsSection(props: SnapshotSectionProps) {
  const before = props.previous?.snapshot.content;
  const after = props.proposed.snapshot.content;
  // Compared with undefined and not by truthiness, so that instructions that were empty before are
  // still diffed against the new ones. Unchanged text skips the diff and is rendered as plain
  // Markdown on both sides.
  const diff = before !== undefined && props.isChanged ? diffMarkdownBlocks(before, after) : undefined;
  return (
    <DiffSection
      {...sectionProps(props)}
      label="Instructions"
      previous={diff ? <DiffBlockList blocks={diff.previous} /> : <InstructionsMarkdown content={before} />}
      proposed={diff ? <DiffBlockList blocks={diff.proposed} /> : <InstructionsMarkdown content={after} />}
    />
  );
}

function PolicySection(props: SnapshotSectionProps) {
  const before = props.previous?.snapshot.policy;
  const after = props.proposed.snapshot.policy;
  // Without a diff, the view gets the policy alone. That is the case for a first submission, and
  // for an unchanged policy in the full snapshot.
  const diff = before && props.isChanged ? diffRestrictionPolicy(before, after) : undefined;
  return (
    <DiffSection
      {...sectionProps(props)}
      label="Restriction policy"
      previous={before && <RestrictionPolicyView policy={before} diff={diff?.previous} />}
      proposed={<RestrictionPolicyView policy={after} diff={diff?.proposed} />}
    />
  );
}

function AudienceSection(props: SnapshotSectionProps) {
  const before = props.previous?.snapshot.audience;
  const after = props.proposed.snapshot.audience;
  // isChanged stems from comparing the audiences as JSON text, where order counts. The same
  // entries in another order therefore reach the diff too, and it is the diff that decides on the
  // markers.
  const diff = before && props.isChanged ? diffAudience(before, after) : undefined;
  return (
    <DiffSection
      {...sectionProps(props)}
      label="Audience"
      previous={before && <AudienceList audience={before} diff={diff?.previous} />}
      proposed={<AudienceList audience={after} diff={diff?.proposed} />}
    />
  );
}

/**
 * Takes the props that DiffSection wants from those of a section, renaming isChanged to changed.
 * hasPrevious tells a missing version apart from a previous value that merely renders as nothing.
 */
function sectionProps({ previous, previousLabel, isChanged }: SnapshotSectionProps) {
  return { hasPrevious: previous !== null, previousLabel, changed: isChanged };
}
