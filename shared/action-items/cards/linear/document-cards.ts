/*
 * Defines the cards for a new Linear document and for a change to an existing one. The new
 * document can be put into a project and an initiative, and its header and link draw on the
 * initiative. The update shows just title and text, with a diff to view, and offers no undo.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

const OPEN = "Open in Linear";

export const newLinearDocumentCard = defineCard({
  icon: "linear",
  allowUndo: true,
  parts: (card) => {
    // An initiative called "Grow" gives the header "Grow • New document"; without a name it is
    // "Create new document".
    const initiative = card.read("initiative.name");
    // The result's address goes before the initiative's, so a finished card leads to the document,
    // and one without a result to the initiative if that has an address.
    return {
      header: {
        text: initiative ? joinNames(initiative, "New document") : "Create new document",
        href: firstAddress(card.item.result?.url, card.value("initiative.url")),
        linkTooltip: OPEN,
      },
      fields: [
        card.title("title", "Title"),
        card.markdown("content"),
        card.row(
          card.selectThing("project", {
            list: "linear/projects",
            url: "project.url",
            data: { color: "project.color", icon: "project.icon" },
            emptyLabel: "No project",
            tooltip: "Project",
            canBeEmpty: true,
          }),
          // Linear knows initiatives by their names.
          card.select("initiative.name", {
            list: "linear/initiatives",
            label: "initiative.name",
            url: "initiative.url",
            data: { id: "initiative.id", color: "initiative.color", icon: "initiative.icon" },
            whole: "initiative",
            emptyLabel: "No initiative",
            tooltip: "Initiative",
            canBeEmpty: true,
          }),
        ),
      ],
      footer: { submitActionText: "Create document" },
    };
  },
});

export const linearDocumentUpdateCard = defineCard({
  icon: "linear",
  allowUndo: false,
  // The header takes the name from document.title, the document as it is, while the field edits
  // title, the one that the change proposes. Merging the two paths would lose that difference.
  parts: (card) => ({
    header: {
      text: joinNames(card.read("document.title"), "Document update"),
      href: firstAddress(card.value("document.url")),
      linkTooltip: OPEN,
    },
    fields: [card.title("title", "Title"), card.markdown("content")],
    footer: { submitActionText: "Update document", allowViewDiff: true },
  }),
});
