import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasPermission, Folder } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { changesAnswered } from "@/client/testing/changes-answered";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { FolderPage } from "./folder-page";

const NO_PAGES = { has_next_page: false, end_cursor: null };

const own = (permission_level: CanvasPermission["permission_level"]): CanvasPermission => ({
  grantee_type: "user",
  grantee_user: ana,
  permission_level,
  source: "direct",
});

/** A service that keeps the folder as it is changed, and the answers that a test adds. */
function serveFolder(given: Partial<Folder> = {}, answers: Parameters<typeof fakeService>[0] = {}) {
  let folder: Folder = { id: "1", name: "Plans", type: "basic", permissions: [own("owner")], ...given };
  const changes: unknown[] = [];
  const service = fakeService({
    "GET /folders/1": () => Response.json({ data: folder }),
    "GET /folders": () => Response.json({ data: [folder], page_info: NO_PAGES }),
    "PATCH /folders/1": async (request: Request) => {
      const change = await request.json();
      changes.push(change);
      folder = { ...folder, ...change };
      return Response.json({ data: folder });
    },
    "GET /folders/1/resources": { data: [] },
    "GET /canvas/": { data: [], page_info: NO_PAGES },
    ...answers,
  });
  return { ...service, changes };
}

async function openFolder(address = "/folders/1", features = {}) {
  // Wide enough for the sidebar.
  await page.viewport(1280, 800);
  return openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <FolderPage />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address, user: {}, features, pages: { "/folders/$folderId": {}, $: {} } },
  );
}

const title = () => page.getByRole("textbox", { name: "Folder title" });

test("what is typed while a save runs is saved after it, and nothing is saved twice", async () => {
  const answers: (() => void)[] = [];
  const service = serveFolder();
  const patch = service.answers["PATCH /folders/1"] as (request: Request) => Promise<Response>;
  service.answers["PATCH /folders/1"] = async (request: Request) => {
    await new Promise<void>((resolve) => answers.push(resolve));
    return patch(request);
  };
  await openFolder();
  await title().fill(" Plans for May ");
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => answers).toHaveLength(1);
  await title().fill("Plans for June");
  await userEvent.keyboard("{Enter}");
  answers[0]?.();
  await expect.poll(() => answers).toHaveLength(2);
  await expect.element(title()).toHaveValue("Plans for June");
  answers[1]?.();
  await expect.element(title()).not.toHaveFocus();
  expect(service.changes).toEqual([{ name: "Plans for May" }, { name: "Plans for June" }]);
  await expect.element(page.getByRole("link", { name: "Plans for June" })).toBeVisible();
});

test("Escape gives the stored name back, and a name that wasn't saved stays for another try", async () => {
  const service = serveFolder();
  await openFolder();
  await title().fill("Other");
  await userEvent.keyboard("{Escape}");
  await expect.element(title()).toHaveValue("Plans");
  await userEvent.tab();
  expect(service.changes).toEqual([]);

  service.answers["PATCH /folders/1"] = () => refuse(500, "The service is busy");
  await title().fill("Other");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await expect.element(title()).toHaveValue("Other");
});

test("a name is saved when the page goes while somebody types it", async () => {
  const service = serveFolder();
  const { unmount } = await openFolder();
  await title().fill("Other");
  await unmount();
  await expect.poll(() => service.changes).toEqual([{ name: "Other" }]);
  await changesAnswered();
});

test("readers see the folder as it is, and nothing that changes it", async () => {
  const resource = { id: "r", name: "", data: { type: "url", url: "javascript:alert(1)", url_type: "new" } };
  serveFolder(
    { permissions: [own("viewer")], description: "For May" },
    { "GET /folders/1/resources": { data: [resource] } },
  );
  await openFolder();
  await expect.element(title()).toHaveAttribute("readonly");
  await expect.element(page.getByText("For May")).toBeVisible();
  // An address that must not be followed is shown all the same.
  await expect.element(page.getByText("Link", { exact: true })).toBeVisible();
  expect(page.getByRole("link", { name: "Link", exact: true }).elements()).toEqual([]);
  for (const name of [
    "New folder",
    "New canvas",
    "More actions",
    "Change folder icon",
    "Manage",
    "Add resource",
  ]) {
    expect(page.getByRole("button", { name, exact: true }).elements(), name).toEqual([]);
  }
});

test("the address says what is listed, and the other tab begins without it", async () => {
  const { requests } = serveFolder();
  const view = await openFolder("/folders/1?query=beta&view=created&sort_by=title&sort_direction=asc");
  await expect.element(page.getByRole("heading", { name: 'No canvases found for "beta"' })).toBeVisible();
  const asked = () => {
    const { url = "" } = requests.findLast(({ url }) => url.includes("/canvas/?")) ?? {};
    return Object.fromEntries(new URL(url).searchParams);
  };
  expect(asked()).toMatchObject({ folder_id: "1", query: "beta", view: "created", sort_by: "title" });
  await expect.element(page.getByRole("button", { name: "Sort: Name A-Z" })).toBeVisible();

  await page.getByRole("button", { name: "Clear all" }).click();
  expect(view.address()).toBe("/folders/1?query=beta&sort_by=title&sort_direction=asc");
  await page.getByRole("button", { name: "Clear search" }).click();
  await expect.element(page.getByRole("button", { name: "Sort: Last edited" })).toBeVisible();

  await page.getByRole("button", { name: "All canvases" }).click();
  await page.getByRole("menuitemradio", { name: "Meetings" }).click();
  await expect.element(page.getByRole("heading", { name: "No meetings in this folder yet" })).toBeVisible();
  expect(view.address()).toBe("/folders/1?tab=meetings");
  expect(asked()).toMatchObject({ canvas_type: "meeting", sort_by: "created_at" });
});

test("a list that can't be read can be tried again", async () => {
  const { answers } = serveFolder({}, { "GET /canvas/": () => refuse(500, "The service is busy") });
  await openFolder();
  await expect.element(page.getByRole("heading", { name: "Failed to load canvases" })).toBeVisible();
  answers["GET /canvas/"] = { data: [{ id: "2", title: "Beta", type: "out" }], page_info: NO_PAGES };
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByRole("link", { name: "Beta" }).first()).toBeVisible();
});

test("a folder isn't empty while canvases follow on those that were deleted", async () => {
  const plan = { id: "plan", title: "Launch", type: "out" } as const;
  const answers: ((answer: Response) => void)[] = [];
  const later = () => new Promise<Response>((resolve) => answers.push(resolve));
  const first = { data: [plan], page_info: { has_next_page: true, end_cursor: "plan" } };
  const service = serveFolder(
    {},
    {
      "GET /canvas/": ({ url }: Request) => (url.includes("after=") ? later() : Response.json(first)),
    },
  );
  await openFolder();
  await expect.element(page.getByRole("link", { name: "Launch" }).first()).toBeVisible();
  service.answers["GET /canvas/"] = later;
  syncCanvasCaches(appQueryClient, plan, undefined);
  await expect.element(page.getByRole("link", { name: "Launch" })).not.toBeInTheDocument();
  const emptyState = page.getByText("No canvases in this folder yet");
  expect(emptyState.elements()).toEqual([]);
  service.answers["GET /canvas/"] = { data: [], page_info: NO_PAGES };
  for (const answer of answers) answer(Response.json({ data: [], page_info: NO_PAGES }));
  await expect.element(emptyState).toBeVisible();
});

test("a link keeps its text until it is added", async () => {
  const added: unknown[] = [];
  serveFolder(
    {},
    {
      "POST /folders/1/resources": async (request: Request) => {
        added.push(await request.json());
        return added.length === 1 ? refuse(500, "The service is busy") : Response.json({ data: [] });
      },
    },
  );
  await openFolder();
  const openDialog = async () => {
    await page.getByRole("button", { name: "Add resource" }).click();
    await page.getByRole("menuitem", { name: "Add link..." }).click();
  };
  await openDialog();
  const add = page.getByRole("button", { name: "Add link" });
  await page.getByLabelText("URL").fill("  ");
  await expect.element(add).toBeDisabled();
  await page.getByLabelText("URL").fill("https://example.com");
  await page.getByRole("button", { name: "Cancel" }).click();
  await openDialog();
  await add.click();
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await add.click();
  await expect.element(add).not.toBeInTheDocument();
  expect(added).toEqual(Array(2).fill([{ type: "url", url: "https://example.com", name: "" }]));
});

test("instructions typed a moment before the dialog closes are saved, whatever the switch does", async () => {
  const service = serveFolder();
  await openFolder("/folders/1", { deep_wiki_folder_synthesis: true });
  await page.getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Manage synthesis..." }).click();
  await page.getByLabelText("Custom instructions").fill("Only decisions");
  await page.getByRole("switch", { name: "Weekly auto-synthesis" }).click();
  await expect.element(page.getByLabelText("Custom instructions")).toHaveValue("Only decisions");
  await userEvent.keyboard("{Escape}");
  await expect.poll(() => service.changes).toHaveLength(2);
  expect(service.changes).toEqual(
    expect.arrayContaining([
      { synthesis_auto_enabled: true },
      { synthesis_custom_instructions: "Only decisions" },
    ]),
  );
});

test("a folder that is taken from somebody while they look at it goes, and comes back with their access", async () => {
  const service = serveFolder();
  const { router } = await openFolder();
  router.update({ ...router.options, defaultNotFoundComponent: ({ data }) => <p>{JSON.stringify(data)}</p> });
  const answer = service.answers["GET /folders/1"];
  await expect.element(title()).toBeVisible();
  service.answers["GET /folders/1"] = () => refuse(403);
  await appQueryClient.invalidateQueries();
  await expect.element(page.getByText("folder_access_denied")).toBeVisible();
  service.answers["GET /folders/1"] = answer;
  await appQueryClient.invalidateQueries();
  await expect.element(title()).toBeVisible();
});
