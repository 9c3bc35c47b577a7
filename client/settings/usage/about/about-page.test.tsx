/*
 * Opens the about page in a browser and starts the credits with different answers from the desktop
 * host: a picture, nothing, a timeout and another failure. The host's answer has to be set before
 * the button is clicked, because the click asks for the picture. The tests then look at the
 * dialog, the focus and, for the first, the pixels of the canvas.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { AboutPage } from "./about-page";

/**
 * A locator searches anew at each use, so it can be made before any page is open.
 */
const credits = page.getByRole("dialog", { name: "Demoscene Easter Egg" });
const button = page.getByRole("button", { name: "Credits" });

const openPage = () =>
  openView(
    <SidebarProvider>
      <AboutPage />
    </SidebarProvider>,
  );

/**
 * Gives the bytes of a PNG, the default of convertToBlob, as large as the window and in one
 * colour.
 */
async function pictureOf(color: string): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = new OffscreenCanvas(window.innerWidth, window.innerHeight);
  const context = canvas.getContext("2d");
  if (context) context.fillStyle = color;
  context?.fillRect(0, 0, canvas.width, canvas.height);
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
}

/** Whether the lower edge, which melts last, has this colour somewhere. */
function isShown(color: number): boolean {
  const canvas = credits.element().querySelector("canvas");
  const row = canvas?.getContext("2d")?.getImageData(0, canvas.height - 1, canvas.width, 1).data;
  // Reads each pixel's four bytes as one number, lowest byte first. Green is 00 ff 00 ff in RGBA
  // and so 0xff00ff00. Without a canvas the row is undefined and the answer false, so polling goes
  // on.
  return row !== undefined && new Uint32Array(row.buffer).includes(color);
}

test("the credits begin with the window as it is now, each time anew", async () => {
  await openPage();
  // The second colour differs, so a picture kept from the first round would fail.
  for (const [color, pixel] of [
    ["#0f0", 0xff00ff00],
    ["#00f", 0xffff0000],
  ] as const) {
    const picture = await pictureOf(color);
    desktopHost.answer("capture-screenshot", () => picture);
    await button.click();
    await expect.poll(() => isShown(pixel)).toBe(true);
    await userEvent.keyboard("{Escape}");
    await expect.element(credits).not.toBeInTheDocument();
    await expect.element(button).toHaveFocus();
  }
});

test("keys don't reach the page beneath the credits", async () => {
  await openPage();
  // In a browser nobody takes a picture.
  const capture = vi.fn(() => undefined as never);
  desktopHost.answer("capture-screenshot", capture);
  const hear = vi.fn();
  document.addEventListener("keydown", hear);
  await button.click();
  await expect.element(credits).toHaveFocus();
  await userEvent.keyboard("{Tab}{Enter}k{Escape}");
  await expect.element(credits).not.toBeInTheDocument();
  document.removeEventListener("keydown", hear);
  // No key was heard on the document, and the one capture shows that Enter didn't press the button
  // again.
  expect([hear.mock.calls.length, capture.mock.calls.length]).toEqual([0, 1]);
});

test("the credits begin without a picture when the window gives none in time", async () => {
  await openPage();
  desktopHost.answer("capture-screenshot", () => {
    // The page goes by the name "TimeoutError", not by the message.
    throw new DOMException("It took longer than 3 seconds.", "TimeoutError");
  });
  await button.click();
  await expect.element(credits).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(credits).not.toBeInTheDocument();
});

test("without the picture that the host should have taken the page stays as it was", async () => {
  await openPage();
  let isAsked = false;
  desktopHost.answer("capture-screenshot", () => {
    isAsked = true;
    throw new Error("The window is gone");
  });
  await button.click();
  await expect.poll(() => isAsked).toBe(true);
  await expect.element(credits).not.toBeInTheDocument();
  // The next try isn't held up by the failed one, once the page has heard of that.
  desktopHost.answer("capture-screenshot", () => undefined as never);
  const press = () => (button.element() as HTMLElement).click();
  // Presses only while there is no dialog: a count of 0 leads to a click and another try, a count
  // of 1 ends the polling.
  await expect.poll(() => credits.elements().length || press()).toBe(1);
  await userEvent.keyboard("{Escape}");
});
