/*
 * Checks how people get about the app by the navigation rail and in the customize area. Both
 * depend on feature flags, which are set over HTTP before a page is opened, or before it is
 * reloaded. The tests then follow links by their accessible names and check the address, the entry
 * marked as current, or whether a sidebar is shown.
 */
import { expect, openAs, test, type World } from "./world";

/**
 * Each handle becomes a flag that is true: "navigation_rail" is sent as { flags: {
 * navigation_rail: true } }.
 */
function switchOn(world: World, ...handles: string[]) {
  const flags = Object.fromEntries(handles.map((handle) => [handle, true]));
  return fetch(`${world.address}/trial-desk/state`, {
    method: "PATCH",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ flags }),
  });
}

test("the rail leads everywhere and shows sidebars in passing", async ({ browser, world }) => {
  await switchOn(world, "navigation_rail");
  const page = await openAs(browser, world, "Ana Ruiz");
  const rail = page.getByRole("navigation", { name: "Main navigation" });
  const peek = page.getByRole("complementary", { name: "Home sidebar" });

  for (const name of ["Library", "Meetings", "Automations", "Skills"]) {
    await rail.getByRole("link", { name, exact: true }).click();
    // This waits for the mark to move, so the next link is clicked only after this page has taken
    // over.
    await expect(rail.locator("[aria-current=page]")).toHaveAccessibleName(name);
  }
  // It has to be hidden first, or its being visible after the hover would prove nothing.
  await expect(peek).toBeHidden();
  await page.keyboard.press("/");
  await expect(page.getByRole("searchbox", { name: "Search canvases" })).toBeFocused();
  await rail.getByRole("link", { name: "Home", exact: true }).hover();
  await expect(peek).toBeVisible();
  await peek.getByRole("link", { name: "Launch plan" }).click();
  await expect(page).toHaveURL(/\/m\//);
  // A canvas lies under /m/ and yet belongs to Home, which keeps the mark.
  await expect(rail.locator("[aria-current=page]")).toHaveAccessibleName("Home");
});

test("what is pinned to the rail is there on another device", async ({ browser, world }) => {
  await switchOn(world, "navigation_rail");
  const page = await openAs(browser, world, "Ana Ruiz");
  // Pointing opens the menu too, after which a slow click would close it.
  await page.getByRole("button", { name: "More", exact: true }).press("Enter");
  await page.getByRole("menuitem", { name: "Pin Wiki to the rail" }).click();
  // The entry's new name shows that the pin was taken up before the second page opens.
  await expect(page.getByRole("menuitem", { name: "Unpin Wiki from the rail" })).toBeVisible();
  // Ana again: a pin kept only in the state of the first page would not give this one the link.
  const elsewhere = await openAs(browser, world, "Ana Ruiz");
  await elsewhere.getByRole("link", { name: "Wiki", exact: true }).click();
  await expect(elsewhere).toHaveURL(/\/wiki/);
});

test("the customize area has a sidebar and a way back, with the rail and without it", async ({
  browser,
  world,
}) => {
  await switchOn(world, "customize_area");
  const page = await openAs(browser, world, "Ana Ruiz");
  const sidebar = page.getByRole("complementary", { name: "Customize sidebar" });
  await page.getByRole("link", { name: "Skills", exact: true }).click();
  await expect(sidebar.locator("[data-active=true]")).toHaveText("Skills");
  await sidebar.getByRole("link", { name: "Connectors" }).click();
  await expect(page).toHaveURL(/\/customize\/connectors/);
  await sidebar.getByRole("link", { name: "Back to app" }).click();
  await expect(page).toHaveURL(/\/home/);

  await switchOn(world, "customize_area", "navigation_rail");
  // The page was loaded before the rail was switched on, so it starts afresh with both flags.
  await page.reload();
  await page.getByRole("link", { name: "Customize" }).click();
  await expect(sidebar).toBeVisible();
  await page.getByRole("link", { name: "Home", exact: true }).click();
  await expect(sidebar).toBeHidden();
});
