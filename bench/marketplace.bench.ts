import { chromium, type Page } from "@playwright/test";
import { diffMarkdownBlocks } from "@/client/things/publication/diff/instructions/diff-markdown-blocks";
import { openAs } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { publications } from "../service/records/publications";
import type { Store } from "../service/store/store";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const ROUNDS = 7;
const LIMIT_MS = 200;
const BLOCKS = 1000;

/** Until instructions stand beside those of the version that is live, as admins compare them. */
export default async function measureReviews(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => sowInstructions(store));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await openAs(browser, world, "Ana Ruiz", "/agents/marketplace-reviews");
    const limited = { unit: "ms", limit: LIMIT_MS } as const;
    return [
      {
        what: "compare 1,000 blocks, each tenth rewritten",
        value: compareMs(instructions("new", 10)),
        ...limited,
      },
      { what: "compare 1,000 blocks in another order", value: compareMs(reordered()), ...limited },
      {
        what: "show 1,000 compared blocks, from the press in the list",
        value: await showMs(page),
        unit: "ms",
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

/** Every so many blocks say something of their own. */
function instructions(word: string, every: number): string {
  const blocks = Array.from({ length: BLOCKS }, (_, index) =>
    index % every === 0
      ? `Step ${index} asks the ${word} owner, and [links](https://northwind.example) **what** was said.`
      : `Step ${index} is the same as ever.`,
  );
  return blocks.join("\n\n");
}

function reordered(): string {
  const blocks = instructions("old", 10).split("\n\n");
  return blocks.map((_, index) => blocks[(index * 13) % BLOCKS]).join("\n\n");
}

function compareMs(proposed: string): number {
  const previous = instructions("old", 10);
  const times = Array.from({ length: ROUNDS }, () => {
    const started = performance.now();
    diffMarkdownBlocks(previous, proposed);
    return performance.now() - started;
  });
  return median(times);
}

function sowInstructions(store: Store): void {
  for (const [version, word] of ["old", "new"].entries()) {
    const id = `publication_releasechecklist_${version + 1}`;
    const snapshot = publications(store).get(id)?.snapshot;
    if (!snapshot) throw new Error(`There is no ${id}`);
    publications(store).patch(id, { snapshot: { ...snapshot, content: instructions(word, 10) } });
  }
}

async function showMs(page: Page): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round <= ROUNDS; round++) {
    await page.getByRole("button", { name: "Competitor news" }).click();
    await page.getByText("New Marketplace listing").waitFor();
    const item = await page.getByRole("button", { name: "Release checklist" }).elementHandle();
    const time = await page.evaluate(async (item) => {
      const started = performance.now();
      (item as HTMLElement).click();
      while (!document.querySelector("section[aria-label=Instructions] ins")) {
        await new Promise(requestAnimationFrame);
      }
      await new Promise(requestAnimationFrame);
      return performance.now() - started;
    }, item);
    // The first round loads what is compared.
    if (round > 0) times.push(time);
  }
  return median(times);
}
