/*
 * Duplicates canvases through the API and checks what the copy takes over and what it doesn't:
 * recent text and chat messages come along, while owner, permissions, triggers and the enabled
 * state are its own. Each test starts its own service, so changes to seeded canvases don't reach
 * the next one.
 */
import { expect, onTestFinished, test } from "vitest";
import { openConversation } from "../assistant/conversation";
import { addCanvas } from "../records/add-canvas";
import { automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { entriesOf, isMessage } from "../records/chat-log";
import { type Person, people } from "../records/people";
import { defaultChat } from "../rights/chats";
import { LAUNCH_PLAN, PRESS_KIT } from "../seeds/library";
import { startTestService } from "../testing";

async function start() {
  const service = await startTestService();
  // Registered right after the start, so the service also stops when an expectation fails.
  onTestFinished(service.stop);
  // Gives back the status beside the copy, because for a refused request the copy is undefined.
  const duplicate = async (personId: string, canvas_id: string) => {
    const params = { path: { canvas_id } };
    const { data, response } = await service.as(personId).POST("/canvas/{canvas_id}/duplicate", { params });
    return { copy: data?.data, status: response.status };
  };
  return { service, duplicate };
}

test("a copy holds what people have just typed, and is its maker's", async () => {
  const { service, duplicate } = await start();
  // The text is written just before the copy is made, so the copy must not rely on an older stored
  // state.
  service.writeCanvas(LAUNCH_PLAN, (text) => `${text}\nTyped a moment ago\n`, "user_ana");
  const { copy } = await duplicate("user_mila", LAUNCH_PLAN);
  // Mila becomes creator and owner of a canvas that Ana wrote in, while the folder stays the same.
  expect(copy).toMatchObject({
    title: "Launch plan (copy)",
    content: expect.stringContaining("Typed a moment ago"),
    creator: { id: "user_mila" },
    current_permission_level: "owner",
    folder: { id: "folder_product" },
  });
  expect(copy?.id).not.toBe(LAUNCH_PLAN);
});

test("whoever can't open a canvas can't copy it, and a copy made through a link stays private", async () => {
  const { service, duplicate } = await start();
  const salaries = canvases(service.store)
    .list()
    .find(({ title }) => title === "Salary review");
  // Should the seeded canvas be gone, the empty id wouldn't give 403, so the test can't pass by
  // accident.
  expect((await duplicate("user_mila", salaries?.id ?? "")).status).toBe(403);
  const { copy } = await duplicate("user_ana_halden", PRESS_KIT);
  // The one permission left is the maker's, and the copy belongs to their organization, not to
  // that of the original.
  expect(copy?.permissions).toHaveLength(1);
  expect(copy?.organization_id).toBe("org_halden");
});

test("the copy of an automation is off and has triggers of its own", async () => {
  const { service, duplicate } = await start();
  const [automation] = automations(service.store).list();
  if (!automation) throw new Error("There is no automation");
  const webhook = { type: "event", id: "trigger_1", event_type: "webhook.received" } as const;
  // The original is switched on first, otherwise an enabled copy and a disabled one couldn't be
  // told apart.
  automations(service.store).patch(automation.id, { enabled: true, triggers: [webhook] });
  const owner = canvases(service.store).get(automation.canvas_id)?.creator_id ?? "";
  const { copy } = await duplicate(owner, automation.canvas_id);
  // The webhook address contains the trigger's id followed by a dot. The copy needs another id, or
  // calls meant for one automation would concern the other.
  const data = { url: expect.not.stringContaining("trigger_1.") };
  expect(copy?.prompt_blueprint).toMatchObject({ enabled: false, triggers: [{ data }] });
});

test("the copy of a chat begins with what was said", async () => {
  const { service, duplicate } = await start();
  const ben = people(service.store).get("user_ben") as Person;
  const canvas = addCanvas(service, ben, { canvas_type: "chat", title: "A question" });
  // Only the content of messages is compared, as other entries of the log and the ids may differ
  // between the chats. A canvas without a chat gives an empty list.
  const said = (id: string) => {
    const chat = defaultChat(service.store, id, ben);
    return chat
      ? entriesOf(service.store, chat.id)
          .filter(isMessage)
          .map(({ content }) => content)
      : [];
  };
  const chat = defaultChat(service.store, canvas.id, ben);
  if (!chat) throw new Error("There is no chat");
  service.trialDesk.change({ assistant_speed: 1000 });
  const conversation = openConversation(service, chat);
  conversation.post(ben, [{ type: "text", text: "Hello!" }]);
  // Waits until the assistant has answered; a copy made earlier could miss the reply.
  await conversation.idle();
  const { copy } = await duplicate("user_ben", canvas.id);
  expect(said(copy?.id ?? "")).toEqual(said(canvas.id));
  // Ben's greeting and the reply make two. Without this line two empty chats would count as equal
  // and the test would pass.
  expect(said(canvas.id)).toHaveLength(2);
});
