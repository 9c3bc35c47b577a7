/*
 * Checks the mail cards as a reader meets them: what they are called, where they lead, which
 * buttons they offer and what their fields hold. Each test builds a card from an action with
 * buildTestCard and then looks at its parts, or turns it back into an action with
 * rebuildActionItemFromFields to see that nothing was lost.
 */
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardFrame, cardParts, cardTexts, fieldFor } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";

type Action = ActionItem["action"];

const MAIL = "https://mail.example";
/**
 * Has an address, so that a test can tell the result's link from the message's.
 */
const ACCEPTED = { result: { status: "accepted", url: `${MAIL}/sent` } } as const;
/**
 * Has no address: the header of a draft stays without a link even after it was accepted.
 */
const DRAFTED = { result: { status: "accepted" } } as const;
const MESSAGE = { id: "m1", title: "A question", url: `${MAIL}/m1`, from_name: "Marta" };

/**
 * What a test gives comes last, so it can replace the usual recipient.
 */
const mail = (type: string, more: object = {}): Action => ({ type, to: ["marta@fjord.example"], ...more });
const reply = mail("gmail_message", { reply_to_message: { url: `${MAIL}/m1` } });

/**
 * The buttons of a mail that can be sent and is still undecided.
 */
const OPEN = ["Open as draft", "Reject", "Send"];

// The columns are the title, the link, the buttons, the action and what else the item has. An
// accepted reply offers nothing more, as a sent mail can't be undone, while an accepted draft can
// be.
test.each<[string, string | undefined, readonly string[], Action, Partial<ActionItem>?]>([
  ["Send email", undefined, OPEN, mail("outlook_mail_message")],
  ["Reply to email", `${MAIL}/m1`, OPEN, reply],
  ["Reply to email", `${MAIL}/sent`, [], reply, ACCEPTED],
  ["Send email", undefined, ["Undo", "Undo"], mail("gmail_message", { draft: true }), DRAFTED],
  ["Draft email", undefined, ["Reject", "Create draft"], mail("email_draft")],
  ["Draft email", undefined, ["Undo", "Undo"], mail("email_draft"), DRAFTED],
  ["Create Gmail label", undefined, ["Reject", "Create label"], { type: "gmail_label_create" }],
  [
    "Sort Marta's mail",
    `${MAIL}/m1`,
    ["Reject", "Update labels"],
    { type: "gmail_labels_update", message: MESSAGE },
    { display_title: "Sort Marta's mail" },
  ],
  [
    "Move Outlook Mail message",
    `${MAIL}/m1`,
    ["Reject", "Move"],
    { type: "outlook_mail_message_move", message: MESSAGE },
  ],
])("a card is called “%s”, leads to %s and offers %j", (name, link, buttons, action, more) => {
  expect(cardFrame(buildTestCard(action, more))).toEqual({ name, link, buttons });
});

// The sender may be known by name and address, by one of them or not at all.
test.each<[object, string | undefined]>([
  [{ from_name: "Marta", from_address: "marta@fjord.example" }, "Marta <marta@fjord.example>"],
  [{ from_name: "Marta" }, "Marta"],
  [{ from_address: "marta@fjord.example" }, "marta@fjord.example"],
  [{}, undefined],
])("a message sent by %j says so", (sender, text) => {
  const texts = cardTexts(buildTestCard({ type: "gmail_labels_update", message: sender }));
  // If there is no “From: ” the left side is false, which is what a missing text is compared with.
  // Otherwise the text right after the label must be the sender.
  expect(texts.includes("From: ") && texts[texts.indexOf("From: ") + 1]).toBe(text ?? false);
});

test("a mail keeps what nobody touched, attachments that are known by their ids alone included", () => {
  // The empty cc and the list marks in the body are there on purpose: an empty list must not
  // become null, nor the body be written in another style of Markdown.
  const action = mail("gmail_message", { subject: "Hi", body: "* one\n* two", cc: [], file_ids: ["f1"] });
  const card = buildTestCard(action);
  expect(rebuildActionItemFromFields(card)?.action).toMatchObject(action);
  expect(fieldFor(card, "to")).toMatchObject({ allowCustomOptions: true, emptyLabel: "Select recipients" });
  // The list of upload fields is empty because attachments belong to gmail_message only.
  expect(cardParts(buildTestCard(mail("outlook_mail_message")), "zr_file_upload")).toEqual([]);
  // Models write a single recipient as a text.
  const toOne = buildTestCard(mail("gmail_message", { to: "marta@fjord.example" }));
  // The text must become one chosen option, not be dropped or split into letters.
  expect(fieldFor(toOne, "to")).toMatchObject({ selectedOptions: [{ key: "marta@fjord.example" }] });
});

test("another folder than the proposed one stands out, and a message without one can be given one", () => {
  // Without more, the move has no destination folder and no original one.
  const move = (more: object) =>
    buildTestCard({ type: "outlook_mail_message_move", message: MESSAGE, ...more });
  const card = move({ destination_folder: { id: "later", title: "Later" } });
  // The proposed folder is both the choice and the reference, so a later choice can be told from
  // it. The parent is the id of the message.
  expect(fieldFor(card, "destination_folder.id")).toMatchObject({
    selectedOption: { key: "later", label: "Later" },
    referenceOptionValue: "later",
    parentOptionValue: "m1",
  });
  expect(cardTexts(move({}))).toContain("Unknown folder");
  // Null also proves that the field is there: a missing field would give undefined here.
  expect(fieldFor(move({}), "destination_folder.id")?.selectedOption).toBeNull();
});
