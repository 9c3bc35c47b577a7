/*
 * Covers the home sidebar and the ways through the app that begin near it: its links, its width,
 * pinned chats, the command palette, settings and the change of workspace. Where something should
 * last, the test reloads the page and looks again. Before such a reload it waits until the change
 * has shown or has been answered.
 */
import { expect, signIn, test } from "./world";

test("the sidebar leads through the app and stays as it was left", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  const sidebar = page.getByRole("complementary", { name: "Home sidebar" });

  // Home comes last, so the steps after the loop run on the home page.
  for (const name of ["Meetings", "Skills", "Automations", "Home"]) {
    await sidebar.getByRole("link", { name, exact: true }).click();
    await expect(sidebar.locator('[data-active="true"]')).toHaveText(name);
  }

  // In the message field these keys belong to the text.
  await page.mouse.click(900, 30);
  await page.keyboard.press("Control+b");
  await expect(sidebar).toBeHidden();
  await page.reload();
  // One press brings it out, so it was still hidden after the reload; otherwise the press would
  // have put it away.
  await page.getByRole("button", { name: "Toggle Sidebar" }).click();
  await expect(sidebar).toBeVisible();

  const edge = page.getByRole("separator", { name: "Resize sidebar" });
  const narrow = (await edge.getAttribute("aria-valuenow")) ?? "";
  await edge.focus();
  await page.keyboard.press("End");
  // The End key moves the edge to another value. Reading an attribute doesn't wait for a change,
  // so this check has to come before the width is read.
  await expect(edge).not.toHaveAttribute("aria-valuenow", narrow);
  const width = await edge.getAttribute("aria-valuenow");
  await page.reload();
  await expect(edge).toHaveAttribute("aria-valuenow", width ?? "");
});

test("what is pinned stays at hand, and leaves the recent ones", async ({ page, world }) => {
  await signIn(page, world, "Ben Okafor");
  const sidebar = page.getByRole("complementary", { name: "Home sidebar" });
  // The section around the row is a list item too.
  const chat = sidebar.getByRole("listitem").filter({ hasText: "Why is the importer slow?" }).last();
  await chat.hover();
  // Listening begins before the click, since an answer that came earlier would be missed. Reading
  // the pinned items may use the same address, so GET doesn't count.
  const isPinned = page.waitForResponse(
    (answer) => answer.url().includes("/pinned-items") && answer.request().method() !== "GET",
  );
  await chat.getByRole("button", { name: "Pin to sidebar" }).click();
  await expect(sidebar.getByRole("button", { name: "Unpin from sidebar" })).toHaveCount(3);
  // It is shown before the service knows.
  await isPinned;
  await page.reload();
  await expect(sidebar.getByRole("button", { name: "Unpin from sidebar" })).toHaveCount(3);
  // A single match means that the chat has moved, and isn't listed among the recent ones as well.
  await expect(sidebar.getByText("Why is the importer slow?")).toHaveCount(1);
});

test("settings lead back, and the palette finds them", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  // The way back is tested from a page other than home: after two pages of settings it must still
  // lead to the meetings.
  await page.getByRole("link", { name: "Meetings", exact: true }).click();
  await page.keyboard.press("Control+k");
  await page.getByPlaceholder("Type a command or search...").fill("secr");
  await page.getByRole("option", { name: /Secrets/ }).click();
  await expect(page).toHaveURL(/\/settings\/org\/secrets/);
  await page.getByRole("link", { name: "Members", exact: true }).click();
  await page.getByRole("button", { name: "Back to app" }).click();
  await expect(page).toHaveURL(/\/meetings$/);
});

test("a person switches between two workspaces of one browser", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  await page.getByRole("button", { name: "Northwind" }).click();
  await page.getByRole("menuitem", { name: "Add workspace" }).click();
  await page.getByText("Aaron Aalto", { exact: true }).click();
  await page.getByRole("button", { name: "Halden Freight" }).click();
  await page.getByRole("menuitem", { name: "Switch workspace" }).click();
  // The name has to stand at the beginning, but more text may follow it in the entry.
  await page.getByRole("menuitem", { name: /^Northwind/ }).click();
  await expect(page.getByRole("button", { name: "Northwind" })).toBeVisible();
  // The name alone could appear while the switch is still going on, so its notice has to be gone
  // too.
  await expect(page.getByText("Switching to")).toBeHidden();
});
