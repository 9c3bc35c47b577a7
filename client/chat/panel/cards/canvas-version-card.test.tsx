/*
 * Draws CanvasVersionCard in a browser against a fake service that answers one read, and checks
 * what people see and can press. The helper fixes the clock and hands back the two handlers, so
 * the tests vary just the answer, the version number and whether the canvas is on show.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasHistoryEntry } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { CanvasVersionCard } from "./canvas-version-card";

/**
 * The title is the placeholder for untitled canvases but for its capitals, so the card has to fall
 * back to the canvasTitle it was given.
 */
const ENTRY: CanvasHistoryEntry = {
  id: "history_2",
  version: 2,
  modified_at: "2027-01-01T10:00:00Z",
  source: "assistant",
  author_name: "Ana Ruiz",
  title: "Untitled Canvas",
  content: "# Opening day\n\nIn the old harbour hall.",
};
const READ = "GET /canvas/memo_1/history/history_2";

async function openCard(
  answer: unknown,
  { version = 2, canvasNotVisible = true }: { version?: number; canvasNotVisible?: boolean } = {},
) {
  const service = fakeService({ [READ]: answer });
  const actions = { onToggleCanvas: vi.fn(), onOpenVersionHistory: vi.fn() };
  await openView(
    <CanvasVersionCard
      {...actions}
      canvasId="memo_1"
      canvasTitle="Plan of the day"
      canvasHistory={{ type: "canvas_history", history_id: "history_2", version }}
      eventCreatedAt="2027-01-01T10:00:05Z"
      nowMs={Date.parse("2027-01-01T12:00:00Z")}
      canvasNotVisible={canvasNotVisible}
    />,
    { user: {} },
  );
  return { ...actions, service };
}

test("a version shows who wrote it and how it begins, and leads to the canvas and its history", async () => {
  const { onToggleCanvas, onOpenVersionHistory } = await openCard({ data: ENTRY });
  // Two hours lie between modified_at at 10:00 and the fixed clock at 12:00.
  await expect.element(page.getByText("Version 2 · Korvel for Ana Ruiz · 2 hours ago")).toBeVisible();
  await expect
    .element(page.getByTestId("document-history-preview-content"))
    .toHaveTextContent("harbour hall");
  expect(page.getByTitle("Plan of the day").elements()).not.toHaveLength(0);

  await userEvent.click(page.getByRole("button", { name: "View history for canvas version 2" }));
  expect(onOpenVersionHistory).toHaveBeenCalledWith("history_2");
  // The history button lies over a button that covers the whole card; its click must not open the
  // canvas as well.
  expect(onToggleCanvas).not.toHaveBeenCalled();
  await userEvent.click(page.getByRole("button", { name: "Open canvas" }));
  expect(onToggleCanvas).toHaveBeenCalledOnce();
});

test("the first version has no history, and a canvas on show can't be opened", async () => {
  // Version 1 has nothing before it, so the card offers no history button. Empty content without a
  // stored state gives the note in place of a preview.
  await openCard({ data: { ...ENTRY, content: "" } }, { version: 1, canvasNotVisible: false });
  await expect.element(page.getByText("No content yet")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Canvas is open" })).toBeDisabled();
  expect(page.getByRole("button", { name: /history/ }).query()).toBeNull();
});

test("a version that is gone leaves its card", async () => {
  await openCard(() => refuse(404));
  await expect.element(page.getByText("Preview unavailable")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Open canvas" })).toBeEnabled();
});
