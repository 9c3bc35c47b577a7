/*
 * Drives the local import from the menu to the closed dialog, with a scripted desktop host and a
 * fake service in place of the real ones. openDialog sets the scan's answer, renders the menu and
 * clicks its way in; each test then works through the shared locators. The tests cover a partial
 * failure with a retry, selection across a search, and an empty scan.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { desktopHost } from "@/client/testing/desktop-host";
import { fakeService } from "@/client/testing/fake-service";
import { fakeStorage } from "@/client/testing/fake-storage";
import { openView } from "@/client/testing/open-view";
import type { LocalSkillCandidate } from "@/shared/bridge/payloads/skills";
import { SkillImportMenu } from "../skill-import-menu";

desktopHost.answer("get-access-token", () => "token");

/**
 * The changes are spread last, so they win over the defaults of two files and 2048 bytes.
 */
const candidate = (id: string, changes: Partial<LocalSkillCandidate> = {}): LocalSkillCandidate => ({
  ...{ id, folderName: id, sources: ["agent_skills"], displayPaths: [`~/skills/${id}`] },
  ...{ fileCount: 2, totalBytes: 2048 },
  ...changes,
});

const dialog = page.getByRole("dialog", { name: "Import local skills" });
const button = (name: string) => dialog.getByRole("button", { name, exact: true });
const box = (name: string) => dialog.getByRole("checkbox", { name, exact: true });

async function openDialog(...candidates: LocalSkillCandidate[]) {
  // Must be set before the click on the menu item, because the scan starts as soon as the dialog's
  // content mounts.
  desktopHost.answer("scan-local-skills", () => ({ candidates }));
  const service = fakeService({
    ...fakeStorage(),
    "POST /skills/install": { data: null },
  });
  await openView(<SkillImportMenu onZipFile={() => {}} />, { user: {} });
  await page.getByRole("button", { name: "Import skill" }).click();
  await page.getByRole("menuitem", { name: "Find skills on this computer" }).click();
  return service;
}

test("skills that failed to be imported stay selected, to try again", async () => {
  const service = await openDialog(
    candidate("notes", { displayPaths: ["~/a/notes", "~/b/notes"] }),
    candidate("plan", { fileCount: 1, totalBytes: 0 }),
    candidate("review"),
  );
  await expect.element(dialog.getByText("-> ~/b/notes")).toBeVisible();
  await expect.element(dialog.getByText("1 file · 0 B")).toBeVisible();
  const content = new Uint8Array([1]);
  // Read on each call of the answer below, so flipping it later lets the retry of "plan" succeed
  // without a new answer.
  let isGone = true;
  desktopHost.answer("package-local-skill", ({ candidateId }) =>
    candidateId === "plan" && isGone
      ? { success: false, error: "SKILL.md was not found." }
      : { success: true, filename: `${candidateId}.zip`, content },
  );
  await button("Import selected").click();
  // "notes" and "review" go through while "plan" is refused, hence 2 and 1.
  await expect.element(dialog.getByText("2 imported, 1 failed")).toBeVisible();
  await expect.element(dialog.getByText("SKILL.md was not found.")).toBeVisible();
  await expect.element(button("Done")).toBeVisible();
  await expect.element(box("notes")).toBeDisabled();
  await expect.element(box("plan")).toBeChecked();

  isGone = false;
  await button("Import selected").click();
  // The second run holds only "plan", so its toast counts 1 and not 3.
  await expect.element(page.getByText("1 skill imported")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  // Two requests come from the first run and one from the retry. The refused "plan" asked for
  // nothing, as its packaging failed before any upload.
  expect(service.asked().filter((request) => request === "POST /skills/install")).toHaveLength(3);
});

test("all are selected at once, also those that the search hides", async () => {
  await openDialog(candidate("notes"), candidate("plan"));
  await expect.element(box("Select all")).toBeChecked();
  await box("Select all").click();
  await expect.element(button("Import selected")).toBeDisabled();
  await userEvent.fill(dialog.getByRole("searchbox"), "PLA");
  await expect.element(box("notes")).not.toBeInTheDocument();
  // Clicked while "notes" is filtered out of the list; the end of the test shows that it was
  // selected all the same.
  await box("Select all").click();
  await userEvent.fill(dialog.getByRole("searchbox"), "x");
  await expect.element(dialog.getByText("No skills match your search")).toBeVisible();
  await userEvent.fill(dialog.getByRole("searchbox"), "");
  await expect.element(box("notes")).toBeChecked();
});

test("a computer without skills says so", async () => {
  await openDialog();
  await expect.element(dialog.getByText("No local skills found")).toBeVisible();
  // Without candidates nothing is selectable, so the button is left out rather than disabled.
  await expect.element(button("Import selected")).not.toBeInTheDocument();
});
