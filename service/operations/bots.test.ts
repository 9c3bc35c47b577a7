/*
 * Calls the bot endpoints of a running test service as an admin, as a member and as an admin of
 * another organisation, and looks into the store for what the answers don't show. One service is
 * started for the whole run and shared, so bots and changed records stay behind for the tests that
 * follow. That is why addBot gives a test a bot of its own to work on.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { DAY_MS } from "@/shared/durations";
import { automationOf, automations } from "../records/automations";
import { canvases } from "../records/canvases";
import { notifications } from "../records/notifications";
import { people } from "../records/people";
import { canvasId } from "../seeds/canvas-seed";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const inPath = (bot_id: string) => ({ params: { path: { bot_id } } });

/**
 * Created as user_ana, who passes the admin check. A refused creation doesn't throw here; it shows
 * in the expectations of the test that uses the id.
 */
async function addBot(first_name = "Scribe"): Promise<string> {
  const { data } = await service.as("user_ana").POST("/bots", { body: { first_name } });
  return data?.data.id ?? "";
}

test("an admin makes a bot, and what is left out of a change stays", async () => {
  const ana = service.as("user_ana");
  const body = { first_name: "Scribe", title: "Writer", support_access_granted: true };
  const { data } = await ana.POST("/bots", { body });
  const id = data?.data.id ?? "";
  expect(data?.data).toMatchObject({
    ...{ type: "bot", full_name: "Scribe", status: "active", role: "member" },
    ...{ support_access_granted: true, email: expect.stringMatching(/^bot-\w+@northwind\.example$/) },
  });
  // Only last_name is sent, so "Scribe Two" and the title prove that the other fields were kept.
  const changed = await ana.PATCH("/bots/{bot_id}", { ...inPath(id), body: { last_name: "Two" } });
  expect(changed.data?.data).toMatchObject({ full_name: "Scribe Two", title: "Writer" });
});

test("editing a bot doesn't prolong the support team's access to it", async () => {
  const id = await addBot();
  // Twenty days back must still count as current access. Had it lapsed, sending true would be a
  // new grant and the date would move.
  const grantedAt = new Date(service.clock.now() - 20 * DAY_MS).toISOString();
  people(service.store).patch(id, { support_access_granted_at: grantedAt });
  const body = { title: "Writer", support_access_granted: true };
  await service.as("user_ana").PATCH("/bots/{bot_id}", { ...inPath(id), body });
  expect(people(service.store).get(id)?.support_access_granted_at).toBe(grantedAt);
});

test("members, and admins of other organisations, can't touch a bot", async () => {
  const id = await addBot();
  // The four requests run at once, but Promise.all keeps their order, so each status stands in the
  // place of its call.
  const statuses = (personId: string) => {
    const person = service.as(personId);
    return Promise.all(
      [
        person.PATCH("/bots/{bot_id}", { ...inPath(id), body: { first_name: "Mine" } }),
        person.DELETE("/bots/{bot_id}", inPath(id)),
        person.PATCH("/bots/{bot_id}/activate", inPath(id)),
        person.GET("/bots/{bot_id}/automations", inPath(id)),
      ].map(async (answer) => (await answer).response.status),
    );
  };
  expect(await statuses("user_ben")).toEqual([403, 403, 403, 403]);
  // An admin elsewhere passes the admin check and fails on the organisation, so the answer is the
  // same as for a bot that doesn't exist. The member above fails earlier, before any bot is looked
  // up.
  expect(await statuses("user_halden_1")).toEqual([404, 404, 404, 404]);
  const refused = await service.as("user_ben").POST("/bots", { body: { first_name: "Mine" } });
  expect(refused.response.status).toBe(403);
  // People aren't bots, whatever the address says.
  const { response } = await service.as("user_ana").DELETE("/bots/{bot_id}", inPath("user_ben"));
  expect(response.status).toBe(404);
});

test("a bot that nothing needs is gone; one that automations run as is only disabled, and they are off", async () => {
  const ana = service.as("user_ana");
  const unused = await addBot();
  expect((await ana.DELETE("/bots/{bot_id}", inPath(unused))).data).toEqual({ data: null });
  expect(people(service.store).get(unused)).toBeUndefined();

  const used = await addBot();
  const automation = automationOf(service.store, canvasId("weekinreview"));
  // It has to be enabled as well, since the list of a bot's automations leaves out those that are
  // turned off.
  automations(service.store).patch(automation?.id ?? "", { run_as_user_id: used, enabled: true });
  const canvas = canvases(service.store).get(canvasId("weekinreview"));
  const affected = await ana.GET("/bots/{bot_id}/automations", inPath(used));
  expect(affected.data?.data).toEqual([{ id: canvas?.id, name: canvas?.title }]);
  // Another creator than the admin who deletes the bot, so that there is somebody to notify.
  canvases(service.store).patch(canvasId("weekinreview"), { creator_id: "user_ben" });
  const { data } = await ana.DELETE("/bots/{bot_id}", inPath(used));
  expect(
    notifications(service.store)
      .list("user_ben")
      .map(({ message }) => message),
  ).toContain(
    `Ana Ruiz turned off the automation “${canvas?.title}”: it ran as the bot Scribe, which was deleted`,
  );
  // The answer carries the disabled bot where the unused one above gave null.
  expect(data?.data).toMatchObject({ id: used, status: "disabled" });
  expect(automationOf(service.store, canvasId("weekinreview"))?.enabled).toBe(false);
  // Works because the record was kept: activation looks the bot up by its id.
  const again = await ana.PATCH("/bots/{bot_id}/activate", inPath(used));
  expect(again.data?.data.status).toBe("active");
});

test("a bot that comes with Korvel can be described, but not deleted", async () => {
  const ana = service.as("user_ana");
  // The bot is part of the seeded data, so its id is found by searching and not by making one.
  const { data } = await ana.GET("/users", { params: { query: { type: "bot", query: "korvel" } } });
  const id = data?.data[0]?.id ?? "";
  // Deleting goes through the check for managed bots and gets a 409, while the edit below only
  // needs a bot of the admin's organisation.
  expect((await ana.DELETE("/bots/{bot_id}", inPath(id))).response.status).toBe(409);
  const changed = await ana.PATCH("/bots/{bot_id}", { ...inPath(id), body: { description: "Helps" } });
  expect(changed.data?.data.description).toBe("Helps");
});
