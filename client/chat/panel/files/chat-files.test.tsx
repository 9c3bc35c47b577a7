/*
 * Renders the chat's file components in a real browser and works them by their accessible names,
 * as a user would. `Chat` supplies the two contexts that they read: the message list with its
 * canvas, and the actions of the canvas panel. Whether a file counts as part of the canvas follows
 * from the attachments that `canvasWith` puts there, and most tests turn on that or on a file's
 * type, size or address.
 */
import { type ReactNode, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, FileAttachment, FileRecord } from "@/api/types";
import { MessageListContext } from "@/client/chat/panel/messages/list-context";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { type CanvasFileActions, CanvasFileContext } from "./canvas-file-context";
import { ChatAttachmentGroup } from "./chat-attachment-group";
import { ChatOutputFileList } from "./chat-output-file-list";
import { ChatOutputFileView } from "./chat-output-file-view";

const PICTURE = "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/%3E";
/**
 * 100 × 1024 × 1024 bytes. It has to equal `MAX_ZIP_DOWNLOAD_BYTES`, or the test at the edge of
 * the limit no longer stands at the edge.
 */
const LIMIT = 104_857_600;

/**
 * `more` comes last, so a test can replace any default, even the filename that is built from the
 * id.
 */
const fileOf = (id: string, more: Partial<FileRecord> = {}): FileAttachment => ({
  type: "file",
  file: { id, filename: `${id}.txt`, content_type: "text/plain", signed_url: PICTURE, ...more },
});
/**
 * The type must be "detailed", since attachments of any other canvas are ignored. Ids derive from
 * the file: "speech" becomes "attachment_speech", which the tests below spell out.
 */
const canvasWith = (...files: FileAttachment[]): Canvas => ({
  id: "memo_1",
  title: "Plan",
  type: "detailed",
  current_permission_level: "editor",
  attachments: files.map(({ file }) => ({
    id: `attachment_${file?.id}`,
    data: { type: "file", file: file as FileRecord },
  })),
});

interface ChatProps {
  readonly canvas?: Canvas;
  readonly actions?: CanvasFileActions;
  readonly children: ReactNode;
}

/**
 * By default the canvas has no attachments and there are no panel actions, so a click on a file
 * opens the preview over the chat.
 */
function Chat({ canvas = canvasWith(), actions = {}, children }: ChatProps) {
  const list = { canvas, chatId: "chat_1", isSharedChat: false, onEditMessage: () => {} };
  return (
    <MessageListContext value={list}>
      <CanvasFileContext value={actions}>{children}</CanvasFileContext>
    </MessageListContext>
  );
}

test("a file of the canvas opens beside the text, any other over the chat", async () => {
  fakeService();
  const onOpenCanvasPanelFile = vi.fn();
  // Both files are shown alike in the chat; only `onCanvas` is also attached to the canvas, and
  // neither has a history, so the match goes by file id.
  const [onCanvas, other] = [fileOf("speech", { size: 0 }), fileOf("notes", { size: 0 })];
  await openView(
    <Chat canvas={canvasWith(onCanvas)} actions={{ onOpenCanvasPanelFile }}>
      <ChatOutputFileView attachment={onCanvas} />
      <ChatOutputFileView attachment={other} />
    </Chat>,
    { user: ana },
  );
  await page.getByRole("button", { name: "speech.txt: Open in Library" }).click();
  // The callback gets the id of the attachment, not that of the file.
  expect(onOpenCanvasPanelFile).toHaveBeenCalledExactlyOnceWith("attachment_speech");

  const notes = page.getByRole("button", { name: "notes.txt: Preview file" });
  await notes.click();
  await expect.element(page.getByRole("dialog", { name: "notes.txt" })).toBeVisible();
  // Closing the dialog has to give the focus back to the button that opened it, so that keyboard
  // users keep their place.
  await userEvent.keyboard("{Escape}");
  await expect.element(notes).toHaveFocus();
});

/**
 * Shared by the canvas and the chat, so that both mean the same file id and the match holds until
 * the canvas drops it.
 */
const SPEECH = fileOf("speech");

/**
 * Keeps the canvas in state, as its owner would: when the panel is told to close the attachment,
 * the canvas loses it and the chat's file renders again without a match.
 */
function ChatOfCanvasFile() {
  const [canvas, setCanvas] = useState(canvasWith(SPEECH));
  const onCloseCanvasPanelFile = (id: string) => {
    if (id === "attachment_speech") setCanvas(canvasWith());
  };
  return (
    <Chat canvas={canvas} actions={{ onOpenCanvasPanelFile: () => {}, onCloseCanvasPanelFile }}>
      <ChatOutputFileView attachment={SPEECH} />
    </Chat>
  );
}

test("a file taken off the canvas leaves its tab and stays in the chat", async () => {
  // Answers the request that removes the attachment; the path is made of the ids from
  // `canvasWith`.
  fakeService({ "DELETE /canvas/memo_1/attachments/attachment_speech": {} });
  await openView(<ChatOfCanvasFile />, { user: ana });
  const menu = page.getByRole("button", { name: "More actions for speech.txt" });
  await menu.click();
  await page.getByRole("menuitem", { name: "Remove from canvas" }).click();
  const question = page.getByRole("alertdialog", { name: "Remove speech.txt from the canvas?" });
  await question.getByRole("button", { name: "Remove" }).click();
  // The name changes from "Open in Library" to "Preview file" because the file no longer matches
  // an attachment.
  await expect.element(page.getByRole("button", { name: "speech.txt: Preview file" })).toBeVisible();
  await menu.click();
  await expect.element(page.getByRole("menuitem", { name: "Download" })).toBeVisible();
  // `elements()` reads the page at once and doesn't retry, so it comes after the awaited check
  // that the menu is open. Only "Download" remains, since `canDelete` needs an attachment.
  expect(page.getByRole("menuitem").elements()).toHaveLength(1);
});

test("files are offered as one archive up to its limit", async () => {
  // The two sizes add up to the total: LIMIT - 1 and 1 make exactly LIMIT, which is still allowed,
  // and LIMIT and 1 make one byte too many.
  const lists = [LIMIT, LIMIT + 1].map((total) => [
    { attachment: fileOf("large", { size: total - 1 }) },
    { attachment: fileOf("small", { size: 1 }) },
  ]);
  // An attachment without a file record: there is nothing to download, whatever the limit.
  const nothing = [{ attachment: { type: "file", file: null } as const }];
  await openView(
    <Chat>
      {[...lists, nothing].map((files, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lists never change.
        <ChatOutputFileList key={index} files={files} />
      ))}
    </Chat>,
  );
  const buttons = page.getByRole("button", { name: "Download all" });
  await expect.element(buttons.nth(0)).toBeEnabled();
  await expect.element(buttons.nth(1)).toBeDisabled();
  await expect.element(buttons.nth(2)).toBeDisabled();
  // Two buttons are disabled, but only the list above the limit gives a reason; the empty one
  // passes none.
  expect(page.getByRole("note").elements()).toHaveLength(1);
});

test("pictures and films that were sent together stand apart from other files", async () => {
  await openView(
    <Chat>
      <ChatAttachmentGroup
        isUser
        attachments={[
          fileOf("stage", { filename: "stage.svg", content_type: "image/svg+xml" }),
          fileOf("film", { filename: "film.webm", content_type: "video/webm", signed_url: "data:," }),
          fileOf("plan", { filename: "plan.pdf", content_type: "application/pdf" }),
        ]}
      />
    </Chat>,
  );
  const files = page.getByRole("list", { name: "File attachments", exact: true });
  const media = page.getByRole("list", { name: "Image and video attachments" });
  await expect.element(files.getByRole("button", { name: "plan.pdf" })).toBeVisible();
  // The PDF stands alone here, while the picture and the film share the other list, which
  // therefore has two items.
  expect(files.getByRole("listitem").elements()).toHaveLength(1);
  await expect.element(media.getByRole("button", { name: "Preview file" }).first()).toBeVisible();
  expect(media.getByRole("listitem").elements()).toHaveLength(2);
});

// The address is typed as a PNG but holds no image data, so the browser reports an error and
// `StoredPicture` turns to the lasting address.
test("a picture whose address has ended is asked for anew", async () => {
  await openView(
    <Chat>
      <ChatOutputFileView
        attachment={fileOf("stage", { content_type: "image/png", signed_url: "data:image/png,ended" })}
      />
    </Chat>,
  );
  const picture = page.getByRole("img", { name: "stage.txt" });
  // The assertion is retried, which leaves time for the image to fail and render again with the
  // new `src`.
  await expect.element(picture).toHaveAttribute("src", expect.stringMatching(/\/files\/stage\/view$/));
});
