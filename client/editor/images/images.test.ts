/*
 * Drives picture uploads through real editors, from the paste event to the document that results.
 * The helper write builds a single editor with an uploadImage whose promises the test settles by
 * hand, so the text can change while an upload runs. Tests with openTogether need several editors
 * on one shared text and call uploadImageFile directly or only place placeholders. In both cases
 * the upload is tied to its place by uploadId alone, and the checks read the document after the
 * place was filled or removed.
 */
import type { EditorOptions } from "@tiptap/core";
import { expect, test, vi } from "vitest";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { openTogether } from "@/client/testing/open-together";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { imageKind } from "./image-kind";
import { type UploadImage, uploadImageFile } from "./upload-image-file";

/**
 * Has to be a picture that the browser can decode: uploadImageFile waits for decode() and treats a
 * rejection as a failed upload.
 */
const PNG =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";
/**
 * An address that does not begin with the stored files' path is loaded as it stands, so this one
 * needs no server.
 */
const ADDRESS = `data:image/png;base64,${PNG}`;
const picture = new File([Uint8Array.from(atob(PNG), (sign) => sign.charCodeAt(0))], "a.png");

/** An editor whose uploads end when the test wants it. */
function write(content: string) {
  // Filled in the order of the calls, so uploads[0] belongs to the file that was uploaded first.
  const uploads: { resolve: (address: string) => void; reject: (error: Error) => void }[] = [];
  const uploadImage = vi.fn<UploadImage>(
    () => new Promise((resolve, reject) => uploads.push({ resolve, reject })),
  );
  const onError = vi.fn();
  const onBeforeCreate: EditorOptions["onBeforeCreate"] = ({ editor }) => {
    // Set before the editor is created. uploadImageFile reports its failures through this api,
    // which is how onError comes to hear of them.
    editor.storage.canvasApi = {
      canvas: null,
      config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
      api: { onError },
    };
  };
  const extensions = createCanvasEditorExtensions({ uploadImage, allowTableHeaderCells: true });
  const editor = openEditor({ content, extensions, onBeforeCreate });
  // Sends a real event to the editor's element, so the files pass through the same handling as a
  // person's paste.
  const paste = (...files: File[]) => {
    const clipboardData = new DataTransfer();
    for (const file of files) clipboardData.items.add(file);
    editor.view.dom.dispatchEvent(
      new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }),
    );
  };
  // Only the window that runs the upload draws this picture; for a placeholder without a running
  // upload the view stays hidden and empty.
  const preview = () => editor.view.dom.querySelector<HTMLElement>("[alt='Uploading...']");
  return { editor, uploads, uploadImage, onError, paste, preview, text: () => getEditorMarkdown(editor) };
}

test("a picture shows at once, and takes its place wherever others moved it", async () => {
  const { editor, uploads, uploadImage, paste, preview, text } = write("One\n\nTwo");
  editor.commands.setTextSelection(1);
  paste(picture);
  await expect.poll(preview).not.toBeNull();
  expect(text()).toBe("One\n\nTwo");
  // The second argument of uploadImage is the progress callback. It updates the running upload,
  // whose listeners then set the bar.
  uploadImage.mock.calls[0]?.[1](40);
  expect(editor.view.dom.querySelector("progress")?.value).toBe(40);

  // Moves the place down by 11 positions, nine letters and the paragraph's two ends, so a position
  // kept from the paste would be wrong by now.
  editor.commands.insertContentAt(0, "Above all");
  uploads[0]?.resolve(ADDRESS);
  await expect.poll(text).toBe(`Above all\n\n![](${ADDRESS})\n\nOne\n\nTwo`);
  expect(preview()).toBeNull();
});

test("an upload that fails, or whose place was deleted, is told and leaves nothing", async () => {
  const { editor, uploads, onError, paste, preview, text } = write("One");
  editor.commands.setTextSelection(4);
  paste(picture, picture);
  await expect.poll(() => uploads.length).toBe(2);
  // Settled and awaited before the second one, because both checks look at the last call of
  // onError.
  uploads[0]?.reject(new Error("No room"));
  await vi.waitFor(() =>
    expect(onError).toHaveBeenLastCalledWith(
      "There was an error uploading the image. Please try again.",
      new Error("No room"),
    ),
  );
  // Replaces the whole document and the second place with it, so its upload succeeds but
  // findPlaceholder answers null.
  editor.commands.setContent("One");
  uploads[1]?.resolve(ADDRESS);
  await vi.waitFor(() =>
    expect(onError).toHaveBeenLastCalledWith(
      "Failed to upload image. Please try again.",
      expect.objectContaining({ cause: expect.any(Error) }),
    ),
  );
  expect([preview(), text()]).toEqual([null, "One"]);
});

// Name and type both say PNG while the bytes are markup, and the refusal comes before uploadImage
// is called.
test("what only is named like a picture is refused, with the reason", async () => {
  const { paste, onError, uploadImage } = write("One");
  paste(new File(["<svg onload='alert(1)'>"], "cat.png", { type: "image/png" }));
  await vi.waitFor(() =>
    expect(onError).toHaveBeenCalledWith("Only PNG, JPEG, GIF and WebP pictures can be put into the text."),
  );
  expect(uploadImage).not.toHaveBeenCalled();
});

test.each([
  ["\x89PNG\r\n\x1a\n", "image/png"],
  ["\xff\xd8\xff\xe0", "image/jpeg"],
  ["GIF89a", "image/gif"],
  ["RIFF\x01\x02\x03\x04WEBP", "image/webp"],
  ["RIFF\x01\x02\x03\x04WAVE", undefined],
  ["", undefined],
])("the bytes %j are %s", async (text, kind) => {
  // One byte for each sign. A string given to Blob would be written as UTF-8, where "\x89" takes
  // two bytes.
  const bytes = Uint8Array.from(text, (sign) => sign.charCodeAt(0));
  expect(await imageKind(new Blob([bytes]))).toBe(kind);
});

test("who takes a picture back takes its place away as well", async () => {
  const [ana, ben] = openTogether({}, {});
  if (!ana || !ben) throw new Error("Nobody is there");
  const { editor, document } = ana;
  // uploadImageFile does not start the upload itself, and the place's view looks it up once when
  // it is built, so this comes before the insertion.
  editor.storage.imageUpload.running.start("upload_1", picture);
  const attrs = { uploadId: "upload_1", uploaderId: document.clientID };
  const place = { type: "imageUploadPlaceholder", attrs };
  // Kept out of the history, so that the undo below has the picture to take back and not the
  // place.
  editor.chain().insertContentAt(0, place).setMeta("addToHistory", false).run();
  await uploadImageFile(editor, picture, async () => ADDRESS, "upload_1");
  // Read from the other editor, which shows that undo and redo reach the shared text as well.
  const names = () => ben.editor.state.doc.children.map(({ type }) => type.name);
  expect(names()).toEqual(["image", "paragraph"]);
  editor.commands.undo();
  expect(names()).toEqual(["paragraph"]);
  editor.commands.redo();
  expect(names()).toEqual(["image", "paragraph"]);
});

test("the place of a picture whose window was closed goes, and the others' places stay", async () => {
  // Faked before the editors open, so that timers they set on opening can be advanced too.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const [ana, ben, chloe] = openTogether({}, {}, {});
  if (!ana || !ben || !chloe) throw new Error("Nobody is there");
  for (const { editor, document } of [ben, chloe]) {
    const uploadId = String(document.clientID);
    editor.storage.imageUpload.running.start(uploadId, picture);
    const attrs = { uploadId, uploaderId: document.clientID };
    editor.commands.insertContentAt(0, { type: "imageUploadPlaceholder", attrs });
  }
  // Paragraphs have no uploaderId and drop out. Chloe inserts at 0 after Ben, so her place stands
  // first.
  const held = () => ana.editor.state.doc.children.map(({ attrs }) => attrs.uploaderId).filter(Boolean);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(held()).toEqual([chloe.document.clientID, ben.document.clientID]);
  chloe.editor.destroy();
  // A null state tells the others that this client has left; Ben's stays, and so does his place.
  chloe.awareness.setLocalState(null);
  await vi.advanceTimersByTimeAsync(20_000);
  vi.useRealTimers();
  expect(held()).toEqual([ben.document.clientID]);
});

/**
 * An empty text adds no content at all, since ProseMirror allows no empty text nodes.
 */
const line = (text = "") => ({ type: "paragraph", ...(text && { content: [{ type: "text", text }] }) });
const older = { type: "image", attrs: { src: ADDRESS } };
const within = (type: string, ...content: object[]) => ({ type, content });

// Each row gives the blocks, the caret and the blocks expected at the end. Carets count
// ProseMirror positions: "One" fills 0 to 5, so 6 lies inside the empty paragraph after it, and in
// the table 4 lies behind the openings of table, row, cell and paragraph.
test.each([
  ["between two texts", [line("One"), line(), line("Two")], 6, "One, image, Go on, Two"],
  ["above an older picture", [line("One"), line(), older, line("Two")], 6, "One, image, Go on, image, Two"],
  [
    "in a table's cell",
    [within("table", within("tableRow", within("tableCell", line()))), line("Two")],
    4,
    "image, Go on, Two",
  ],
  ["in a list", [within("bulletList", within("listItem", line())), line("Two")], 3, "Go on, image, Two"],
  ["at the end of the last text", [line("One")], 4, "One, image, Go on"],
  ["at the end of a text", [line("One"), line("Two")], 4, "One, image, Go on, Two"],
  ["right above an older picture", [line("One"), older, line("Two")], 4, "One, image, Go on, image, Two"],
  ["in the middle of a text", [line("OneTwo"), older], 4, "One, image, Go onTwo, image, "],
])("who pastes a picture %s writes on in a line of their own", async (_, content, caret, expected) => {
  const { editor, uploads, paste } = write("");
  editor.commands.setContent({ type: "doc", content });
  editor.commands.setTextSelection(caret);
  paste(picture);
  await expect.poll(() => uploads.length).toBe(1);
  // Writes at the selection of the moment. "Go" comes before the picture and " on" after it, so
  // they join only if filling the place leaves the caret alone.
  const type = (text: string) => editor.view.dispatch(editor.state.tr.insertText(text));
  type("Go");
  uploads[0]?.resolve(ADDRESS);
  // Textblocks count by their text and block atoms by their type's name; lists and tables
  // themselves are left out. An empty paragraph at the end shows as a trailing comma and blank.
  const blocks = () => {
    const found: string[] = [];
    editor.state.doc.descendants((node) => {
      if (node.isTextblock) found.push(node.textContent);
      else if (node.isAtom && node.isBlock) found.push(node.type.name);
    });
    return found.join(", ");
  };
  await expect.poll(blocks).not.toContain("Placeholder");
  type(" on");
  expect(blocks()).toBe(expected);
});

test("a picture finds its place when whoever uploads it has gone elsewhere", async () => {
  const [ana, ben] = openTogether({}, {});
  if (!ana || !ben) throw new Error("Nobody is there");
  for (const uploadId of ["upload_1", "upload_2"]) {
    ana.editor.commands.insertContentAt(0, { type: "imageUploadPlaceholder", attrs: { uploadId } });
  }
  // Both calls run up to their first await while the editor still lives, and take hold of the
  // shared document there. They go on only after destroy, so fillPlace has to put in the picture
  // or remove the place.
  const uploads = [
    uploadImageFile(ana.editor, picture, async () => ADDRESS, "upload_1"),
    uploadImageFile(ana.editor, picture, () => Promise.reject(new Error("No room")), "upload_2"),
  ];
  ana.editor.destroy();
  await Promise.all(uploads);
  expect(ben.editor.state.doc.children.map(({ type }) => type.name)).toEqual(["image", "paragraph"]);
});
