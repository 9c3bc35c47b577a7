import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { ErrorState } from "./error-state";

afterEach(() => {
  vi.restoreAllMocks();
});

test("a failed page can be retried, and reported with what support needs", async () => {
  const retry = vi.fn();
  const openFeedbackDialog = vi.fn();
  const copy = vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("refused"));
  const error = { detail: "The folder is locked", status_code: 409, request_id: "req_1" };
  const view = () => <ErrorState error={error} onRetry={retry} showHomeLink />;
  const router = createRouter({
    routeTree: createRootRoute({ component: view, notFoundComponent: view }),
    history: createMemoryHistory({ initialEntries: ["/folders/1?view=all"] }),
  });
  const screen = await render(
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
      <RouterProvider router={router as never} />
    </FeedbackDialogContext>,
  );
  await expect.element(screen.getByText("The folder is locked. An unexpected")).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Try again" }));
  expect(retry).toHaveBeenCalledOnce();
  await userEvent.click(screen.getByRole("button", { name: "req_1" }));
  expect(copy).toHaveBeenCalledWith("req_1");
  await userEvent.click(screen.getByRole("button", { name: "Contact support" }));
  expect(openFeedbackDialog.mock.lastCall?.[0].initialFeedback).toContain(
    "Detail: The folder is locked\nRequest ID: req_1\nPage: /folders/1\n",
  );
});
