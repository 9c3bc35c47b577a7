/*
 * Runs both import pages in a browser against a fake service, from the list of services to the
 * finished request. Each test opens an address through one helper, which registers the two routes
 * and answers the reads with defaults that a test can override. Some tests replace an answer
 * halfway to see how the page goes on after a refusal or a change of status.
 */
import { Outlet } from "@tanstack/react-router";
import { beforeAll, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { MeetingImportProvider, MeetingImportRun } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { MeetingImportProviderPage } from "./meeting-import-provider-page";
import { MeetingImportsPage } from "./meeting-imports-page";

// The promise is returned, so the tests wait until the toast module has loaded; two of them look
// for refusals that are shown as toasts.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

const byKey = { id: "key", kind: "api_key", display_name: "API key", description: "With a key" };
/**
 * The help address has a script scheme on purpose: the file test expects that no link to setup
 * instructions is made of it.
 */
const byFile = {
  id: "table",
  kind: "file_upload",
  display_name: "CSV export",
  description: "With a table",
  help_url: "javascript:alert(1)",
  accepted_extensions: [".csv"],
  accepted_content_types: ["text/csv"],
};
const providerOf = (id: string, rest: Partial<MeetingImportProvider> = {}): MeetingImportProvider => ({
  id,
  display_name: id,
  coming_soon: false,
  surfaces: [byKey],
  ...rest,
});
/**
 * One provider for each case: two methods, one method, announced but not ready, and none at all.
 */
const providers = [
  providerOf("Granola", { surfaces: [byKey, byFile] }),
  providerOf("Fathom"),
  providerOf("Soonish", { coming_soon: true }),
  providerOf("Empty", { surfaces: [] }),
];
/**
 * Its provider_id matches none of the providers above, so the row has to show the bare id "gone"
 * as its name.
 */
const run: MeetingImportRun = {
  id: "run_1",
  provider_id: "gone",
  status: "running",
  error_message: null,
  created_at: "2027-01-01T09:05:00Z",
  surface_kind: "api_key",
  created_count: 1,
  skipped_count: 0,
  failed_count: 0,
  skipped_row_count: 0,
};

const IMPORTS = "/settings/org/meeting-imports";

async function open(address: string, answers: Record<string, unknown> = {}) {
  // The answers of the test are spread last and so replace the defaults for the same request.
  const service = fakeService({
    "GET /meeting_imports/providers": { data: providers },
    "GET /meeting_imports/runs": { data: [] },
    ...answers,
  });
  const window = (
    <SidebarProvider>
      <main className="min-w-0 flex-1">
        <Outlet />
      </main>
    </SidebarProvider>
  );
  const view = await openView(window, {
    address,
    user: {},
    pages: {
      [IMPORTS]: { component: MeetingImportsPage },
      [`${IMPORTS}/$providerId`]: { component: MeetingImportProviderPage },
    },
  });
  return { service, ...view };
}

const start = page.getByRole("button", { name: "Start import" });

test("only services that can be imported from lead on, and imports are followed until they end", async () => {
  // The fake clock also moves on with real time, so waiting for elements still works while the
  // test can jump over polling intervals.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const { service } = await open(IMPORTS, { "GET /meeting_imports/runs": { data: [run] } });
  await expect.element(page.getByText("Unavailable")).toBeVisible();
  await expect.element(page.getByText("Coming soon")).toBeVisible();
  const links = page.getByRole("link").elements();
  // Of the four providers two are links; the other two are listed but lead nowhere.
  expect(links.map((link) => link.getAttribute("href"))).toEqual([`${IMPORTS}/Granola`, `${IMPORTS}/Fathom`]);

  await expect.element(page.getByText("1 import", { exact: true })).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Show" }));
  await expect.element(page.getByText("gone")).toBeVisible();
  await expect.element(page.getByText("Running")).toBeVisible();

  const failed = { ...run, status: "failed", error_message: "The key was refused" };
  // The answer is swapped while the page is open, so only another read by the page itself can
  // bring the failure.
  service.answers["GET /meeting_imports/runs"] = { data: [failed] };
  // One polling interval, after which the failed run has replaced the running one.
  await vi.advanceTimersByTimeAsync(5000);
  await userEvent.hover(page.getByText("Failed", { exact: true }));
  await expect.element(page.getByText("The key was refused")).toBeVisible();
  // With no active run left, four more intervals of 5000 ms must not add a single request.
  const reads = service.asked().length;
  await vi.advanceTimersByTimeAsync(20_000);
  expect(service.asked()).toHaveLength(reads);
});

test("a key is sent without the spaces around it, and stays for another try", async () => {
  const { service, address } = await open(`${IMPORTS}/Fathom`, {
    "POST /meeting_imports/runs/api_key": () => refuse(422, "Not this key"),
  });
  const field = page.getByRole("textbox", { name: "API key" });
  await expect.element(field).toHaveAttribute("placeholder", "Fathom api key");
  // Fathom has one method, so there is nothing to choose between.
  await expect.element(page.getByRole("radio")).not.toBeInTheDocument();
  // Three spaces are trimmed to an empty key, which can't start an import.
  await userEvent.fill(field, "   ");
  await expect.element(start).toBeDisabled();

  await userEvent.fill(field, " secret ");
  await userEvent.click(start);
  await expect.element(page.getByText("Not this key")).toBeVisible();
  // The field keeps the text as typed; the trimming applies to the request alone.
  await expect.element(field).toHaveValue(" secret ");

  service.answers["POST /meeting_imports/runs/api_key"] = { data: run };
  await userEvent.click(start);
  await expect.element(page.getByText("Import queued")).toBeVisible();
  expect(address()).toBe(IMPORTS);
  // The last POST is the accepted one, as the refused try came before it.
  const sent = service.requests.filter(({ method }) => method === "POST").at(-1);
  expect(await sent?.json()).toEqual({
    provider_id: "Fathom",
    surface_id: "key",
    api_key: "secret",
    import_options: {},
  });
});

test("a file is sent as it was chosen, and a refusal says why", async () => {
  const forms: FormData[] = [];
  // Counts after the push: the first form makes the length 1 and is refused, the second is
  // accepted. The body is read here because the forms are compared after the request is over.
  const take = async (request: Request) => {
    forms.push(await request.formData());
    return forms.length === 1
      ? refuse(422, "This import takes .csv files only")
      : Response.json({ data: run });
  };
  const { address } = await open(`${IMPORTS}/Granola`, { "POST /meeting_imports/runs/file_upload": take });
  // The key comes first among Granola's methods and is chosen at the start, so the file form has
  // to be asked for.
  await userEvent.click(page.getByRole("radio", { name: "CSV export" }));
  await expect.element(page.getByText("With a table")).toBeVisible();
  await expect.element(page.getByText("Setup instructions")).not.toBeInTheDocument();
  await expect.element(start).toBeDisabled();

  const field = page.getByLabelText("Drag and drop or choose file");
  // Extensions come before content types in the joined list.
  await expect.element(field).toHaveAttribute("accept", ".csv,text/csv");
  await userEvent.upload(field, new File(["title\nKick-off"], "notes.csv"));
  await userEvent.click(start);
  await expect.element(page.getByText("This import takes .csv files only")).toBeVisible();
  // The refusal leaves the chosen file in the form, so the next click sends it again without
  // another choice.
  await expect.element(page.getByText("notes.csv")).toBeVisible();

  await userEvent.click(start);
  await expect.element(page.getByText("Import queued")).toBeVisible();
  expect(address()).toBe(IMPORTS);
  // Skips the refused form. If no second one had come, the empty default would fail the check of
  // the keys below.
  const [, sent = new FormData()] = forms;
  expect([...sent.keys()]).toEqual(["provider_id", "surface_id", "file"]);
  // Reads the file's content back, since the keys alone would also match if only its name had been
  // sent.
  expect(await new Response(sent.get("file")).text()).toBe("title\nKick-off");
});

test("an address of a service that isn't offered says so", async () => {
  await open(`${IMPORTS}/nobody`);
  await expect.element(page.getByText("Import provider not found")).toBeVisible();
});
