/*
 * Fits the shared image node to the editor. Addresses are translated on their way to the page and
 * back, and an input rule turns typed markdown into a picture with a line below it for the caret.
 */
import { InputRule } from "@tiptap/core";
import { inputRegex } from "@tiptap/extension-image";
import type { NodeType } from "@tiptap/pm/model";
import { Selection, type Transaction } from "@tiptap/pm/state";
import { shownImageAddress, writtenImageAddress } from "@/client/editor/images/stored-image";
import { image } from "@/shared/document/schema/images";

/** Images, also typed as markdown: one goes on writing below. */
export const imageBlocks = image.extend({
  addAttributes() {
    return {
      ...this.parent?.(),
      src: {
        default: null,
        renderHTML: ({ src }) => ({ src: src && shownImageAddress(src) }),
        parseHTML: (element) => writtenImageAddress(element.getAttribute("src") ?? "") || null,
      },
    };
  },
  addInputRules() {
    return [
      new InputRule({
        find: inputRegex,
        handler: ({ state: { tr }, range, match }) => {
          const [whole, written = "", alt, src, title] = match;
          // The match may begin with the space before the image; that stays in the line.
          const from = range.from + whole.length - written.length;
          // Null tells the rule that nothing was done, and the typed text stays.
          return insertImage(tr, this.type, { alt, src, title }, from, range.to) ? undefined : null;
        },
      }),
    ];
  },
});

/** Puts an image between what stands before and behind it in a line. */
function insertImage(
  tr: Transaction,
  type: NodeType,
  attributes: Record<string, string | undefined>,
  from: number,
  to: number,
): boolean {
  const $from = tr.doc.resolve(from);
  const index = $from.index(-1);
  const parent = $from.node(-1);
  if (!parent.canReplaceWith(index + 1, index + 1, type)) return false;
  // The split makes the line to go on in; the picture goes between the halves.
  tr.delete(from, to).split(from);
  const picture = type.create(attributes);
  tr.insert(from + 1, picture);
  tr.setSelection(Selection.near(tr.doc.resolve(from + 1 + picture.nodeSize), 1));
  const isLineEmpty = tr.doc.resolve(from).parent.content.size === 0;
  // In an empty line `from` is 1, so 0 to 2 goes, unless the parent needs a line there.
  if (isLineEmpty && parent.canReplaceWith(index, index + 1, type)) tr.delete(from - 1, from + 1);
  tr.scrollIntoView();
  return true;
}
