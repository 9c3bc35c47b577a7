/*
 * Renders ErrorState inside a stubbed feedback dialog and goes through retrying, copying the
 * request id and reporting to support. The order of the steps counts: the clipboard first refuses
 * and later accepts, and the same button is clicked both times.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { openView } from "@/client/testing/open-view";
import { ErrorState } from "./error-state";

test("a failed page can be retried, and reported with what support needs", async () => {
  const retry = vi.fn();
  const openFeedbackDialog = vi.fn();
  const copy = vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("refused"));
  const error = { detail: "The folder is locked", status_code: 409, request_id: "req_1" };
  const screen = await openView(
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog: () => {} }}>
      <ErrorState error={error} onRetry={retry} showHomeLink />
    </FeedbackDialogContext>,
    { address: "/folders/1?view=all" },
  );
  await expect.element(screen.getByText("The folder is locked. An unexpected")).toBeVisible();
  await userEvent.click(screen.getByRole("button", { name: "Try again" }));
  expect(retry).toHaveBeenCalledOnce();
  const requestId = screen.getByRole("button", { name: "req_1" });
  // Takes `aria-hidden="false"` on the button's last child as the sign of a confirmed copy. It is
  // a function so that polling reads the page anew.
  const tick = () => requestId.element().lastElementChild?.ariaHidden === "false";
  await userEvent.click(requestId);
  expect(copy).toHaveBeenCalledWith("req_1");
  expect(tick(), "nothing was copied").toBe(false);
  copy.mockResolvedValue();
  await userEvent.click(requestId);
  await expect.poll(tick).toBe(true);
  await userEvent.click(screen.getByRole("button", { name: "Contact support" }));
  // The address has `?view=all`, but the report names the path alone.
  expect(openFeedbackDialog.mock.lastCall?.[0].initialFeedback).toContain(
    "Detail: The folder is locked\nRequest ID: req_1\nPage: /folders/1\n",
  );
});
