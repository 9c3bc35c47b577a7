/*
 * Turns links whose text begins with "@" into mention nodes, by two routes that share
 * convertLinks. Edits made in this window are converted in the same step by appendTransaction,
 * which looks only at the changed range. Changes that arrive through the shared document are left
 * to the caretaker, whose tidy looks at blocks it hasn't met before. Both routes end in mentionOf,
 * which decides from the text and the address whether a mention is made.
 */
import { type Editor, Extension, type Range } from "@tiptap/core";
import type { Mark, Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { caretaker } from "@/client/editor/collaboration/caretaker";
import { changedRange } from "@/client/editor/extensions/changed-range";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { readAudienceAddress, readUserAddress } from "@/shared/document/schema/mentions";
import { isMentionTypeOn } from "./mention-types";

/** Makes mentions of links such as [@Ana](/users/user_ana) that somebody pastes or types. */
export const mentionLinkConverter = Extension.create({
  name: "mentionLinkConverter",
  addProseMirrorPlugins() {
    const { editor } = this;
    // Lives as long as this editor's plugins. It starts empty, so the first tidy goes through the
    // whole document.
    const lookedThrough = new WeakSet<Node>();
    return [
      new Plugin({
        key: new PluginKey("mention-markdown-converter"),
        appendTransaction(transactions, before, after) {
          const changes = transactions.filter(({ docChanged }) => docChanged);
          // One change from the shared document is enough to leave the whole batch to the
          // caretaker.
          if (!editor.isEditable || changes.length === 0 || changes.some(isFromSharedDocument)) return null;
          const range = changedRange(before.doc, after.doc);
          return range && convertLinks(editor, after, [range]);
        },
      }),
      // What comes from outside would become a mention for each window that sees it.
      caretaker(editor, {
        key: new PluginKey("mentions-from-outside"),
        tidy: () => convertLinks(editor, editor.state, newBlocks(editor.state.doc, lookedThrough)),
      }),
    ];
  },
});

/** The blocks that have come or changed since the last look, which remembers them. */
function newBlocks(doc: Node, known: WeakSet<Node>): Range[] {
  const ranges: Range[] = [];
  doc.forEach((block, from) => {
    // ProseMirror nodes are immutable: an edited block is a new object and counts as unknown,
    // while an untouched one is skipped even if it has moved.
    if (!known.has(block)) ranges.push({ from, to: from + block.nodeSize });
    known.add(block);
  });
  return ranges;
}

function convertLinks(editor: Editor, state: EditorState, ranges: readonly Range[]): Transaction | null {
  const { doc, tr } = state;
  for (const { from, to } of ranges) {
    doc.nodesBetween(from, to, (node, position) => {
      const mention = node.isText && mentionOf(editor, node);
      if (!mention) return;
      const place = tr.mapping.map(position);
      tr.replaceWith(place, place + node.nodeSize, mention);
    });
  }
  // Null ends the round: a mention is no longer linked text, so the pass that follows a conversion
  // finds nothing more.
  return tr.docChanged ? tr : null;
}

function mentionOf(editor: Editor, { text = "", marks }: Node): Node | undefined {
  const link = text.startsWith("@") && marks.find(({ type }) => type.name === "link");
  if (!link || typeof link.attrs.href !== "string") return undefined;
  const label = text.slice(1);
  // Gives undefined when the type is switched off or absent from the schema, and the link then
  // stays as it was. Other marks, such as bold, pass to the mention.
  const create = (type: "zr_user_mention" | "zr_audience_mention", target: object) =>
    isMentionTypeOn(editor, type)
      ? editor.schema.nodes[type]?.create({ ...target, label }, null, withoutLink(link, marks))
      : undefined;
  const user = readUserAddress(link.attrs.href);
  if (user) return create("zr_user_mention", user);
  const audience = readAudienceAddress(link.attrs.href);
  return audience ? create("zr_audience_mention", audience) : undefined;
}

function withoutLink(link: Mark, marks: readonly Mark[]): readonly Mark[] {
  return link.removeFromSet(marks);
}
