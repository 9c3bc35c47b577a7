/*
 * Describes three Linear cards, each as the settings that defineCard takes. Its parts function
 * reads the proposed action through the card helper and gives back a header, fields that can be
 * edited and a footer. The first card only changes a project and rules undo out. The other two
 * serve both making and changing: a reference in the action tells which, and the title, the
 * button, the link and undo follow from it.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

const OPEN = "Open in Linear";

/** Changes what a project says of itself. */
export const linearProjectUpdateCard = defineCard({
  icon: "linear",
  allowUndo: false,
  // The title and the summary write to short paths of the action, while the header reads the
  // project's present name and address from the project object.
  parts: (card) => ({
    header: {
      text: joinNames(card.read("project.name"), "Project update"),
      href: firstAddress(card.value("project.url")),
      linkTooltip: OPEN,
    },
    fields: [card.title("name", "Name"), card.summary("description"), card.markdown("content")],
    footer: { submitActionText: "Update project", allowViewDiff: true },
  }),
});

/** The card of a post that tells how a project goes. */
export const linearProjectPostCard = defineCard({
  icon: "linear",
  // Undo is for a new post only; with a reference, the action changes a post that was there
  // before.
  allowUndo: ({ action }) => !action.project_update_reference,
  parts: (card) => {
    // This must stay the same test as in allowUndo, or the words and undo disagree. A reference
    // such as { url } gives “Edit project update” without undo; null or nothing gives “Post
    // project update” with it.
    const isEdit = Boolean(card.value("project_update_reference"));
    // The link prefers the post that is edited. A new post has no address yet, so its card leads
    // to the project.
    return {
      header: {
        text: joinNames(card.read("project.name"), isEdit ? "Edit project update" : "Project update"),
        href: firstAddress(card.value("project_update_reference.url"), card.value("project.url")),
        linkTooltip: OPEN,
      },
      fields: [
        card.markdown("body"),
        card.row(
          card.select("health", {
            list: "linear/project_update_healths",
            emptyLabel: "No health",
            tooltip: "Health",
          }),
        ),
      ],
      footer: { submitActionText: isEdit ? "Edit project update" : "Post project update" },
    };
  },
});

/** Makes a project, or changes all that one has. */
export const linearProjectCard = defineCard({
  icon: "linear",
  // As with the posts, only what is newly made can be undone.
  allowUndo: ({ action }) => !action.project_reference,
  parts: (card) => {
    // Besides the words, this turns on the view of differences, which needs an earlier project to
    // compare with. A new project has no link until the result brings its address.
    const isEdit = Boolean(card.value("project_reference"));
    return {
      header: {
        text: isEdit ? "Edit project" : "Create new project",
        href: firstAddress(card.item.result?.url, card.value("project_reference.url")),
        linkTooltip: OPEN,
      },
      fields: [
        card.title("name", "Name"),
        card.summary("description"),
        card.markdown("content"),
        card.row(
          card.multiSelect("team_keys", { list: "linear/teams", emptyLabel: "No teams", tooltip: "Teams" }),
          card.select("priority", {
            list: "linear/priorities",
            emptyLabel: "No priority",
            tooltip: "Priority",
            canBeEmpty: true,
          }),
          card.select("lead_email", {
            list: "linear/users",
            emptyLabel: "No lead",
            tooltip: "Lead",
            canBeEmpty: true,
          }),
          card.day("start_date", { tooltip: "Start date" }),
          card.day("target_date", { tooltip: "Target date" }),
          card.multiSelect("member_emails", {
            list: "linear/users",
            emptyLabel: "No members",
            tooltip: "Members",
          }),
          card.multiSelect("labels", {
            list: "linear/project_labels",
            emptyLabel: "No labels",
            tooltip: "Labels",
          }),
          card.multiSelect("initiatives", {
            list: "linear/initiatives",
            emptyLabel: "No initiatives",
            tooltip: "Initiatives",
          }),
        ),
      ],
      footer: {
        submitActionText: isEdit ? "Update project" : "Create project",
        allowViewDiff: isEdit,
      },
    };
  },
});
