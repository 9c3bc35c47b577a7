/*
 * Runs the page in a browser against a fake service and checks both ends: what the rows and
 * messages show, and which parameters the list request carries. openAgents opens the page at an
 * address and returns two readers, one for the current address and one for the latest list
 * request. Requests that follow a click or a key press are polled for, since they go out some time
 * after it.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, PromptBlueprint } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { AgentsListPage } from "./agents-list-page";

/**
 * One event trigger, one daily schedule and two channels, enough for the row to fold some of them
 * behind "2 more". The cast keeps the type checker from holding the fixture against the full type.
 */
const definition = {
  id: "b1",
  canvas_id: "a1",
  name: "Digest",
  enabled: true,
  triggers: [
    { id: "e1", type: "event", event_type: "mail.received", event_type_label: "Mail received" },
    {
      ...{ id: "s1", type: "rrule", rrule_expression: "FREQ=DAILY", timezone: "UTC" },
      ...{ start_at: "2027-01-01T07:00:00Z", next_run_at: "2027-01-02T07:00:00Z" },
    },
  ],
  channels: [
    { id: "c1", type: "slack_channel", origin_id: "g", origin_name: "general", origin_url: "" },
    { id: "c2", type: "linear_team", origin_id: "p", origin_name: "Platform", origin_url: "" },
  ],
  ...{ run_as_user: { id: "bot" }, default_model: null, memory_canvas_id: null },
} as unknown as PromptBlueprint;

/**
 * Later fields win, so a test names just what it is about. The merge is shallow: a new
 * prompt_blueprint replaces the whole definition, which is why the draft below spreads it again.
 */
const automation = (changes: Partial<Canvas>): Canvas => ({
  ...{ id: "a1", title: "Digest", type: "out", canvas_type: "agent" },
  ...{ prompt_blueprint: definition, creator: { id: "ana", full_name: "Ana Ruiz" } },
  ...changes,
});

/**
 * A single page with none after it, so the list has no reason to ask for more.
 */
const listed = (...data: Canvas[]) => ({ data, page_info: { has_next_page: false, end_cursor: null } });

/**
 * The list answer is fixed, whatever filters the request carries. Tests about filters therefore
 * look at the request and the messages, not at which rows remain.
 */
async function openAgents(search = "", ...canvases: Canvas[]) {
  const people = [{ id: "ben", full_name: "Ben Okafor", type: "user" }];
  const fake = fakeService({
    "GET /canvas/": listed(...canvases),
    "GET /event_triggers/schema": { data: { systems: [] } },
    "GET /users": { data: people, page_info: { has_next_page: false, end_cursor: null } },
    "POST /users/by_ids": { data: people },
  });
  const { address } = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <AgentsListPage />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/agents${search}`, user: {} },
  );
  return {
    address: () => decodeURIComponent(address()),
    asked: (name: string) => {
      // The latest request counts, as each change of the search sends another. Before the first
      // one the made-up address makes the reader return null, where new URL(undefined) would
      // throw.
      const url = fake.requests.findLast(({ url }) => url.includes("/canvas/"))?.url ?? "http://none";
      return new URL(url).searchParams.get(name);
    },
  };
}

const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

test("a row tells what starts its automation, as whom it works and when it runs next", async () => {
  await openAgents(
    "",
    automation({ run_count: 3, next_run_at: null }),
    automation({ id: "a2", title: "Lost", prompt_blueprint: null }),
    automation({
      ...{ id: "a3", title: "Plan", next_run_at: "2027-01-02T07:00:00Z" },
      prompt_blueprint: { ...definition, name: "Plan", enabled: false, triggers: [], channels: [] },
    }),
  );
  const row = page.getByRole("row", { name: /Digest/ });
  await expect.element(row.getByText("Daily, 07:00")).toBeVisible();
  await expect.element(row.getByText("Runs as bot")).toBeVisible();
  // Its schedule tells it, even when the list doesn't yet.
  await expect.element(row.getByText("Nothing scheduled")).not.toBeInTheDocument();
  // The channels are folded behind this button, so their names are looked for after the click.
  await row.getByRole("button", { name: "2 more" }).click();
  await expect.element(page.getByText("#general")).toBeVisible();
  await expect.element(page.getByText("Platform", { exact: true })).toBeVisible();

  const draft = page.getByRole("row", { name: /Plan/ });
  for (const text of ["Draft", "No trigger added", "No runs yet", "Nothing scheduled"]) {
    await expect.element(draft.getByText(text)).toBeVisible();
  }
  // Checked last, when other rows are already on the page; at the start it would pass merely
  // because nothing had loaded. This canvas has no prompt_blueprint and must not be listed.
  await expect.element(page.getByText("Lost")).not.toBeInTheDocument();
});

test("whoever looks for somebody's automations sees more than their own", async () => {
  // The order in the address matters at the end of the test: clearing the filters must leave it
  // standing.
  const { address, asked } = await openAgents("?sort_by=title&sort_direction=asc");
  await expect.element(page.getByRole("heading", { name: "No automations yet" })).toBeVisible();
  expect(asked("view")).toBe("created");
  await button("Creator").click();
  await page.getByRole("option", { name: /Ben Okafor/ }).click();
  await expect.element(button("Creator: Ben Okafor")).toBeVisible();
  // Choosing a creator also turns the view from created to all, so both parameters are compared in
  // one poll.
  await expect.poll(() => [asked("view"), asked("creator_id")]).toEqual(["all", "ben"]);
  // There may be others: creating one isn't the way to what was looked for.
  await expect
    .element(page.getByRole("heading", { name: "No automations match your filters" }))
    .toBeVisible();
  await button("Clear all").click();
  await expect.poll(address).toBe("/agents?sort_by=title&sort_direction=asc");
});

test("both statuses together are no filter", async () => {
  const { address, asked } = await openAgents();
  await button("Status").click();
  await page.getByRole("option", { name: "Draft" }).click();
  await expect.poll(() => asked("blueprint_enabled")).toBe("false");
  await page.getByRole("option", { name: "Active" }).click();
  // With Draft and Active both chosen the parameter is gone from the request, and the address
  // holds no status either.
  await expect.poll(() => asked("blueprint_enabled")).toBe(null);
  expect(address()).toBe("/agents");
});

test("a search brings the best match first, and the list's own order is back after it", async () => {
  const { address, asked } = await openAgents();
  const field = page.getByRole("searchbox", { name: "Search automations" });
  await page.viewport(1280, 800);
  await field.click();
  await userEvent.keyboard("digest");
  // Nobody chose an order here; the search alone turns sort_by to relevance.
  await expect.poll(() => [asked("query"), asked("sort_by")]).toEqual(["digest", "relevance"]);
  await expect
    .element(page.getByRole("heading", { name: 'No automations found for "digest"' }))
    .toBeVisible();
  await button("Clear search").click();
  await expect.poll(address).toBe("/agents");
  // The address is bare again, so updated_at is what the list asks for by default.
  await expect.poll(() => asked("sort_by")).toBe("updated_at");
});
