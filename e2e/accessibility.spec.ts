/*
 * Runs axe-core over the addresses that the route files declare, in the light and the dark theme,
 * and checks where the focus goes when pages change by keyboard. Addresses are read from the
 * sources, those with parameters are swapped for samples, and the sorted list is dealt out to
 * eight tests. Each test opens one page for each of two people, moves from address to address
 * without loading anew, waits until the page is still and gathers faults as strings.
 */
import { readdirSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { join } from "node:path";
import type { Browser, Page } from "@playwright/test";
import type { AxeResults, RunOptions } from "axe-core";
import { expect, openAs, signIn, test, type World } from "./world";

const ROUTES = join(import.meta.dirname, "../client/shell/routes");
/**
 * Read as text because it is evaluated inside the page, not imported here.
 */
const AXE = readFileSync(createRequire(import.meta.url).resolve("axe-core/axe.min.js"), "utf8");

/** What stands for the parameters of addresses; null where an address only leads to another one here. */
const SAMPLES: Readonly<Record<string, string | null>> = {
  "/a/$workflowId": "/a/memo_01weekinreview000000000000",
  "/agents/$agentId": "/agents/memo_01weekinreview000000000000",
  "/apps/$appId": "/apps/app_launchcountdown",
  "/auth_callback/$authPayload": "/auth_callback/nothing",
  "/automations/$agentId": null,
  "/c/$canvasId": null,
  "/canvas/$canvasId": null,
  "/customize/channels/$key": "/customize/channels/slack",
  "/customize/connectors/$slug": "/customize/connectors/notion",
  "/folders/$folderId/": "/folders/folder_research",
  "/m/$canvasId": "/m/memo_01launchplan00000000000000",
  "/projects/$projectId": null,
  "/skills/builtin/$skillDir": "/skills/builtin/plain-words",
  "/users/$userId": "/users/user_ben",
  "/wiki/{-$wikiKey}": "/wiki",
  $canvasTitle: null,
  $providerId: "/settings/org/meeting-imports/granola",
  $secretId: "/settings/org/secrets/secret_deploy_token",
};

/** As many walks share the addresses, so that none takes much longer than others do. */
const PARTS = 8;

const OPTIONS: RunOptions = {
  resultTypes: ["violations"],
  rules: {
    // "Add page to Sales" says more than the "New page" on a card that stands below that heading.
    "label-content-name-mismatch": { enabled: false },
  },
};
/**
 * For the second look at an address, in the dark theme: the full set has already run on the same
 * page in the light one, so just contrast is measured again.
 */
const COLOURS_ONLY: RunOptions = { resultTypes: ["violations"], runOnly: ["color-contrast"] };

for (let part = 1; part <= PARTS; part++) {
  test(`no address has a serious fault for people who hear it, use its keys or need its contrast (${part} of ${PARTS})`, async ({
    browser,
    world,
  }) => {
    // Part 1 takes places 0, 8, 16 and so on, part 2 takes 1, 9, 17. Each address lands in exactly
    // one part, and neighbours in the sorted list are spread over different ones.
    const addresses = readAddresses().filter((_, place) => place % PARTS === part - 1);
    const isForNewcomers = (address: string) => address.startsWith("/onboarding");
    // Onboarding addresses are opened as a different person from the rest. Both walks run at once
    // on pages of their own, and an empty share of addresses gives no faults.
    const faults = await Promise.all([
      lookAt(browser, world, "Tomás Ferreira", addresses.filter(isForNewcomers)),
      lookAt(
        browser,
        world,
        "Ana Ruiz",
        addresses.filter((address) => !isForNewcomers(address)),
      ),
    ]);
    // Comparing the whole list, not its length, makes a failure print the faults themselves.
    expect(faults.flat()).toEqual([]);
  });
}

test("by keyboard a page begins one press after it loads, and wherever something leads to another one", async ({
  page,
  world,
}) => {
  await signIn(page, world, "Ana Ruiz", "/skills");
  const main = page.getByRole("main");
  // Looked up anew at each use, so it means whatever has the focus inside main at that moment.
  const inPage = main.locator(":focus");
  // What Tab reaches depends on what is drawn, so the sidebar and the page have to be there before
  // the first press.
  await expect(page.getByRole("link", { name: "Launch plan", exact: true })).toBeVisible();
  await expect(main.getByRole("button", { name: "Import skill" })).toBeVisible();

  await page.keyboard.press("Tab");
  await expect(page.getByRole("button", { name: "Skip to content" })).toBeFocused();
  await page.keyboard.press("Enter");
  // The focus is on main itself, so the next Tab goes to the first control inside it.
  await expect(main).toBeFocused();
  await page.keyboard.press("Tab");
  await expect(inPage).toHaveAccessibleName("Import skill");

  await page.getByRole("link", { name: "Launch plan", exact: true }).focus();
  await page.keyboard.press("Enter");
  await page.waitForURL("**/m/**");
  await expect(main).toBeFocused();

  await page.keyboard.press("ControlOrMeta+k");
  await page.keyboard.type("hiring loop");
  await expect(page.getByRole("option", { name: /^Hiring loop/ })).toBeVisible();
  await page.keyboard.press("Enter");
  await page.waitForURL("**/m/memo_01hiringloop*");
  await expect(main).toBeFocused();
  // Main had the focus on the page before, too; its new name shows that the focus belongs to the
  // page that was asked for.
  await expect(main).toHaveAccessibleName("Hiring loop");

  await main.getByRole("link", { name: "People" }).press("Enter");
  await page.waitForURL("**/folders/**");
  await expect(main).toBeFocused();

  await page.getByRole("button", { name: /^Notifications/ }).press("Enter");
  await page.getByRole("link", { name: /mentioned you in “Launch plan”/ }).press("Enter");
  await page.waitForURL("**/m/memo_01launchplan*");
  await expect(main).toBeFocused();
});

/** Each address for which there is a route, so that new ones are looked at, too. */
function readAddresses(): string[] {
  return readdirSync(ROUTES, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".ts"))
    .flatMap((file) => {
      // A file counts with its first indented `path: "..."` line; one without such a line adds no
      // address.
      const path = /^\s+path: "(.+)"/m.exec(readFileSync(join(ROUTES, file), "utf8"))?.[1];
      if (path === undefined) return [];
      // `hasOwn` tells paths listed with null, which are dropped, from paths that aren't listed,
      // which are used as they stand. So `/skills` stays, `/c/$canvasId` goes and
      // `/wiki/{-$wikiKey}` becomes `/wiki`.
      const address = Object.hasOwn(SAMPLES, path) ? SAMPLES[path] : path;
      // A new route with a parameter stops the tests here until it has a sample, instead of being
      // opened with a literal `$` in its address.
      if (address?.includes("$")) throw new Error(`SAMPLES needs an address for ${path}`);
      return address ?? [];
    })
    .sort();
}

async function lookAt(browser: Browser, world: World, name: string, addresses: string[]): Promise<string[]> {
  const page = await openAs(browser, world, name);
  // Colours on their way to others would be measured in between.
  await page.emulateMedia({ reducedMotion: "reduce" });
  // Style and script are added once and last for all addresses, because the page isn't loaded
  // again below.
  await page.addStyleTag({ content: "*, ::before, ::after { transition: none !important }" });
  await page.evaluate(AXE);
  const faults: string[] = [];
  for (const address of addresses) {
    // A real navigation would throw away axe and the added style. This relies on the router
    // noticing a `pushState` that it didn't make itself.
    await page.evaluate((path) => history.pushState({}, "", path), address);
    await settle(page);
    for (const theme of ["light", "dark"]) {
      // The theme is set in both rounds, since the address before has left the page dark.
      await page.evaluate((value) => {
        document.documentElement.dataset.theme = value;
      }, theme);
      faults.push(
        ...(await findFaults(page, `${address} (${theme})`, theme === "light" ? OPTIONS : COLOURS_ONLY)),
      );
    }
  }
  return faults;
}

async function findFaults(page: Page, place: string, options: RunOptions): Promise<string[]> {
  const { violations } = (await page.evaluate(
    (given) => (window as unknown as { axe: typeof import("axe-core") }).axe.run(document, given),
    options,
  )) as AxeResults;
  // Gives one line for each element, not for each rule: a rule that three elements break makes
  // three lines. Lesser impacts are dropped.
  return violations
    .filter(({ impact }) => impact === "serious" || impact === "critical")
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${place} ${id}: ${html}`));
}

/** Waits until the page is there and has stopped growing. */
async function settle(page: Page): Promise<void> {
  // Takes a reading every 150 ms, made of the length of main's text and the number of elements,
  // until two in a row are equal. While something loads, or main is missing or blank, the reading
  // is empty and never counts. Readings of "", "120 300", "180 340" and "180 340" settle at the
  // fourth.
  let before = "";
  await expect
    .poll(
      async () => {
        const now = await page.evaluate(() => {
          const main = document.querySelector("main");
          const signs =
            main?.querySelectorAll('[data-slot="skeleton"], [role="status"][aria-label="Loading"]') ?? [];
          // Loading signs that are in the document but not shown don't hold up the wait.
          const isLoading = [...signs].some((sign) => sign.checkVisibility());
          return isLoading || !main?.textContent
            ? ""
            : `${main.textContent.length} ${document.querySelectorAll("*").length}`;
        });
        const isSettled = now !== "" && now === before;
        // Empty readings are kept as well, so a page that starts to load again needs two equal
        // ones afterwards.
        before = now;
        return isSettled;
      },
      { intervals: [150] },
    )
    .toBe(true);
}
