/*
 * Checks that what one person does in a canvas's library reaches another who has it open. Both
 * open the same canvas on pages of their own, and neither page is reloaded afterwards. One walk
 * drops a file that the other person then reads; the other restores an old version of a table that
 * both are looking at.
 */
import type { Browser, Page } from "@playwright/test";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test, type World } from "./world";

const TEAMS = "beta-teams.csv";

async function openLibrary(browser: Browser, world: World, name: string): Promise<Page> {
  const page = await openAs(browser, world, name, `/m/${LAUNCH_PLAN}`);
  await page.getByRole("button", { name: "New tab" }).click();
  await expect(page.getByRole("heading", { name: "Library" })).toBeVisible();
  return page;
}

test("a file that one person drops on the library is read by another", async ({ browser, world }) => {
  const ana = await openLibrary(browser, world, "Ana Ruiz");
  const ben = await openLibrary(browser, world, "Ben Okafor");

  // The drop event needs a `DataTransfer` that lives in the page, so it is made there and passed
  // on as a handle.
  const dropped = await ana.evaluateHandle(() => {
    const data = new DataTransfer();
    data.items.add(new File(["# Who calls whom\n\nBen calls the late teams."], "calls.md"));
    return data;
  });
  // The event bubbles up from the heading to whatever takes drops around it.
  await ana.getByRole("heading", { name: "Library" }).dispatchEvent("drop", { dataTransfer: dropped });
  await ben.getByRole("button", { name: /^calls\.md/ }).click();
  await expect(ben.getByRole("heading", { name: "Who calls whom" })).toBeVisible();
});

test("an older version of a file is looked at, and comes back for everybody", async ({ browser, world }) => {
  const ana = await openLibrary(browser, world, "Ana Ruiz");
  const ben = await openLibrary(browser, world, "Ben Okafor");
  for (const page of [ana, ben]) {
    await page.getByRole("button", { name: new RegExp(`^${TEAMS}`) }).click();
    // Both see a row of the newest version first, so the later change can't be mistaken for how
    // the file was opened.
    await expect(page.getByText("Team 28", { exact: true })).toBeVisible();
  }

  await ana.getByRole("button", { name: `More actions for ${TEAMS}` }).click();
  await ana.getByRole("menuitem", { name: "Version history" }).click();
  await ana.getByRole("button", { name: "Load earlier versions" }).click();
  const second = ana.getByRole("heading", { name: "Version 2", exact: true });
  // Picks the list item by its heading, since the other versions have a Preview button, too. The
  // exact name keeps out a "Version 20".
  await ana.getByRole("listitem").filter({ has: second }).getByRole("button", { name: "Preview" }).click();
  // Version 2 ends with the fifth team, so this row has to be there and the next one not.
  await expect(ana.getByText("Team 5", { exact: true })).toBeVisible();
  await expect(ana.getByText("Team 6", { exact: true })).toBeHidden();
  await ana.getByRole("button", { name: "Restore this version" }).click();
  await ana.getByRole("alertdialog").getByRole("button", { name: "Restore" }).click();
  await expect(ana.getByText("Version 2 restored")).toBeVisible();
  await expect(ben.getByText("Team 6", { exact: true })).toBeHidden();
  // A missing row would also fit a table that is still loading, so one that stays is looked for as
  // well.
  await expect(ben.getByText("Team 5", { exact: true })).toBeVisible();
});
