/*
 * Shows a Linear issue as it is beside what it would become: title, description, then a chip for
 * each property. The differences are worked out once, and that one result drives the count in the
 * header, the choice between a diff and a plain pair, and the marks on the chips, so these can't
 * contradict each other.
 */
import type { ActionItemAction } from "@/api/types";
import { DiffDialogContent } from "@/client/action-items/diff/diff-dialog-content";
import { countModifications } from "@/client/action-items/diff/fields/field-diff";
import { FieldValueChip } from "@/client/action-items/diff/fields/field-value-chip";
import { ValuePair } from "@/client/action-items/diff/fields/value-pair";
import { SideBySideDiff } from "@/client/action-items/diff/texts/side-by-side-diff";
import { Markdown } from "@/client/kit/markdown/markdown";
import { getActionText } from "@/shared/action-items/record/action-value";
import { diffLinearIssueFields } from "@/shared/action-items/record/linear-changes";
import { currentProperties, type IssueProperty, proposedProperties } from "./issue-properties";
import { LinearPropertyChip } from "./linear-property-chip";

/**
 * Derived from the function, so that its keys stay in step with the field by which PropertyChips
 * looks them up.
 */
type IssueChanges = ReturnType<typeof diffLinearIssueFields>;

/** Compares an issue with what it would become. */
export function LinearIssueDiffView({ action }: { readonly action: ActionItemAction }) {
  const changes = diffLinearIssueFields(action, action.issue_reference);
  // Both readers take the same key: now("title") reads issue_reference.title of the action,
  // proposed("title") reads its title.
  const now = (key: string) => getActionText(action, `issue_reference.${key}`);
  const proposed = (key: string) => getActionText(action, key);
  // Each flag that is set counts as one modification: a new title and a new state make 2. A
  // changed description is compared as its source text, an unchanged one is rendered as Markdown
  // on both sides.
  return (
    <DiffDialogContent
      title={now("identifier")}
      description={countModifications(Object.values(changes).filter(Boolean).length)}
    >
      {changes.title ? (
        <SideBySideDiff before={now("title")} after={proposed("title")} />
      ) : (
        <ValuePair now={now("title")} proposed={proposed("title")} />
      )}
      {changes.description ? (
        <SideBySideDiff before={now("description")} after={proposed("description")} showOnlyDiff />
      ) : (
        <ValuePair
          now={<Markdown>{now("description")}</Markdown>}
          proposed={<Markdown>{proposed("description")}</Markdown>}
        />
      )}
      <ValuePair
        now={<PropertyChips properties={currentProperties(action)} changes={changes} isCurrent />}
        proposed={
          <PropertyChips properties={proposedProperties(action)} changes={changes} isCurrent={false} />
        }
      />
    </DiffDialogContent>
  );
}

interface PropertyChipsProps {
  readonly properties: readonly IssueProperty[];
  readonly changes: IssueChanges;
  readonly isCurrent: boolean;
}

function PropertyChips({ properties, changes, isCurrent }: PropertyChipsProps) {
  return (
    <div className="flex flex-wrap gap-1.5">
      {properties.map(({ label, kind, text, parentKey, field }) => {
        // The flag belongs to the property and not to a side, so a changed one is marked in both
        // halves; isCurrent then picks the colour for removed or for added.
        const chip = { label, text, isChanged: changes[field], isCurrent };
        // Only a property with a kind has a list in which its picture can be looked up.
        return kind ? (
          <LinearPropertyChip key={label} {...chip} kind={kind} parentKey={parentKey} />
        ) : (
          <FieldValueChip key={label} {...chip} />
        );
      })}
    </div>
  );
}
