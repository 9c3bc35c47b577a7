/*
 * Follows access to a canvas from the request to its use, with two people in pages of their own.
 * One asks on the canvas itself, Ana approves in the share dialog and saves, and the other reloads
 * to get in. The first test also takes the access away again, the second goes on to a comment
 * across organisations.
 */
import { createCanvas, expect, openAs, signIn, test } from "./world";

test("whoever is let in writes along, and is put out at once when that ends", async ({
  page: ana,
  world,
  browser,
}) => {
  await signIn(ana, world, "Ana Ruiz");
  const ben = await openAs(browser, world, "Ben Okafor");

  await createCanvas(ana);
  await ana.waitForURL("**/m/**");
  const address = new URL(ana.url());
  // The query is dropped, so Ben asks at the bare address of the canvas: /m/abc?x=1 would become
  // /m/abc.
  address.search = "";
  await ben.goto(address.href);
  await ben.getByRole("button", { name: "Request access" }).click();
  await expect(ben.getByText("Request sent")).toBeVisible();

  const share = ana.getByRole("button", { name: "Share", exact: true });
  await share.click();
  await ana.getByRole("button", { name: "Approve" }).click();
  await ana.getByRole("group", { name: "Ben Okafor" }).getByRole("button").click();
  await ana.getByRole("menuitemradio", { name: "Editor" }).click();
  await ana.getByRole("button", { name: "Save", exact: true }).click();
  // Ben must not reload before the change is saved, and the closing dialog is the sign for that.
  await expect(ana.getByRole("dialog")).toBeHidden();

  await ben.reload();
  // The editable text is asked for by its attribute, so a canvas that Ben may only read would not
  // match.
  const text = ben.locator(".ProseMirror[contenteditable=true]").first();
  await text.click();
  await ben.keyboard.type("Ben was here");
  await expect(ana.getByText("Ben was here")).toBeVisible();

  await share.click();
  await ana.getByRole("group", { name: "Ben Okafor" }).getByRole("button").click();
  await ana.getByRole("menuitem", { name: "Remove" }).click();
  await ana.getByRole("button", { name: "Save", exact: true }).click();
  // Ben doesn't reload this time: the news has to reach the page he has open.
  await expect(ben.getByText("You don't have access to this canvas")).toBeVisible();
});

test("somebody of another organisation asks, is let in and discusses the text with the others", async ({
  page: ana,
  world,
  browser,
}) => {
  await signIn(ana, world, "Ana Ruiz");
  const ada = await openAs(browser, world, "Ada Berg");
  await createCanvas(ana);
  await ana.locator(".ProseMirror[contenteditable=true]").first().click();
  // These words are needed twice: Ana selects them for her comment, and Ada finds the comment by
  // them.
  await ana.keyboard.type("What we offer");
  const address = new URL(ana.url());
  address.search = "";
  await ada.goto(address.href);
  await ada.getByRole("button", { name: "Request access" }).click();
  await expect(ada.getByText("Request sent")).toBeVisible();

  await ana.getByRole("button", { name: "Share", exact: true }).click();
  await ana.getByRole("button", { name: "Approve" }).click();
  await ana.getByRole("button", { name: "Save", exact: true }).click();
  await expect(ana.getByRole("dialog")).toBeHidden();
  // Three clicks select the whole paragraph, which the comment is then attached to.
  await ana.getByText("What we offer").click({ clickCount: 3 });
  await ana.getByRole("button", { name: "Comment", exact: true }).click();
  await ana.getByRole("textbox", { name: "Add a comment…" }).fill("Too much?");
  await ana.keyboard.press("Enter");

  await ada.reload();
  await ada.getByRole("button", { name: "What we offer", exact: true }).click();
  await expect(ada.getByRole("article").filter({ hasText: "Too much?" })).toBeVisible();
});
