/*
 * Opens the schedule editor for a schedule field and writes each change straight into the
 * document. The panel's module is imported separately, and nothing is drawn until it is there.
 */
import { type FieldMenuProps, fieldMenu, writeField } from "@/client/editor/menus/fields/field-menu";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import {
  type ScheduleFieldAttributes,
  scheduleField,
} from "@/shared/document/schema/action-items/field-nodes";

const editor = lateModule(() => import("./schedule-panel"));

/** Chooses when something begins to run. It stays open for further changes. */
export const scheduleMenu = fieldMenu({
  name: "scheduleMenu",
  pluginKey: "schedule-menu-renderer",
  fields: [scheduleField.name],
  panel: ScheduleEditor,
});

function ScheduleEditor({ node, ...field }: FieldMenuProps) {
  const late = useLateModule(editor);
  const { value } = node.attrs as ScheduleFieldAttributes;
  // The rest of the props, without the node, tells writeField where to write.
  return late && <late.SchedulePanel value={value} onChange={(next) => writeField(field, { value: next })} />;
}
