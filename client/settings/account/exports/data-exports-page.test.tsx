/*
 * Drives the whole data exports page against a fake service whose answers can be replaced while a
 * test runs. A test opens the page with a set of answers, swaps one to imitate a change on the
 * server, acts as a user and checks what the page shows. Counting the list requests tells whether
 * the page is still following an export. The tests cover admins and members, and both successful
 * and refused requests.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { DataExport } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { DataExportsPage } from "./data-exports-page";

// Loads the toast module ahead of time, so that waiting for its first import doesn't fall within a
// test that looks for a message.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

const completed: DataExport = {
  id: "export_1",
  type: "user_usage_summary_v1",
  format: "csv",
  filename: "usage.csv",
  status: "completed",
  error_message: null,
  created_at: "2026-12-03T10:00:00Z",
  creator: { id: "user_ben", full_name: "Ben Okafor", type: "user" },
  file_size_rows: 1234,
  file_size_bytes: 1536,
  download_url: "https://files.example/usage.csv",
};

/**
 * Always a single, last page, so nothing more is loaded on scrolling.
 */
const listOf = (...data: DataExport[]) => ({ data, page_info: { has_next_page: false, end_cursor: null } });

async function open(answers: Record<string, unknown>, role: "admin" | "member" = "admin") {
  const service = fakeService(answers);
  const view = (
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <DataExportsPage />
      </FeedbackDialogContext>
    </SidebarProvider>
  );
  await openView(view, { user: { role } });
  // Counts reads of the list only; starting or deleting an export goes by another name.
  const reads = () => service.asked().filter((name) => name === "GET /data/exports").length;
  return { service, reads };
}

const button = (name: string) => page.getByRole("button", { name });
/**
 * This finds the control for members too: without an address DataExportActions gives the element
 * the link role itself.
 */
const download = page.getByRole("link", { name: "Download usage.csv" });

test("a new export is followed until it is done, and then no longer", async () => {
  // The fake clock also moves along with real time, so waiting assertions still work between the
  // explicit jumps.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const { service, reads } = await open({
    "GET /data/exports": listOf(),
    "POST /data/exports": { data: completed },
  });
  await expect.element(page.getByText("No exports yet")).toBeVisible();
  await vi.advanceTimersByTimeAsync(20_000);
  // Twenty seconds over an empty list bring no second read, since nothing is in progress.
  expect(reads()).toBe(1);

  const inProgress: DataExport = {
    ...completed,
    status: "pending",
    download_url: null,
    file_size_rows: null,
  };
  // Replaced before the press, because starting an export makes the page read the list again. The
  // POST answers with a completed export, so the "Pending" seen below must come from the list.
  service.answers["GET /data/exports"] = listOf(inProgress);
  await userEvent.click(button("New export"));
  await expect.element(page.getByText("Export started")).toBeVisible();
  // The button is disabled while the export is being created, yet must not lose the keyboard's
  // focus.
  await expect.element(button("New export")).toHaveFocus();
  await expect.element(page.getByText("Pending")).toBeVisible();
  await expect.element(page.getByRole("note", { name: "Export is still being generated" })).toBeVisible();
  await expect
    .element(page.getByRole("note", { name: "Cannot delete an export while it is still being generated" }))
    .toBeVisible();

  service.answers["GET /data/exports"] = listOf(completed);
  // Five seconds are enough for the page to ask again by itself and see the finished export.
  await vi.advanceTimersByTimeAsync(5000);
  await expect.element(page.getByText("Completed", { exact: true })).toBeVisible();
  await expect.element(download).toHaveAttribute("href", completed.download_url);
  // Row 0 is the header. The cells' texts run together: "Completed", "1,234" rows and "1.5 KB",
  // which is 1536 / 1024.
  await expect.element(page.getByRole("row").nth(1)).toHaveTextContent("Completed1,2341.5 KB");
  // The count is taken once the export is done; another twenty seconds must not raise it.
  const done = reads();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(reads()).toBe(done);
});

test("an export is deleted after a question, and stays listed when that fails", async () => {
  const { service } = await open({
    "GET /data/exports": listOf(completed),
    "DELETE /data/exports/export_1": () => refuse(500, "Not now"),
  });
  const remove = async () => {
    await userEvent.click(button("Delete usage.csv"));
    await expect.element(page.getByText("This removes the export record and its CSV file.")).toBeVisible();
    await userEvent.click(page.getByRole("alertdialog").getByRole("button", { name: "Delete" }));
  };
  await remove();
  await expect.element(page.getByText("Not now")).toBeVisible();
  // After the refusal the row is still there and its button works again, so the deletion can be
  // repeated.
  await expect.element(button("Delete usage.csv")).toBeEnabled();

  service.answers["DELETE /data/exports/export_1"] = { data: null };
  // The list has to be empty before the second attempt, as the page reads it again after deleting.
  service.answers["GET /data/exports"] = listOf();
  await remove();
  await expect.element(page.getByText("Export deleted")).toBeVisible();
  await expect.element(page.getByText("No exports yet")).toBeVisible();
  // The pressed delete button vanished with its row, so focus moves to a button that remains.
  await expect.element(button("New export")).toHaveFocus();
});

test("an export that another admin deleted leaves the list when deleting it fails", async () => {
  const { service } = await open({
    "GET /data/exports": listOf(completed),
    "DELETE /data/exports/export_1": () => refuse(404, "Data export not found"),
  });
  await userEvent.click(button("Delete usage.csv"));
  // Emptied while the question is open, so the read that follows the refusal no longer finds the
  // export. The message and the empty list must both show.
  service.answers["GET /data/exports"] = listOf();
  await userEvent.click(page.getByRole("alertdialog").getByRole("button", { name: "Delete" }));
  await expect.element(page.getByText("Data export not found")).toBeVisible();
  await expect.element(page.getByText("No exports yet")).toBeVisible();
});

test("members see the exports and are told why they can do nothing with them", async () => {
  // The type and the time are deliberately unusable: an unknown type is shown as it stands, and
  // "soon" can't be read as a date, which gives "Unknown time".
  const failed: DataExport = {
    ...completed,
    id: "export_2",
    type: "other_v1",
    status: "failed",
    error_message: "Took too long",
    created_at: "soon",
  };
  await open({ "GET /data/exports": listOf(completed, failed) }, "member");
  await expect.element(button("New export")).toBeDisabled();
  await expect.element(page.getByRole("note", { name: "Only admins can create exports" })).toBeVisible();
  // Both exports share a filename, hence first(). The completed one does have an address, which a
  // member's link must not carry.
  await expect.element(download.first()).not.toHaveAttribute("href");
  await expect.element(button("Delete usage.csv").first()).toBeDisabled();
  await expect.element(page.getByRole("row").nth(2)).toHaveTextContent("other_v1Unknown time");
  await userEvent.hover(page.getByText("Failed", { exact: true }));
  await expect.element(page.getByText("Took too long")).toBeVisible();
});

test("a list that can't be read is tried again, and exports can be started meanwhile", async () => {
  const { service } = await open({ "GET /data/exports": () => refuse(500, "The list is being moved") });
  await expect.element(page.getByText("Failed to load exports")).toBeVisible();
  await expect.element(button("New export")).toBeEnabled();
  // Completed but without an address: the one case in which an admin is told that the download is
  // unavailable.
  service.answers["GET /data/exports"] = listOf({ ...completed, download_url: null });
  await userEvent.click(button("Try again"));
  await expect.element(page.getByRole("note", { name: "Download is unavailable" })).toBeVisible();
});
