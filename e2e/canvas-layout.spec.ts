/*
 * Checks that a canvas's layout survives a reload and that its whole text is printed. The first
 * walk drags the panel's edge, opens a file beside the text and goes to full screen, reloading to
 * see what was kept. The second switches to print in a very low window and measures how far the
 * page reaches.
 */
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, signIn, test } from "./world";

test("a canvas's layout is back after a reload, with a file beside its text", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const text = page.getByText("We open the beta on");
  const edge = page.getByRole("separator", { name: "Resize Canvas panel" });
  await expect(text).toBeVisible();
  const start = await edge.boundingBox();
  if (!start) throw new Error("The panel has no edge");
  // The edge is gripped 10 px from its left side and let go at 90, so it moves by 80 px, the
  // distance expected after the reload. The four steps of 20 px make it a drag and not a jump.
  await page.mouse.move(start.x + 10, 400);
  await page.mouse.down();
  await page.mouse.move(start.x + 90, 400, { steps: 4 });
  await page.mouse.up();

  await page.getByRole("button", { name: "New tab" }).click();
  await page
    .getByRole("tabpanel", { name: "Library" })
    .getByRole("button", { name: /^beta-teams\.csv/ })
    .click();
  await expect(page.getByText("Central Europe").first()).toBeVisible();
  await expect(text).toBeHidden();

  await page.reload();
  await expect(page.getByRole("tab", { name: "beta-teams.csv" })).toHaveAttribute("aria-selected", "true");
  expect((await edge.boundingBox())?.x).toBe(start.x + 80);
  await page.getByRole("tab", { name: "Launch plan" }).click();
  await page.getByRole("button", { name: "Full screen" }).click();
  await expect(page.getByRole("region", { name: "Chat" })).toBeHidden();
  await page.reload();
  // That this button is there after the reload shows that full screen was kept.
  await page.getByRole("button", { name: "Restore chat" }).click();
  await expect(page.getByRole("region", { name: "Chat" })).toBeVisible();
});

test("a canvas is printed in its whole length, and nothing around it", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const end = page.getByText("Costs stay within the plan");
  await expect(end).toBeVisible();
  // Far lower than the text, so a frame that still scrolled would cut it off.
  await page.setViewportSize({ width: 700, height: 120 });
  await page.emulateMedia({ media: "print" });
  await expect(page.getByRole("button", { name: "Share" })).toBeHidden();
  // The page itself is as long as the text: no frame keeps the rest to scroll to.
  const below = await end.evaluate(
    (line) => document.documentElement.scrollHeight - line.getBoundingClientRect().bottom,
  );
  // If a frame ended the page at 120 px and the line at 900, this would be -780; a page that holds
  // the line gives zero or more. The margin of one pixel is for `scrollHeight`, which is rounded.
  expect(below).toBeGreaterThan(-1);
});
