/*
 * Builds the card for making, changing or deleting a task. `deedOf` sorts the action into one of
 * three deeds, which picks the words, the fields, the diff button and whether undo is offered. A
 * deletion shows the referenced task as plain words; the other two get fields, and only an update
 * compares the task list and due date with what they are now.
 */
import type { Node } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { CardFields } from "@/shared/action-items/cards/frame/card-fields";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { createCheckboxFieldNode } from "@/shared/action-items/cards/nodes/fields";

type Deed = "create" | "update" | "delete";

const WORDS: Readonly<Record<Deed, string>> = {
  create: "Create task",
  update: "Update task",
  delete: "Delete task",
};

/** Makes a task, changes one or deletes it. */
export const googleTaskCard = defineCard({
  icon: "google_tasks",
  allowUndo: ({ action }) => deedOf(action) === "create",
  parts: (card) => {
    const deed = deedOf(card.item.action);
    return {
      header: {
        text: WORDS[deed],
        href: firstAddress(
          card.item.result?.url,
          card.value("task_reference.url"),
          card.value("task_list.url"),
        ),
        linkTooltip: "Open in Google Tasks",
      },
      fields: deed === "delete" ? taskAsItIs(card) : taskToBe(card, deed),
      footer: { submitActionText: WORDS[deed], allowViewDiff: deed === "update" },
    };
  },
});

function deedOf({ type, task_reference }: ActionItem["action"]): Deed {
  // The type goes first, since a deletion that carries a `task_reference` would otherwise count as
  // an update.
  if (type === "google_tasks_task_delete") return "delete";
  return task_reference ? "update" : "create";
}

function taskAsItIs(card: CardFields): readonly Node[] {
  const notes = card.read("task_reference.notes");
  return [
    card.words(card.read("task_reference.title"), CARD_LOOK.title),
    ...(notes ? [card.words(notes, CARD_LOOK.muted, CARD_LOOK.keptSpaces)] : []),
  ];
}

function taskToBe(card: CardFields, deed: Deed): readonly Node[] {
  // The two empty values differ: undefined means there is nothing to compare with, null that the
  // task has no such value now. Updating a task without a due date hands on null.
  const now = (path: string) =>
    deed === "update" ? (card.value(`task_reference.${path}`) ?? null) : undefined;
  return [
    card.title("title", "Title"),
    card.text("notes", { placeholder: "Notes", allowLineBreaks: true }),
    card.row(
      card.selectThing("task_list", {
        list: "google_tasks/task_lists",
        label: "title",
        url: "task_list.url",
        emptyLabel: "Task list",
        tooltip: "Task list",
        reference: now("task_list.id"),
      }),
      card.day("due", { tooltip: "Due date", reference: now("due") }),
      ...(card.value("status") ? [completed(card)] : []),
    ),
  ];
}

function completed(card: CardFields): Node {
  // The field holds a text, not a boolean: a tick writes "completed", no tick "needsAction". A
  // status other than "completed" shows as unticked.
  return createCheckboxFieldNode(card.schema, {
    mappedAttr: "status",
    checked: card.value("status") === "completed",
    checkedValue: "completed",
    uncheckedValue: "needsAction",
    label: "Completed",
    readOnly: card.readOnly,
  });
}
