/*
 * Types a command into the terminal beside a seeded canvas, then closes the shell and finds the
 * canvas still there.
 */
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, signIn, test } from "./world";

test("a shell beside the canvas counts the words of its text, and Ctrl+D puts it away", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  await page.getByRole("button", { name: "Terminal" }).click();
  const screen = page.locator(".xterm-rows");
  await expect(screen).toContainText("/work $");
  await page.keyboard.type("wc -w canvas.md\n");
  // The number belongs to the seeded text, so it changes when words are added there.
  await expect(screen).toContainText("59 canvas.md");
  await page.keyboard.press("Control+D");
  await expect(screen).toBeHidden();
  await expect(page.getByText("We open the beta on")).toBeVisible();
});
