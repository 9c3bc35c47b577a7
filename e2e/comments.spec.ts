/*
 * Runs a discussion between two open sessions on the same canvas: Ana comments on a passage, Ben
 * replies and later resolves it. In between Ana changes the text around the marked passages. Most
 * steps are made on one page and checked on the other, so they pass only if the change travels
 * between them.
 */
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, signIn, test } from "./world";

test("two people discuss a passage while its text moves, until it is settled", async ({
  page: ana,
  browser,
  world,
}) => {
  await signIn(ana, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  const ben = await openAs(browser, world, "Ben Okafor", `/m/${LAUNCH_PLAN}`);
  // Three clicks select the whole paragraph, which is why the passage later carries the full
  // sentence as its name.
  await ana.getByText("Do we keep the old importer").click({ clickCount: 3 });
  await ana.getByRole("button", { name: "Comment", exact: true }).click();
  await ana.getByRole("textbox", { name: "Add a comment…" }).fill("Two weeks should do.");
  await ana.keyboard.press("Enter");

  const passage = (name: string) => ben.getByRole("button", { name, exact: true });
  await passage("Do we keep the old importer for a month?").click();
  await expect(ben.getByText("Two weeks should do.")).toBeVisible();
  await ben.getByRole("textbox", { name: "Reply…" }).fill("Agreed.");
  await ben.keyboard.press("Enter");
  await expect(ana.getByRole("article").filter({ hasText: "Agreed." })).toBeVisible();

  // A heading is another block: its letters are written anew.
  await ana.keyboard.press("Escape");
  await ana.getByText("Costs stay within the plan").click();
  // The signs make a heading only at the start of the line, and the click may have put the caret
  // anywhere in it.
  await ana.keyboard.press("Home");
  await ana.keyboard.type("## ");
  await expect(passage("fewer than a tenth of the teams record daily")).toBeVisible();

  await ben.getByRole("button", { name: "Resolve discussion" }).click();
  await expect(ben.getByText("This discussion is resolved.")).toBeVisible();
  await expect(ana.getByRole("button", { name: "Comments: 2" })).toBeVisible();
  // Without "exact" a part of the name is enough to match, so this covers the full sentence that
  // Ben clicked.
  await expect(ana.getByRole("button", { name: "Do we keep the old importer" })).toBeHidden();
});
