/*
 * Drives the canvases page in a browser through filters, search, sorting and saved views.
 * service() sets up the answers and openCanvases() opens the page at an address. The tests then
 * compare what the page shows, what its address holds and what the service was asked or sent. The
 * address matters because filters, search words and the chosen view are taken from it on opening.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { SavedCanvasListView } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CanvasesPage } from "./canvases-page";

const PATH = "/users/me/saved-canvas-list-views";
const meetings: SavedCanvasListView = { id: "v1", name: "Meetings", query: { canvas_type: ["meeting"] } };

const found = (...titles: string[]) => ({
  data: titles.map((title) => ({ id: title, title, type: "out" })),
  page_info: { has_next_page: false, end_cursor: null },
});

/**
 * Answers given by a test replace the defaults with the same key, since they are spread last.
 */
function service(answers: Record<string, unknown> = {}) {
  const fake = fakeService({
    "GET /canvas/": found("Plan"),
    "GET /users/me/pinned-items": { data: [], page_info: { has_next_page: false, end_cursor: null } },
    "GET /folders": { data: [], page_info: { has_next_page: false, end_cursor: null } },
    [`GET ${PATH}`]: { data: [meetings] },
    [`GET ${PATH}/v1`]: { data: meetings },
    "POST /users/by_ids": { data: [{ id: "ana", full_name: "Ana Ruiz" }] },
    ...answers,
  });
  /** What the list was asked for last. */
  const lastSearch = () =>
    new URL(fake.requests.findLast(({ url }) => url.includes("/canvas/"))?.url ?? "http://none").searchParams;
  // `answers` comes along from the fake, so a test can change an answer while the page is open.
  return { ...fake, lastSearch };
}

const openCanvases = (search = "") =>
  openView(<CanvasesWindow />, { address: `/canvases${search}`, user: {} });
const CanvasesWindow = () => (
  <SidebarProvider>
    <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
      <CanvasesPage />
    </FeedbackDialogContext>
  </SidebarProvider>
);

/**
 * Exact, so that "Type" doesn't also match "Type: Meeting".
 */
const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

test("a filter that was added stays open while somebody chooses, and is gone when nothing was chosen", async () => {
  const { lastSearch } = service();
  const { address } = await openCanvases();
  const add = async () => {
    await button("Filters").click();
    await page.getByRole("option", { name: "Type" }).click();
  };
  await add();
  await expect.element(page.getByRole("option", { name: "Meeting" })).toBeVisible();
  // Closing without a choice takes the filter away again, and focus has to land on the button that
  // added it.
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Type")).not.toBeInTheDocument();
  await expect.element(button("Filters")).toHaveFocus();

  await add();
  await page.getByRole("option", { name: "Meeting" }).click();
  await page.getByRole("option", { name: "Run" }).click();
  await expect.element(button("Type: Meeting, Run")).toBeVisible();
  await expect
    .poll(() => lastSearch().getAll("canvas_type").join().split(","))
    .toEqual(["meeting", "workflow_run", "korvel_coding_agent_run"]);
  // Run is one choice, kept in the address as workflow_run alone, although the request asks for
  // two types in its place.
  expect(decodeURIComponent(address())).toContain('canvas_type=["meeting","workflow_run"]');
});

test("an old link to one's own canvases names their creator, whom Clear takes away", async () => {
  const { lastSearch } = service({ "GET /canvas/": found() });
  // The old view=created has to turn into creator_id=ana, while the search words stay.
  const { address } = await openCanvases("?view=created&query=plan");
  await expect.element(page.getByRole("heading", { name: 'No canvases found for "plan"' })).toBeVisible();
  await expect.poll(address).toContain("creator_id=ana");
  expect(document.title).toBe("My canvases · Korvel");
  // The address has the id alone; the name comes from the by_ids answer.
  await expect.element(button("Creator: Ana Ruiz")).toBeVisible();
  await button("Clear").click();
  await expect.element(page.getByRole("heading", { name: "No canvases yet" })).toBeVisible();
  // Clear takes away the words along with the creator, hence the other heading for the same empty
  // answer.
  expect([lastSearch().get("creator_id"), lastSearch().get("query")]).toEqual([null, null]);
});

test("a saved view opens as it was saved, and is updated once the list was changed", async () => {
  // Collects the bodies of the PATCH requests. The fake answers each with the changed view, while
  // its GET keeps the old query.
  const sent: unknown[] = [];
  service({
    [`PATCH ${PATH}/v1`]: async (request: Request) => {
      const body = (await request.json()) as Partial<SavedCanvasListView>;
      sent.push(body);
      return Response.json({ data: { ...meetings, ...body } });
    },
  });
  // The view's own query wins: a folder_id beside it is dropped from the address.
  const { address } = await openCanvases("?saved_view_id=v1&folder_id=gone");
  await expect.element(button("Type: Meeting")).toBeVisible();
  expect(address()).not.toContain("folder_id");
  await expect.element(button("Update")).not.toBeInTheDocument();

  await button(/^Sort:/).click();
  await page.getByRole("menuitemradio", { name: "Name A-Z" }).click();
  await button("Update").click();
  await expect.element(page.getByText("View updated")).toBeVisible();
  // The whole query is sent, with the filter that didn't change, not the sorting alone.
  expect(sent).toEqual([{ query: { canvas_type: ["meeting"], sort_by: "title", sort_direction: "asc" } }]);
  await expect.element(button("Update")).not.toBeInTheDocument();
});

test("a view that is chosen right after typing opens without those words", async () => {
  service();
  const { address } = await openCanvases();
  const search = page.getByRole("searchbox", { name: "Search canvases" });
  // Waited for here because element() below doesn't wait for the button to appear.
  await expect.element(button("Meetings")).toBeVisible();
  await search.fill("plan");
  // At once: the words are searched for as soon as typing rests.
  (button("Meetings").element() as HTMLElement).click();
  await expect.element(button("Type: Meeting")).toBeVisible();
  // Words still pending at the click would come back in the field or in the address if they were
  // applied afterwards.
  await expect.element(search).toHaveValue("");
  expect(address()).not.toContain("plan");
});

test("deleting the open view leaves its list", async () => {
  // The first attempt is refused. The question has to stay open, so that Delete can be clicked
  // again once the answer is changed.
  const { answers } = service({ [`DELETE ${PATH}/v1`]: () => refuse(500, "The service is busy") });
  const { address } = await openCanvases("?saved_view_id=v1");
  await button("Meetings actions").click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  const question = page.getByRole("alertdialog", { name: "Delete Meetings?" });
  await question.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  answers[`DELETE ${PATH}/v1`] = { data: null };
  // The list of views must lack the view too, or reading it again would bring the button back.
  answers[`GET ${PATH}`] = { data: [] };
  await question.getByRole("button", { name: "Delete" }).click();
  await expect.element(page.getByText("View deleted")).toBeVisible();
  await expect.element(button("Meetings")).not.toBeInTheDocument();
  expect(address()).not.toContain("saved_view_id");
  // The view's filter stays in the address: the list remains as it was, no longer tied to a view.
  expect(address()).toContain("canvas_type");
});

test("a view's name is kept without the spaces around it, and never only spaces", async () => {
  const sent: unknown[] = [];
  service({
    [`POST ${PATH}`]: async (request: Request) => {
      const body = (await request.json()) as SavedCanvasListView;
      sent.push(body);
      return Response.json({ data: { ...body, id: "v2" } });
    },
    [`GET ${PATH}/v2`]: { data: { id: "v2", name: "Plans", query: { query: "plan" } } },
  });
  const { address } = await openCanvases("?query=plan");
  await button("Save").click();
  const dialog = page.getByRole("dialog", { name: "Save current view" });
  await dialog.getByLabelText("Name").fill("  ");
  // Two spaces leave nothing once trimmed, so Save is off; " Plans " is accepted and goes out as
  // "Plans".
  await expect.element(dialog.getByRole("button", { name: "Save" })).toBeDisabled();
  await dialog.getByLabelText("Name").fill(" Plans ");
  await dialog.getByRole("button", { name: "Save" }).click();
  await expect.poll(address).toContain("saved_view_id=v2");
  expect(sent).toEqual([{ name: "Plans", query: { query: "plan" }, pin_to_sidebar: false }]);
});
