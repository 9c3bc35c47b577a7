/*
 * Links bare canvas ids through two plugins that share the set fromOutside. The first looks at the
 * range that a change touched: ids of this window's own change are linked at once, while those of
 * a shared change are only remembered. The second lets the caretaker link the remembered ids
 * across the whole text. Both rely on plainIds to find them and on linkIds, which adds nothing
 * without a web address or the right to edit.
 */
import { type Editor, Extension, type Range } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { resourceHref } from "@/client/core/links/resource-links";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { caretaker } from "@/client/editor/collaboration/caretaker";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { findCanvasIds } from "./canvas-ids";

/** Makes links of the canvas ids that stand in a text. Whoever writes one links it. */
export const canvasIdLinkify = Extension.create({
  name: "canvasIdLinkify",
  addProseMirrorPlugins() {
    const { editor } = this;
    /** Ids that were there before this window, or that nobody typed. */
    const fromOutside = new Set(plainIds(editor.state.doc, wholeText(editor.state)).map(({ id }) => id));
    return [
      new Plugin({
        key: new PluginKey("canvas-id-linkify"),
        appendTransaction(transactions, before, after) {
          const changes = transactions.filter(({ docChanged }) => docChanged);
          const range = changes.length > 0 && changedRange(before.doc, after.doc);
          // A link that was taken away stays away.
          if (!range || isSameText(before.doc, after.doc, range)) return null;
          if (!changes.some(isFromSharedDocument)) return linkIds(editor, after, range);
          for (const { id } of plainIds(after.doc, range)) fromOutside.add(id);
          return null;
        },
      }),
      caretaker(editor, {
        key: new PluginKey("canvas-ids-from-outside"),
        tidy({ state }) {
          if (fromOutside.size === 0) return null;
          // Copied and cleared first, so that the next call does not try them again. An id that
          // has left the text meanwhile finds no match.
          const ids = new Set(fromOutside);
          fromOutside.clear();
          return linkIds(editor, state, wholeText(state), ids);
        },
      }),
    ];
  },
});

function wholeText({ doc }: EditorState): Range {
  return { from: 0, to: doc.content.size };
}

/**
 * Equal ends mean that both documents can be read at the same positions; only then does comparing
 * their texts make sense.
 */
function isSameText(before: Node, after: Node, { from, oldTo, to }: Range & { oldTo: number }): boolean {
  return oldTo === to && before.textBetween(from, to, "\n", " ") === after.textBetween(from, to, "\n", " ");
}

function linkIds(
  editor: Editor,
  { doc, schema, tr }: EditorState,
  range: Range,
  ids?: ReadonlySet<string>,
): Transaction | null {
  const { config } = getEditorCanvasApi(editor) ?? {};
  const { link } = schema.marks;
  if (!link || !config?.webBaseUrl || !config.userCanEditCanvas) return null;
  // Marks move nothing, so the positions found in doc hold for each addMark.
  for (const { id, from, to } of plainIds(doc, range)) {
    if (ids && !ids.has(id)) continue;
    tr.addMark(from, to, link.create({ href: resourceHref({ kind: "canvas", id }, config.webBaseUrl) }));
  }
  return tr.docChanged ? tr : null;
}

/** The ids without a link that the range touches. Those in code are code. */
function plainIds(doc: Node, range: Range): (Range & { readonly id: string })[] {
  const ids: (Range & { id: string })[] = [];
  doc.nodesBetween(range.from, range.to, (node, position, parent) => {
    if (!node.isText || !node.text || parent?.type.spec.code) return;
    if (node.marks.some(({ type: { name } }) => name === "link" || name === "code")) return;
    for (const { id, start, end } of findCanvasIds(node.text)) {
      const [from, to] = [position + start, position + end];
      // An id that begins where the range ends counts: a blank typed between "my" and an id frees
      // the id right behind it.
      if (to > range.from && from <= range.to) ids.push({ id, from, to });
    }
  });
  return ids;
}
