/*
 * Runs the connect step in a browser against a fake service and checks what admins and members are
 * shown, what is requested and where Continue leads. openStep sets up the service, mounts the step
 * with the pages it can lead to, and returns the view together with the service and a reader of
 * its requests. Some tests replace an entry of service.answers while the step is open, which
 * changes what the next request gets.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Connection, CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { OnboardingConnectStep } from "./onboarding-connect-step";

const CONNECT = "/onboarding/connect";
const LIST = "GET /connections";
const ORG_LIST = "GET /integrations/org_connections";

/**
 * The slug doubles as known_listing_id, the field that listedConnectors and suggestedConnections
 * go by. What is passed in more comes last and wins.
 */
function connector(slug: string, name: string, more: Partial<Connection> = {}): Connection {
  return { slug, name, known_listing_id: slug, enabled: true, connected: false, ...more };
}

/**
 * Slack is not recommended, so the step drops it even when the service finds it. Notion needs its
 * mcp data because isNotionServer checks the type as well as the listing.
 */
const CONNECTORS = [
  connector("slack", "Slack"),
  connector("github", "GitHub", { is_recommended: true, description: "Your own account" }),
  connector("gmail", "Gmail", { is_recommended: true }),
  connector("notion", "Notion", {
    data: {
      type: "mcp",
      mcp_server: { id: "notion", name: "Notion", protocol: "streamable_http" },
      can_edit: false,
      can_delete: false,
    },
  }),
];

interface StepOptions {
  /**
   * Spread over the organization and time zone that openStep sets, so { timezone: null } takes the
   * zone away.
   */
  readonly user?: Partial<CurrentUser>;
  readonly connectors?: readonly Connection[];
  readonly features?: Readonly<Record<string, boolean>>;
}

async function openStep({ user = {}, connectors = CONNECTORS, features = {} }: StepOptions = {}) {
  const service = fakeService({
    // Finds names by part, in any case, and treats recommended as set whenever it is present. Of
    // the default connectors, recommended=true returns GitHub and Gmail, and query=git returns
    // GitHub alone. Categories are not applied, so a test can check only that they were sent.
    [LIST]: ({ url }: Request) => {
      const { searchParams } = new URL(url);
      const words = (searchParams.get("query") ?? "").toLowerCase();
      const data = connectors.filter(
        ({ name, is_recommended }) =>
          name.toLowerCase().includes(words) && (is_recommended || !searchParams.has("recommended")),
      );
      return Response.json({ data, page_info: { has_next_page: false } });
    },
    [ORG_LIST]: { data: [] },
    "GET /connections/categories": [{ id: "ai", name: "AI" }],
    "POST /users/by_ids": { data: [] },
    "PATCH /users/me": () => refuse(500, "Not now"),
  });
  const window = (
    <FeedbackDialogProvider>
      <Outlet />
    </FeedbackDialogProvider>
  );
  // The two pages after this step are empty: they only give navigation somewhere to land, so that
  // address() can be compared.
  const view = await openView(window, {
    address: CONNECT,
    user: { organization: { id: "org_1", name: "Northwind" }, timezone: "Europe/Madrid", ...user },
    features,
    pages: {
      [CONNECT]: { component: OnboardingConnectStep },
      "/onboarding/invite-coworkers": {},
      "/onboarding/ready": {},
    },
  });
  /** What the connectors were asked for, page by page of this step. */
  const searches = () =>
    service.requests
      .map(({ url }) => new URL(url))
      .filter(({ pathname, searchParams }) => pathname.endsWith("/connections") && searchParams.has("first"))
      .map(({ searchParams }) => {
        // These three go along with each request of the list. Without them only the part from
        // connectorsQuery is left: {} for all connectors, { query: "git" } for a search.
        return Object.fromEntries(
          [...searchParams].filter(([key]) => !["flow", "first", "shared"].includes(key)),
        );
      });
  return { ...view, service, searches };
}

/**
 * Exact names matter: "Continue" would otherwise match "Continue without connecting" too, and
 * "Connectors" would match "View all connectors".
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
const card = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * An organisation-wide channel is a link while a personal connector is a button, so the role tells
 * the two GitHub entries apart.
 */
const tile = (name: string) => page.getByRole("link", { name, exact: true });
/**
 * Not exact, so the name matches without the dots that end the placeholder.
 */
const search = page.getByRole("searchbox", { name: "Search 3,000+ tools" });

test("admins find the team's channels among what is recommended, and their own accounts by searching", async () => {
  const { searches } = await openStep();
  await expect.element(card("Gmail")).toBeVisible();
  await expect
    .element(tile("GitHub"))
    .toHaveAttribute("href", expect.stringContaining("/integrations/github/connect?type=installation"));
  // The tile takes the place of the personal card, which listedConnectors leaves out for admins in
  // the recommended view.
  expect(card("GitHub").elements()).toHaveLength(0);

  // Any word ends the recommended view, though its tab stays chosen: the tiles go and GitHub
  // returns as a card.
  await userEvent.fill(search, "git");
  await expect.element(card("GitHub")).toBeVisible();
  expect(tile("GitHub").elements()).toHaveLength(0);
  // What was listed before stands there until the service has answered.
  await expect.poll(searches).toEqual([{ recommended: "true" }, { query: "git" }]);
  // The service does return Slack here. The empty text appears because listedConnectors removes it
  // afterwards.
  await userEvent.fill(search, "slack");
  await expect.element(page.getByText("No connections match your search.")).toBeVisible();
});

test("members are offered nothing that only admins can connect", async () => {
  await openStep({ user: { role: "member" } });
  // Members get no tiles, so GitHub keeps its card even among what is recommended.
  await expect.element(card("GitHub")).toBeVisible();
  expect(page.getByRole("link").elements()).toHaveLength(0);
  const filters = page.getByRole("group", { name: "Which tools" }).getByRole("button");
  expect(filters.elements().map((filter) => filter.textContent)).toEqual(["Recommended", "Connectors"]);
});

test.each([
  [false, "in GitHub, Linear, or email to put"],
  [true, "in GitHub, Linear, Discord, or email to put"],
])("channels are shown without asking for connectors (Discord: %s)", async (connect_discord, line) => {
  const { searches } = await openStep({ features: { connect_discord } });
  await expect.element(card("Gmail")).toBeVisible();
  // Counted once Gmail is visible, when the first request is certainly among them.
  const before = searches().length;
  await press("Channels");
  await expect.element(page.getByText(line)).toBeVisible();
  expect(tile("Discord").elements()).toHaveLength(connect_discord ? 1 : 0);
  expect(searches()).toHaveLength(before);
  // Whoever types there finds connectors.
  await userEvent.fill(search, "gm");
  await expect.element(card("Gmail")).toBeVisible();
});

test("all connectors are narrowed by category", async () => {
  const { searches } = await openStep();
  await press("View all connectors");
  // The locator takes any button by its name, here the filter tab that receives focus from the
  // button that vanished.
  await expect.element(card("Connectors")).toHaveFocus();
  await expect.element(card("Notion")).toBeVisible();
  await page.getByPlaceholder("Filter categories...").click();
  await page.getByRole("option", { name: "AI" }).click();
  // The requests for the recommended and for all connectors came before, so this one is looked for
  // among them.
  await expect.poll(searches).toContainEqual({ categories: "ai" });
});

test.each<[string, Partial<CurrentUser>, string]>([
  ["founders invite coworkers next", {}, "/onboarding/invite-coworkers"],
  ["members are done", { role: "member" }, "/onboarding/ready"],
])("without any tool people go on only once they were asked: %s", async (_, user, next) => {
  // None of the default connectors is connected and the organisation's list is empty, so Continue
  // has to open the dialog.
  const { address } = await openStep({ user });
  await press("Continue");
  const dialog = page.getByRole("dialog", { name: "You haven't connected a tool" });
  await expect.element(dialog.getByRole("region", { name: "Google" })).toHaveTextContent("Gmail");
  // The region's full name is "Other popular connections"; a part of it is enough here.
  await expect.element(dialog.getByRole("region", { name: "Other popular" })).toHaveTextContent("Notion");
  // None of the Microsoft listings is among the connectors, and a group left empty is dropped with
  // its label.
  expect(dialog.getByRole("region", { name: "Microsoft" }).elements()).toHaveLength(0);
  expect(address()).toBe(CONNECT);
  await press("Continue without connecting");
  await expect.poll(address).toBe(next);
});

test("who connects a tool when asked is told so, and goes on with it", async () => {
  const { service, address } = await openStep();
  await press("Continue");
  await expect.element(page.getByRole("button", { name: "Continue without connecting" })).toBeVisible();
  const data = [connector("gmail", "Gmail", { connected: true })];
  // Replacing the answer changes nothing on screen by itself. Invalidating the queries makes them
  // ask again, and the open dialog then changes its title and button.
  service.answers[LIST] = { data, page_info: { has_next_page: false } };
  await appQueryClient.invalidateQueries();
  // Looked up inside the dialog, because the step behind it has a Continue button of its own.
  await page
    .getByRole("dialog", { name: "Your tool is connected" })
    .getByRole("button", { name: "Continue" })
    .click();
  await expect.poll(address).toBe("/onboarding/invite-coworkers");
});

test("who has connected a tool goes on at once", async () => {
  const { address } = await openStep({ connectors: [connector("gmail", "Gmail", { connected: true })] });
  await press("Continue");
  await expect.poll(address).toBe("/onboarding/invite-coworkers");
});

test("a list that fails is asked for again, and keeps nobody here", async () => {
  const { service } = await openStep();
  await expect.element(card("Gmail")).toBeVisible();
  const answer = service.answers[LIST];
  service.answers[LIST] = () => refuse(500, "The list is lost");
  // New words make a new query without data of its own, so its failure shows the error instead of
  // the old list.
  await userEvent.fill(search, "n");
  await expect.element(page.getByText("Failed to load connections")).toBeVisible();
  // Continue waits for the step's own connection lists, not for the searched one that failed.
  await expect.element(page.getByRole("button", { name: "Continue", exact: true })).toBeEnabled();
  service.answers[LIST] = answer;
  await press("Try again");
  await expect.element(card("Notion")).toBeVisible();
});

test("people without a time zone get the browser's, and hear nothing if that fails", async () => {
  const { service } = await openStep({ user: { timezone: null } });
  const saves = () => service.requests.filter(({ method }) => method === "PATCH");
  await expect.poll(saves).toHaveLength(1);
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
  expect(await saves()[0]?.json()).toEqual({ timezone: timeZone });
  await expect.element(card("Gmail")).toBeVisible();
  // "Not now" is the message of the refused PATCH, so finding it would mean that the failure was
  // shown.
  expect(page.getByText("Not now").elements()).toHaveLength(0);
});
