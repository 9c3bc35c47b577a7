import { type FieldMenuProps, fieldMenu, writeField } from "@/client/editor/menus/fields/field-menu";
import { type ScheduleFieldAttributes, scheduleField } from "@/client/editor/schema/action-items/field-nodes";
import { SchedulePanel } from "./schedule-panel";

/** Chooses when something begins to run. It stays open for further changes. */
export const scheduleMenu = fieldMenu({
  name: "scheduleMenu",
  pluginKey: "schedule-menu-renderer",
  fields: [scheduleField.name],
  panel: ({ node, ...field }: FieldMenuProps) => (
    <SchedulePanel
      value={(node.attrs as ScheduleFieldAttributes).value}
      onChange={(value) => writeField(field, { value })}
    />
  ),
});
