/*
 * Changes a person's own settings, and reloads to see that they were stored. The first test also
 * asks the service itself what it holds, while the second relies on the checkboxes alone.
 */
import { expect, openAs, test } from "./world";

const SQUARE =
  '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><rect width="40" height="40"/></svg>';

test("a new picture, name and default model are there after a reload", async ({ world, browser }) => {
  const page = await openAs(browser, world, "Ana Ruiz");
  // page.request shares its cookies with the page, so this reads the record of whoever is signed
  // in there.
  const me = async () => (await (await page.request.get(`${world.address}/api/users/me`)).json()).data;
  const { profile_picture_url: oldPicture } = await me();
  await page.goto(`${world.address}/settings/account/profile`);

  // The promise isn't awaited yet: the chooser opens only through the click below, and awaiting it
  // here would wait for nothing.
  const chooser = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Change user avatar" }).click();
  await (await chooser).setFiles({ name: "me.svg", mimeType: "image/svg+xml", buffer: Buffer.from(SQUARE) });
  await page.getByLabel("First name").fill("Anna");
  await page.getByLabel("Last name").fill("Berg");
  await page.getByRole("button", { name: "Model: Balanced" }).click();
  await page.getByRole("menuitemradio", { name: "Swift" }).click();
  // The reload must not come before the changes are stored, so the record is polled until it has
  // them. The picture is known only by its address, which has to differ from the old one.
  await expect.poll(me).toMatchObject({ full_name: "Anna Berg", default_model: "korvel-swift" });
  await expect.poll(async () => (await me()).profile_picture_url).not.toBe(oldPicture);

  await page.reload();
  await expect(page.getByLabel("First name")).toHaveValue("Anna");
  await expect(page.getByLabel("Last name")).toHaveValue("Berg");
  await expect(page.getByRole("button", { name: "Model: Swift" })).toBeVisible();
});

test("with Slack off, one category comes back", async ({ world, browser }) => {
  const page = await openAs(browser, world, "Ben Okafor", "/settings/account/notifications");
  const box = (name: string) => page.getByRole("checkbox", { name, exact: true });
  // A mixed one turns on first.
  await box("Set all Slack notifications").click();
  // Confirms that all are on, so that the second press surely turns them off.
  await expect(box("Set all Slack notifications")).toBeChecked();
  await box("Set all Slack notifications").click();
  await expect(box("Mentions via Slack")).not.toBeChecked();
  // Mentions belong to this category and come back with it, while "Run failed" lies outside it and
  // must stay off.
  await box("Set all Canvas Slack notifications").click();
  await expect(box("Mentions via Slack")).toBeChecked();

  await page.reload();
  await expect(box("Mentions via Slack")).toBeChecked();
  await expect(box("Run failed via Slack")).not.toBeChecked();
});
