/*
 * Takes skills from three sources, which are a GitHub repository, the outside directory and those
 * built in. The first test follows one skill through its states: imported, shared with the
 * organisation, installed for all users and uninstalled again, with Ben's page showing what a
 * colleague sees. The second installs one for Ana alone and then reads a built-in one.
 */
import { expect, openAs, signIn, test } from "./world";

test("a skill from GitHub is installed for everybody, and taken back", async ({ browser, page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/skills");
  await page.getByRole("button", { name: "Import skill" }).click();
  await page.getByRole("menuitem", { name: "Import from GitHub" }).click();
  await page.getByLabel("Repository URL").fill("https://github.com/korvel/skills/tree/main/decision-record");
  await page.keyboard.press("Enter");
  const installed = page.getByRole("region", { name: "Installed", exact: true });
  await expect(installed.getByRole("link", { name: "View Decision Record" })).toBeVisible();
  // Opens the menu of the imported skill anew for each action, so it needs a page on which that
  // skill is listed.
  const choose = async (entry: string) => {
    await page.getByRole("button", { name: "Actions for Decision Record" }).click();
    await page.getByRole("menuitem", { name: entry }).click();
  };

  await choose("Install for all users");
  // A locator is looked up at each use, so this one serves for both times the dialog is opened.
  const question = page.getByRole("dialog", { name: "Install for all users?" });
  // The skill isn't shared yet, so the dialog doesn't name the organisation. After sharing, the
  // same question does.
  await expect(question.getByText("Your organization")).toHaveCount(0);
  await question.getByRole("button", { name: "Cancel" }).click();
  // What was imported last stands first.
  await installed.getByRole("button", { name: "Share with organization" }).first().click();
  await expect(page.getByText("Shared with your organization")).toBeVisible();
  await choose("Install for all users");
  await expect(question.getByText("Your organization")).toBeVisible();
  await question.getByRole("button", { name: "Install", exact: true }).click();
  // Ben's page is opened only when the dialog has gone, so that it loads with the skill installed.
  await expect(question).toHaveCount(0);

  const ben = await openAs(browser, world, "Ben Okafor", "/skills");
  const bens = ben.getByRole("region", { name: "Installed", exact: true });
  await expect(bens.getByRole("link", { name: "View Decision Record" })).toBeVisible();

  await choose("Uninstall skill");
  await page.getByRole("dialog").getByRole("button", { name: "Uninstall", exact: true }).click();
  await expect(page.getByText("Removed for all users")).toBeVisible();
  // Ben's list was loaded before the skill was taken back.
  await ben.reload();
  const offered = ben.getByRole("region", { name: "From your organization" });
  // Uninstalling doesn't end the sharing: the skill moves from Ben's installed ones to those his
  // organisation offers.
  await expect(offered.getByRole("link", { name: "View Decision Record" })).toBeVisible();
});

test("skills from outside are found and installed, and those that come with Korvel are read", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/skills");
  await page.getByRole("button", { name: "Discover" }).click();
  await page.getByPlaceholder("Search 600,000+ external skills to install...").fill("press");
  const found = page.getByRole("search", { name: "Skills Directory" });
  await found.getByRole("button", { name: "Install for you" }).click();
  // The button's new name and its being disabled show that the installation is done, before the
  // installed ones are looked at.
  await expect(found.getByRole("button", { name: "Press Release installed" })).toBeDisabled();
  await page.getByRole("button", { name: "Installed", exact: true }).click();
  await expect(page.getByRole("link", { name: "View Press Release" })).toBeVisible();

  await page.getByRole("button", { name: "Built-in" }).click();
  await page.getByRole("link", { name: "View Meeting Summary" }).click();
  await page.getByRole("link", { name: "An example" }).click();
  await expect(page.getByRole("heading", { name: "Weekly sync" })).toBeVisible();
  await page.goBack();
  await expect(page.getByText("Sum up the meeting in three lists")).toBeVisible();
  // Of the links with this name the last one on the page is taken, since a click needs a single
  // match.
  await page.getByRole("link", { name: "Skills", exact: true }).last().click();
  await expect(page.getByRole("link", { name: "View Plain Words" })).toBeVisible();
});
