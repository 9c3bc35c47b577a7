/*
 * Draws a FieldComparison: a section for each field, then the short values as chips, the current
 * ones in one half and the proposed ones in the other. hasFieldChanged decides both whether a
 * field is counted in the description and whether it is drawn as a diff or as two plain texts, so
 * the two agree.
 */
import { DiffDialogContent } from "@/client/action-items/diff/diff-dialog-content";
import { SideBySideDiff } from "@/client/action-items/diff/texts/side-by-side-diff";
import {
  countModifications,
  emptyTextOf,
  type FieldComparison,
  type FieldDiff,
  hasFieldChanged,
  type TypeaheadFieldDiff,
} from "./field-diff";
import { FieldValueChip } from "./field-value-chip";
import { ValuePair } from "./value-pair";

/** Compares a thing with what it would become, field by field. */
export function FieldDiffDialog({ title, fields, typeaheadFields }: FieldComparison) {
  // Labels serve as React keys, so no two fields of one comparison may share a label, nor may two
  // chips.
  return (
    <DiffDialogContent title={title} description={countModifications(fields.filter(hasFieldChanged).length)}>
      {fields.map((field) => (
        <ComparedField key={field.label} field={field} />
      ))}
      {typeaheadFields && (
        <ValuePair
          now={<ValueChips fields={typeaheadFields} isCurrent />}
          proposed={<ValueChips fields={typeaheadFields} isCurrent={false} />}
        />
      )}
    </DiffDialogContent>
  );
}

/**
 * A field with hasChanged set to true goes to the diff even if its texts are equal. Hiding the
 * heading leaves the section's aria-label in place.
 */
function ComparedField({ field }: { readonly field: FieldDiff }) {
  const { label, oldValue, newValue, showOnlyDiff, showFieldTitle = true } = field;
  return (
    <section aria-label={label} className="flex flex-col gap-1.5">
      {showFieldTitle && <h3 className="font-medium text-sm">{label}</h3>}
      {hasFieldChanged(field) ? (
        <SideBySideDiff before={oldValue ?? ""} after={newValue ?? ""} showOnlyDiff={showOnlyDiff} />
      ) : (
        <ValuePair
          now={<PlainText text={oldValue} label={label} />}
          proposed={<PlainText text={newValue} label={label} />}
        />
      )}
    </section>
  );
}

/**
 * An empty string is treated like null: for the label "Notes" both read "No notes".
 */
function PlainText({ text, label }: { readonly text: string | null; readonly label: string }) {
  if (!text) return <p className="text-muted-foreground">{emptyTextOf(label)}</p>;
  return <p className="whitespace-pre-wrap wrap-anywhere">{text}</p>;
}

interface ValueChipsProps {
  readonly fields: readonly TypeaheadFieldDiff[];
  readonly isCurrent: boolean;
}

/**
 * Each half works out isChanged from both values, so a changed value is marked on both sides. The
 * fallback text for null is filled in for display only and plays no part in that comparison.
 */
function ValueChips({ fields, isCurrent }: ValueChipsProps) {
  return (
    <div className="flex flex-wrap gap-1.5">
      {fields.map(({ label, oldValue, newValue }) => (
        <FieldValueChip
          key={label}
          label={label}
          text={(isCurrent ? oldValue : newValue) ?? emptyTextOf(label)}
          isChanged={oldValue !== newValue}
          isCurrent={isCurrent}
        />
      ))}
    </div>
  );
}
