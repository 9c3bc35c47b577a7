/*
 * Connects the channel field to its panel. The menu opens only if the page can fetch channels; the
 * panel's code is then loaded on demand, and each change goes back to the node through writeField.
 */
import type { Editor } from "@tiptap/core";
import type { BlueprintChannel } from "@/api/types";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { type FieldMenuProps, fieldMenu, writeField } from "@/client/editor/menus/fields/field-menu";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { channelSelectorField } from "@/shared/document/schema/action-items/field-nodes";

/**
 * Imported dynamically, so the panel isn't part of the code loaded with the editor.
 */
const selector = lateModule(() => import("./channel-selector-panel"));

/** Chooses channels of outside tools. It stays open for further changes. */
export const channelSelectorMenu = fieldMenu({
  name: "channelSelectorMenu",
  pluginKey: "channel-selector-menu-renderer",
  fields: [channelSelectorField.name],
  canOpen(editor) {
    const canFetch = fetchChannelsOf(editor) !== undefined;
    if (!canFetch) console.warn("fetchChannelOptions not configured in editor storage");
    return canFetch;
  },
  panel: ChannelSelection,
});

/**
 * Draws nothing until the panel's module is there. The callback is looked up again at each fetch,
 * and if it has gone by then, the list is empty.
 */
function ChannelSelection({ node, ...field }: FieldMenuProps) {
  const late = useLateModule(selector);
  return (
    late && (
      <late.ChannelSelectorPanel
        channels={node.attrs.value as readonly BlueprintChannel[]}
        fetchOptions={async (type, query = "") => (await fetchChannelsOf(field.editor)?.(type, query)) ?? []}
        onChange={(value) => writeField(field, { value })}
      />
    )
  );
}

function fetchChannelsOf(editor: Editor) {
  return getEditorCanvasApi(editor)?.api.fetchChannelOptions;
}
