import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey, Selection } from "@tiptap/pm/state";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { REPLACES_FRONTMATTER } from "@/client/editor/schema/frontmatter";
import { frontmatterForm, frontmatterOf } from "./frontmatter-form";

/** Keeps the caret out of places where nobody sees what they write. */
export function frontmatterCursorGuard(editor: Editor): Plugin {
  return new Plugin({
    key: new PluginKey("frontmatterCursorGuard"),
    appendTransaction(_transactions, _before, { doc, selection, tr }) {
      const frontmatter = selection.empty && frontmatterOf(doc);
      if (!frontmatter || frontmatter.childCount === 0) return null;
      const isSkill = frontmatterForm(editor, frontmatter) === "skill";
      const isHidden = isSkill ? selection.from === 0 : selection.from < frontmatter.nodeSize;
      if (!isHidden) return null;
      const target = isSkill ? 1 : Math.min(frontmatter.nodeSize, doc.content.size);
      const next = Selection.near(doc.resolve(target), 1);
      return next.eq(selection) ? null : tr.setSelection(next);
    },
  });
}

/** Refuses edits that would take the frontmatter or one of its fields away. What others did has happened already. */
export function frontmatterProtection(): Plugin {
  return new Plugin({
    key: new PluginKey("frontmatterProtection"),
    filterTransaction(transaction, { doc }) {
      const before = frontmatterOf(doc);
      if (!before || !transaction.docChanged || transaction.doc.firstChild === before) return true;
      if (isFromSharedDocument(transaction) || transaction.getMeta(REPLACES_FRONTMATTER)) return true;
      return hasSameFields(before, frontmatterOf(transaction.doc));
    },
  });
}

function hasSameFields(before: Node, after: Node | undefined): boolean {
  return (
    after?.childCount === 2 &&
    after.children.every(
      ({ type, attrs }, index) =>
        type.name === "frontmatter_field" && attrs.key === before.maybeChild(index)?.attrs.key,
    )
  );
}
