/*
 * Runs the library page in a browser against a faked service. The tests cover the wait before an
 * empty answer, loading by pages with the sorting of the address, and recovery after a failed
 * request. Each sets up its service before opening the page, since the page asks for canvases as
 * it opens.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { LibraryPage } from "./library-page";

/**
 * The id equals the title, so the same title on two pages is the same canvas. `listOf(["Plan"],
 * "1")` announces a next page behind cursor "1"; without a cursor the list ends.
 */
const listOf = (titles: string[], end_cursor: string | null = null) => ({
  data: titles.map((title) => ({ id: title, title, type: "out" })),
  page_info: { has_next_page: end_cursor !== null, end_cursor },
});
/**
 * The user is an empty object, and the feedback dialog is replaced by functions that do nothing,
 * because the page stands here without the app around it.
 */
const openLibrary = (address = "/library") =>
  openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <LibraryPage />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address, user: {} },
  );

test("an empty library says so only once the answer is there", async () => {
  // Becomes the resolver of the request once the service is asked. Until the test calls it, the
  // request stays open and the page has to show that it is loading.
  let answer = (_: Response) => {};
  fakeService({ "GET /canvas/": () => new Promise<Response>((resolve) => (answer = resolve)) });
  await openLibrary();
  await expect.element(page.getByRole("status").and(page.getByText("Loading"))).toBeInTheDocument();
  // An unanswered request must not pass for an empty library.
  expect(page.getByText("No canvases yet").elements()).toEqual([]);
  answer(Response.json(listOf([])));
  await expect.element(page.getByRole("heading", { name: "No canvases yet" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "New canvas" })).toBeVisible();
});

test("each page is asked for once, in the order of the address", async () => {
  const { requests } = fakeService({
    "GET /canvas/": ({ url }: Request) => {
      // The first request has no cursor and gets "Plan" with cursor "1"; the one with `after=1`
      // gets "Notes" and "Plan" and ends the list.
      const after = new URL(url).searchParams.get("after");
      return Response.json(after ? listOf(["Notes", "Plan"]) : listOf(["Plan"], "1"));
    },
  });
  await openLibrary("/library?sort_by=title&sort_direction=asc");
  // "Notes" stands on the second page alone, so seeing it means that both pages have arrived.
  // Three entries came in, yet two rows are expected, as "Plan" came twice.
  await expect.element(page.getByRole("link", { name: "Notes" }).first()).toBeVisible();
  // "Plan" was edited between the two pages, and moved on.
  expect(page.getByRole("checkbox", { name: "Select row" }).elements()).toHaveLength(2);
  // The comparison covers the whole list of requests, so a page asked for twice would fail it, as
  // would a second page that lost its sorting.
  const asked = requests.map(({ url }) => new URL(url).searchParams);
  expect(asked.map((search) => [search.get("after"), search.get("sort_by")])).toEqual([
    [null, "title"],
    ["1", "title"],
  ]);
});

test("a library that can't be read can be tried again", async () => {
  const { answers } = fakeService({ "GET /canvas/": () => refuse(500, "The service is busy") });
  await openLibrary();
  await expect.element(page.getByRole("heading", { name: "Failed to load the library" })).toBeVisible();
  // Swapped before the click, so the new attempt meets a service that answers.
  answers["GET /canvas/"] = listOf(["Plan"]);
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByRole("link", { name: "Plan" }).first()).toBeVisible();
});
