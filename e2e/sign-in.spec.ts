import { expect, signIn, test } from "./world";

test("a person signs in through the service and comes back by name", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz");
  await expect(page.getByText("Ana", { exact: false }).first()).toBeVisible();
});
