/*
 * Runs the screenshot code against a real canvas and real image decoding, so the expected figures
 * are pixel sizes of finished PNGs. The canvas is drawn at twice the logical page size, which
 * makes each target figure count double in the picture.
 */
import { expect, onTestFinished, test } from "vitest";
import { captureCanvasAnnotationScreenshot, screenshotFromDataUrl } from "./screenshots";

const A4 = { width: 595, height: 842 };
const PDF_PAGE = { page_number: 1, page_count: 1, page_size: A4 };

async function sizeOfScreenshot(target: Parameters<typeof captureCanvasAnnotationScreenshot>[0]["target"]) {
  const canvas = document.createElement("canvas");
  [canvas.width, canvas.height] = [A4.width * 2, A4.height * 2];
  const screenshot = await captureCanvasAnnotationScreenshot({
    canvas,
    target,
    logicalSize: A4,
    filename: "plan.pdf-page-1-annotation.png",
  });
  if (!screenshot) return undefined;
  onTestFinished(() => URL.revokeObjectURL(screenshot.blobUrl));
  const picture = await createImageBitmap(screenshot.file);
  return [picture.width, picture.height];
}

test("a picture shows the marked spot with what is around it, within the page", async () => {
  const region = (width: number, height: number) =>
    ({ ...PDF_PAGE, type: "pdf_region", rect: { x: 100, y: 100, width, height } }) as const;
  // The region covers 20 by 20 canvas pixels. Its 15% padding would be 3, so the minimum of 24
  // applies on each side.
  expect(await sizeOfScreenshot(region(10, 10))).toEqual([20 + 48, 20 + 48]);
  // Here 15% of the longer side, 800, is 120, which is cut to the maximum of 72 on each side.
  expect(await sizeOfScreenshot(region(400, 300))).toEqual([800 + 144, 600 + 144]);
  const point = (x: number, y: number) => ({ ...PDF_PAGE, type: "pdf_point", point: { x, y } }) as const;
  expect(await sizeOfScreenshot(point(300, 300))).toEqual([360, 240]);
  // The page corner lies at pixel 1190, 1684; only the left and upper half of the 360 by 240 view
  // falls on the page.
  expect(await sizeOfScreenshot(point(595, 842))).toEqual([180, 120]);
});

test("a framed page can't pass anything but a picture as its screenshot", () => {
  const { file, blobUrl } = screenshotFromDataUrl("data:image/jpeg;base64,AAEC", "a.png");
  URL.revokeObjectURL(blobUrl);
  expect([file.type, file.size, file.name]).toEqual(["image/jpeg", 3, "a.png"]);
  // The first address has no comma and fails for its form, the other two for their content types.
  for (const address of ["AAEC", "data:text/html;base64,AAEC", "data:image/svg+xml;base64,AAEC"]) {
    expect(() => screenshotFromDataUrl(address, "a.png"), address).toThrow("Invalid screenshot data URL");
  }
});
