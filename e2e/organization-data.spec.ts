/*
 * Covers two things that an admin can get out of the organization's settings: an export as a
 * readable file, and the log of who was given a secret. In the second test a colleague uses the
 * secret first, in the terminal of a canvas made for it, so that the log has an entry to show.
 */
import { readFile } from "node:fs/promises";
import type { Download } from "@playwright/test";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, signIn, test } from "./world";

test("an admin exports what everybody has made, as a file that opens", async ({ page, world }) => {
  await signIn(page, world, "Ana Ruiz", "/settings/admin/exports");
  await page.getByRole("button", { name: "New export" }).click();
  const newest = page.getByRole("row", { name: /Today/ });
  await expect(newest).toContainText("Completed");
  // It is a link to another origin: the browser opens a tab, finds a file and saves it.
  const saved = new Promise<string>((resolve) => {
    const take = async (file: Download) => resolve(await file.path());
    // Both listeners stand before the click, whichever page the download is reported on. A promise
    // keeps its first result, so a second call of take would change nothing.
    page.on("download", take);
    page.context().on("page", (tab) => tab.on("download", take));
  });
  await newest.getByRole("link", { name: /^Download usage-/ }).click();
  expect(await readFile(await saved, "utf8")).toContain("user_ana,Ana Ruiz,");
});

test("a secret reaches the commands of whom a policy opens it to, and its log says so", async ({
  browser,
  page,
  world,
}) => {
  const colleague = await openAs(browser, world, "Tomás Ferreira", `/m/${LAUNCH_PLAN}`);
  // Where others run commands, too, only what all of them may have is set.
  const created = await colleague.request.post(`${world.address}/api/canvas/`, {
    data: { title: "Numbers" },
  });
  await colleague.goto(`${world.address}/m/${(await created.json()).data.id}`);
  await colleague.getByRole("button", { name: "Terminal" }).click();
  const screen = colleague.locator(".xterm-rows");
  await expect(screen).toContainText("/work $");
  // The terminal also shows the typed line, but there the quotes part "as" from "allowed". The
  // joined words can only come from echo, which runs if STATISTICS_KEY has a value and
  // DEPLOY_TOKEN has none.
  await colleague.keyboard.type('test "$STATISTICS_KEY" && test -z "$DEPLOY_TOKEN" && echo "as"" allowed"\n');
  await expect(screen).toContainText("as allowed");

  await signIn(page, world, "Ana Ruiz", "/settings/org/secrets");
  await page.getByRole("link", { name: "STATISTICS_KEY" }).click();
  await expect(page.getByRole("row", { name: /^Today/ })).toContainText("Tomás Ferreira");
});
