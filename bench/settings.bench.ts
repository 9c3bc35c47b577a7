import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { bareKeyFigure, nextFrame, workOf } from "./page-work";

const ROUNDS = 9;
/** Its first letters find most of the settings, and each further one fewer. */
const WORD = "organization";
/** A fast typist's pace. */
const KEY_GAP_MS = 80;

/** What a letter in the search of settings costs the page. */
export default function measureSettings(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage();
    await signIn(page, world, "Ana Ruiz");
    await page
      .getByRole("link", { name: "Search", exact: true })
      .or(page.getByRole("button", { name: "Search", exact: true }))
      .first()
      .waitFor();
    await page.goto(`${world.address}/settings/account/profile`);
    const field = page.getByRole("combobox", { name: "Search settings" });
    const values: number[] = [];
    // The first round loads the words.
    for (let round = 0; round <= ROUNDS; round++) {
      await field.fill("");
      await field.focus();
      await nextFrame(page);
      const work = await workOf(page, () => page.keyboard.type(WORD, { delay: KEY_GAP_MS }));
      if (round > 0) values.push(work / WORD.length);
      await page.getByRole("listbox", { name: "Settings results" }).waitFor();
    }
    return [
      { what: "a key press in the search of settings", value: median(values), unit: "ms", limit: 4 },
      await bareKeyFigure(browser),
    ];
  });
}
