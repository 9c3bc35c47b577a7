/*
 * Takes folders through the sidebar and through their own page. The first test creates one, shares
 * it, drags it into another and deletes it, using the sidebar to see where it stands. The second
 * fills a seeded folder with a description, a link and a file, lets Ben read them, and then begins
 * a chat and a synthesis from it, both of which lead to a canvas address.
 */
import { expect, openAs, signIn, test } from "./world";

test("a new folder is shared, opened and moved into another one", async ({ page: ana, world }) => {
  // All folders are in view, so that nothing scrolls under a drag.
  await ana.setViewportSize({ width: 1280, height: 1100 });
  await signIn(ana, world, "Ana Ruiz");
  const sidebar = ana.getByRole("complementary", { name: "Home sidebar" });
  // Exact names keep the link "Folders" apart from longer names that contain the word.
  const folder = (name: string) => sidebar.getByRole("link", { name, exact: true });

  await folder("Folders").click();
  // The search is limited to the main area, so that a button of the same name in the sidebar
  // cannot be meant.
  await ana.getByRole("main").getByRole("button", { name: "New folder" }).click();
  await ana.getByLabel("Folder name").fill("Beta");
  await ana.keyboard.press("Enter");
  await expect(ana.getByRole("heading", { name: 'Share "Beta"' })).toBeVisible();
  await ana.getByPlaceholder("Add people or groups...").fill("Ben");
  await ana.getByRole("option", { name: "Ben Okafor" }).click();
  await ana.getByRole("button", { name: "Share", exact: true }).click();
  // The address changes to the new folder's once sharing is done. Going on earlier could let that
  // late navigation undo the next click.
  await ana.waitForURL("**/folders/folder_*");

  await folder("Folders").click();
  await expect(ana.getByRole("button", { name: "Shared with Ana Ruiz, Ben Okafor" })).toBeVisible();

  // The runner takes a drag for a click where the browser is slow to begin it.
  await expect(async () => {
    await folder("Beta").dragTo(folder("People"));
    // The short limit ends a try whose drag was not taken, so that the next one can begin.
    await expect(sidebar.getByRole("button", { name: "Folders in People" })).toBeVisible({ timeout: 5_000 });
  }).toPass();

  // The folder is opened before it is deleted, so that the test also sees the reader led home from
  // a page that no longer exists.
  await folder("Beta").click();
  await ana.waitForURL("**/folders/folder_*");
  await folder("Beta").click({ button: "right" });
  await ana.getByRole("menuitem", { name: "Delete folder" }).click();
  await ana.getByRole("button", { name: "Delete", exact: true }).click();
  await ana.waitForURL("**/home");
  await expect(folder("Beta")).toBeHidden();
  // Only the inner folder goes. The one around it has to stay.
  await expect(folder("People")).toBeVisible();
});

test("a folder's page is filled, read by others, asked about and drawn together", async ({
  browser,
  world,
}) => {
  const ana = await openAs(browser, world, "Ana Ruiz");
  const address = `${world.address}/folders/folder_research`;
  await ana.goto(address);
  await ana.getByLabel("Folder description").fill("All that teams tell us.");
  await ana.keyboard.press("Control+s");
  // Saving by keyboard also takes the focus out of the field, and this is awaited before anything
  // else is added.
  await expect(ana.getByLabel("Folder description")).not.toBeFocused();

  const addResource = async (entry: string) => {
    await ana.getByRole("button", { name: "Add resource" }).click();
    await ana.getByRole("menuitem", { name: entry }).click();
  };
  await addResource("Add link...");
  // The address is typed without a scheme, and Ben later finds it under the name "GitHub pull
  // request".
  await ana.getByLabel("URL").fill("github.com/northwind/app/pull/12");
  await ana.getByRole("button", { name: "Add link" }).click();
  // The listener has to stand before the menu entry opens the chooser, and is awaited only after
  // that.
  const choosing = ana.waitForEvent("filechooser");
  await addResource("Add file...");
  const file = { name: "questions.txt", mimeType: "text/plain", buffer: Buffer.from("Who writes it down?") };
  await (await choosing).setFiles(file);
  await expect(ana.getByRole("link", { name: "questions.txt" })).toBeVisible();

  // Ben comes after everything was added, so what he sees has been stored and is not merely drawn
  // on Ana's page.
  const ben = await openAs(browser, world, "Ben Okafor");
  await ben.goto(address);
  await expect(ben.getByText("All that teams tell us.")).toBeVisible();
  await expect(ben.getByRole("link", { name: "GitHub pull request" })).toBeVisible();
  const opened = ben.waitForEvent("popup");
  await ben.getByRole("link", { name: "questions.txt" }).click();
  await expect((await opened).getByText("Who writes it down?")).toBeVisible();

  await ana.getByRole("textbox", { name: 'Chat with "Research"' }).fill("Who owns this?");
  await ana.keyboard.press("Enter");
  await ana.waitForURL("**/m/**");
  await expect(ana.getByText("Who owns this?").first()).toBeVisible();

  // The chat has led away from the folder, whose menu is needed again.
  await ana.goto(address);
  await ana.getByRole("main").getByRole("button", { name: "More actions" }).click();
  await ana.getByRole("menuitem", { name: "Synthesize now" }).click();
  await ana.waitForURL("**/m/**");
  // The link names a source in the result, and the first is enough since it may be cited more than
  // once.
  await expect(ana.getByRole("link", { name: "Two hundred conversations" }).first()).toBeVisible();
});
