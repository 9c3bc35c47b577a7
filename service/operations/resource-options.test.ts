/*
 * Runs the option lists for pills against a started test service, as people of different
 * organisations, and checks what comes back. The tests only read, so they share one service and
 * don't depend on their order.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a pill's list finds channels of one's own organisation, and says which service isn't connected", async () => {
  const params = { query: { query: "laun" } };
  const { data } = await service.as("user_ben").GET("/action_items/slack/channels", { params });
  expect(data?.data.map(({ label }) => label)).toEqual(["launch", "team-launch"]);
  // Two workspaces may have a channel of one name.
  expect(data?.data[0]?.data).toMatchObject({ slack_team: { name: "Northwind" } });

  // A system that isn't connected is an error, not an empty list. Both cases end in the same 409,
  // though one varies the person and the other the system.
  const elsewhere = await service.as("user_ana_halden").GET("/action_items/slack/channels");
  const discord = await service.as("user_ben").GET("/action_items/discord/channels");
  for (const { error } of [elsewhere, discord]) {
    expect(error).toMatchObject({ status_code: 409, code: "integration_not_connected" });
  }
});

test("a list holds what belongs to the chosen parent and what belongs to all", async () => {
  const labelsFor = async (parent_key: string) => {
    const params = { query: { parent_key } };
    const { data } = await service.as("user_ben").GET("/action_items/linear/issue_labels", { params });
    return data?.data.map(({ key }) => key);
  };
  // arrayContaining allows further labels beside these three. That "Tables" is missing under DES
  // shows that it hangs on a parent.
  expect(await labelsFor("EDT")).toEqual(expect.arrayContaining(["Bug", "Tables", "Keyboard"]));
  expect(await labelsFor("DES")).not.toContain("Tables");
});
