/*
 * Checks how option lists and channels are cached, against a fake service whose requests are
 * counted and whose answers a test can swap midway. The lists have two layers: the query cache,
 * which `reload` empties, and session storage, which outlasts it. Time passes only through `wait`,
 * so the age of a list is exact.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { appQueryClient } from "@/client/core/api/queries";
import { clearUser } from "@/client/core/session/user-identity";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { fetchActionItemOptions, fetchChannelOptions } from "./option-lists";

const ENDPOINT = "/action_items/slack/channels";
const OPTIONS = `GET ${ENDPOINT}`;
const CHANNELS = "GET /blueprint_channels";
/**
 * One second short of the five minutes a list is kept, so that the two constants test both sides
 * of the limit.
 */
const FRESH_MS = 299_000;
const EXPIRED_MS = 300_000;

const option = (key: string) => ({ key, label: key });
const channel = (origin_id: string) => ({ origin_id, origin_name: origin_id, origin_url: "" });

let service: ReturnType<typeof fakeService>;

beforeEach(async () => {
  await openView(null);
  // Only the date is faked: timers run on in real time, so polling still works, and `wait` ages a
  // list without firing a timer.
  vi.useFakeTimers({ toFake: ["Date"] });
  service = fakeService({
    [OPTIONS]: { data: [option("general")] },
    [CHANNELS]: { data: [{ ...channel("launch"), type: "slack_channel", blueprint: null }] },
  });
});

const wait = (ms: number) => vi.setSystemTime(Date.now() + ms);
/** Forgets all that was read but for what this window has stored, as a reload does. */
const reload = () => appQueryClient.clear();

test("an option list is asked for once in five minutes, over a reload too", async () => {
  const lists = await Promise.all([fetchActionItemOptions(ENDPOINT), fetchActionItemOptions(ENDPOINT)]);
  expect(lists).toEqual([[option("general")], [option("general")]]);
  reload();
  wait(FRESH_MS);
  expect(await fetchActionItemOptions(ENDPOINT)).toEqual([option("general")]);
  // The two calls at the start shared one request, and the one after the reload was served from
  // session storage.
  expect(service.requests).toHaveLength(1);
  await fetchActionItemOptions(ENDPOINT, { parentKey: "team", query: "gen" });
  expect(new URL(service.requests[1]?.url ?? "").search).toBe("?parent_key=team&query=gen");
  // 299,000 and 1,000 add up to 300,000 ms, the age at which the first list counts as stale. The
  // search above was the second request, so this is the third.
  wait(EXPIRED_MS - FRESH_MS);
  await fetchActionItemOptions(ENDPOINT);
  expect(service.requests).toHaveLength(3);
});

test("an old option list serves when no new one can be had", async () => {
  await fetchActionItemOptions(ENDPOINT);
  reload();
  wait(EXPIRED_MS);
  service.answers[OPTIONS] = () => refuse(424, "Slack isn't connected");
  expect(await fetchActionItemOptions(ENDPOINT)).toEqual([option("general")]);
  // With this option the error is thrown on before the earlier list is looked at, though there is
  // one.
  await expect(fetchActionItemOptions(ENDPOINT, { raiseConnectionError: true })).rejects.toMatchObject({
    detail: "Slack isn't connected",
  });
  expect(page.getByText("Slack isn't connected").query()).toBeNull();
  // A search has a key of its own with nothing stored under it, so this time the failure is shown
  // and the list is empty.
  expect(await fetchActionItemOptions(ENDPOINT, { query: "gen" })).toEqual([]);
  await expect.element(page.getByText("Slack isn't connected")).toBeVisible();
});

test("who signs in next finds no list of the person before, not even one that was on its way", async () => {
  await Promise.all([fetchActionItemOptions(ENDPOINT), fetchChannelOptions("slack_channel", "")]);
  let answerLate = (_: Response) => {};
  service.answers[OPTIONS] = () => new Promise<Response>((resolve) => (answerLate = resolve));
  const pending = fetchActionItemOptions(ENDPOINT, { query: "late" }).catch(() => []);
  // The request must be under way before the user is cleared: the session is noted when it starts
  // and compared when the answer comes.
  await expect.poll(() => service.requests.length).toBe(3);
  await clearUser();
  answerLate(Response.json({ data: [option("late")] }));
  await pending;
  expect(Object.keys(sessionStorage).filter((key) => key.startsWith("action-item-options"))).toEqual([]);

  service.answers[OPTIONS] = { data: [] };
  service.answers[CHANNELS] = { data: [] };
  expect(await fetchActionItemOptions(ENDPOINT)).toEqual([]);
  expect(await fetchChannelOptions("slack_channel", "")).toEqual([]);
});

test("the first channels are kept, searches are asked for anew", async () => {
  // A blank search is trimmed to none, so it shares its entry with the call below. The result also
  // lacks `type` and `blueprint`, which are dropped from the service's answer.
  expect(await fetchChannelOptions("slack_channel", " ")).toEqual([channel("launch")]);
  await fetchChannelOptions("slack_channel", "");
  expect(service.requests).toHaveLength(1);
  await Promise.all([
    fetchChannelOptions("slack_channel", " la "),
    fetchChannelOptions("slack_channel", "la"),
  ]);
  expect(service.requests).toHaveLength(2);
  await fetchChannelOptions("slack_channel", "la");
  expect(service.requests).toHaveLength(3);
});

test("channels that can't be had are told of once, and only when none are known", async () => {
  await fetchChannelOptions("slack_channel", "");
  wait(EXPIRED_MS);
  service.answers[CHANNELS] = () => refuse(500, "Out of order");
  expect(await fetchChannelOptions("slack_channel", "")).toEqual([channel("launch")]);
  expect(page.getByText("Out of order").query()).toBeNull();
  const search = () => fetchChannelOptions("slack_channel", "la");
  // The second search finds the first one's request running and leaves the message to it, hence a
  // single toast for two failures.
  expect(await Promise.all([search(), search()])).toEqual([[], []]);
  await expect.element(page.getByText("Out of order")).toBeVisible();
  expect(page.getByText("Out of order").elements()).toHaveLength(1);
});
