/*
 * Renders one chip with fewer and fewer items, and checks its text, its tooltip and that nothing
 * is left of it on an empty canvas.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ActionItem } from "@/api/types";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { ActionItemsProgressChip } from "./action-items-progress-chip";

function item(type: string, status?: "accepted" | "rejected"): ActionItem {
  // Without a status there is no result, which counts as pending.
  return { id: type, action: { type }, result: status && { status } };
}

test("a canvas shows how many of its proposed changes are decided, and where they go", async () => {
  // The first two belong to one system though their types begin differently; the last fits no
  // known prefix and counts as unknown.
  const items = [
    item("issue_create", "accepted"),
    item("linear_project_update", "rejected"),
    item("slack_message"),
    item("something_new"),
  ];
  const view = await render(<ActionItemsProgressChip canvas={{ action_items: items }} />, {
    wrapper: TooltipProvider,
  });
  await page.getByText("2 of 4").hover();
  await expect.element(page.getByText("2 of 4 action items")).toBeVisible();
  await expect.element(page.getByText("2 items · 1 accepted · 1 rejected")).toBeVisible();
  // Only the two decided items are left, so "2 of 4" turns into "2 done".
  await view.rerender(<ActionItemsProgressChip canvas={{ action_items: items.slice(0, 2) }} />);
  await expect.element(page.getByText("2 done")).toBeVisible();
  await view.rerender(<ActionItemsProgressChip canvas={{ action_items: [] }} />);
  expect(view.container.textContent).toBe("");
});
