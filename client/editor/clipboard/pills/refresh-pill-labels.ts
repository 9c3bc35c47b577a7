import type { Editor } from "@tiptap/core";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { pillType } from "./pill-types";
import type { PillAttributes } from "./render-pill";

/** Gives what a pill names the names that it goes by now. A pill can be read without them: nobody hears of a failure. */
export async function refreshPillLabels(
  editor: Editor,
  { resourceType, selectedOptions }: PillAttributes,
  getPosition: () => number | undefined,
): Promise<void> {
  const fetchOptions = getEditorCanvasApi(editor)?.api.fetchActionItemOptions;
  const type = pillType(resourceType);
  if (!fetchOptions || !type || !selectedOptions || !editor.isEditable) return;
  const options = await fetchOptions(type.endpoint, { raiseConnectionError: true }).catch(() => []);
  const labels = new Map(options.map(({ key, label }) => [key, label]));
  const renamed = selectedOptions.map(({ key, label }) => ({ key, label: labels.get(key) ?? label }));
  if (editor.isDestroyed || renamed.every(({ label }, index) => label === selectedOptions[index]?.label))
    return;
  const position = getPosition();
  const { tr, doc } = editor.state;
  if (position === undefined || doc.nodeAt(position)?.type.name !== "zr_resource_pill") return;
  // Whoever has the document open writes the same.
  editor.view.dispatch(
    tr.setNodeAttribute(position, "selectedOptions", renamed).setMeta("addToHistory", false),
  );
}
