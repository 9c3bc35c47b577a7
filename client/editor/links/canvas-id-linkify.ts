import { type Editor, Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { resourceHref } from "@/client/core/links/resource-links";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { findCanvasIds } from "./canvas-ids";

interface Range {
  readonly from: number;
  readonly to: number;
}

/** Makes links of the canvas ids that somebody writes. */
export const canvasIdLinkify = Extension.create({
  name: "canvasIdLinkify",
  onCreate({ editor }) {
    const { doc } = editor.state;
    const transaction = linkIds(editor, editor.state, { from: 0, to: doc.content.size });
    if (transaction) editor.view.dispatch(transaction.setMeta("addToHistory", false));
  },
  addProseMirrorPlugins() {
    const { editor } = this;
    return [
      new Plugin({
        key: new PluginKey("canvas-id-linkify"),
        appendTransaction(transactions, before, after) {
          const changes = transactions.filter(({ docChanged }) => docChanged);
          // Whoever wrote an id links it.
          if (changes.length === 0 || changes.some(isFromSharedDocument)) return null;
          const range = changedRange(before.doc, after.doc);
          // A link that was taken away stays away.
          if (!range || isSameText(before.doc, after.doc, range)) return null;
          return linkIds(editor, after, range);
        },
      }),
    ];
  },
});

function linkIds(editor: Editor, state: EditorState, range: Range): Transaction | null {
  const { config } = getEditorCanvasApi(editor) ?? {};
  if (!config?.webBaseUrl || !config.userCanEditCanvas) return null;
  const transaction = addLinks(state, range, config.webBaseUrl);
  return transaction.docChanged ? transaction : null;
}

function isSameText(before: Node, after: Node, { from, oldTo, to }: Range & { oldTo: number }): boolean {
  return oldTo === to && before.textBetween(from, to, "\n", " ") === after.textBetween(from, to, "\n", " ");
}

/** Links the ids that the range touches. */
function addLinks({ doc, schema, tr }: EditorState, range: Range, webBaseUrl: string): Transaction {
  const { link, code } = schema.marks;
  if (!link) return tr;
  doc.nodesBetween(range.from, range.to, (node, position, parent) => {
    if (!node.isText || !node.text || parent?.type.spec.code) return;
    if (node.marks.some(({ type }) => type === link || type === code)) return;
    for (const { id, start, end } of findCanvasIds(node.text)) {
      const [from, to] = [position + start, position + end];
      if (to <= range.from || from > range.to) continue;
      tr.addMark(from, to, link.create({ href: resourceHref({ kind: "canvas", id }, webBaseUrl) }));
    }
  });
  return tr;
}
