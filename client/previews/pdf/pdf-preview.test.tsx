/*
 * Runs the PDF preview in a real browser, with a faked service that hands out the bytes and a real
 * attachment store beside it. Tests open it through `openPdf`, then work the header or the wheel
 * and read the outcome from the page's boxes and canvas. Because loading, zooming and drawing all
 * end later than the call that starts them, most outcomes are polled for.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { AttachmentStore } from "@/client/chat/composer/attachment-store";
import { ComposerAttachmentsProvider } from "@/client/chat/composer/composer-attachments-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { PreviewHeader } from "../header/preview-header";
import { PreviewHeaderProvider } from "../header/preview-header-provider";
import { PdfPreview } from "./pdf-preview";
import { samplePdf } from "./sample-pdf";

const FILE = { fileId: "file_1", fileName: "report.pdf", fileContentType: "application/pdf" };

interface OpenOptions {
  readonly bytes?: Uint8Array<ArrayBuffer>;
  readonly thumbnail?: boolean;
}

/** The preview in a box of 500 by 400 pixels, beside a composer. */
async function openPdf({ bytes = samplePdf(4), thumbnail = false }: OpenOptions = {}) {
  // The preview first asks for the file's address and then fetches the bytes from there. The start
  // of an upload is never answered, so a comment's picture stays at that step and no later one has
  // to be faked.
  fakeService({
    "GET /files/file_1/view": { data: { url: "http://files.example/file_1" } },
    "GET /file_1": () => new Response(bytes),
    "POST /files/upload/start": () => new Promise(() => {}),
  });
  const store = new AttachmentStore();
  const draw = (width: number) => (
    <ComposerAttachmentsProvider canvasId="canvas_1" store={store} fileAnnotationsEnabled>
      <div style={{ width, height: 400 }}>
        <PreviewHeaderProvider>
          <PreviewHeader />
          <PdfPreview {...FILE} thumbnail={thumbnail} />
        </PreviewHeaderProvider>
      </div>
    </ComposerAttachmentsProvider>
  );
  const screen = await openView(draw(500), { user: {} });
  // Drawing again with the same store only changes the box's width, so the viewer has to notice
  // the new size by itself.
  return { store, resize: (width: number) => screen.rerender(draw(width)) };
}

function pageBox(pageNumber: number): DOMRect {
  const found = document.querySelector(`.pdfViewer [data-page-number="${pageNumber}"]`);
  if (!found) throw new Error(`Page ${pageNumber} isn't there`);
  return found.getBoundingClientRect();
}

/** To the nearest ten: pages are cut to whole pixels. */
const widthOfPages = () => Math.round(pageBox(1).width / 10) * 10;
/**
 * The viewer sets up the boxes of pages before it draws them, so a box alone proves nothing: a
 * canvas must be in it.
 */
const isDrawn = (pageNumber: number) =>
  document.querySelector(`.pdfViewer [data-page-number="${pageNumber}"][data-loaded] canvas`) !== null;

// Each click waits for its number, because the next target is reckoned from the current page,
// which changes only once the viewer has told of it.
test("pages are turned in the header, up to the last", async () => {
  await openPdf();
  await expect.element(page.getByText("1 of 4")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Previous page" })).toBeDisabled();
  const next = page.getByRole("button", { name: "Next page" });
  for (const place of ["2 of 4", "3 of 4", "4 of 4"]) {
    await next.click();
    await expect.element(page.getByText(place)).toBeVisible();
  }
  await expect.element(next).toBeDisabled();
  // The number alone wouldn't show that the page was brought up: its top must also lie less than
  // 30 pixels below the header's lower edge.
  const header = document.querySelector("[data-preview-header-bar]")?.getBoundingClientRect();
  expect(pageBox(4).top - (header?.bottom ?? 0)).toBeLessThan(30);
});

// Fitting leaves 40 pixels of the panel free: 500 gives 460, and 640 gives 600. At 50% a page is
// 200 wide, so 400 is its full size and the first fit stands at 115%.
test("pages keep the width of the panel until somebody chooses a zoom", async () => {
  const { resize } = await openPdf();
  await expect.poll(widthOfPages).toBe(460);
  await resize(640);
  await expect.poll(widthOfPages).toBe(600);

  await page.getByRole("button", { name: "Zoom: Fit" }).click();
  await page.getByRole("menuitem", { name: "50%", exact: true }).click();
  await expect.poll(widthOfPages).toBe(200);
  // With a chosen zoom, a new size of the panel only has the pages measured again. The label is
  // awaited first, then the width must still be 200.
  await resize(500);
  await expect.element(page.getByRole("button", { name: "Zoom: 50%" })).toBeVisible();
  expect(widthOfPages()).toBe(200);
});

test("a wheel zooms with Ctrl held, once for all turns of a frame", async () => {
  await openPdf();
  await expect.poll(widthOfPages).toBe(460);
  const pages = document.querySelector(".pdfViewer");
  // Dispatching is synchronous, so on return it is known whether the handler kept the browser from
  // its own zoom or scroll.
  const turn = (init: WheelEventInit) => {
    const event = new WheelEvent("wheel", { bubbles: true, cancelable: true, deltaY: 50, ...init });
    pages?.dispatchEvent(event);
    return event.defaultPrevented;
  };
  // The turn without Ctrl is left to the browser and doesn't count. The other two add up to 100
  // within one frame, a factor of about 0.37, which is still above the lower limit of a third:
  // 115% becomes 42%.
  expect([turn({}), turn({ ctrlKey: true }), turn({ ctrlKey: true })]).toEqual([false, true, true]);
  // 115 % times e to the power of -1.
  await expect.element(page.getByRole("button", { name: "Zoom: 42%" })).toBeVisible();
});

// Both colours are polled for, since the canvas may be there before its painting is finished.
test("what was stamped on a page or filled in is seen", async () => {
  await openPdf();
  await expect.poll(() => isDrawn(1)).toBe(true);
  const canvas = document.querySelector<HTMLCanvasElement>(".pdfViewer canvas");
  const colorAt = (x: number, y: number) => [
    ...(canvas?.getContext("2d")?.getImageData(x, y, 1, 1).data ?? []),
  ];
  await expect
    .poll(() => [colorAt(20, 20), colorAt(20, 300)])
    .toEqual([
      [0, 0, 0, 255],
      [255, 255, 255, 255],
    ]);
});

test("a region is commented with a picture, and lies on the same part of the page at another zoom", async () => {
  const { store } = await openPdf();
  await page.getByRole("button", { name: "Annotate" }).click();
  await expect.poll(() => isDrawn(1)).toBe(true);
  const layer = document.querySelector("[data-annotation-capture]");
  if (!layer) throw new Error("Nothing takes the press");
  // On a page 460 wide the drag starts at 46, a tenth, and covers 184, four tenths. Downwards it
  // starts at 92 and covers 92 of about 920, a tenth each.
  await userEvent.dragAndDrop(layer, layer, {
    sourcePosition: { x: 46, y: 92 },
    targetPosition: { x: 230, y: 184 },
  });
  await userEvent.fill(page.getByRole("textbox"), "Who wrote this?");
  await userEvent.keyboard("{Enter}");
  await expect
    .poll(() => store.get())
    .toMatchObject([
      { body: "Who wrote this?", target: { type: "pdf_region", page_number: 1, page_count: 4 } },
    ]);
  const [annotation] = store.get();
  expect(annotation).toHaveProperty("screenshotBlobUrl", expect.stringMatching(/^blob:/));

  // The mark is measured in hundredths of its page, so the same four numbers must come out at any
  // zoom. While there is no mark the list is empty, and polling goes on.
  const partOfPage = () => {
    const mark = document.querySelector("[data-annotation-highlight]")?.getBoundingClientRect();
    const { left, top, width, height } = pageBox(1);
    if (!mark) return [];
    const parts = [
      (mark.x - left) / width,
      (mark.y - top) / height,
      mark.width / width,
      mark.height / height,
    ];
    return parts.map((part) => Math.round(part * 100));
  };
  await expect.poll(partOfPage).toEqual([10, 10, 40, 10]);
  await page.getByRole("button", { name: "Zoom: Fit" }).click();
  await page.getByRole("menuitem", { name: "50%", exact: true }).click();
  await expect.poll(widthOfPages).toBe(200);
  await expect.poll(partOfPage).toEqual([10, 10, 40, 10]);
});

// The fetch succeeds in both cases, so the failure comes from the viewer's loading and not from
// the query.
test.each([
  ["not a PDF", new TextEncoder().encode("Dear Ben, this is a letter")],
  ["cut off", samplePdf(3).slice(0, 300)],
])("a file that is %s ends in words", async (_, bytes) => {
  await openPdf({ bytes });
  await expect.element(page.getByText("Failed to load PDF preview")).toBeVisible();
});

test("a thumbnail is the first page and nothing else", async () => {
  await openPdf({ thumbnail: true });
  await expect.poll(() => isDrawn(1)).toBe(true);
  // Without page borders the page takes the whole 500 pixels, where the full preview leaves 40
  // free.
  expect(widthOfPages()).toBe(500);
  expect(page.getByRole("button").elements()).toEqual([]);
});
