import type { Editor } from "@tiptap/core";
import { Fragment, type Node, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey, Selection } from "@tiptap/pm/state";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { writeFrontmatter } from "@/shared/document/markdown/frontmatter-yaml";
import { REPLACES_FRONTMATTER } from "@/shared/document/schema/frontmatter";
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

/** Puts a pasted frontmatter only where one belongs. Elsewhere its lines are text, as everything is in a field. */
export function frontmatterPaste(): Plugin {
  return new Plugin({
    key: new PluginKey("frontmatterPaste"),
    props: {
      transformPasted(slice, { state: { doc, schema, selection } }) {
        const { content, openEnd } = slice;
        const { $from, $to } = selection;
        if ($from.parent.type.name === "frontmatter_field" && $from.sameParent($to)) {
          if (content.childCount <= 1) return slice;
          const line = content.textBetween(0, content.size, " ", " ").trim();
          return new Slice(Fragment.from(line ? schema.text(line) : null), 0, 0);
        }
        const pasted = content.firstChild;
        if (pasted?.type.name !== "frontmatter" || isAtHead(doc, selection)) return slice;
        const lines = writeFrontmatter(pasted).split("\n").slice(1, -1).join("\n");
        const code = schema.nodes.codeBlock?.create({ language: "yaml" }, lines ? schema.text(lines) : null);
        return code
          ? new Slice(content.replaceChild(0, code), 0, content.childCount > 1 ? openEnd : 0)
          : slice;
      },
    },
  });
}

/** Whether text that takes the place of the selection would begin the document. */
function isAtHead(doc: Node, { from, to }: Selection): boolean {
  const frontmatter = frontmatterOf(doc);
  // The first letter of a field stands one level deeper.
  return frontmatter ? from <= 2 && to > frontmatter.nodeSize : from <= 1;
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
