/*
 * Describes the cards for making a canvas, editing a passage in one and moving one to another
 * folder. Each reads its values from the action through `card` and returns header, fields and
 * footer for `defineCard`. Making and moving share the list of folders to choose from. The edit is
 * shown as a comparison within its surroundings and has no fields to fill in.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createLayoutNode } from "@/shared/action-items/cards/nodes/layout";
import { buildTextDiffNodes, splitAroundMatch } from "@/shared/action-items/cards/nodes/text-diff";
import { folderChoice } from "./folder-choice";

const ICON = "IconNotepad";
const FOLDERS = "korvel/folders";

export const newCanvasCard = defineCard({
  icon: ICON,
  allowUndo: true,
  parts: (card) => ({
    header: { text: "New canvas", href: firstAddress(card.item.result?.url), linkTooltip: "Open canvas" },
    fields: [
      card.title("title", "Canvas title"),
      card.markdown("content"),
      card.row(
        folderChoice(card, "folder", { list: FOLDERS, root: "Workspace root", tooltip: "Destination" }),
      ),
    ],
    footer: { submitActionText: "Create canvas" },
  }),
});

/** Puts another passage in the place of one in a canvas. */
export const canvasEditCard = defineCard({
  icon: ICON,
  allowUndo: true,
  parts: (card) => ({
    header: {
      text: joinNames(card.item.title || "Edit Canvas", card.read("canvas_reference.title") || "Untitled"),
      href: firstAddress(card.value("canvas_reference.url")),
      linkTooltip: "View canvas",
    },
    fields: [changedPassage(card)],
    footer: { submitActionText: "Accept", allowViewDiff: true },
  }),
});

/** The change with the text around it. Where that has no such passage any more, the change comes after it. */
function changedPassage(card: CardFields) {
  // With the excerpt "Ship it on Monday.", "Monday" as the old text and "Friday" as the new one,
  // the card reads "Ship it on ", then "Monday" as removed and "Friday" as added, then ".".
  const [old, replacement] = [card.read("old_str"), card.read("new_str")];
  // `match` is left out on purpose: the comparison shows the old text in its place, and showing
  // both would repeat it. Where the excerpt wraps the passage differently, the line breaks of
  // `old_str` are the ones shown.
  const { before, after } = splitAroundMatch(card.read("context_excerpt"), old);
  return createLayoutNode(card.schema, { className: CARD_LOOK.running }, [
    card.words(before),
    ...buildTextDiffNodes(card.schema, old, replacement),
    card.words(after),
  ]);
}

export const canvasMoveCard = defineCard({
  icon: ICON,
  allowUndo: true,
  // A canvas without an original folder gives a `reference` of null, not undefined. For select
  // fields null means that nothing is chosen outside now, while undefined would mean that there is
  // nothing to compare with. The card for a new canvas passes no `reference`.
  parts: (card) => ({
    header: {
      text: card.item.title || "Move canvas",
      href: firstAddress(card.value("canvas.url")),
      linkTooltip: "View canvas",
    },
    fields: [
      card.row(
        folderChoice(card, "folder", {
          list: FOLDERS,
          root: "Root (no folder)",
          tooltip: "Destination",
          reference: card.value("original_folder.id") ?? null,
        }),
      ),
    ],
    footer: { submitActionText: "Move" },
  }),
});
