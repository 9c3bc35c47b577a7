/*
 * Uploads a small CSV export, waits for the import to be completed, and then looks for one of its
 * rows among the meetings.
 */
import { expect, signIn, test } from "./world";

/**
 * The second row begins with a comma, so its title is empty. It is the "1 row skipped" of the
 * summary, while the first row is the "1 created".
 */
const EXPORT = `Title,Date,Notes
Kick-off with the port authority,2026-11-04T09:00:00Z,The cranes come in March.
,2026-11-05T09:00:00Z,Nobody named this one.
`;

test("a file of another service becomes notes, which can be followed and opened", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/settings/org/meeting-imports");
  await page.getByRole("link", { name: "Granola" }).click();
  await page.getByRole("radio", { name: "CSV export" }).click();
  const file = { name: "meetings.csv", mimeType: "text/csv", buffer: Buffer.from(EXPORT) };
  await page.getByLabel("Drag and drop or choose file").setInputFiles(file);
  await page.getByRole("button", { name: "Start import" }).click();

  await page.getByRole("button", { name: "Show", exact: true }).click();
  await expect(page.getByText("Completed", { exact: true })).toBeVisible();
  await expect(page.getByText(/meetings\.csv · 1 created · 0 skipped · 1 row skipped$/)).toBeVisible();

  await page.goto(`${world.address}/meetings`);
  // The query leaves out "with the", so it is found by its words and not as one piece of the
  // title.
  await page.getByPlaceholder("Search meetings").fill("kick-off port");
  await page.getByRole("link", { name: "Kick-off with the port authority" }).click();
  await expect(page.getByText("The cranes come in March.")).toBeVisible();
});
