/*
 * Runs the comparison dialog in a real browser, from the app event that a card sends to the marks
 * on the screen. `compare` mounts the dialog and emits the first action; later events go straight
 * to `appEvents`, since the dialog is already mounted. `marks` and `chipsOf` read the result from
 * the page, and `fakeService` stands in for the answers of the service.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ActionItemAction, ResourceOption } from "@/api/types";
import { appEvents } from "@/client/core/api/app-events";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ActionItemDiffDialog } from "./action-item-diff-dialog";

const dialog = page.getByRole("dialog");

/**
 * Mounts before it emits, so that the dialog is listening when the event goes out. It doesn't wait
 * for the dialog, whose code loads late; the tests poll for that.
 */
async function compare(action: ActionItemAction): Promise<void> {
  await openView(<ActionItemDiffDialog />, { user: {} });
  appEvents.emit("view-action-item-diff", action);
}

/** What is marked on either side, in order. */
function marks(): string[] {
  return [...document.querySelectorAll("[role=dialog] :is(del, ins)")].map(
    (mark) => `${mark.localName} ${mark.textContent}`,
  );
}

/**
 * Takes a chip to be a span with a screen reader label directly inside. A chip whose background
 * marks it as changed gets " *" at its end, so "State: Open *" is a changed state.
 */
function chipsOf(side: "Current" | "Proposed"): string[] {
  return [...document.querySelectorAll(`[role=dialog] [aria-label=${side}] span:has(> .sr-only)`)].map(
    (chip) => `${chip.textContent}${/bg-(added|removed)/.test(chip.className) ? " *" : ""}`,
  );
}

/**
 * The due dates name the same day in two notations and the lists differ in nothing but their id,
 * so exactly one change is expected.
 */
const MOVED_TASK = {
  type: "google_tasks_task",
  title: "Send the dates",
  due: "2027-01-08T00:00:00.000Z",
  task_list: { id: "other", title: "Launch" },
  task_reference: { title: "Send the dates", due: "2027-01-08", task_list: { id: "one", title: "Launch" } },
};

test("a change is compared field by field until somebody closes it, and the next takes its place", async () => {
  await compare(MOVED_TASK);
  await expect.element(dialog.getByRole("heading", { name: "Send the dates" })).toBeVisible();
  // A list of the same name is another one.
  await expect.element(dialog.getByText("1 modifications")).toBeVisible();
  await expect.element(dialog.getByText("No notes").first()).toBeVisible();

  // Arrives while the first comparison is still open. With an empty `ref_label` and no `ref`, the
  // server's name becomes the heading.
  appEvents.emit("view-action-item-diff", {
    type: "mcp_apply_change",
    mcp_server_name: "Helpdesk",
    ref_label: "",
    diff_from: "Open on Monday",
    diff_to: "Open on Friday",
  });
  await expect.element(dialog.getByRole("heading", { name: "Helpdesk" })).toBeVisible();
  expect(marks()).toEqual(["del Monday", "ins Friday"]);
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
});

test("short values show on either side what they are and which changed", async () => {
  // Neither null labels against an empty list nor the same assignees in another order may be
  // marked. The changed state is marked on its chip, yet the count is expected to stay at 0.
  await compare({
    type: "github_issue_update",
    title: "Tables",
    state: "closed",
    labels: null,
    assignees: ["b", "a"],
    issue_reference: { title: "Tables", state: "open", labels: [], assignees: ["a", "b"] },
  });
  await expect.element(dialog.getByText("0 modifications")).toBeVisible();
  expect(chipsOf("Current")).toEqual([
    "State: Open *",
    "Issue Type: No issue type",
    "Labels: ",
    "Assignees: a - b",
  ]);
  expect(chipsOf("Proposed")[0]).toBe("State: Closed *");
});

test("an issue's properties get the pictures of what they show", async () => {
  // Knows EDT but not PLT, so a picture can appear on the current side and none on the proposed
  // one.
  const teams: ResourceOption[] = [{ key: "EDT", label: "Editor", image_url: "data:image/png;base64,edt" }];
  fakeService({ "GET /action_items/linear/teams": { data: teams } });
  const same = { title: "Tables", priority: "high", team_with_properties: { labels: [] } };
  await compare({
    type: "issue_update",
    ...same,
    team_with_properties: { labels: [], team_key: "PLT" },
    issue_reference: { ...same, identifier: "EDT-1", team: { key: "EDT" } },
  });
  await expect.element(dialog.getByRole("heading", { name: "EDT-1" })).toBeVisible();
  await expect.element(dialog.getByText("1 modifications")).toBeVisible();
  const [current, proposed] = [chipsOf("Current"), chipsOf("Proposed")];
  expect(current.filter((chip) => chip.endsWith("*"))).toEqual(["Team: EDT *"]);
  expect(proposed.filter((chip) => chip.endsWith("*"))).toEqual(["Team: PLT *"]);
  expect(current).toContain("Labels: No labels");
  // The teams are asked for separately, so their pictures may come after the chips.
  await vi.waitFor(() => {
    const pictures = [...document.querySelectorAll("[role=dialog] img, [role=dialog] .zr_option_mark")];
    expect(pictures.map((picture) => picture.closest("section")?.ariaLabel)).toContain("Current");
    expect(pictures.map((picture) => picture.closest("section")?.ariaLabel)).not.toContain("Proposed");
  });
});

/**
 * A string replacement with `$&` would put the matched text there. The edit has to keep these
 * characters literally.
 */
const EDIT = {
  type: "canvas_edit",
  canvas_reference: { id: "canvas_1", title: "Plan" },
  old_str: "on Monday",
  new_str: "on $& Friday",
};

// The marks are the same in both rows: when the passage is gone, the old and the new passage are
// compared by themselves. The shared "on" stays unmarked.
test.each([
  ["as it is by now", "Ship it\non Monday.", "1 modifications", ["del Monday", "ins $& Friday"]],
  ["that somebody has changed", "Ship it.", "Canvas may have changed", ["del Monday", "ins $& Friday"]],
])("an edit is shown in its canvas %s", async (_, content, text, marked) => {
  fakeService({ "GET /canvas/canvas_1": { data: { id: "canvas_1", content } } });
  await compare(EDIT);
  await expect.element(dialog.getByText(text)).toBeVisible();
  expect(marks()).toEqual(marked);
});

test("opened again, an edit is shown in what the canvas holds by then", async () => {
  const canvas = (content: string) => ({ data: { id: "canvas_1", content } });
  const { answers } = fakeService({ "GET /canvas/canvas_1": canvas("Ship it on Monday.") });
  await compare(EDIT);
  await expect.element(dialog.getByText("1 modifications")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
  // The first answer may still be cached. A second opening that trusted it would find the passage
  // and show a modification.
  answers["GET /canvas/canvas_1"] = canvas("Ship it.");
  appEvents.emit("view-action-item-diff", EDIT);
  await expect.element(dialog.getByText("Canvas may have changed")).toBeVisible();
});

test("an edit of a canvas that can't be read says so", async () => {
  fakeService();
  await compare(EDIT);
  await expect.element(dialog.getByText("Error loading canvas")).toBeVisible();
});

test("what has nothing to be compared with opens nothing, and an unknown type is reported", async () => {
  const report = vi.spyOn(crashReporter, "captureMessage");
  await compare({ type: "folder_upsert", name: "New", folder_reference: null });
  appEvents.emit("view-action-item-diff", { type: "constructor" });
  // One report for two events: the folder is of a known type and merely lacks a counterpart.
  // "constructor" is a name that plain objects inherit, so a careless lookup would take it for
  // known.
  await vi.waitFor(() => expect(report).toHaveBeenCalledOnce());
  expect(report.mock.lastCall?.[2]).toEqual({ actionItemType: "constructor" });
  expect(dialog.elements()).toEqual([]);
});
