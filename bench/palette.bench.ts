import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { workOf } from "./page-work";

const ROUNDS = 5;
/** They find settings, folders and canvases. */
const WORDS = ["organization", "launch plan", "members"];
/** A fast typist's pace. */
const KEY_GAP_MS = 80;

/** What a letter in the command palette costs the page. */
export default function measurePalette(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage();
    await signIn(page, world, "Ana Ruiz");
    await page.getByRole("button", { name: "Search", exact: true }).first().waitFor();
    const field = page.getByPlaceholder("Type a command or search...");
    const values: number[] = [];
    // The first round loads what the palette is made of.
    for (let round = 0; round <= ROUNDS; round++) {
      for (const word of WORDS) {
        await page.keyboard.press("ControlOrMeta+k");
        await field.waitFor();
        const work = await workOf(page, () => page.keyboard.type(word, { delay: KEY_GAP_MS }));
        if (round > 0) values.push(work / word.length);
        await page.keyboard.press("Escape");
        await field.waitFor({ state: "detached" });
      }
    }
    return [{ what: "a key press in the command palette", value: median(values), unit: "ms", limit: 8 }];
  });
}
