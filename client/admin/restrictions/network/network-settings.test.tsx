/*
 * Runs the network page and the notice on blocked links in a browser against a fake service. The
 * function open seeds the signed-in user, passes later changes of the cached user on to the
 * session, and records each list of domains that is sent. Tests replace single answers of the
 * service after the view is open, to act as another admin or as a service that refuses. The main
 * concern is that no domain gets lost when edits follow each other quickly or come from two
 * people.
 */
import { getDefaultStore } from "jotai";
import type { ReactNode } from "react";
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { CurrentUser, Organization, OrganizationRole } from "@/api/types";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { sessionAtom } from "@/client/core/session/session";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { WebFetchBlockedNotice } from "@/client/things/restriction/blocked-links/web-fetch-blocked-notice";
import { NetworkSettingsPage } from "./network-settings-page";

/**
 * The mode is "manual", so the page draws the row of domains and links to hosts outside the list
 * count as blocked. The one stored domain is the start of every expected list.
 */
const organization: Organization = {
  id: "org_1",
  name: "Northwind",
  network_mode: "manual",
  allowed_url_patterns: "a.example",
};

const SCRIPT = ["javascript", "alert(1)"].join(":");

/**
 * The cache entry of the signed-in user, which open both fills and reads back.
 */
const { queryKey: meKey } = apiQueryOptions("get", "/users/me");

// Loads the toasts up front, so that a later import of the same module finds it loaded and doesn't
// take its time in the middle of a test.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

/** Draws a view for somebody of Northwind, with a service that keeps the organisation. Answers what it was sent. */
async function open(view: ReactNode, { role = "admin" }: { readonly role?: OrganizationRole } = {}) {
  const user = { id: "user_ana", role, organization_id: "org_1", organization } as CurrentUser;
  // The default store outlives a single test, so each call of open puts its own user into the
  // session.
  const store = getDefaultStore();
  // As the session loader does it: everybody hears of what the service answered last.
  const publish = () =>
    store.set(sessionAtom, {
      ...store.get(sessionAtom),
      user: appQueryClient.getQueryData(meKey)?.data ?? user,
    });
  // Subscribing returns the function that unsubscribes, which then runs when the test ends. It has
  // to come before the next line, whose write to the cache is what first brings the user into the
  // session.
  onTestFinished(appQueryClient.getQueryCache().subscribe(publish));
  appQueryClient.setQueryData(meKey, { data: user });
  const lists: string[] = [];
  const service = fakeService({
    "GET /users/user_ana/effective_restriction_policy": { data: null },
    "GET /network/trusted-sources": { data: [] },
    "GET /network/egress-ips": { data: { ips: ["192.0.2.1"] } },
    "PATCH /organization": async (request: Request) => {
      const changes = await request.json();
      lists.push(changes.allowed_url_patterns);
      // Changes are laid over the initial organisation and not over earlier changes. An answer
      // therefore holds just the list of its own request, which is enough because the whole list
      // is sent each time.
      return Response.json({ data: { ...organization, ...changes } });
    },
  });
  const screen = await openView(<SidebarProvider>{view}</SidebarProvider>);
  return { screen, lists, service };
}

test("two domains typed one right after the other both stay", async () => {
  const { screen, lists } = await open(<NetworkSettingsPage />);
  await userEvent.click(screen.getByLabelText("input tag"));
  // Nothing waits between the two entries, so the second is made while the first may still be
  // unanswered.
  await userEvent.keyboard("b.example{Enter}c.example{Enter}");
  await expect.element(screen.getByText("c.example", { exact: true })).toBeVisible();
  // Only the last request counts here: it must hold both new domains, not just "c.example" next to
  // the stored one.
  await expect.poll(() => lists.at(-1)).toBe("a.example\nb.example\nc.example");
  await expect.element(screen.getByText("b.example", { exact: true })).toBeVisible();
});

/** What another admin has made of the list. */
const changedList = (allowed_url_patterns: string) => ({ data: { ...organization, allowed_url_patterns } });

test("who comes back to the page finds what another admin has added", async () => {
  const { screen, service } = await open(<NetworkSettingsPage />);
  // Replaced after the page has opened, so the second domain can only come from a new request.
  service.answers["GET /organization"] = changedList("a.example\nb.example");
  const comeBack = () => {
    // Sent again at every poll, until a refetch has brought the tag that is counted below.
    window.dispatchEvent(new Event("focus"));
    return screen.getByText("b.example", { exact: true }).elements();
  };
  await expect.poll(comeBack).toHaveLength(1);
});

test("a host added from a link leaves those that another admin has added", async () => {
  const { screen, lists, service } = await open(
    <p style={{ padding: 200 }}>
      <WebFetchBlockedNotice href="https://c.example/x">Link</WebFetchBlockedNotice>
    </p>,
  );
  // The session still knows only "a.example". The expected list has "b.example" too, so the stored
  // list must be read afresh before the new host is added to it.
  service.answers["GET /organization"] = changedList("a.example\nb.example");
  const link = screen.getByRole("link", { name: "Link" });
  // The asterisk marks a blocked link. Waiting for it makes sure that the rules are loaded before
  // the pointer moves there.
  await expect.element(link).toHaveTextContent("Link*");
  await userEvent.hover(link);
  await userEvent.click(screen.getByRole("button", { name: "Add to allowlist" }));
  await expect.poll(() => lists).toEqual(["a.example\nb.example\nc.example"]);
});

test("a list that the service refuses goes back to the stored one", async () => {
  const { screen, service } = await open(<NetworkSettingsPage />);
  service.answers["PATCH /organization"] = () => refuse(422);
  // Failures are also told to developers.
  vi.spyOn(console, "trace").mockReturnValue();
  vi.spyOn(appBridge.logger, "debug").mockReturnValue();
  await userEvent.click(screen.getByRole("button", { name: "Remove a.example option" }));
  // The removal shows at once, before the refusal arrives. This has to be seen first, since the
  // next check alone would also pass if the click had done nothing.
  await expect.poll(() => screen.getByText("a.example", { exact: true }).elements()).toHaveLength(0);
  await expect.element(screen.getByText("a.example", { exact: true })).toBeVisible();
});

test("members see the settings and can't change them", async () => {
  const { screen } = await open(<NetworkSettingsPage />, { role: "member" });
  // The switch is checked by its aria attribute, the input below by its real disabled state.
  await expect.element(screen.getByRole("switch")).toHaveAttribute("aria-disabled", "true");
  await expect.element(screen.getByLabelText("input tag")).toBeDisabled();
  // Copying changes no setting, so it stays open to members.
  await expect.element(screen.getByRole("button", { name: "Copy 192.0.2.1" })).toBeEnabled();
});

test("a host added from one link stays when another link adds its own right after", async () => {
  const { screen, lists } = await open(
    <p style={{ padding: 200 }}>
      <WebFetchBlockedNotice href="https://b.example:8443/x">First</WebFetchBlockedNotice>
      <br />
      <WebFetchBlockedNotice href="https://c.example/y">Second</WebFetchBlockedNotice>
    </p>,
  );
  for (const [name, host] of [
    ["First", "b.example"],
    ["Second", "c.example"],
  ] as const) {
    // Waits for the mark of this link, then for its own host in the card. Both cards have a button
    // of the same name, so without the host the click could land in the card of the link before.
    const link = screen.getByRole("link", { name });
    await expect.element(link).toHaveTextContent(`${name}*`);
    await userEvent.hover(link);
    // The card of the link before may still be there.
    await expect.element(screen.getByText(host, { exact: true })).toBeVisible();
    const add = screen.getByRole("button", { name: "Add to allowlist" });
    await expect.element(add).toBeVisible();
    // On a busy machine the card closes before the test's pointer has come from the link to the button.
    add.element().dispatchEvent(new MouseEvent("click", { bubbles: true }));
  }
  // Once the mark is gone, the second save has reached the session, and the requests can be
  // compared.
  await expect.element(screen.getByText("Second")).toHaveTextContent(/^Second$/);
  // The second list contains the first host as well. The port 8443 of the first link isn't saved,
  // only its host name.
  expect(lists).toEqual(["a.example\nb.example", "a.example\nb.example\nc.example"]);
});

test("a link that can't be followed is marked only for what is fetched, and never opens a script", async () => {
  const { screen } = await open(
    <>
      <WebFetchBlockedNotice href="https://a.example/x">Allowed</WebFetchBlockedNotice>
      <WebFetchBlockedNotice href="https://b.example/x">Blocked</WebFetchBlockedNotice>
      <WebFetchBlockedNotice href={SCRIPT}>Script</WebFetchBlockedNotice>
    </>,
  );
  // Checked first because it shows that the rules are loaded. Before that no link is marked, and
  // the check of the allowed one would prove nothing.
  await expect.element(screen.getByText("Blocked")).toHaveTextContent("Blocked*");
  await expect.element(screen.getByText("Allowed")).toHaveTextContent(/^Allowed$/);
  await expect.element(screen.getByText("Script")).not.toHaveAttribute("href");
});
