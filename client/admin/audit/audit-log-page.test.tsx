/*
 * Drives the audit log page in a real browser against a faked service: its paging, its filters,
 * who acted, and the API tokens. Each test calls open, which renders the page for an admin unless
 * told otherwise, with usual answers that the test can replace. It then looks at what is on the
 * screen and often at the requests that were made. Answers can also be changed halfway, so that a
 * request fails first and succeeds when tried again.
 */
import { beforeAll, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ApiToken, AuditEvent, AuditEventActor, User } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { AuditLogPage } from "./audit-log-page";

const ADDRESS = "/settings/org/audit-log";
const ben: User = { id: "user_ben", full_name: "Ben Okafor", email: "ben@northwind.example", type: "user" };
const grafana: ApiToken = {
  id: "token_1",
  name: "Grafana",
  scopes: ["audit_read"],
  token_prefix: "korvel_",
  token_last4: "9xYz",
  created_at: "2026-12-01T10:00:00Z",
  last_used_at: null,
};

// The returned promise has the tests wait until this module is loaded.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

/**
 * Ids and names count from 1, so with pages of ten "event 11" is the first on the second page.
 */
function eventsOf(count: number, actor: AuditEventActor | null = ben): AuditEvent[] {
  return Array.from({ length: count }, (_, index) => ({
    event_id: `event_${index + 1}`,
    sent_at: "2026-12-30T10:00:00Z",
    name: `event ${index + 1}`,
    payload: { payload_type: "signed_in", actor, client: "browser" },
  }));
}

/** Answers like the service: a page after the event that the cursor names. */
function pagesOf(events: readonly AuditEvent[]) {
  return (request: Request) => {
    // A cursor is the number of events that come before the page: without one it starts at 0, and
    // "10" starts at the eleventh event.
    const start = Number(new URL(request.url).searchParams.get("after") ?? 0);
    const data = events.slice(start, start + 10);
    // Of 23 events the third page starts at 20, holds 3 and ends at 23, so no next page is
    // announced.
    const end = start + data.length;
    return Response.json({ data, page_info: { end_cursor: `${end}`, has_next_page: end < events.length } });
  };
}

async function open(
  answers: Record<string, unknown> = {},
  { address = ADDRESS, role = "admin" as const } = {},
) {
  // A test's own answers are spread in last and so win over the usual ones under the same key.
  const service = fakeService({
    "GET /audit/events": pagesOf(eventsOf(23)),
    "GET /api_tokens": { data: [] },
    "GET /users": { data: [ben], page_info: { has_next_page: false } },
    "POST /users/by_ids": { data: [ben] },
    ...answers,
  });
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <AuditLogPage />
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  const screen = await openView(view, { address, user: { role } });
  // A function, so that each call sees the requests made up to then.
  const queries = () =>
    service.requests
      .filter(({ url }) => url.includes("/audit/events"))
      .map(({ url }) => new URL(url).searchParams);
  return { screen, service, queries };
}

const button = (name: string | RegExp) => page.getByRole("button", { name });

test("pages that were read once are turned to without asking again", async () => {
  const { queries } = await open();
  await expect.element(page.getByText("Showing 1–10")).toBeVisible();
  await expect.element(button("Previous")).toBeDisabled();
  await userEvent.click(button("Next"));
  await expect.element(page.getByText("Showing 11–20")).toBeVisible();
  await userEvent.click(button("Next"));
  await expect.element(page.getByText("Showing 21–23")).toBeVisible();
  await expect.element(button("Next")).toBeDisabled();
  // Two pages back and one forward again add no request: the three cursors below all come from the
  // first way through.
  await userEvent.click(button("Previous"));
  await userEvent.click(button("Previous"));
  await userEvent.click(button("Next"));
  await expect.element(page.getByText("event 11", { exact: true })).toBeVisible();
  expect(queries().map((query) => query.get("after"))).toEqual([null, "10", "20"]);
});

test("a page that couldn't be read is tried again, not those before it", async () => {
  const { service, queries } = await open();
  await expect.element(page.getByText("Showing 1–10")).toBeVisible();
  // Changed only after the first page is shown, so that it is the second one that fails.
  service.answers["GET /audit/events"] = () => refuse(500, "The log is being moved");
  await userEvent.click(button("Next"));
  await expect.element(page.getByText("The log is being moved", { exact: false })).toBeVisible();
  service.answers["GET /audit/events"] = pagesOf(eventsOf(23));
  await userEvent.click(button("Try again"));
  await expect.element(page.getByText("Showing 11–20")).toBeVisible();
  // The second "10" is the repeated try; the first page, asked for without a cursor, appears just
  // once.
  expect(queries().map((query) => query.get("after"))).toEqual([null, "10", "10"]);
});

test("filters stand in the address, and Back doesn't step through them", async () => {
  // The address holds the list as JSON, while the service gets a separate event_type parameter for
  // each value.
  const search = new URLSearchParams({ event_type: '["signed_out"]' });
  const { screen, queries } = await open({}, { address: `${ADDRESS}?${search}` });
  await userEvent.click(button("Event type: Signed out"));
  // Searching and pressing Enter adds the type that is sent as "secret_rotated" to the one from
  // the address.
  await userEvent.fill(page.getByPlaceholder("Search event types..."), "replaced");
  await userEvent.keyboard("{Enter}{Escape}");
  await userEvent.click(button("User"));
  await userEvent.click(page.getByRole("option", { name: "Ben Okafor" }));
  await expect.element(button("User: Ben Okafor")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  // Polled for the latest request, since earlier ones carried fewer filters.
  await expect.poll(() => queries().at(-1)?.getAll("event_type")).toEqual(["signed_out", "secret_rotated"]);
  expect(queries().at(-1)?.getAll("user_id")).toEqual(["user_ben"]);
  expect(screen.router.state.location.search).toEqual({
    event_type: ["signed_out", "secret_rotated"],
    user_id: ["user_ben"],
  });
  // Two filters were changed and the history still has one entry, so the address was replaced each
  // time.
  expect(screen.router.history.length).toBe(1);
  await userEvent.click(button("Clear event type filter"));
  await expect.poll(() => queries().at(-1)?.getAll("event_type")).toEqual([]);
});

test("the last seven days, picked by hand, are no filter; other days can be taken back", async () => {
  await open({ "GET /audit/events": pagesOf([]) });
  await userEvent.click(button(/^Date:/));
  await userEvent.click(button("Last 7 days"));
  // With no events at all, the text tells whether a filter is on: this one stands for none, and
  // the thirty days below bring the other.
  await expect.element(page.getByText("No audit events yet")).toBeVisible();
  await userEvent.click(button(/^Date:/));
  await userEvent.click(button("Last 30 days"));
  await expect.element(page.getByText("No audit events match these filters")).toBeVisible();
  await userEvent.click(button("Clear date filter"));
  await expect.element(page.getByText("No audit events yet")).toBeVisible();
});

test("who acted is told for people, for Korvel's support and for systems", async () => {
  const support = { id: "s", full_name: "Maren Holt", email: "maren@korvel.example", korvel_support: true };
  // A person, somebody from support, an actor with an address but no id, and no actor at all.
  const actors = [ben, support, { id: null, email: "builds@northwind.example" }, null];
  // eventsOf calls each single event "event_1", so the ids are written over to keep the rows
  // apart.
  const events = actors.map((actor, index) => ({ ...eventsOf(1, actor)[0], event_id: `event_${index}` }));
  await open({ "GET /audit/events": pagesOf(events as AuditEvent[]) });
  // Skips the first row, which holds no event.
  const row = (index: number) => page.getByRole("row").nth(index + 1);
  await expect.element(row(0)).toHaveTextContent("Ben Okafor—");
  await expect.element(row(1)).toHaveTextContent("Maren HoltKorvel support");
  await expect.element(row(2)).toHaveTextContent("builds@northwind.example");
  await expect.element(row(3)).toHaveTextContent("——");

  // Each event has such a button; "event_0" below shows that the first row's payload was opened.
  await userEvent.click(button("Show raw payload").first());
  await expect.element(page.getByText('{ "event_id": "event_0", "payload_type": "signed_in"')).toBeVisible();
  await expect.element(button("Hide raw payload")).toHaveAttribute("aria-expanded", "true");
});

test("members are told who can see the log, and nothing is asked for them", async () => {
  // The parameter's type follows from its default and allows only "admin", hence the cast.
  const { service } = await open({}, { role: "member" as never });
  await expect.element(page.getByText("Only admins can view the audit log")).toBeVisible();
  // Not even the tokens or users are asked for, though the fake has answers for them.
  expect(service.asked()).toEqual([]);
});

test("a new token is shown once; a failed try keeps the name", async () => {
  const { service } = await open({ "POST /api_tokens": () => refuse(409, "Too many tokens") });
  await userEvent.click(button("Create API token"));
  const name = page.getByRole("textbox", { name: "Name" });
  await expect.element(name).toHaveFocus();
  // Spaces alone are no name, so Enter sends nothing and the button stays disabled. They remain in
  // the field, and the next keys are typed after them.
  await userEvent.keyboard("  {Enter}");
  const create = page.getByRole("dialog").getByRole("button", { name: "Create API token" });
  await expect.element(create).toBeDisabled();
  await userEvent.keyboard("Grafana {Enter}");
  await expect.element(page.getByText("Too many tokens")).toBeVisible();
  // The field keeps the spaces as they were typed; the body checked below has the name without
  // them.
  await expect.element(name).toHaveValue("  Grafana ");

  const bodies: unknown[] = [];
  // From here on creating succeeds, and the bodies are kept to see what was sent.
  service.answers["POST /api_tokens"] = async (request: Request) => {
    bodies.push(await request.json());
    return Response.json({ data: { token: "korvel_secret9xYz" } });
  };
  // Set before the token is created, so that a list read afterwards includes it.
  service.answers["GET /api_tokens"] = { data: [grafana] };
  await userEvent.click(create);
  await expect.element(page.getByRole("textbox", { name: "API token" })).toHaveValue("korvel_secret9xYz");
  expect(bodies).toEqual([{ name: "Grafana", scopes: ["audit_read"] }]);
  await userEvent.click(button("Done"));
  await expect.element(page.getByRole("cell", { name: "korvel_***9xYz" })).toBeVisible();
  await userEvent.click(button("Create API token"));
  await expect.element(name).toHaveValue("");
  // The dialog has been closed and opened again, so the full token may stand neither there nor in
  // the list, which shows just its prefix and last four characters.
  expect(document.body.innerHTML).not.toContain("korvel_secret9xYz");
});

test("a token is revoked after a question, and stays listed when that fails", async () => {
  const { service } = await open({
    "GET /api_tokens": { data: [grafana] },
    "DELETE /api_tokens/token_1": () => refuse(500, "Not now"),
  });
  // Goes the whole way through menu, question and answer, as it is needed once for the failure and
  // once for the success.
  const revoke = async () => {
    await userEvent.click(button("Actions for Grafana"));
    await userEvent.click(page.getByRole("menuitem", { name: "Revoke..." }));
    await userEvent.click(button("Revoke API token"));
  };
  await revoke();
  await expect.element(page.getByText("Not now")).toBeVisible();
  // The question closes although the service refused, and the token keeps its row.
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  await expect.element(page.getByRole("cell", { name: "Grafana", exact: true })).toBeVisible();
  service.answers["DELETE /api_tokens/token_1"] = { data: null };
  // The list has to change along with the answer to the deletion, or reading it again would bring
  // the token back.
  service.answers["GET /api_tokens"] = { data: [] };
  await revoke();
  await expect.element(page.getByText("API token revoked")).toBeVisible();
  await expect.element(page.getByRole("cell", { name: "Grafana", exact: true })).not.toBeInTheDocument();
});

test("tokens that can't be read aren't shown as none", async () => {
  await open({ "GET /api_tokens": () => refuse(500) });
  await expect.element(page.getByText("Failed to load API tokens")).toBeVisible();
  // A new token can still be asked for while the list is unknown.
  await expect.element(button("Create API token")).toBeVisible();
});
