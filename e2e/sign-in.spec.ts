/*
 * Walks through the three ways into the app: signing in, founding an organisation and joining one.
 * The first and the second start at the bare address and go through the pages there, while the
 * third uses the shared sign-in and begins after it.
 */
import { expect, signIn, test } from "./world";

test("a person signs in through the service and comes back as themselves", async ({ page, world }) => {
  await page.goto(world.address);
  await page.getByRole("link", { name: "Sign in" }).click();
  // The name may stand on the page more than once, and a click on several matches would fail.
  await page.getByText("Ana Ruiz", { exact: true }).first().click();
  await page.getByRole("button", { name: "Northwind" }).click();
  await expect(page.getByText("ana.ruiz@northwind.example")).toBeVisible();
});

test("who founds an organisation is led through it once, to the home page", async ({ page, world }) => {
  // Names must match in full, because "Continue" is also the beginning of "Continue to
  // connections" and "Continue without connecting".
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await page.goto(world.address);
  await page.getByRole("link", { name: "Create account" }).click();
  await page.getByLabel("Full name").fill("Nora Quist");
  await page.getByLabel("Work e-mail").fill("nora@quist.example");
  await press("Create account");
  await page.getByLabel("Organization name").fill("Quist & Daughters");
  await press("Continue");
  await press("Skip for now");
  await press("Yes, skip");
  await press("Continue to connections");
  await press("Continue");
  await press("Continue without connecting");
  await expect(page.getByRole("heading", { name: "Invite your coworkers" })).toBeVisible();
  await press("Skip for now");
  await page.getByRole("button", { name: "Start on my own" }).click();
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toBeVisible();
  // The bare address now leads straight to the home page, so the steps don't begin again.
  await page.goto(world.address);
  await expect(page).toHaveURL(`${world.address}/home`);
  await expect(page.getByRole("button", { name: "Quist & Daughters" })).toBeVisible();
});

test("who joins an organisation sees nothing of its set-up", async ({ page, world }) => {
  await signIn(page, world, "Tomás Ferreira");
  // The connections come first here: no name for the organisation is asked for, and no coworkers
  // are invited.
  await page.getByRole("button", { name: "Continue to connections" }).click();
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.getByRole("button", { name: "Start on my own" }).click();
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toBeVisible();
});
