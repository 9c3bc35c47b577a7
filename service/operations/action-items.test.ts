/*
 * Takes proposed changes through accept, reject and undo over the service's API, and checks what
 * the card, the other system and the chat show afterwards. `itemFor` reads an item as one person
 * sees it, and `operate` sends it back as a card would, so an item read earlier stands for a card
 * that is out of date. The tests share one service and its seeds: an item decided on in one test
 * stays so for the next unless it is undone.
 */
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from "vitest";
import type { ActionItem } from "@/api/types";
import { listenToChat } from "../assistant/chat-listener";
import { EVERY_CHANGE } from "../seeds/every-change/every-change";
import { BETA_REVIEW } from "../seeds/proposed-changes";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  service.trialDesk.change({ assistant_speed: 1000 });
});
afterAll(() => service.stop());

const params = { path: { canvas_id: BETA_REVIEW } };

async function itemFor(personId: string, name: string): Promise<ActionItem> {
  const { data } = await service.as(personId).GET("/canvas/{canvas_id}/action_items", { params });
  const item = data?.data.action_items.find(({ id }) => id === `action_item_${name}`);
  if (!item) throw new Error(`There is no ${name}`);
  return item;
}

/**
 * The action goes out twice, beside `action_item` and within it. The service finds the item by
 * `action_item.id` and takes edits from the outer `action`; with none given, the item goes back as
 * it was read.
 */
const operate = (
  personId: string,
  operation: "accept" | "reject" | "undo",
  { id, ...item }: ActionItem,
  action = item.action,
) =>
  service.as(personId).POST(`/canvas/{canvas_id}/action_items/${operation}`, {
    params,
    body: { ...item, id, action, action_item: { id, action } },
  });

test("an issue is accepted as its card was left, and undone", async () => {
  const item = await itemFor("user_ben", "new_issue");
  // Nobody makes another kind of change of what was proposed.
  const edited = { ...item.action, type: "mcp_apply_change", title: "Weekend duty" };
  const accepted = await operate("user_ben", "accept", item, edited);
  expect(accepted.data?.data.action_item).toMatchObject({
    action: { type: "issue_create", title: "Weekend duty", priority: "high" },
    result: { status: "accepted", user: { id: "user_ben" }, label: "PLT-199" },
  });
  const issues = async () => {
    const { data } = await service.as("user_ana").GET("/action_items/linear/issues");
    return data?.data.map(({ label }) => label);
  };
  expect(await issues()).toContain("PLT-199 Weekend duty");
  // Ana reads the very state that Ben was answered, so the decision was stored.
  expect(await itemFor("user_ana", "new_issue")).toEqual(accepted.data?.data.action_item);
  const sent = await fetch(accepted.data?.data.action_item.result?.url ?? "");
  expect(await sent.text()).toContain("Weekend duty");

  // Undoing needs only the id, so the item from before the edit will do, and Ana may undo what Ben
  // accepted.
  const undone = await operate("user_ana", "undo", item);
  expect(undone.data?.data.action_item.result).toBeUndefined();
  expect(await issues()).not.toContain("PLT-199 Weekend duty");
  // Undo takes away the result but keeps the edited title.
  expect((await itemFor("user_ben", "new_issue")).action.title).toBe("Weekend duty");
});

test("of two people who decide at once one hears that it is being done", async () => {
  const item = await itemFor("user_ben", "comment");
  // Sent without waiting for each other, so both carry an undecided item; one must lose with 409
  // rather than be carried out too.
  const answers = await Promise.all([
    operate("user_ben", "accept", item),
    operate("user_ana", "reject", item),
  ]);
  // Either request may arrive first.
  expect(answers.map(({ response }) => response.status).toSorted()).toEqual([200, 409]);
  // Nothing is sent twice from a card that is out of date.
  expect((await operate("user_ana", "accept", item)).response.status).toBe(409);
});

// The name picks the card that is sent, and the id, where given, replaces the card's own. The last
// row thus sends a card of this canvas with the id of an item from another, which is answered like
// one that doesn't exist.
test.each([
  ["somebody who may only read", 403, "user_leila", "document", undefined],
  ["a kind that nobody knows", 422, "user_ben", "unknown", undefined],
  ["a change of another canvas", 404, "user_ben", "document", "action_item_bug_1"],
])("%s is refused", async (_, status, personId, name, id) => {
  const item = await itemFor("user_ben", name);
  const answer = await operate(personId, "accept", { ...item, id: id ?? item.id });
  expect(answer.response.status).toBe(status);
  expect((await itemFor("user_ben", name)).result).toBeUndefined();
});

test("a text of many pages can be decided on, as many small values can't", async () => {
  const item = await itemFor("user_ben", "document");
  // `operate` sends the action twice. The array makes about 900,000 characters of JSON, so 600,000
  // empty objects travel in 1.8 million; the text takes 14 bytes for each repetition, 420,000 in
  // all, and 840,000 in the body.
  const decide = (changes: object) => operate("user_ben", "reject", item, { ...item.action, ...changes });
  expect((await decide({ extra: Array(300_000).fill({}) })).response.status).toBe(413);
  expect((await decide({ diff_to: "Да, так. ".repeat(30_000) })).response.status).toBe(200);
  // Leaves the item undecided, as it was found.
  expect((await operate("user_ben", "undo", item)).response.status).toBe(200);
});

test("a mail is sent to somebody only, but can be left as a draft before", async () => {
  const ben = service.as("user_ben");
  const place = { params: { path: { canvas_id: EVERY_CHANGE } } };
  const { data } = await ben.GET("/canvas/{canvas_id}/action_items", place);
  const mail = data?.data.action_items.find(({ action }) => action.type === "outlook_mail_message");
  if (!mail) throw new Error("There is no mail");
  // Each attempt starts without a recipient, and `changes` win over that. The first is refused and
  // leaves the mail undecided, so the same one can then be accepted as a draft.
  const accept = (changes: object) => {
    const action = { ...mail.action, to: null, ...changes };
    const body = { ...mail, action, action_item: { id: mail.id, action } };
    return ben.POST("/canvas/{canvas_id}/action_items/accept", { ...place, body });
  };
  expect((await accept({})).error).toMatchObject({ detail: expect.stringContaining("Choose who gets this") });
  expect((await accept({ draft: true })).response.status).toBe(200);
});

test("nothing is sent to a service that isn't connected", async () => {
  const ben = service.as("user_ben");
  const place = { params: { path: { canvas_id: EVERY_CHANGE } } };
  const { data } = await ben.GET("/canvas/{canvas_id}/action_items", place);
  // Gives the detail of the error, or undefined when the change was accepted.
  const accept = async (type: string) => {
    const item = data?.data.action_items.find(({ action }) => action.type === type);
    if (!item) throw new Error(`There is no ${type}`);
    const body = { ...item, action_item: { id: item.id, action: item.action } };
    return (await ben.POST("/canvas/{canvas_id}/action_items/accept", { ...place, body })).error?.detail;
  };
  expect(await accept("discord_message")).toBe("Discord isn't connected");
  expect(await accept("microsoft_teams_message")).toBe("Microsoft Teams isn't connected");
  // The same kind of request passes here, so the two refusals come from the missing connection.
  expect(await accept("slack_message")).toBeUndefined();
});

test("an agent carries out a change, and only whoever accepted it can read along", async () => {
  const item = await itemFor("user_ben", "tool_change");
  // The answer comes while the agent is still at work, so the result has to be waited for below.
  const { data } = await operate("user_ben", "accept", item);
  const interaction = data?.data.action_item.interaction;
  expect(interaction).toMatchObject({ state: "running", operation: "accept", user: { id: "user_ben" } });
  expect((await operate("user_ana", "reject", item)).response.status).toBe(409);
  await vi.waitFor(async () =>
    expect(await itemFor("user_ana", "tool_change")).toMatchObject({
      interaction: { state: "done" },
      result: { status: "accepted", user: { id: "user_ben" } },
    }),
  );
  const chat = { params: { path: { chat_id: interaction?.subagent_chat_id ?? "" } } };
  const statusFor = async (person: string) =>
    (await service.as(person).GET("/chats/{chat_id}", chat)).response.status;
  // Ana sees the item and its result, yet the agent's chat is open to Ben alone.
  expect([await statusFor("user_ben"), await statusFor("user_ana")]).toEqual([200, 403]);
});

test("a change that its agent can't make says why, and can be tried again", async () => {
  const item = await itemFor("user_ben", "locked_change");
  // The second round starts from a failed interaction, which mustn't block another attempt as a
  // running one does.
  for (const _ of ["first", "second"]) {
    expect((await operate("user_ben", "accept", item)).response.status).toBe(200);
    await vi.waitFor(async () => {
      const { interaction, result } = await itemFor("user_ben", "locked_change");
      expect(interaction).toMatchObject({ state: "error", message: expect.stringContaining("locked") });
      expect(result).toBeUndefined();
    });
  }
});

test("what the assistant proposes stands under the canvas, and its chat hears what becomes of it", async () => {
  const ben = service.as("user_ben");
  const body = { canvas_id: BETA_REVIEW, mode: "read_write", is_shared: true } as const;
  const chat_id = (await ben.POST("/chats", { body })).data?.data.id ?? "";
  // Listening starts before the message is sent, or the proposal could pass unheard.
  const window = listenToChat(service, "user_ben", chat_id);
  onTestFinished(window.leave);
  const upserted = async () => {
    for (;;) {
      const { data } = await window.next("event_appended");
      // Other events of the chat may come in between and are skipped.
      if (data.type !== "action_item_upsert") continue;
      return { item: JSON.parse(data.data ?? "") as ActionItem, wasShown: data.shown_before ?? false };
    }
  };
  const message = { content: [{ type: "text", text: "Propose an issue about broken links" } as const] };
  await ben.POST("/chats/{chat_id}/messages", { params: { path: { chat_id } }, body: { message } });
  const { item, wasShown } = await upserted();
  expect(item.action).toMatchObject({ type: "issue_create", title: "Broken links" });
  expect(wasShown).toBe(false);

  // `operate` posts to `BETA_REVIEW`, so this works only because the proposal joined the canvas
  // that the chat was made for.
  await operate("user_ana", "reject", item);
  // Told as a new proposal, each decision would add a line to the chat.
  expect(await upserted()).toMatchObject({
    item: { result: { status: "rejected", user: { id: "user_ana" } } },
    wasShown: true,
  });
});
