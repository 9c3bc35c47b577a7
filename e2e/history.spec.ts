import { expect, signIn, test } from "./world";

const LAUNCH_PLAN = "memo_01launchplan00000000000000";

test("an older text comes back for everybody while somebody writes, and one undo takes that back", async ({
  browser,
  world,
}) => {
  const ana = await (await browser.newContext()).newPage();
  const ben = await (await browser.newContext()).newPage();
  for (const [page, name] of [
    [ana, "Ana Ruiz"],
    [ben, "Ben Okafor"],
  ] as const) {
    await signIn(page, world, name);
    await page.goto(`${world.address}/m/${LAUNCH_PLAN}`);
    await expect(page.getByText("with forty teams")).toBeVisible({ timeout: 20_000 });
  }
  await ben.getByRole("heading", { name: "Open questions" }).click();
  await ben.keyboard.press("End");
  await ben.keyboard.type(" of today");

  await ana.getByRole("button", { name: "Version history" }).click();
  // What Ben has just written is a version already.
  await expect(ana.getByRole("button", { name: /Ben Okafor · just now/ })).toBeVisible();
  await ana.getByRole("button", { name: /v42 •/ }).click();
  await ana.getByRole("button", { name: "Restore this version" }).click();
  await expect(ben.getByText("with twenty teams")).toBeVisible();
  await expect(ben.getByRole("heading", { name: "Open questions", exact: true })).toBeVisible();

  await ana.keyboard.press("ControlOrMeta+z");
  await expect(ben.getByText("with forty teams")).toBeVisible();
  await expect(ben.getByRole("heading", { name: "Open questions of today" })).toBeVisible();
});
