/*
 * Checks how a proposal that says little is completed, and how one that is attached to a message
 * gets rewritten. Most tests call completeProposal directly, as a person of the running test
 * service, and compare the action that comes back with what the seeded things hold now. The last
 * one goes through a whole conversation and an open document window, so there the order of waiting
 * counts: type, let the service have it, post, wait until the conversation is idle, then read the
 * record.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { type XmlFragment, XmlText } from "yjs";
import { diffLinearIssueFields } from "@/shared/action-items/record/linear-changes";
import { openConversation } from "../../assistant/conversation";
import { connectWindow } from "../../documents/testing";
import { actionItems } from "../../records/action-items";
import { chatsOf } from "../../records/chats";
import { people } from "../../records/people";
import { canvasId } from "../../seeds/canvas-seed";
import { EVERY_CHANGE } from "../../seeds/every-change/every-change";
import { LAUNCH_PLAN, SALARY_REVIEW } from "../../seeds/library";
import { startTestService, type TestService } from "../../testing";
import { completeProposal } from "./complete-proposal";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  // Set once for the whole file, since no test here needs to catch the assistant in the middle of
  // an answer.
  service.trialDesk.change({ assistant_speed: 1000 });
});
afterAll(() => service.stop());

function personCalled(id: string) {
  const person = people(service.store).get(id);
  if (!person) throw new Error(`There is no ${id}`);
  return person;
}

/**
 * The default person matters to the refusals below: whether a canvas may be opened is decided for
 * user_ben.
 */
const complete = (action: Parameters<typeof completeProposal>[1], who = "user_ben") =>
  completeProposal({ service, person: personCalled(who) }, action);

test("a proposal names things by their addresses, and its card knows what they say now", () => {
  const plan = `${service.address}/m/${LAUNCH_PLAN}`;
  const edit = {
    type: "canvas_edit",
    canvas_reference: plan,
    old_str: "**14 March**",
    new_str: "**15 March**",
  };
  expect(complete(edit)).toMatchObject({
    canvas_reference: { id: LAUNCH_PLAN, title: "Launch plan" },
    context_excerpt: expect.stringContaining("We open the beta on **14 March** with forty teams."),
  });
  const folder_reference = `${service.address}/folders/folder_research`;
  // Just the icon is proposed. The name, the parent and the inheriting have to come from the
  // folder as it is now.
  expect(complete({ type: "folder_upsert", folder_reference, icon: "🔬" })).toMatchObject({
    ...{ name: "Research", icon: "🔬", parent: { id: "folder_product" }, inherit_parent_permissions: true },
    folder_reference: { id: "folder_research", name: "Research" },
  });
  const agent_reference = canvasId("weekinreview");
  // The new value and the present one stand side by side: enabled is false in the action and still
  // true in its reference.
  expect(complete({ type: "agent_upsert", agent_reference, enabled: false })).toMatchObject({
    ...{ name: "Week in review", enabled: false, triggers: [{ rrule_expression: "FREQ=WEEKLY;BYDAY=FR" }] },
    agent_reference: { enabled: true },
  });
  const skill_reference = canvasId("skilltone");
  expect(complete({ type: "skill_update", skill_reference, name: "Our tone" })).toMatchObject({
    instructions: expect.stringContaining("We say *team*"),
    skill_reference: { title: "Tone of voice" },
  });
});

test("what a change of an issue says nothing of stays as it is in Linear", () => {
  // The team, the state and the labels lie one level down, so a change that gives just the state
  // has to be merged into them rather than replace them.
  const now = {
    ...{ identifier: "EDT-1", title: "Cells", description: "Merge them.", priority: "low", due_date: null },
    team_with_properties: { team_key: "EDT", state: "Todo", labels: ["Tables"] },
  };
  const changes = (fields: object) => {
    const action = complete({ type: "issue_update", issue_reference: now, ...fields });
    const flags = Object.entries(diffLinearIssueFields(action, action.issue_reference));
    return flags.flatMap(([name, isChanged]) => (isChanged ? name : []));
  };
  expect(changes({})).toEqual([]);
  expect(changes({ priority: "high", team_with_properties: { state: "Done" } })).toEqual([
    "priority",
    "state",
  ]);
});

test.each([
  ["a canvas that the asker may not open", { canvas_reference: SALARY_REVIEW, old_str: "Bands" }, "access"],
  ["a passage that stands nowhere", { canvas_reference: LAUNCH_PLAN, old_str: "Never written" }, "old text"],
])("%s can't be proposed to be changed", (_, fields, reason) => {
  // A string given to toThrow has to be just a part of the message, so the table holds a telling
  // piece of each refusal.
  expect(() => complete({ type: "canvas_edit", new_str: "", ...fields })).toThrow(reason);
});

test("an attached proposal is written longer and shorter, and keeps what was typed a moment before", async () => {
  const record = actionItems(service.store)
    .list()
    .find(({ canvas_id, item }) => canvas_id === EVERY_CHANGE && item.action.type === "gmail_message");
  const [chat] = chatsOf(service.store, EVERY_CHANGE);
  if (!record || !chat) throw new Error("There is nothing to try it on");
  // Posts the proposal along with an instruction and reads the record anew once the assistant is
  // done. Before the conversation is idle, the record could still hold the earlier body.
  const bodyAfter = async (text: string) => {
    const conversation = openConversation(service, chat);
    conversation.post(personCalled("user_ana"), [
      { type: "action_item", action_item_id: record.id },
      { type: "text", text },
    ]);
    await conversation.idle();
    return actionItems(service.store).get(record.id)?.item.action;
  };
  const { body, ...rest } = record.item.action;
  const { socket, openItems } = await connectWindow(service, "user_ana");
  const card = openItems(EVERY_CHANGE, record.id);
  await vi.waitFor(() => expect(card.synced).toBe(true));
  textWith("later?", card.document.getXmlFragment("default")).insert(0, "Soon. ");
  // The rewrite must start from the subject as typed. If the message were posted while the words
  // were still on their way, the service could miss them.
  await vi.waitFor(() => expect(card.hasUnsyncedChanges).toBe(false));
  const longer = await bodyAfter("Expand this");
  expect(longer).toMatchObject({ ...rest, subject: `Soon. ${rest.subject}` });
  expect(String(longer?.body).length).toBeGreaterThan(String(body).length + 50);
  // This shortens the body that was just expanded, yet it is measured against the first one, so it
  // has to lose more than the expansion added.
  expect(String((await bodyAfter("Shorten this"))?.body).length).toBeLessThan(String(body).length);
  for (const each of [card, socket]) each.destroy();
});

/**
 * Takes the first text in the order of the document that contains the words, and throws if there
 * is none, so that a changed seed shows up here.
 */
function textWith(words: string, place: XmlFragment): XmlText {
  const texts = [...place.createTreeWalker((part) => part instanceof XmlText)];
  const text = texts.find((part) => part.toString().includes(words));
  if (!(text instanceof XmlText)) throw new Error(`Nothing reads ${words}`);
  return text;
}
