import { expect, test } from "./world";

test("a person signs in through the service and comes back as themselves", async ({ page, world }) => {
  await page.goto(world.address);
  await page.getByRole("link", { name: "Sign in" }).click();
  await page.getByText("Ana Ruiz", { exact: true }).first().click();
  await page.getByRole("button", { name: "Northwind" }).click();
  await expect(page.getByText("ana.ruiz@northwind.example")).toBeVisible();
});

test("who creates an account gets in, and isn't greeted as new again", async ({ page, world }) => {
  await page.goto(world.address);
  await page.getByRole("link", { name: "Create account" }).click();
  await page.getByLabel("Full name").fill("Nora Quist");
  await page.getByLabel("Work e-mail").fill("nora@quist.example");
  await page.getByRole("button", { name: "Create account" }).click();
  await page.getByRole("button", { name: "Get started" }).click();
  await expect(page.getByRole("textbox", { name: "Ask Korvel" })).toBeVisible();
  await page.goto(world.address);
  await expect(page).toHaveURL(`${world.address}/home`);
});
