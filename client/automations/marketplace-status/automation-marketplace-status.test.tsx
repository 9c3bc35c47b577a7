/*
 * Runs the status button in a real browser page against a fake service, once for a listing that is
 * up to date and once for one that has changes. The first test goes through the delay before the
 * source status is asked for again, the second through the dialogs that follow the button. Both
 * start from answerWith, whose answers can be replaced while a test runs.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AgentTemplatePublication, Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { AutomationMarketplaceStatus } from "./automation-marketplace-status";

const canvas: Canvas = {
  id: "memo_digest",
  type: "detailed",
  canvas_type: "agent",
  title: "Digest",
  published_template_canvas_id: "memo_listing",
};
const PUBLICATIONS = "/canvas/memo_digest/agent_template_publications";
/**
 * Serves both as the key of the answer and as the name under which the requests are counted.
 */
const SOURCE_STATUS = `GET ${PUBLICATIONS}/source_status`;
/**
 * The cast allows a publication with just the fields given here.
 */
const live = { id: "publication_1", version: 1, status: "approved" } as AgentTemplatePublication;
const options = { user: {}, features: { agent_templates: true } };

/**
 * Only the source status depends on hasChanges. The changes themselves are the same either way,
 * and they name "triggers" although neither side holds any.
 */
function answerWith(hasChanges: boolean) {
  const state = { content: "Write five lines." };
  return fakeService({
    [`GET ${PUBLICATIONS}`]: {
      data: { publications: [live], latest_approved: live, template_canvas_id: "memo_listing" },
    },
    [SOURCE_STATUS]: { data: { has_unpublished_changes: hasChanges } },
    [`GET ${PUBLICATIONS}/source_changes`]: {
      data: {
        baseline_version: 1,
        baseline_status: "approved",
        changed_fields: ["title", "content", "triggers"],
        baseline: { ...state, title: "" },
        current: { content: "Write three lines.", title: "Digest" },
      },
    },
  });
}

test("a published automation leads to its listing, and tells once somebody has paused that it differs", async () => {
  const service = answerWith(false);
  const { address } = await openView(
    <AutomationMarketplaceStatus canvas={canvas} watchContentEdits={false} />,
    options,
  );
  await userEvent.click(page.getByRole("button", { name: "Published to Marketplace. View in Marketplace" }));
  await expect.poll(address).toBe("/m/memo_listing");

  // Only these two timers are faked, so the test decides when the delay ends while promises go on
  // as usual.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  // Replaced after the first answer has been used, so the button can change only if the status is
  // asked for again.
  service.answers[SOURCE_STATUS] = { data: { has_unpublished_changes: true } };
  const timesAsked = () => service.asked().filter((name) => name === SOURCE_STATUS).length;
  // Requests made so far don't matter, so the checks below compare with this count.
  const earlier = timesAsked();
  for (const title of ["Digest o", "Digest of"]) {
    // The canvas prop stays as it was. The edit arrives through the cache alone, which is where
    // the component has to notice it.
    appQueryClient.setQueryData(canvasQueryOptions(canvas.id).queryKey, { data: { ...canvas, title } });
    vi.advanceTimersByTime(3000);
  }
  // 6000 ms have passed since the first edit but only 3000 since the second, so the second must
  // have started the wait anew.
  expect(timesAsked()).toBe(earlier);
  // Makes it 4000 ms since the last edit. The wait therefore ends after more than 3000 and at most
  // 4000.
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  await expect.element(page.getByRole("button", { name: "Unpublished updates" })).toBeVisible();
  // Two edits in a row lead to one request, not two.
  expect(timesAsked()).toBe(earlier + 1);
});

test("changes are shown beside the version they are compared with, and can be submitted from there", async () => {
  answerWith(true);
  await openView(<AutomationMarketplaceStatus canvas={canvas} watchContentEdits={false} />, options);
  await userEvent.click(page.getByRole("button", { name: "Unpublished updates" }));
  const dialog = page.getByRole("dialog", { name: "Unpublished updates" });
  await expect.element(dialog).toHaveTextContent("Changes since version 1 (approved).");
  const headings = dialog.getByRole("heading", { level: 3 });
  // Three fields are named as changed but two headings are expected: triggers are left out, and
  // content goes by "Instructions".
  await expect
    .poll(() => headings.elements().map((each) => each.textContent))
    .toEqual(["Title", "Instructions"]);
  await expect.element(dialog.getByRole("deletion").first()).toHaveTextContent("Removed Untitled automation");
  await userEvent.click(dialog.getByRole("button", { name: "Submit changes" }));
  // The publishing dialog belongs to the status component, so this shows that submitting gets back
  // to it from the changes dialog.
  await expect.element(page.getByRole("dialog", { name: "Publish to Marketplace" })).toBeVisible();
});
