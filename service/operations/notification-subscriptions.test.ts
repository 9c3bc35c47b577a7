/*
 * Checks which notifications reach people over which channel, and who may choose which default
 * coding agent. Choices go through the API, while notifications are raised directly on the service
 * that all tests share. Choices outlast the test that made them, so the tests either set what they
 * need first or compare with a count taken before.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { NotificationSubscriptions, NotificationSubscriptionUpdate } from "@/api/types";
import { isNotificationWanted } from "../records/notification-choices";
import { notify } from "../records/notifications";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * The cast hides that a failed request gives undefined, which is why the helpers below that look
 * into an answer accept a missing one.
 */
async function read(personId: string) {
  const { data } = await service.as(personId).GET("/users/me/notification_subscriptions");
  return data?.data as NotificationSubscriptions;
}

/**
 * Sends the updates in one request and tells which types are on for Slack afterwards. After a
 * refusal there is no data, so enabled is undefined and only the status counts.
 */
async function choose(personId: string, ...updates: NotificationSubscriptionUpdate[]) {
  const { data, response } = await service
    .as(personId)
    .PATCH("/users/me/notification_subscriptions", { body: { updates } });
  return { status: response.status, enabled: data && enabledOn("slack", data.data) };
}

/**
 * A type counts only if the channel is available and the choices add up to on. The order of the
 * answer is kept, and the exact lists below rely on it.
 */
const enabledOn = (channel: string, { subscriptions }: NotificationSubscriptions) =>
  subscriptions
    .filter(({ channels }) =>
      channels.some((each) => each.key === channel && each.available && each.effective_enabled),
    )
    .map(({ type }) => type);

test("with Slack off, one category and then one type in it are decided on their own", async () => {
  const slack = { channel: "slack" } as const;
  const canvas = { ...slack, scope: "category", category: "canvas" } as const;
  const mentions = { ...slack, scope: "type", type: "canvas.mention.created" } as const;
  const off = { override_enabled: false };
  const on = { override_enabled: true };
  const shared = ["canvas.permission.granted", "canvas.permission.requested"];
  // From coarse to fine: the whole channel off leaves nothing, the canvas category on brings back
  // its three types, and switching mentions off leaves two. The finer choice wins at each step.
  expect((await choose("user_ben", { ...slack, scope: "channel", ...off })).enabled).toEqual([]);
  expect((await choose("user_ben", { ...canvas, ...on })).enabled).toEqual([
    "canvas.permission.granted",
    "canvas.mention.created",
    "canvas.permission.requested",
  ]);
  expect((await choose("user_ben", { ...mentions, ...off })).enabled).toEqual(shared);
  // Reads the choices again, so that they are known to be stored and not just repeated in the
  // answer to the change.
  expect(enabledOn("slack", await read("user_ben"))).toEqual(shared);
  // A type that comes later goes by its category, or else by the whole channel.
  const later = { type: "later", name: "", description: "", channels: { slack: true } };
  // The made-up type has Slack on by default. In the canvas category the choice for that category
  // says yes; for meetings there is none, so the channel's off beats the default.
  const isWanted = (category: "canvas" | "meeting") =>
    isNotificationWanted(service.store, "user_ben", { ...later, category }, "slack");
  expect([isWanted("canvas"), isWanted("meeting")]).toEqual([true, false]);
  // A choice for the whole channel also sets aside the finer ones made before: mentions were
  // switched off as a type and are on again.
  expect((await choose("user_ben", { ...slack, scope: "channel", ...on })).enabled).toContain(mentions.type);
});

test("people are offered only what can reach them", async () => {
  const [admin, member, withoutSlack] = await Promise.all(
    ["user_ana", "user_ben", "user_ana_halden"].map(read),
  );
  const offersNewMembers = (answer?: NotificationSubscriptions) =>
    answer?.subscriptions.some(({ type }) => type === "organization.user.joined");
  // Word of new members is offered to the admin and left out of the member's list altogether,
  // rather than shown as switched off.
  expect([offersNewMembers(admin), offersNewMembers(member)]).toEqual([true, false]);
  const slackOf = (answer?: NotificationSubscriptions) =>
    answer?.categories
      .filter(({ channels }) => channels.some(({ key, available }) => key === "slack" && available))
      .map(({ key }) => key);
  // The last person has no Slack to be reached by, so none of the categories offers it.
  expect([slackOf(admin), slackOf(withoutSlack)]).toEqual([["canvas", "automation"], []]);
});

test("the inbox takes only what its owner wants to hear of", async () => {
  const ben = service.as("user_mila");
  const unread = async () =>
    (await ben.GET("/users/me/notifications/unread_count")).data?.data.unread_count ?? 0;
  // Counted first because the inbox may already hold something; the expectations below are about
  // the difference.
  const before = await unread();
  await choose("user_mila", {
    scope: "type",
    type: "canvas.mention.created",
    channel: "inbox",
    override_enabled: false,
  });
  notify(service, "user_mila", { type: "canvas.mention.created", parts: [] });
  expect(await unread()).toBe(before);
  notify(service, "user_mila", { type: "canvas.permission.granted", parts: [] });
  notify(service, "user_mila", { type: "billing.credits.low", parts: [] });
  // Two more and not three: the mention stays out, while the two types nobody switched off arrive.
  // The choice holds for one type, not for the whole inbox.
  expect(await unread()).toBe(before + 2);
});

test("a decision about something unknown is refused", async () => {
  const { status } = await choose("user_ben", {
    scope: "channel",
    channel: "pigeon",
    override_enabled: true,
  });
  expect(status).toBe(422);
});

test("only a coding agent that the person connected becomes the default", async () => {
  const ben = service.as("user_ben");
  const { data: agents } = await ben.GET("/users/me/coding_agents");
  expect(agents?.data.map(({ name, connected }) => [name, connected])).toContainEqual(["Branchling", false]);
  const setDefault = async (default_coding_agent: string | null) =>
    (await ben.PATCH("/users/me", { body: { default_coding_agent } })).response.status;
  // The calls run one after the other, as each is awaited inside the array. The second agent is
  // offered but not connected, so it is refused, while null is accepted and takes the default
  // away.
  expect([await setDefault("patchwright"), await setDefault("branchling"), await setDefault(null)]).toEqual([
    200, 422, 200,
  ]);
});
