/*
 * Works through the context menu of items in the library. The first test leads one copied canvas
 * through rename, move, removal from the folder and deletion, each step relying on the title or
 * place the last one gave it. The second turns an automation off as Ana, runs it as Ben, and opens
 * the result for both.
 */
import { expect, openAs, signIn, test } from "./world";

test("a canvas is copied, renamed, moved and deleted from its menu", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  await page.getByRole("link", { name: "Library", exact: true }).click();
  // A part of the title is enough to match. "Pricing questions" is therefore unambiguous only
  // while no "Pricing questions (copy)" stands beside it, which holds before the copy is made and
  // after it is renamed.
  const row = (title: string) => page.getByRole("row").filter({ hasText: title });
  const choose = async (title: string, entry: string) => {
    await row(title).click({ button: "right" });
    await page.getByRole("menuitem", { name: entry }).click();
  };

  await choose("Pricing questions", "Duplicate");
  await expect(page.getByText("Canvas duplicated")).toBeVisible();
  await choose("Pricing questions (copy)", "Rename...");
  await page.getByRole("textbox", { name: "Name" }).fill("Answers on pricing");
  await page.getByRole("button", { name: "Save" }).click();

  await choose("Answers on pricing", "Move to...");
  await page.getByRole("dialog").getByText("People", { exact: true }).click();
  await page.getByRole("button", { name: "Continue" }).click();
  await page.getByRole("button", { name: "Move", exact: true }).click();
  // The folder's link in the row shows that the move is done. The next menu entry has the folder
  // in its name and would not exist without it.
  await expect(row("Answers on pricing").getByRole("link", { name: "People" })).toBeVisible();

  await choose("Answers on pricing", "Remove from folder (People)");
  await page.getByRole("alertdialog").getByRole("button", { name: "Remove" }).click();
  await expect(row("Answers on pricing").getByRole("link", { name: "People" })).toHaveCount(0);
  await choose("Answers on pricing", "Delete");
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("Canvas deleted")).toBeVisible();
  await expect(row("Answers on pricing")).toHaveCount(0);
  // The original must outlive its copy.
  await expect(row("Pricing questions")).toBeVisible();
});

test("an automation is turned off, and run all the same by somebody else", async ({
  browser,
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz");
  const ben = await openAs(browser, world, "Ben Okafor");
  // Takes the page as a parameter because both people use it. It goes to the library each time, so
  // a repeated try starts from the same place.
  const openMenu = async (reader: typeof page) => {
    await reader.getByRole("link", { name: "Library", exact: true }).click();
    await reader.getByRole("button", { name: "More options for Week in review" }).click();
  };
  await openMenu(page);
  await page.getByRole("menuitem", { name: "Turn off" }).click();
  await expect(page.getByText("Week in review disabled")).toBeVisible();

  // The way to the run is shown for seconds only, in which a busy machine may not get to it.
  await expect(async () => {
    await openMenu(ben);
    // "Activate" in Ben's menu shows that Ana's change has reached him, and that the run which
    // follows is one of an automation that is off.
    await expect(ben.getByRole("menuitem", { name: "Activate" })).toBeVisible();
    await ben.getByRole("menuitem", { name: "Run now" }).click();
    await ben.getByRole("button", { name: "Go to run" }).click({ timeout: 20_000 });
  }).toPass();
  // The assistant follows the automation's instructions, and Ana sees what it wrote.
  const section = { name: "Weekend support" };
  await expect(ben.getByRole("heading", section)).toBeVisible();
  // Ana opens the address at which Ben has ended up, so both look at the same run.
  await page.goto(ben.url());
  await expect(page.getByRole("heading", section)).toBeVisible();
});
