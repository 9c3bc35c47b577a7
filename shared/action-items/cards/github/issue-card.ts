/*
 * Defines one card for three jobs: creating an issue, updating an issue and updating a pull
 * request. isIssueUpdate looks at the action's type and isPullRequest at the reference's, and
 * these two answers steer the name, the submit text and the choice of fields. For updates,
 * properties also hands each list field its present value on GitHub as a reference. The state has
 * its own builder, stateField, because its spelling varies in case.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createSelectFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { getDisplayFieldEmptyLabel } from "@/shared/action-items/record/display-fields";
import { hasGitHubIssueChanges } from "@/shared/action-items/record/github-changes";

/** Makes an issue, or changes an issue or a pull request. */
export const githubIssueCard = defineCard({
  icon: "github",
  // A function, because both jobs share this descriptor: an accepted creation can be undone, an
  // accepted update can't unless the item's display_allow_undo says so.
  allowUndo: ({ action }) => action.type === "github_issue_create",
  parts: (card) => {
    // The two display texts win over the card's own wording. They are tested with ||, so an empty
    // string falls back just as a missing one does.
    const { display_header, display_accept_label, result } = card.item;
    const isUpdate = isIssueUpdate(card);
    const identifier = card.read("issue_reference.identifier");
    // The reference's url is passed first, unlike in the comment cards, so an update keeps leading
    // to its issue after it is accepted. A creation has no such reference and gets the result's
    // url.
    return {
      header: {
        text: display_header || (isUpdate ? joinNames(identifier, updateName(card)) : newIssueName(card)),
        href: firstAddress(card.value("issue_reference.url"), result?.url),
        linkTooltip: isUpdate && identifier ? `Open ${identifier} in GitHub` : "Open in GitHub",
      },
      fields: [card.title("title", "Title"), card.markdown("description"), card.row(...properties(card))],
      footer: {
        submitActionText: display_accept_label || (isUpdate ? `Update ${kindOf(card)}` : "Create issue"),
        allowViewDiff: isUpdate,
      },
    };
  },
});

function isIssueUpdate({ item }: CardFields): boolean {
  return item.action.type === "github_issue_update";
}

function isPullRequest(card: CardFields): boolean {
  // Without a reference this is false, so kindOf says "issue" for anything not marked as a pull
  // request.
  return card.value("issue_reference.type") === "pull_request";
}

function kindOf(card: CardFields): string {
  return isPullRequest(card) ? "pull request" : "issue";
}

function updateName(card: CardFields): string {
  const { action, result } = card.item;
  if (result) return `Updated ${kindOf(card)}`;
  // Object turns a missing reference into an empty object, so the comparison gets something it can
  // read keys from.
  const hasChanges = hasGitHubIssueChanges(action, Object(action.issue_reference));
  return `${hasChanges ? "Update" : "Existing"} ${kindOf(card)}`;
}

function newIssueName(card: CardFields): string {
  const { result } = card.item;
  // Covers open and rejected items alike: a rejected creation keeps the name it was proposed
  // under.
  if (result?.status !== "accepted") return "Create new issue";
  // A label of "9" in northwind/importer gives "northwind/importer#9 • Created"; without a label
  // it reads "northwind/importer#New issue • Created".
  return joinNames(`${card.read("repo")}#${result.label || "New issue"}`, "Created");
}

function properties(card: CardFields): readonly Node[] {
  const isUpdate = isIssueUpdate(card);
  // Undefined means that there is nothing to compare with, as in a creation; null means that an
  // update's reference lacks the value. Using ?? keeps empty strings and lists as they are.
  const now = (key: string) => (isUpdate ? (card.value(`issue_reference.${key}`) ?? null) : undefined);
  // The path under which the lists of people, labels and types find their repository. A creation
  // has it in an editable field, an update in its reference.
  const parent = isUpdate ? "issue_reference.repo" : "repo";
  return [
    isUpdate
      ? stateField(card)
      : card.select("repo", {
          list: "github/repos",
          emptyLabel: "No repo",
          displayKey: "repo",
          tooltip: "Repository",
        }),
    card.multiSelect("assignees", {
      list: "github/users",
      parent,
      emptyLabel: "No assignees",
      displayKey: "assignees",
      tooltip: "Assignees",
      reference: now("assignees"),
    }),
    ...(isUpdate && isPullRequest(card)
      ? [
          card.multiSelect("requested_reviewers", {
            list: "github/reviewers",
            parent,
            emptyLabel: "No requested reviewers",
            displayKey: "requested_reviewers",
            tooltip: "Requested Reviewers",
            reference: now("requested_reviewers"),
          }),
        ]
      : []),
    card.multiSelect("labels", {
      list: "github/labels",
      parent,
      emptyLabel: "No labels",
      displayKey: "labels",
      tooltip: "Labels",
      reference: now("labels"),
    }),
    card.select("issue_type", {
      list: "github/issue_types",
      parent,
      emptyLabel: "No issue type",
      displayKey: "issue_type",
      tooltip: "Type",
      reference: now("issue_type"),
    }),
  ];
}

/** GitHub writes its states large in one place and small in another. What is merged stays merged. */
function stateField(card: CardFields): Node {
  const state = card.read("state");
  const current = card.read("issue_reference.state");
  // "MERGED" becomes "Merged" and "open" becomes "Open". An empty state gives an empty label,
  // which goes unused because no option is selected then.
  const label = state.charAt(0).toUpperCase() + state.slice(1).toLowerCase();
  // The option's key keeps the action's spelling, and the reference borrows it when both differ in
  // case alone: "open" against "OPEN" gives "open", but "closed" against "OPEN" keeps "OPEN". The
  // lock looks at the state on GitHub, not at the proposed one, so proposing "MERGED" for an open
  // request doesn't lock the field.
  return createSelectFieldNode(card.schema, {
    mappedAttr: "state",
    optionsType: "githubIssueState",
    selectedOption: state ? { key: state, label } : null,
    referenceOptionValue: (current.toLowerCase() === state.toLowerCase() ? state : current) || null,
    emptyLabel: getDisplayFieldEmptyLabel(card.item, "state", "No state"),
    tooltip: "State",
    readOnly: card.readOnly || current.toUpperCase() === "MERGED",
  });
}
