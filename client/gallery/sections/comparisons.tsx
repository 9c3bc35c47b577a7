/*
 * Shows the app's two ways of displaying a change, a side-by-side text diff and value chips, with
 * fixed sample data. The two texts are built once when the module loads and handed unchanged to
 * the diff.
 */
import { FieldValueChip } from "@/client/action-items/diff/fields/field-value-chip";
import { SideBySideDiff } from "@/client/action-items/diff/texts/side-by-side-diff";
import { Specimen } from "@/client/gallery/specimen";

/**
 * Gives "1. Step 1 of the launch" up to "20. Step 20 of the launch", a long run for the diff to
 * fold.
 */
const STEPS = Array.from({ length: 20 }, (_, index) => `${index + 1}. Step ${index + 1} of the launch`);
const BEFORE = ["We open in March for forty teams.", "", ...STEPS].join("\n");
/**
 * Against BEFORE this changes the first line, adds one and drops step 20, so the edits sit at both
 * ends with steps 1 to 19 untouched between them. Both texts come to 22 lines.
 */
const AFTER = ["We open in April for forty teams.", "Each has a date.", "", ...STEPS.slice(0, -1)].join("\n");

function Comparisons() {
  return (
    <>
      <Specimen title="A text, with what didn't change folded away" className="block">
        <SideBySideDiff before={BEFORE} after={AFTER} showOnlyDiff />
      </Specimen>
      <Specimen title="Values">
        <FieldValueChip label="State" text="Open" isChanged={false} isCurrent />
        <FieldValueChip label="State" text="Open" isChanged isCurrent />
        <FieldValueChip label="State" text="Closed" isChanged isCurrent={false} />
      </Specimen>
    </>
  );
}

export default { title: "Comparisons", view: Comparisons };
