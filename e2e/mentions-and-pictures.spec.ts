/*
 * Covers two things that are put into a canvas's text: a mention, which can also give the
 * mentioned person access, and a picture from the clipboard. Both are checked again in a freshly
 * loaded page, so they must have been stored and not just drawn.
 */
import { PRICING_QUESTIONS } from "@/service/seeds/library";
import { expect, openAs, signIn, test } from "./world";

const FIRST_LINE = "What does a team of five pay";

test("who is mentioned may be let into a canvas", async ({ page: ana, browser, world }) => {
  await signIn(ana, world, "Ana Ruiz", `/m/${PRICING_QUESTIONS}`);
  await ana.getByText(FIRST_LINE).click();
  await ana.keyboard.press("End");
  await ana.keyboard.type(" Ask @mila");
  // Enter takes the selected option, so the test waits until the right person is selected.
  await expect(ana.getByRole("option", { name: "Mila Novak" })).toHaveAttribute("aria-selected", "true");
  await ana.keyboard.press("Enter");
  // Listening starts before the press, and the second window opens only after the answer, when
  // access has been granted.
  const isShared = ana.waitForResponse(/\/mentions$/);
  await ana.getByRole("button", { name: "Share and notify" }).click();
  await isShared;
  await expect(ana.getByRole("link", { name: "@Mila Novak" })).toBeVisible();

  const mila = await openAs(browser, world, "Mila Novak", `/m/${PRICING_QUESTIONS}`);
  await expect(mila.getByRole("link", { name: "@Mila Novak" })).toBeVisible();
});

test("a pasted picture stays in the text", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", `/m/${PRICING_QUESTIONS}`);
  await page.context().grantPermissions(["clipboard-read", "clipboard-write"]);
  await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(60, 40);
    canvas.getContext("2d")?.fillRect(0, 0, 60, 40);
    await navigator.clipboard.write([new ClipboardItem({ "image/png": canvas.convertToBlob() })]);
  });
  await page.getByText(FIRST_LINE).click();
  await page.keyboard.press("End");
  await page.keyboard.press("ControlOrMeta+v");
  const picture = page.getByLabel("Document").locator("img[src*='/files/']");
  await expect(picture).toBeVisible();
  await page.reload();
  // naturalWidth is 0 until an image has loaded, hence the polling. 60 is the width drawn above.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(60);
});
