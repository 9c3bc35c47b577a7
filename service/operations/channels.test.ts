/*
 * Checks which channel names a search answers, by person, type and search text. One service serves
 * all rows, which works because they only read.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

// The names must match in full and in order; "laun" also finds a word in the middle of
// "team-launch".
test.each([
  ["user_ben", "slack_channel", "laun", ["launch", "team-launch"]],
  ["user_ben", "github_repo", "status", ["northwind/status-page"]],
  ["user_ben", "discord_channel", undefined, []],
  ["user_ana_halden", "slack_channel", undefined, []],
] as const)("%s finds only connected channels of the type: %s %j", async (person, type, query, expected) => {
  const { data } = await service.as(person).GET("/blueprint_channels", {
    params: { query: { channel_type: type, query } },
  });
  expect(data?.data.map((channel) => channel.origin_name)).toEqual(expected);
});
