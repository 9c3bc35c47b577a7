import { EditorContent } from "@tiptap/react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { serializeActionItems } from "@/shared/action-items/action-item-markdown";

const inline = (path: string, content: string, content_type?: string) => ({
  ...{ path, type: "inline", content },
  ...(content_type && { content_type }),
});

async function openSkill(...files: readonly object[]) {
  const downloadFile = vi.fn(async () => {});
  const editor = openEditor({
    extensions: createActionItemsEditorExtensions({
      cardExtensions: createCardExtensions({ handleAction: vi.fn() }),
    }),
    content: serializeActionItems([{ id: "one", action: { type: "skill_create", name: "New", files } }]),
    // Connected before the editor is created, so that the file views can find the API when they
    // are first drawn.
    onBeforeCreate: ({ editor }) =>
      connectToPage(editor, {
        canvasApi: {
          canvas: null,
          config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
          api: { onError: vi.fn(), downloadFile },
        },
      }),
  });
  await openView(<EditorContent editor={editor} />);
  return { downloadFile };
}

test("a picture that a skill carries is shown from its text alone", async () => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"/>`;
  await openSkill(inline("art/logo.svg", svg, "image/svg+xml"));
  const picture = page.getByAltText("art/logo.svg");
  await expect.element(picture).toHaveAttribute("src", expect.stringMatching(/^blob:/));
  // The width comes from the drawing's own 20, so this shows that the browser could read the
  // picture and not just that an address was set. It polls because loading takes time.
  await expect.poll(() => (picture.element() as HTMLImageElement).naturalWidth).toBe(20);
});

test("files of a skill are saved under their own names, wherever they are stored", async () => {
  const { downloadFile } = await openSkill(inline("examples/short.md", "Hello"), {
    path: "notes/plan.md",
    type: "file",
    file_id: "file_1",
  });
  const saved: [name: string, text: Promise<string>][] = [];
  // Catches the press that saveText makes on its link, so no file is really saved. An arrow
  // function would have no `this` to read the link from.
  vi.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(function (this: HTMLAnchorElement) {
    // The fetch has to start here, within the press: saveText revokes the address right after it.
    saved.push([this.download, fetch(this.href).then((answer) => answer.text())]);
  });
  await userEvent.click(page.getByRole("button", { name: "Download examples/short.md", exact: true }));
  await userEvent.click(page.getByRole("button", { name: "Download notes/plan.md", exact: true }));
  // One name only, since the stored file goes through `downloadFile` and makes no link.
  expect(saved.map(([name]) => name)).toEqual(["short.md"]);
  expect(await saved[0]?.[1]).toBe("Hello");
  expect(downloadFile).toHaveBeenCalledExactlyOnceWith("file_1", "plan.md");
});
