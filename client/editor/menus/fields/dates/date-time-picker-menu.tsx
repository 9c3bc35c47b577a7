import { type FieldMenuProps, fieldMenu, writeField } from "@/client/editor/menus/fields/field-menu";
import { type DateTimeFieldAttributes, dateTimeField } from "@/client/editor/schema/action-items/field-nodes";
import { DateTimePickerPanel } from "./date-time-picker-panel";

/** Chooses the dates of a field. It stays open for further changes. */
export const dateTimePickerMenu = fieldMenu({
  name: "dateTimePickerMenu",
  pluginKey: "date-time-picker-menu-renderer",
  fields: [dateTimeField.name],
  panel: ({ node, ...field }: FieldMenuProps) => (
    <DateTimePickerPanel
      field={node.attrs as DateTimeFieldAttributes}
      onSelect={(startDateTime, endDateTime, recur) =>
        writeField(field, { startDateTime, endDateTime, ...(recur !== undefined && { recur }) })
      }
    />
  ),
});
