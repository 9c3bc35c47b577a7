/*
 * Exercises connecting, reconnecting and disconnecting through the hooks and the shared query
 * client, against a fake service whose answers a test can swap midway. The usual path opens a
 * small view, waits for its first list, presses a button, changes the answer and brings about a
 * refetch by a timer, an invalidation or a window event. The view's text then tells what the hooks
 * made of it. Waiting for the first list matters, because a connect is recognized by how a later
 * list differs from the earlier one.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Connection, OrgConnection } from "@/api/types";
import { apiInfiniteQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { announceSessionChange } from "@/client/core/session/session-change";
import { USER_KEY } from "@/client/core/storage/keys";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { env } from "@/shared/env/page-env";
import { orgConnectionsQuery, userConnectionsQuery } from "./connection-queries";
import { getIntegrationConnectUrl } from "./org-channel-systems";
import { CONNECT_POLL_INTERVAL_MS, CONNECT_TIME_LIMIT_MS } from "./pending-connects";
import { useConnectionRefetch } from "./use-connection-refetch";
import { useOrgIntegrationConnection, useUserIntegrationConnection } from "./use-integration-connection";
import { useUserConnectionReauthorizationWarnings } from "./use-reauthorization-warnings";
import { disconnectUserListing } from "./user-connection-listing-disconnect";

/**
 * Serves both as the key of the fake service's answer and as the name under which a request is
 * counted.
 */
const ORG_LIST = "GET /integrations/org_connections";

// Nothing is under way from an earlier test.
beforeEach(() => announceSessionChange());

/**
 * A connected account in working order, which tests spread to change single fields. Its
 * `disconnect_url` lies under the server's own base address.
 */
const calendar: Connection = {
  id: "account_1",
  name: "Google Calendar",
  slug: "google_calendar",
  known_listing_id: "google_calendar",
  enabled: true,
  connected: true,
  connected_account_label: "ana@x.example",
  disconnect_url: `${env.KORVEL_SERVER_BASE_URL}/api/connections/account_1/account`,
  data: { type: "native" },
};

/**
 * The difference is laid over last and not merged deeply: a `data` in it replaces the whole object
 * and has to name its `type` again.
 */
function workspace(id: string, difference: Partial<OrgConnection> = {}): OrgConnection {
  return { id, name: "Slack", data: { type: "slack" }, ...difference };
}

/**
 * Puts the hook's state into words that a test can read. "Busy" stands for a connect under way as
 * well as for loading; otherwise the number of connections shows.
 */
function Slack({ name = "Slack", onConnected }: { name?: string; onConnected?: () => void }) {
  const slack = useOrgIntegrationConnection("slack", onConnected && { onConnected });
  return (
    <section aria-label={name}>
      <button type="button" onClick={slack.startConnectionStatusPolling}>
        Connect
      </button>
      <button type="button" onClick={() => void slack.disconnectConnection()}>
        Disconnect
      </button>
      <p>{slack.isLoading ? "Busy" : `${slack.connections.length} connected`}</p>
    </section>
  );
}

/**
 * The second view mounts only at a press, so it can join a wait that began before it was there.
 */
function SlackTwice() {
  const [isElsewhere, setIsElsewhere] = useState(false);
  return (
    <>
      <Slack />
      <button type="button" onClick={() => setIsElsewhere(true)}>
        Look elsewhere
      </button>
      {isElsewhere && <Slack name="Elsewhere" />}
    </>
  );
}

/**
 * Adds the hook that refetches when the user comes back, which the plain view doesn't call.
 */
function FreshSlack() {
  useConnectionRefetch();
  return <Slack />;
}

const slack = page.getByRole("region", { name: "Slack", exact: true });

test("a connect shows by itself, and asks once a turn however many views wait for it", async () => {
  const service = fakeService({ [ORG_LIST]: { data: [workspace("one")] } });
  // Only intervals are faked: the test decides when a turn of the poll comes, while timeouts run
  // on for everything else.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  const onConnected = vi.fn();
  await openView(
    <>
      <Slack onConnected={onConnected} />
      <Slack name="Second" />
      <Slack name="Third" />
    </>,
  );
  await expect.element(slack).toHaveTextContent("1 connected");
  await slack.getByRole("button", { name: "Connect", exact: true }).click();
  // The press was in the first view; the third is busy too because they share the pending connect.
  await expect.element(page.getByRole("region", { name: "Third" })).toHaveTextContent("Busy");
  const asked = () => service.asked().filter((name) => name === ORG_LIST).length;
  // Taken after the first load, so that the differences below count the poll's requests alone.
  const before = asked();
  vi.advanceTimersByTime(CONNECT_POLL_INTERVAL_MS);
  await expect.poll(asked).toBe(before + 1);
  // This turn's answer must be in before the next check, which could otherwise pass merely because
  // nothing had arrived.
  await expect.poll(() => appQueryClient.isFetching()).toBe(0);
  expect(onConnected).not.toHaveBeenCalled();

  service.answers[ORG_LIST] = { data: [workspace("one"), workspace("two")] };
  vi.advanceTimersByTime(CONNECT_POLL_INTERVAL_MS);
  await expect.element(slack).toHaveTextContent("2 connected");
  expect(onConnected).toHaveBeenCalledOnce();
  // Two turns make two requests. Three views that each asked for themselves would make six.
  expect(asked()).toBe(before + 2);
});

/**
 * Shows two readings of one account, its own flag and the number of warnings, so that a test
 * notices when they disagree.
 */
function Calendar() {
  const { connection, startConnectionStatusPolling } = useUserIntegrationConnection("google_calendar");
  const warnings = useUserConnectionReauthorizationWarnings();
  return (
    <section aria-label="Calendar">
      <button type="button" onClick={startConnectionStatusPolling}>
        Connect
      </button>
      <p>{connection?.should_reauthorize ? "Broken" : "Working"}</p>
      <p>{warnings.length} to reconnect</p>
    </section>
  );
}

test("once a calendar works again, no list calls it broken any more", async () => {
  const broken = { ...calendar, should_reauthorize: true };
  const service = fakeService({ "GET /connections": { data: [broken] } });
  await openView(<Calendar />, { user: {} });
  const view = page.getByRole("region", { name: "Calendar" });
  // Text content joins the two paragraphs without a space, hence "Broken1".
  await expect.element(view).toHaveTextContent("Broken1 to reconnect");
  await view.getByRole("button", { name: "Connect" }).click();
  // The warnings are asked for with `should_reauthorize` in the address. That list is now empty,
  // and the other has the account in working order.
  service.answers["GET /connections"] = ({ url }: Request) =>
    Response.json({ data: url.includes("should_reauthorize") ? [] : [calendar] });
  await appQueryClient.refetchQueries(userConnectionsQuery);
  await expect.element(view).toHaveTextContent("Working0 to reconnect");
});

test("a connection that works again ends its reconnect", async () => {
  // The id and the number of workspaces stay the same throughout, so only the flag's disappearance
  // can end the wait.
  const service = fakeService({ [ORG_LIST]: { data: [workspace("one", { should_reauthorize: true })] } });
  const onConnected = vi.fn();
  await openView(<Slack onConnected={onConnected} />);
  await expect.element(slack).toHaveTextContent("1 connected");
  await slack.getByRole("button", { name: "Connect", exact: true }).click();
  await expect.element(slack).toHaveTextContent("Busy");
  service.answers[ORG_LIST] = { data: [workspace("one")] };
  await appQueryClient.invalidateQueries();
  await expect.element(slack).toHaveTextContent("1 connected");
  expect(onConnected).toHaveBeenCalledOnce();
});

test("a workspace that is approved once more ends the wait, and a look at another view doesn't", async () => {
  const service = fakeService({ [ORG_LIST]: { data: [workspace("one", { authorized_at: "2026-03-02" })] } });
  await openView(<SlackTwice />);
  await expect.element(slack).toHaveTextContent("1 connected");
  await slack.getByRole("button", { name: "Connect", exact: true }).click();
  await page.getByRole("button", { name: "Look elsewhere" }).click();
  await expect.element(page.getByRole("region", { name: "Elsewhere" })).toHaveTextContent("Busy");
  // The list still tells the old `authorized_at`, so mounting another view must not pass for an
  // approval.
  await expect.element(slack).toHaveTextContent("Busy");
  // Only the date moves, from the 2nd to the 3rd; the id and the count are as before.
  service.answers[ORG_LIST] = { data: [workspace("one", { authorized_at: "2026-03-03" })] };
  await appQueryClient.invalidateQueries();
  await expect.element(slack).toHaveTextContent("1 connected");
});

test("removing one of two workspaces isn't taken for a connect", async () => {
  const { answers } = fakeService({
    [ORG_LIST]: { data: [workspace("one"), workspace("two")] },
    "DELETE /integrations/org_connections/one": () => {
      // Changed within the removal itself, so a list fetched before it has both workspaces and one
      // fetched after it only "two".
      answers[ORG_LIST] = { data: [workspace("two")] };
      return Response.json({});
    },
  });
  const onConnected = vi.fn();
  await openView(<Slack onConnected={onConnected} />);
  await expect.element(slack).toHaveTextContent("2 connected");
  // The press names no workspace. The hook takes "one", the first in the list, and only its
  // removal has an answer here.
  await slack.getByRole("button", { name: "Disconnect" }).click();
  await expect.element(slack).toHaveTextContent("1 connected");
  expect(onConnected).not.toHaveBeenCalled();
});

test("a workspace that another admin has removed goes, and the list tells the new default", async () => {
  const service = fakeService({
    [ORG_LIST]: { data: [workspace("one"), workspace("two")] },
    "DELETE /integrations/org_connections/one": () => refuse(404),
  });
  await openView(<Slack />);
  await expect.element(slack).toHaveTextContent("2 connected");
  // Set once the first list has shown, so only a new fetch can bring `is_default`. Merely taking
  // "one" out of the cached list would leave "two" without it.
  service.answers[ORG_LIST] = { data: [workspace("two", { data: { type: "slack", is_default: true } })] };
  await slack.getByRole("button", { name: "Disconnect" }).click();
  await expect.element(slack).toHaveTextContent("1 connected");
  await expect
    .poll(() => appQueryClient.getQueryData(orgConnectionsQuery.queryKey)?.data[0]?.data)
    .toMatchObject({ is_default: true });
});

test("a removal that fails leaves the workspace, and says so", async () => {
  fakeService({
    [ORG_LIST]: { data: [workspace("one")] },
    "DELETE /integrations/org_connections/one": () => refuse(500),
  });
  await openView(<Slack />);
  await expect.element(slack).toHaveTextContent("1 connected");
  await slack.getByRole("button", { name: "Disconnect" }).click();
  await expect
    .element(page.getByText("Failed to disconnect the slack integration. Please try again."))
    .toBeVisible();
  // Looked at after the message, so this is the list as the failure left it. Unlike a 404, a 500
  // doesn't mean that the workspace is gone.
  await expect.element(slack).toHaveTextContent("1 connected");
});

test("a connect that nobody finishes ends with one message", async () => {
  fakeService({ [ORG_LIST]: { data: [] } });
  await openView(
    <>
      <Slack />
      <Slack name="Second" />
    </>,
  );
  await expect.element(slack).toHaveTextContent("0 connected");
  // Faked only now, when the first list is in, and before the press, so that the time limit starts
  // on the fake clock.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const connect = slack.getByRole("button", { name: "Connect", exact: true }).element();
  // Dispatched straight on the element, with nothing to wait for while timeouts stand still. It
  // must bubble, since React listens at the root.
  connect.dispatchEvent(new MouseEvent("click", { bubbles: true }));
  // The whole limit passes in one step, and the async form lets promises run between timers.
  await vi.advanceTimersByTimeAsync(CONNECT_TIME_LIMIT_MS);
  vi.useRealTimers();
  const message = "Setting up the slack integration timed out. Please try again.";
  await expect.element(page.getByText(message)).toBeVisible();
  // Both views were waiting; if each told of the end there would be two messages.
  expect(page.getByText(message).elements()).toHaveLength(1);
  await expect.element(slack).toHaveTextContent("0 connected");
});

test("a disconnected account leaves every list at once", async () => {
  fakeService({ "DELETE /connections/account_1/account": {} });
  await openView(<p>Connectors</p>);
  const info = { has_next_page: false };
  // The same accounts go into the cache in two shapes, a plain list and an infinite one with
  // pages, and a disconnect has to reach both.
  const paged = apiInfiniteQueryOptions("get", "/connections", { params: { query: { first: 20 } } });
  const list = { data: [{ ...calendar, id: "account_2" }, calendar], page_info: info };
  appQueryClient.setQueryData(userConnectionsQuery.queryKey, list);
  appQueryClient.setQueryData(paged.queryKey, { pages: [list], pageParams: [null] });
  localStorage.setItem("calendar-events", "[]");
  await disconnectUserListing(calendar, appQueryClient);
  const lists = [
    appQueryClient.getQueryData(userConnectionsQuery.queryKey),
    appQueryClient.getQueryData(paged.queryKey)?.pages[0],
  ];
  // The account stays in the lists and is marked as not connected. "account_2", which comes first,
  // keeps its `true`.
  for (const shown of lists) expect(shown?.data.map(({ connected }) => connected)).toEqual([true, false]);
  // The stored events go along with the calendar they came from.
  expect(localStorage.getItem("calendar-events")).toBeNull();
  await expect.element(page.getByText("Google Calendar disconnected")).toBeVisible();
});

test("the user's sign-in goes to the service and nowhere else", async () => {
  const service = fakeService();
  await openView(<p>Connectors</p>);
  // Only the address differs from the account above, so the refusal can have no other cause.
  await disconnectUserListing({ ...calendar, disconnect_url: "https://evil.example/api" }, appQueryClient);
  // Counts requests of every sort: the address has to be refused before anything is sent.
  expect(service.requests).toHaveLength(0);
  await expect.element(page.getByText(/^Failed to disconnect the native integration/)).toBeVisible();
});

test("whoever comes back to the window sees the connections as they are now", async () => {
  const service = fakeService({ [ORG_LIST]: { data: [] } });
  await openView(<FreshSlack />);
  await expect.element(slack).toHaveTextContent("0 connected");
  // A focus with no blur before it is no return, so it must not fetch.
  window.dispatchEvent(new Event("focus"));
  expect(appQueryClient.isFetching()).toBe(0);
  service.answers[ORG_LIST] = { data: [workspace("one")] };
  // Together with the focus after it this makes a real return, which brings the new list without a
  // press.
  window.dispatchEvent(new Event("blur"));
  window.dispatchEvent(new Event("focus"));
  await expect.element(slack).toHaveTextContent("1 connected");
});

test.each([
  ["linear_team", "/integrations/linear/connect?type=organization&flow=web&user_id=ana"],
  ["github", "/integrations/github/connect?type=installation&flow=web&user_id=ana"],
  ["microsoft_teams_channel", "/integrations/teams/connect?flow=web&user_id=ana"],
  ["zoom", undefined],
])("%s is connected at its own address", (key, address) => {
  // The expected addresses end in `user_id=ana`, so the user has to be in storage before they are
  // built.
  setStorageItem({ key: USER_KEY, value: { id: "ana" } });
  // `address &&` lets undefined through: "zoom" has no address of this sort, and the others are
  // put after the server's base address.
  expect(getIntegrationConnectUrl(key)).toBe(address && env.KORVEL_SERVER_BASE_URL + address);
  localStorage.clear();
});
