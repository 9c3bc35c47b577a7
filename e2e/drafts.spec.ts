/*
 * Checks that unfinished text is kept for the person who wrote it. The first test leaves a
 * sentence in four fields, reloads, looks from a second tab and then signs in as somebody else in
 * the same browser context. The second does the same for a comment, whose field exists only while
 * its passage is selected and which is finally sent.
 */
import type { Page } from "@playwright/test";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { expect, openAs, signIn, test } from "./world";

/** Where a sentence is begun, and the name of its field. */
const PLACES = [
  { address: "/home", field: "Ask Korvel" },
  { address: "/wiki", field: "Ask the wiki..." },
  { address: "/spaces/pull-requests", field: "Ask about pull requests..." },
  { address: "/agents?create=true", field: "What should this automation do?" },
];

const fieldOf = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });

test("a half-written sentence is there after a reload, in its place, and nobody else's", async ({
  page: ana,
  context,
  world,
}) => {
  await signIn(ana, world, "Ana Ruiz");
  for (const { address, field } of PLACES) {
    await ana.goto(world.address + address);
    await fieldOf(ana, field).click();
    // The address is part of the sentence, so every field holds a different one: "/wiki" gives "We
    // should /wiki". A draft that turned up in the wrong place would not match.
    await ana.keyboard.type(`We should ${address}`);
    // At once: nothing has waited for a pause.
    await ana.reload();
    await expect(fieldOf(ana, field)).toHaveText(`We should ${address}`);
  }
  // A second page in the same context shares its cookies and storage, as another tab would.
  const other = await context.newPage();
  await other.goto(`${world.address}/wiki`);
  await expect(fieldOf(other, "Ask the wiki...")).toHaveText("We should /wiki");
  await other.close();

  // The request uses the cookies of the context, so the open page is signed out without being
  // told. It notices only when it is reloaded.
  await context.request.post(`${world.address}/api/auth/logout`);
  await ana.reload();
  // A page that still takes the reader for Ana would load itself once more, and end the next one's loading.
  await expect(ana.getByText("Sign in", { exact: true })).toBeVisible();
  await signIn(ana, world, "Ben Okafor");
  for (const { address, field } of PLACES) {
    await ana.goto(world.address + address);
    await expect(fieldOf(ana, field)).toHaveText("");
  }
});

test("a comment that was begun goes on at its passage", async ({ browser, world }) => {
  const ana = await openAs(browser, world, "Ana Ruiz", `/m/${LAUNCH_PLAN}`);
  // Called again after the reload, because the selection and the field that hangs on it are lost
  // with the page.
  const begin = async () => {
    await ana.getByText("Do we keep the old importer").click({ clickCount: 3 });
    await ana.getByRole("button", { name: "Comment", exact: true }).click();
  };
  await begin();
  await ana.keyboard.type("Two weeks");
  // A click elsewhere closes the field without sending anything, which leaves the words as a
  // draft.
  await ana.getByRole("heading", { name: "Open questions" }).click();
  await expect(fieldOf(ana, "Add a comment…")).toBeHidden();
  await ana.reload();
  await begin();
  await expect(fieldOf(ana, "Add a comment…")).toHaveText("Two weeks");
  // No click comes first: the field has the focus already, with the caret behind the restored
  // words.
  await ana.keyboard.type(" should do.");
  await ana.keyboard.press("Enter");
  await expect(ana.getByRole("article").filter({ hasText: "Two weeks should do." })).toBeVisible();
  // Once it is sent, the draft must not come back as the beginning of a reply.
  await expect(fieldOf(ana, "Reply…")).toHaveText("");
});
