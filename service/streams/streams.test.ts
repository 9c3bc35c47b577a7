import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("somebody who comes back hears what they missed, and nothing of others", () => {
  const { userEvents } = service;
  const heard: (string | undefined)[] = [];
  const end = userEvents.follow("user_ben", undefined, ({ id }) => heard.push(id));
  userEvents.publish("user_ben", { event: "inbox_changed" });
  end();
  userEvents.publish("user_ana", { event: "inbox_changed" });
  userEvents.publish("user_ben", { event: "inbox_changed" });
  const missed: (string | undefined)[] = [];
  userEvents.follow("user_ben", heard[0], ({ id }) => missed.push(id))();
  expect(heard).toHaveLength(1);
  expect(missed).toHaveLength(1);
  expect(missed[0]).not.toBe(heard[0]);
});
