import "./pills.css";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { resourcePill } from "@/shared/document/schema/resource-pill";
import { convertPillText } from "./convert-pill-text";
import { refreshPillLabels } from "./refresh-pill-labels";
import { type PillAttributes, renderResourcePill } from "./render-pill";

/** Names things in connected services. Typed in its written form, a pill becomes one. */
export const resourcePillView = resourcePill.extend({
  addNodeView() {
    return ({ node, editor, getPos }) => {
      const dom = document.createElement("span");
      let shown = node.attrs as PillAttributes;
      renderResourcePill(dom, shown);
      if (isUnnamed(shown)) void refreshPillLabels(editor, shown, getPos);
      return {
        dom,
        update(next) {
          if (next.type !== node.type) return false;
          // A press selects it: what was pressed must still be there for the click.
          if (next.attrs !== shown) {
            shown = next.attrs as PillAttributes;
            renderResourcePill(dom, shown);
          }
          return true;
        },
      };
    };
  },
  addProseMirrorPlugins() {
    const { editor } = this;
    return [
      new Plugin({
        key: new PluginKey("pillText"),
        appendTransaction(transactions, before, { doc, tr }) {
          const changes = transactions.filter(({ docChanged }) => docChanged);
          if (changes.length === 0 || changes.some(isFromSharedDocument)) return null;
          const range = changedRange(before.doc, doc);
          return range && convertPillText(doc, tr, editor, range);
        },
      }),
    ];
  },
});

/** Pills that come from a text know only the keys of what was chosen. */
function isUnnamed({ selectedOptions }: PillAttributes): boolean {
  return selectedOptions?.some(({ key, label }) => key === label) ?? false;
}
