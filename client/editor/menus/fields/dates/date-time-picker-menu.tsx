/*
 * Connects the date field to a picker that is loaded on demand. The node's attributes go in as the
 * field, and a selection is written back through writeField.
 */
import { type FieldMenuProps, fieldMenu, writeField } from "@/client/editor/menus/fields/field-menu";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import {
  type DateTimeFieldAttributes,
  dateTimeField,
} from "@/shared/document/schema/action-items/field-nodes";

const picker = lateModule(() => import("./date-time-picker-panel"));

/** Chooses the dates of a field. It stays open for further changes. */
export const dateTimePickerMenu = fieldMenu({
  name: "dateTimePickerMenu",
  pluginKey: "date-time-picker-menu-renderer",
  fields: [dateTimeField.name],
  panel: DateTimePicker,
});

/**
 * The key recur is written only if the picker passes a value: undefined leaves it out, whereas
 * null would be written.
 */
function DateTimePicker({ node, ...field }: FieldMenuProps) {
  const late = useLateModule(picker);
  return (
    late && (
      <late.DateTimePickerPanel
        field={node.attrs as DateTimeFieldAttributes}
        onSelect={(startDateTime, endDateTime, recur) =>
          writeField(field, { startDateTime, endDateTime, ...(recur !== undefined && { recur }) })
        }
      />
    )
  );
}
