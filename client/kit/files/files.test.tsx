/*
 * Mounts a dropzone, an uploader and a drop area on a real browser page and drives them by
 * synthetic drags, file inputs and the keyboard. Before each test a new fake service takes the two
 * upload calls and a stub replaces XMLHttpRequest, so an upload can run to its end with no storage
 * behind it. Small wrapper components hold the state that the tested ones leave to their callers.
 * Much of the work ends asynchronously, so the tests wait or poll for a visible result before they
 * check that something did not happen.
 */
import { useState } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Toaster } from "@/client/kit/feedback/toaster";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { FileDropzone } from "./file-dropzone";
import { FilesDropArea } from "./files-drop-area";
import { ImageUploader, type ImageUploaderProps } from "./image-uploader";

/**
 * It has to be a picture that the browser can really draw, since an upload first loads the file
 * into an image element and refuses it if that fails.
 */
const SQUARE = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>";
/**
 * A data address, so that a test can tell the stored picture from a preview chosen on the page,
 * whose address begins with blob.
 */
const STORED = `data:image/svg+xml,${SQUARE}`;
const image = (name: string) => new File([SQUARE], name, { type: "image/svg+xml" });

let service: ReturnType<typeof fakeService>;

// The count starts again for each test: the first upload is file_1 and the second file_2, whatever
// ran before.
beforeEach(() => {
  let uploads = 0;
  service = fakeService({
    "POST /files/upload/start": () => {
      uploads += 1;
      return Response.json({ data: { session_url: "/raw", file: { id: `file_${uploads}` } } });
    },
    "POST /files/upload/complete": { data: { signed_url: "/stored" } },
  });
  // The bytes travel by the older kind of request.
  vi.stubGlobal("XMLHttpRequest", StorageRequest);
});

/**
 * Stands in for storage that accepts everything. The separate upload target is there for listeners
 * to attach to, though no progress is ever reported.
 */
class StorageRequest extends EventTarget {
  readonly upload = new EventTarget();
  readonly status = 200;
  open() {}
  setRequestHeader() {}
  send() {
    // The load event comes after send has returned, so listeners that are added right after the
    // call still hear it.
    queueMicrotask(() => this.dispatchEvent(new Event("load")));
  }
}

/** What the browser tells of a drag; a drop brings its files. */
function drag(kind: string, target: Element, files: File[] = [], point: MouseEventInit = {}) {
  const dataTransfer = new DataTransfer();
  for (const file of files) dataTransfer.items.add(file);
  // React listens at the root, so an event that didn't bubble would miss the handlers. Being
  // cancelable is what lets a test read from the returned event whether a handler prevented the
  // default.
  const event = new DragEvent(kind, { bubbles: true, cancelable: true, dataTransfer, ...point });
  target.dispatchEvent(event);
  return event;
}

const slot = (name: string) => document.querySelector(`[data-slot=${name}]`) as Element;
const input = () => document.querySelector("input[type=file]") as HTMLInputElement;
/**
 * The address of the first image in the document, or undefined while there is none.
 */
const picture = () => document.querySelector("img")?.getAttribute("src");
const started = () => service.asked().filter((request) => request.endsWith("start")).length;
/**
 * Reads the ARIA attribute, because a blocked button that keeps the focus isn't disabled in the
 * DOM's own sense.
 */
const isBusy = (button: Locator) => button.element().getAttribute("aria-disabled") === "true";

/**
 * Keeps the preview as a real caller would. It starts undefined, so the stored picture shows
 * first, and the toaster is mounted so that refusals can be found as text.
 */
function ProfilePhoto({ onUpload = () => {} }: { onUpload?: (id: string) => unknown }) {
  const [preview, setPreview] = useState<string | null>();
  return (
    <>
      <FileDropzone
        fieldName="photo"
        label="Profile photo"
        description="For teammates"
        noun="profile photo"
        altText="Ana"
        analyticsCategory="test"
        remoteUrl={STORED}
        localPreviewUrl={preview}
        setLocalPreviewUrl={setPreview}
        onUpload={onUpload}
        onRemove={() => {}}
      />
      <Toaster />
    </>
  );
}

const tile = page.getByRole("button", { name: "Replace profile photo" });

test("the first of several dropped pictures shows at once and is stored; others wait their turn", async () => {
  // The test holds the end of the upload in its hand: the promise from onUpload stays pending
  // until save is called, which keeps the tile busy for the second drop.
  let save = () => {};
  const onUpload = vi.fn(
    () =>
      new Promise<void>((resolve) => {
        save = resolve;
      }),
  );
  await render(<ProfilePhoto onUpload={onUpload} />);
  const row = slot("file-dropzone");

  drag("dragenter", row);
  await expect.element(page.getByText("Drop image to upload")).toBeVisible();
  drag("drop", row, [image("a.svg"), image("b.svg"), image("c.svg")]);
  await expect.element(page.getByText("For teammates")).toBeVisible();
  await expect.poll(picture).toMatch(/^blob:/);
  await vi.waitFor(() => expect(onUpload).toHaveBeenCalledExactlyOnceWith("file_1"));

  drag("dragenter", row);
  drag("drop", row, [image("d.svg")]);
  expect(isBusy(tile)).toBe(true);
  save();
  await expect.poll(() => isBusy(tile)).toBe(false);
  // Still one start after the tile is free: neither the second and third file of the first drop
  // nor the drop made while busy has begun an upload.
  expect(started()).toBe(1);
  expect(picture()).toMatch(/^blob:/);
});

test("a failed upload says so and brings the stored picture back", async () => {
  // Replaces one answer for this test alone; beforeEach builds the service anew for the next.
  service.answers["POST /files/upload/start"] = () => refuse(413, "The storage is full");
  await render(<ProfilePhoto />);
  drag("drop", slot("file-dropzone"), [image("a.svg")]);
  await expect.element(page.getByText("The storage is full")).toBeVisible();
  expect(picture()).toBe(STORED);
  expect(isBusy(tile)).toBe(false);
});

test("a picture of another kind changes nothing", async () => {
  await render(<ProfilePhoto />);
  drag("drop", slot("file-dropzone"), [new File(["a"], "a.gif", { type: "image/gif" })]);
  await expect.element(page.getByText("Please select a JPG, PNG, or SVG image file")).toBeVisible();
  expect(picture()).toBe(STORED);
  // The type is checked before anything is sent, so the service hasn't heard of the file at all.
  expect(service.requests).toEqual([]);
});

/**
 * The props are spread last, so a test can override any of the defaults.
 */
function Avatar(props: Partial<ImageUploaderProps>) {
  return (
    <ImageUploader
      altText="Bot avatar"
      analyticsIdPrefix="bot-avatar"
      analyticsCategory="test"
      onUpload={() => {}}
      {...props}
    />
  );
}

/**
 * Clears its address on removal, which turns the thumbnail back into the upload button.
 */
function StoredAvatar() {
  const [url, setUrl] = useState<string | null>(STORED);
  return <Avatar imageUrl={url} onRemove={() => setUrl(null)} />;
}

test("the same picture can be chosen twice", async () => {
  const onUpload = vi.fn();
  await render(<Avatar onUpload={onUpload} />);
  await userEvent.upload(page.elementLocator(input()), image("a.svg"));
  await vi.waitFor(() =>
    expect(onUpload).toHaveBeenLastCalledWith("file_1", expect.stringMatching(/^blob:/)),
  );
  // The input is disabled during an upload. Without this wait the second choice could come while
  // the first is still being stored.
  await expect.poll(() => input().disabled).toBe(false);
  await userEvent.upload(page.elementLocator(input()), image("a.svg"));
  // A browser reports no change when an input is given the file it already holds, so file_2
  // arrives only because the input is emptied after each choice.
  await vi.waitFor(() => expect(onUpload).toHaveBeenLastCalledWith("file_2", expect.anything()));
});

test("removing by keyboard leaves the focus on the button that uploads the next one", async () => {
  await render(<StoredAvatar />);
  // The first Tab reaches the thumbnail's button, the second the one that removes; the file input
  // is hidden and takes no focus.
  await userEvent.keyboard("{Tab}{Tab}");
  await expect.element(page.getByRole("button", { name: "Remove bot avatar" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("button", { name: "Upload" })).toHaveFocus();
});

test("without a drop box, dragged files go on to the elements around", async () => {
  const onDrop = vi.fn();
  const screen = await render(
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for a region that takes files.
    <div onDrop={onDrop}>
      <Avatar />
    </div>,
  );
  expect(drag("drop", slot("image-uploader"), [image("a.svg")]).defaultPrevented).toBe(false);
  expect(onDrop).toHaveBeenCalledOnce();
  await screen.rerender(<Avatar dropzone />);
  expect(drag("drop", slot("image-uploader"), [image("a.svg")]).defaultPrevented).toBe(true);
  // Polled because the picture is test-loaded before the upload starts, some time after the drop
  // event has returned.
  await expect.poll(started).toBe(1);
});

test("a picture that can't be loaded leaves a grey square", async () => {
  await render(<Avatar imageUrl="data:image/png,broken" />);
  await expect.poll(picture).toContain("f3f4f6");
});

/**
 * With Tailwind's usual 4px step the margin is 40px and the side 160px, so the box spans about 40
 * to 200 both ways: 100,100 lies in it and 5,5 outside.
 */
function Composer({ onFileUpload }: { onFileUpload: (files: File[]) => void }) {
  const [isDragging, setIsDragging] = useState(false);
  return (
    <FilesDropArea
      isDraggingFile={isDragging}
      setIsDraggingFile={setIsDragging}
      onFileUpload={onFileUpload}
      className="m-10 size-40"
    >
      Composer
    </FilesDropArea>
  );
}

/**
 * The area compares the pointer with its own rectangle, and an event without coordinates would
 * count as 0,0, which is outside.
 */
const inside = { clientX: 100, clientY: 100 };
const overlay = page.getByText("Drop files to add");

test("a region takes all dropped files in order, and no dropped text", async () => {
  const onFileUpload = vi.fn();
  await render(<Composer onFileUpload={onFileUpload} />);
  const area = slot("files-drop-area");
  drag("dragover", area, [], inside);
  await expect.element(overlay).toBeVisible();
  // A drop without files is what dragged text amounts to here: the overlay closes, but the caller
  // isn't called.
  drag("drop", area, [], inside);
  await expect.element(overlay).not.toBeVisible();
  expect(onFileUpload).not.toHaveBeenCalled();
  const files = [image("a.svg"), new File(["b"], "b.txt")];
  drag("drop", area, files, inside);
  expect(onFileUpload.mock.calls[0]?.[0].map(({ name }: File) => name)).toEqual(["a.svg", "b.txt"]);
});

test.each<[string, () => void]>([
  ["moves out of it", () => drag("dragover", document.body, [], { clientX: 5, clientY: 5 })],
  ["ends elsewhere", () => drag("drop", document.body)],
  ["is given up", () => drag("dragend", document.body)],
  ["leaves the window", () => window.dispatchEvent(new Event("blur"))],
])("the region's overlay goes away when the drag %s", async (_, end) => {
  await render(<Composer onFileUpload={() => {}} />);
  drag("dragover", slot("files-drop-area"), [], inside);
  await expect.element(overlay).toBeVisible();
  // The window's listeners exist only while the overlay is on, so an end sent before it was
  // visible could go unheard.
  end();
  await expect.element(overlay).not.toBeVisible();
});

test("a damaged picture isn't stored, and the old one stays", async () => {
  await render(<ProfilePhoto />);
  await userEvent.upload(
    page.elementLocator(input()),
    new File(["no picture"], "a.png", { type: "image/png" }),
  );
  await expect.element(page.getByText("Please select a JPG, PNG, or SVG image file")).toBeVisible();
  expect(picture()).toBe(STORED);
  // The declared type passes the first check, and it is the failed attempt to load the picture
  // that stops the file before any request.
  expect(started()).toBe(0);
});
