/*
 * Runs the pull requests page in a browser against a fake service and checks what the user sees,
 * what the address says and which requests go out. Each test opens the page through `openSpace`,
 * overriding only the answers it cares about. Requests and navigation happen some time after a
 * click, so most checks poll instead of looking once.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { PullRequestsSpace } from "./pull-requests-space";

/**
 * Serves both as the key for the default answer and as the one that tests override.
 */
const LIST = "GET /canvas/";
const space = (available: boolean) => ({
  data: [
    {
      key: "pull_requests",
      name: "Pull requests",
      available,
      unlocked_by: { connection_type: "github_installation" },
    },
  ],
});
const branch = { branch: "keep-lines", repo_name: "acme/importer", status: "OPEN" };
/**
 * Builds one page of the list with a run for each title; the title doubles as the id. Called
 * without titles it gives an empty list.
 */
const runs = (...titles: string[]) => ({
  data: titles.map((title) => ({
    id: title,
    title,
    type: "out",
    created_at: "2027-01-01T09:00:00Z",
    creator: { id: "ana", full_name: "Ana Ruiz" },
    agent_execution: { status: "completed", state: { type: "coding_agent", branch_states: [branch] } },
  })),
  page_info: { has_next_page: false, end_cursor: null },
});

async function openSpace(answers: Record<string, unknown>, search = "") {
  // The test's answers are spread last, so they win over the defaults: a connected space and one
  // run called Importer.
  const service = fakeService({ "GET /spaces": space(true), [LIST]: runs("Importer"), ...answers });
  const view = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <PullRequestsSpace />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/spaces/pull-requests${search}`, user: {} },
  );
  // Reads the query of the latest list request. Before there is one, the placeholder address
  // yields empty parameters, so a poll sees null and goes on instead of throwing.
  const lastSearch = () =>
    new URL(service.requests.findLast(({ url }) => url.includes("/canvas/"))?.url ?? "http://none")
      .searchParams;
  return { ...service, ...view, lastSearch };
}

const button = (name: string) => page.getByRole("button", { name, exact: true });

test("filters stand in the address, and clearing them lists every state of one's own", async () => {
  const { address, lastSearch } = await openSpace({});
  await expect.element(page.getByRole("link", { name: "Importer" })).toBeInTheDocument();
  // The view is sent to the service even though the address doesn't name it.
  expect(lastSearch().get("view")).toBe("created");
  await expect.element(button("Clear all")).not.toBeInTheDocument();

  await button("Created by me").click();
  await page.getByRole("option", { name: "Anyone" }).click();
  await expect.poll(address).toContain("view=all");
  await expect.poll(() => lastSearch().get("view")).toBe("all");

  await button("Clear all").click();
  await expect.poll(address).not.toContain("view");
  // Clearing spells out all four states, because an address without `pr_state` means the default
  // states and not every state.
  expect(decodeURIComponent(address())).toContain('pr_state=["OPEN","DRAFT","MERGED","CLOSED"]');
  await expect.element(button("Status filter")).toHaveTextContent(/^Status$/);
});

test("a list that can't be read offers another try", async () => {
  const { answers } = await openSpace({ [LIST]: () => refuse(500) });
  await expect.element(page.getByText("Failed to load pull requests")).toBeVisible();
  // Changes the answer while the page is open, so the retry gets an empty list where the first
  // request was refused.
  answers[LIST] = runs();
  await button("Try again").click();
  await expect.element(page.getByText("No pull requests yet")).toBeVisible();
});

test("a talk about the space is open to the organization, and begins once", async () => {
  const sent: unknown[] = [];
  const { router } = await openSpace({
    "POST /canvas/": async (request: Request) => {
      // Records each body that arrives, so a second post would lengthen the list compared at the
      // end.
      sent.push(await request.json());
      return Response.json({ data: { id: "memo_1", type: "detailed" } });
    },
  });
  const field = page.getByRole("textbox");
  await field.click();
  // The second Enter comes right after the first and must not create another chat.
  await userEvent.keyboard("What waits?{Enter}{Enter}");
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_1");
  expect(sent).toEqual([
    expect.objectContaining({
      canvas_type: "chat",
      space_key: "pull_requests",
      permissions: [{ grantee_type: "organization", permission_level: "editor" }],
    }),
  ]);
});

test("nobody is asked to talk about a space that isn't connected", async () => {
  const { asked } = await openSpace({ "GET /spaces": space(false) });
  // The textbox is also missing before the page has loaded. Waiting for the request and for the
  // list first keeps the last check from passing too early.
  await expect.poll(asked).toContain("GET /spaces");
  await expect.element(page.getByRole("link", { name: "Importer" })).toBeInTheDocument();
  await expect.element(page.getByRole("textbox")).not.toBeInTheDocument();
});
