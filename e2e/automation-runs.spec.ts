/*
 * Follows a seeded automation's page in two walks. One starts a run, waits for its end, filters
 * the list and asks a question, which opens a chat. The other turns the automation off and deletes
 * it in a second tab, and expects the first to keep up without a reload.
 */
import { expect, signIn, test } from "./world";

test("an automation that is run is followed to its end, and asked about", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/agents");
  await page.getByRole("link", { name: "Week in review" }).first().click();
  await expect(page.getByRole("heading", { name: "Week in review", level: 1 })).toBeVisible();
  const runs = page.getByRole("region", { name: "Runs" }).locator("tr[data-row-id]");
  // The seeds bring six runs; the count of seven below stands for these and the new one.
  await expect(runs).toHaveCount(6);

  await page.getByRole("button", { name: "Run now" }).click();
  await expect(runs).toHaveCount(7);
  // The list asks by itself how the run goes.
  await expect(runs.first().getByRole("img", { name: "Completed" })).toBeVisible({ timeout: 30_000 });

  await page.getByRole("button", { name: "Status" }).click();
  await page.getByRole("option", { name: "Failed" }).click();
  await expect(page.getByText("No runs yet")).toBeVisible();
  await page.reload();
  // The label shows that the chosen filter has outlived the reload.
  await expect(page.getByRole("button", { name: "Status: Failed" })).toBeVisible();

  await page.getByRole("textbox", { name: "Ask about or change this automation" }).click();
  await page.keyboard.type("Which decisions did it find?");
  await page.keyboard.press("Enter");
  await page.waitForURL("**/m/**");
  await expect(page.getByRole("link", { name: "Week in review" }).first()).toBeVisible();
});

test("an automation's page follows what is done to it in another window", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/agents");
  await page.getByRole("link", { name: "Week in review" }).first().click();
  await expect(page.getByRole("button", { name: "Turn off" })).toBeVisible();
  // A tab of the same context shares the sign-in, so it needs none of its own.
  const other = await page.context().newPage();
  await other.goto(page.url());
  await other.getByRole("button", { name: "Turn off" }).click();
  await expect(page.getByRole("button", { name: "Activate" })).toBeVisible();

  await other.getByRole("button", { name: "Automation menu" }).click();
  await other.getByRole("menuitem", { name: "Delete" }).click();
  // Looked for inside the dialog, as the menu item before it has the same name.
  await other.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("Automation not found")).toBeVisible();
});
