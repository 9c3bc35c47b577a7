/*
 * Takes one signed-in user through the library in a single pass: a canvas is begun, two rows are
 * selected, dragged into a folder and shared, and one of them is deleted. The steps lean on each
 * other, because the selection made for the drag is still what the share acts on.
 */
import { expect, signIn, test } from "./world";

test("canvases are begun in the library, dragged to a folder, shared and deleted", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz");
  const toLibrary = page.getByRole("link", { name: "Library", exact: true });
  await toLibrary.click();
  await page.getByRole("button", { name: "New canvas" }).click();
  await page.waitForURL("**/m/**");
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toBeFocused();

  await toLibrary.click();
  const row = (title: string) => page.getByRole("row").filter({ hasText: title });
  const tick = async (title: string) => {
    // A click toggles the checkbox, so tick on a row that is already selected would take it out of
    // the selection.
    await row(title).hover();
    await row(title).getByRole("checkbox").click();
  };
  await expect(row("Untitled canvas")).toBeVisible();

  // Both selected rows go along, and whoever loses access by it is thought of first.
  await tick("Untitled canvas");
  await tick("Pricing questions");
  await row("Pricing questions")
    .getByText("Pricing questions")
    .dragTo(row("Hiring loop").getByRole("link", { name: "People" }));
  const question = page.getByRole("alertdialog", { name: "Move 2 canvases to People?" });
  await question.getByRole("button", { name: "Move" }).click();
  await expect(page.getByText("Moved 2 canvases to People")).toBeVisible();
  await expect(row("Pricing questions").getByRole("link", { name: "People" })).toBeVisible();

  await page.getByRole("button", { name: "Share", exact: true }).click();
  await page.getByPlaceholder("Add people or groups...").fill("Mila");
  await page.getByRole("option", { name: /Mila Novak/ }).click();
  await page.getByRole("button", { name: "Send" }).click();
  await expect(page.getByText("2 canvases shared")).toBeVisible();
  await expect(row("Untitled canvas").getByRole("button", { name: /Mila Novak/ })).toBeVisible();

  // Without this, the next tick would unselect Untitled canvas and leave Pricing questions as the
  // one to be deleted.
  await page.getByRole("button", { name: "Clear selection" }).click();
  await tick("Untitled canvas");
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("1 canvas deleted")).toBeVisible();
  await page.reload();
  // The remaining row is awaited first: just after a reload the list may still be empty, and a
  // count of 0 would then prove nothing.
  await expect(row("Pricing questions")).toBeVisible();
  await expect(row("Untitled canvas")).toHaveCount(0);
});
