/*
 * Checks how older versions of an attached file are previewed and restored in the panel. `openTab`
 * puts a canvas at version 5 into the query cache, and `Tab` renders the panel from there, so a
 * restored version has to go through the cache to become visible. An `output` element prints the
 * current version and the file that the shared tab state holds as previewed. That makes both
 * observable without a look into the panel.
 */
import { useQuery } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { AttachmentRevision, Canvas, CanvasAttachment, FileRecord } from "@/api/types";
import { PanelTabStateProvider, usePanelTabState } from "@/client/canvas/tabs/panel-tab-state";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { CanvasAttachmentPanel } from "./canvas-attachment-panel";

const VERSIONS = "/canvas/memo_1/attachments/att_1/versions";

const fileOf = (version: number): FileRecord => ({
  id: `file_${version}`,
  filename: `v${version}.zip`,
  content_type: "application/zip",
});

/**
 * Version and file are separate because a restored file gets a new number: `attachmentAt(6,
 * fileOf(2))` is version 6 with the name "v2.zip".
 */
const attachmentAt = (version: number, file = fileOf(version)): CanvasAttachment => ({
  id: "att_1",
  name: file.filename,
  version,
  data: { type: "file", file },
});

const revision = (version: number): AttachmentRevision => ({
  id: `rev_${version}`,
  version,
  created_at: "2026-12-01T08:00:00Z",
  source: "user",
  author: ana,
  name: fileOf(version).filename,
  file: fileOf(version),
});

/** The panel as the canvas's page shows it, from the cached record. */
function Tab({ canEdit }: { readonly canEdit: boolean }) {
  // Never stale, so mounting uses the seeded record and doesn't ask the fake service, which has no
  // answer for the canvas.
  const { data } = useQuery({ ...canvasQueryOptions("memo_1"), staleTime: Number.POSITIVE_INFINITY });
  const attachment = data?.data.attachments?.[0];
  const tabState = usePanelTabState();
  if (!attachment) return null;
  return (
    <>
      <button type="button" onClick={() => tabState?.openFileHistory("att_1")}>
        Version history
      </button>
      <output>
        {attachment.version}, {tabState?.previewedFiles.get("att_1")?.filename ?? "current"}
      </output>
      <CanvasAttachmentPanel canvasId="memo_1" attachment={attachment} canEdit={canEdit} isActive />
    </>
  );
}

/**
 * Leaves the history open. The versions are listed newest first, and restoring version 2 is
 * answered with version 6.
 */
async function openTab(canEdit = true) {
  const service = fakeService({
    [`GET ${VERSIONS}`]: {
      data: [5, 4, 3, 2, 1].map(revision),
      page_info: { has_next_page: false, end_cursor: null },
    },
    [`POST ${VERSIONS}/rev_2/restore`]: { data: attachmentAt(6, fileOf(2)) },
  });
  const canvas: Canvas = { id: "memo_1", title: "Plan", type: "detailed", attachments: [attachmentAt(5)] };
  // Has to come before the view opens, since `Tab` renders nothing without the record.
  appQueryClient.setQueryData(canvasQueryOptions("memo_1").queryKey, { data: canvas });
  await openView(
    <PanelTabStateProvider activePanelTab="attachment:att_1" onClosePanelTab={() => {}}>
      <Tab canEdit={canEdit} />
    </PanelTabStateProvider>,
    { user: ana },
  );
  await page.getByRole("button", { name: "Version history" }).click();
  return service;
}

const banner = page.getByRole("status", { name: "Viewing historical file version 2" });
/**
 * The banner has the role "status" too, as `output` does by default. The comma in "5, v2.zip"
 * tells them apart.
 */
const shown = page.getByRole("status").filter({ hasText: "," });

test("an older version is looked at in place and becomes the current one", async () => {
  const { requests } = await openTab();
  // Counts from zero, and the current version 5 has no such button: the buttons belong to 4, 3, 2
  // and 1, so the third is version 2.
  await page.getByRole("button", { name: "Preview" }).nth(2).click();
  await expect.element(banner).toBeVisible();
  // The current version stays 5 during a preview; only the previewed file changes.
  await expect.element(shown).toHaveTextContent("5, v2.zip");

  await page.getByRole("button", { name: "Restore this version" }).click();
  // Searched for within the dialog, because "Restore" also fits the names of the buttons that lead
  // to it.
  await page.getByRole("alertdialog").getByRole("button", { name: "Restore" }).click();
  await expect.element(page.getByText("Version 2 restored")).toBeVisible();
  await expect.element(banner).not.toBeInTheDocument();
  // Shows both effects of the restore: the cached attachment has moved to 6 and the preview has
  // been cleared.
  await expect.element(shown).toHaveTextContent("6, current");
  const request = requests.find(({ method }) => method === "POST");
  // The request names the version that was current when the restore was chosen, so the service can
  // refuse if the file has changed since.
  expect(await request?.json()).toEqual({ expected_version: 5 });
});

test("a version that the service doesn't restore leaves everything as it was", async () => {
  const { answers } = await openTab();
  answers[`POST ${VERSIONS}/rev_2/restore`] = () => refuse(409, "This file has changed");
  // The third button again belongs to version 2, this time straight from the history without a
  // preview.
  await page.getByRole("button", { name: "Restore" }).nth(2).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Restore" }).click();
  await expect.element(page.getByText("This file has changed")).toBeVisible();
  // The confirmation closes after a refusal as well, while the history stays open for another try.
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  await expect.element(page.getByRole("heading", { name: "File history" })).toBeVisible();
});

test("readers look at versions and save them, and restore none", async () => {
  await openTab(false);
  // Waits for the loaded history, as the missing restore buttons would prove nothing before that.
  await expect.element(page.getByRole("button", { name: "Download version 5" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Restore" })).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Preview" }).nth(2).click();
  await expect.element(banner).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Restore this version" })).not.toBeInTheDocument();
});
