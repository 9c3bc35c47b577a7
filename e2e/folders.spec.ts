import { expect, signIn, test } from "./world";

test("a new folder is shared, opened and moved into another one", async ({ page: ana, world }) => {
  // All folders are in view, so that nothing scrolls under a drag.
  await ana.setViewportSize({ width: 1280, height: 1100 });
  await signIn(ana, world, "Ana Ruiz");
  const sidebar = ana.getByRole("complementary", { name: "Home sidebar" });
  const folder = (name: string) => sidebar.getByRole("link", { name, exact: true });

  await folder("Folders").click();
  await ana.getByRole("main").getByRole("button", { name: "New folder" }).click();
  await ana.getByLabel("Folder name").fill("Beta");
  await ana.keyboard.press("Enter");
  await expect(ana.getByRole("heading", { name: 'Share "Beta"' })).toBeVisible();
  await ana.getByPlaceholder("Add people or groups...").fill("Ben");
  await ana.getByRole("option", { name: "Ben Okafor" }).click();
  await ana.getByRole("button", { name: "Share", exact: true }).click();
  await ana.waitForURL("**/folders/folder_*");

  await folder("Folders").click();
  await expect(ana.getByRole("button", { name: "Shared with Ana Ruiz, Ben Okafor" })).toBeVisible();

  // The runner takes a drag for a click where the browser is slow to begin it.
  await expect(async () => {
    await folder("Beta").dragTo(folder("People"));
    await expect(sidebar.getByRole("button", { name: "Folders in People" })).toBeVisible({ timeout: 5_000 });
  }).toPass();

  await folder("Beta").click();
  await ana.waitForURL("**/folders/folder_*");
  await folder("Beta").click({ button: "right" });
  await ana.getByRole("menuitem", { name: "Delete folder" }).click();
  await ana.getByRole("button", { name: "Delete", exact: true }).click();
  await ana.waitForURL("**/home");
  await expect(folder("Beta")).toBeHidden();
  await expect(folder("People")).toBeVisible();
});
