/*
 * Follows one filter on the list of canvases from the moment it is chosen, through a reload, into
 * a saved view that is pinned to the sidebar. Two seeded canvases serve as probes: one comes from
 * Slack and has to stay, the other has to go. At the end the view is deleted while the filter it
 * brought is still applied.
 */
import { expect, signIn, test } from "./world";

test("a narrowed list is found again by its address, and kept as a view in the sidebar", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/canvases");
  const row = (title: string) => page.getByRole("row").filter({ hasText: title });
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await expect(row("Salary review")).toBeVisible();

  await button("Filters").click();
  await page.getByRole("option", { name: "Source" }).click();
  await page.getByRole("option", { name: "Slack" }).click();
  // Several sources can be chosen: the choices stay open.
  await page.keyboard.press("Escape");
  // The other row is there without a filter too, so only the loss of this one shows that the
  // choice has taken effect.
  await expect(row("Salary review")).toHaveCount(0);
  await expect(row("Why exports time out on Mondays")).toBeVisible();
  await page.reload();
  await expect(button("Source: Slack")).toBeVisible();
  await expect(row("Why exports time out on Mondays")).toBeVisible();
  await expect(row("Salary review")).toHaveCount(0);

  await button("Save").click();
  const dialog = page.getByRole("dialog", { name: "Save current view" });
  await dialog.getByLabel("Name").fill("From Slack");
  await dialog.getByText("Pin to sidebar").click();
  await dialog.getByRole("button", { name: "Save" }).click();
  const pin = page.getByRole("link", { name: "From Slack" });
  await expect(pin).toBeVisible();

  // The filter has to be gone before the pin is clicked. Otherwise its button would still stand
  // there from before, and the pin would prove nothing.
  await button("All canvases").click();
  await expect(row("Salary review")).toBeVisible();
  await pin.click();
  await expect(button("Source: Slack")).toBeVisible();
  await button("From Slack actions").click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("View deleted")).toBeVisible();
  await expect(pin).toHaveCount(0);
  // Deleting a view takes away its pin, not the filter that the page is using.
  await expect(button("Source: Slack")).toBeVisible();
});
