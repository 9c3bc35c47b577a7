/*
 * Drives the hook in a browser through one refused and one accepted removal of the same
 * attachment. The fake service decides the outcome, and each round is judged by three things: the
 * ids left in the cached canvas, the toast on the page, and whether the dialog closed and the
 * callback ran. The hook and the assertions share the app's query client, so the second round
 * starts from the cache that the first one left.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { afterEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import type { Canvas } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions, getCachedCanvas } from "@/client/core/queries/canvases";
import { Toaster } from "@/client/kit/feedback/toaster";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { useAttachmentActions } from "./use-attachment-actions";

// The query client outlives a test, so a canvas cached by one would still be there for the next.
afterEach(() => appQueryClient.clear());

test("an attachment leaves the canvas only when the service has removed it", async () => {
  const removal = "DELETE /canvas/canvas_1/attachments/attachment_1";
  const service = fakeService({ [removal]: () => refuse(403, "Only editors can remove it") });
  const attachments = [{ id: "attachment_1" }, { id: "attachment_2" }];
  appQueryClient.setQueryData(canvasQueryOptions("canvas_1").queryKey, {
    data: { id: "canvas_1", attachments } as Canvas,
  });
  const onDeleteSuccess = vi.fn();
  const { result, act } = await renderHook(
    () =>
      useAttachmentActions({
        canvasId: "canvas_1",
        attachmentId: "attachment_1",
        fileId: undefined,
        filename: undefined,
        onDeleteSuccess,
      }),
    {
      wrapper: ({ children }) => (
        <QueryClientProvider client={appQueryClient}>
          {children}
          <Toaster />
        </QueryClientProvider>
      ),
    },
  );
  // The dialog is opened first, so that finding it closed afterwards shows that `handleDelete`
  // closed it.
  const remove = async () => {
    await act(() => result.current.setIsConfirmDeleteOpen(true));
    await act(() => result.current.handleDelete());
    return getCachedCanvas("canvas_1")?.attachments?.map(({ id }) => id);
  };

  expect(await remove()).toEqual(["attachment_1", "attachment_2"]);
  await expect.element(page.getByText("Only editors can remove it")).toBeVisible();
  expect([result.current.isConfirmDeleteOpen, onDeleteSuccess.mock.calls.length]).toEqual([false, 0]);

  // Replaces the refusal under the same key. The callback's count goes from 0 to 1, so the refused
  // round added nothing to it.
  service.answers[removal] = {};
  expect(await remove()).toEqual(["attachment_2"]);
  await expect.element(page.getByText("Removed from canvas")).toBeVisible();
  expect([result.current.isConfirmDeleteOpen, onDeleteSuccess.mock.calls.length]).toEqual([false, 1]);
});
