import type { Node } from "@tiptap/pm/model";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";

interface FolderChoice {
  /** The place of the list to choose from. */
  readonly list: string;
  /** The words for a place outside all folders. */
  readonly root: string;
  readonly tooltip: string;
  /** The id of the folder in which it lies now; undefined where there is nothing to compare with. */
  readonly reference?: unknown;
}

/** A field for the folder in which a thing lies: `whole` is the path of the folder in the action. */
export function folderChoice(
  card: CardFields,
  whole: string,
  { list, root, tooltip, reference }: FolderChoice,
): Node {
  return card.selectThing(whole, {
    list,
    label: "title",
    url: `${whole}.url`,
    emptyLabel: root,
    canBeEmpty: true,
    tooltip,
    reference,
  });
}
