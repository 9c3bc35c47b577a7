/*
 * Puts signed-in people into canvases of a running service and checks what each of them sees:
 * shared edits, a service that goes away, reading without writing, and deletion. Every test gets a
 * world with its own data folder, so deleting the launch plan in one leaves it in place for the
 * others.
 */
import type { Browser, Page } from "@playwright/test";
import { HANDBOOK } from "@/service/seeds/documents";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, test, type World } from "./world";

const document = (page: Page) => page.getByRole("textbox", { name: "Document" });

async function openCanvas(browser: Browser, world: World, name: string, canvasId: string): Promise<Page> {
  const page = await openAs(browser, world, name, `/m/${canvasId}`);
  // One visible character is enough: the tests click into the text next, so an empty document
  // doesn't count as open.
  await expect(document(page)).toHaveText(/\S/);
  return page;
}

test("two people write in one canvas, and nothing is lost while the service is away", async ({
  browser,
  world,
}) => {
  const ana = await openCanvas(browser, world, "Ana Ruiz", LAUNCH_PLAN);
  const ben = await openCanvas(browser, world, "Ben Okafor", LAUNCH_PLAN);

  await ana.getByText("We open the beta on").click();
  await ana.keyboard.press("Control+End");
  await ana.keyboard.type(" Said Ana.");
  await expect(document(ben)).toContainText("Said Ana.");
  await expect(ben.locator(".collaboration-carets__label")).toHaveText("Ana Ruiz");

  await world.stop();
  // Waits until the page has noticed the loss, so that the next words are typed without a service.
  await expect(ana.getByRole("button", { name: "Offline" })).toBeVisible();
  await ana.keyboard.type(" And went on.");
  await world.start();
  // The reload discards what Ana's page holds in memory, so her offline words reach Ben only if
  // they were stored or sent before it.
  await ana.reload();
  await expect(document(ben)).toContainText("Said Ana. And went on.");
});

test("who may only read a canvas sees all of it and changes nothing", async ({ browser, world }) => {
  const ana = await openCanvas(browser, world, "Ana Ruiz", HANDBOOK);
  await ana.getByText("Everybody may read this").click();
  await ana.keyboard.type("x");
  // The match runs on past the clicked sentence, so an x inserted anywhere within this stretch
  // would break it.
  await expect(ana.getByText("Everybody may read this. Sofia and the people team")).toBeVisible();
  await expect(document(ana)).toHaveAttribute("contenteditable", "false");
});

test("who writes in a canvas that somebody deletes is told, and keeps the text to copy it", async ({
  browser,
  world,
}) => {
  const ana = await openCanvas(browser, world, "Ana Ruiz", LAUNCH_PLAN);
  const ben = await openCanvas(browser, world, "Ben Okafor", LAUNCH_PLAN);
  await ben.getByText("We open the beta on").click();
  await ben.keyboard.press("Control+End");
  await ben.keyboard.type(" Said Ben.");

  await ana.getByRole("link", { name: "Launch plan" }).click({ button: "right" });
  await ana.getByRole("menuitem", { name: "Delete" }).click();
  await ana.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await expect(ana.getByText("Canvas deleted")).toBeVisible();
  await expect(ana.getByRole("link", { name: "Launch plan" })).toHaveCount(0);

  await expect(ben.getByRole("alert")).toContainText("This canvas was deleted.");
  await expect(ben.getByRole("button", { name: "Copy text" })).toBeVisible();
  await expect(document(ben)).toContainText("Said Ben.");
  await expect(document(ben)).toHaveAttribute("contenteditable", "false");
});
