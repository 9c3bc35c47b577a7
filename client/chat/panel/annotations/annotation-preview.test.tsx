/*
 * Tests the list of comments in a browser: what changes once a comment's picture is stored, when
 * the comments can be discarded, and how the keyboard gets in and out. One file comment serves in
 * two states, uploading and uploaded, next to a quote that has nothing to open.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { FileAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import { openView } from "@/client/testing/open-view";
import { AnnotationPreview } from "./annotation-preview";
import type { AnnotationViewModel } from "./annotation-view-model";
import { toPendingAnnotationView } from "./pending-annotation-view";

/**
 * The picture is inline, so no test waits for the network. The endings `#local` and `#stored` make
 * two different addresses of it, which lets a test tell which one was opened.
 */
const PICTURE = "data:image/gif;base64,R0lGODlhAQABAAAAACw=";

const comment = {
  type: "file_annotation",
  localId: "a1",
  fileId: "f1",
  fileName: "plan.pdf",
  fileContentType: "application/pdf",
  body: "Move this up",
  target: { type: "pdf_point", page_number: 2 },
  screenshotBlobUrl: `${PICTURE}#local`,
} as const;
const uploading: FileAnnotationAttachment = {
  ...comment,
  uploading: true,
  uploadProgress: 40,
  tempId: "a1",
  abortController: new AbortController(),
};
const uploaded: FileAnnotationAttachment = {
  ...comment,
  screenshotFileId: "f2",
  screenshotSignedUrl: `${PICTURE}#stored`,
};
const quote: AnnotationViewModel = {
  kind: "chat_message",
  id: "q1",
  selectedText: "two chairs",
  body: "Why?",
};

test("a comment's picture opens from the list as soon as it is stored, and not before", async () => {
  const open = vi.fn();
  const preview = (attachment: FileAnnotationAttachment) => (
    <AnnotationPreview annotations={[quote, toPendingAnnotationView(attachment, open)]} />
  );
  const { rerender } = await openView(preview(uploading));
  // The summary counts both comments, though only one of them is uploading.
  await userEvent.click(page.getByRole("button", { name: "Uploading 2 annotations" }));
  await expect.element(page.getByText("“two chairs”")).toBeVisible();
  await expect.element(page.getByText("Page 2")).toBeVisible();
  await expect.element(page.getByText("Uploading screenshot")).toBeVisible();
  const body = page.getByRole("button", { name: "Move this up" });
  await expect.element(body).toBeDisabled();
  // A locator looks its element up at each use, so this one can find nothing now and the button
  // after the rerender.
  const thumbnail = page.getByRole("button", { name: "View screenshot for plan.pdf" });
  await expect.element(thumbnail).not.toBeInTheDocument();

  // The list stays open through the rerender, so the same row is seen to change.
  await rerender(preview(uploaded));
  await expect.element(body).toBeEnabled();
  await userEvent.click(thumbnail);
  expect(open).toHaveBeenCalledExactlyOnceWith(uploaded.screenshotSignedUrl);
  await expect.element(page.getByRole("button", { name: "2 annotations" })).toBeVisible();
});

test("comments that wait can be dropped together, those that were sent can't", async () => {
  const deleteAll = vi.fn();
  const { rerender } = await openView(<AnnotationPreview annotations={[quote]} onDeleteAll={deleteAll} />);
  const discard = page.getByRole("button", { name: "Discard annotations" });
  await userEvent.click(discard);
  expect(deleteAll).toHaveBeenCalledOnce();
  // Leaving out `onDeleteAll` is what takes the button away. The comments are the same as before.
  await rerender(<AnnotationPreview annotations={[quote]} />);
  await expect.element(page.getByRole("button", { name: "1 annotation" })).toBeVisible();
  await expect.element(discard).not.toBeInTheDocument();
});

test("the keyboard leads to the pictures of comments, and back", async () => {
  const open = vi.fn();
  await openView(<AnnotationPreview annotations={[quote, toPendingAnnotationView(uploaded, open)]} />);
  // The first tab stop is the summary. Enter opens the list and moves the focus past the quote,
  // which has no button, to the words of the file comment.
  await userEvent.tab();
  await userEvent.keyboard("{Enter}");
  const body = page.getByRole("button", { name: "Move this up" });
  await expect.element(body).toHaveFocus();
  await userEvent.tab();
  await userEvent.keyboard("{Enter}");
  expect(open).toHaveBeenCalledOnce();
  // The focused row disappears with the list, so the focus has to return to the summary.
  await userEvent.keyboard("{Escape}");
  await expect.element(body).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "2 annotations" })).toHaveFocus();
});
