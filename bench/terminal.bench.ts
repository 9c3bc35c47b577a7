import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { LAUNCH_PLAN } from "@/service/seeds/library";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const ROUNDS = 5;
/** Long enough to fill whatever holds output on its way. */
const PRINTING_MS = 2000;

/** A canvas's terminal while a command prints without end: how soon it obeys. */
export default function measureTerminal(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await (await browser.newContext()).newPage();
    await signIn(page, world, "Ana Ruiz");
    await page.goto(`${world.address}/m/${LAUNCH_PLAN}`);
    const times: number[] = [];
    for (let round = 0; round < ROUNDS; round++) times.push(await millisecondsToEndPrinting(page));
    return [
      { what: "Ctrl+C ends a command that prints without end", value: median(times), unit: "ms", limit: 500 },
    ];
  });
}

/** In a new terminal, whose memory of lines is still to be filled. */
async function millisecondsToEndPrinting(page: Page): Promise<number> {
  await page.getByRole("button", { name: "Terminal" }).click();
  const screen = page.locator(".xterm-rows");
  await screen.getByText("$").waitFor();
  await page.keyboard.type("yes\n");
  await page.waitForTimeout(PRINTING_MS);
  const time = screen.evaluate(
    (rows) =>
      new Promise<number>((resolve) => {
        let pressed = Number.NaN;
        rows.ownerDocument.addEventListener(
          "keydown",
          () => {
            pressed = performance.now();
          },
          { capture: true, once: true },
        );
        new MutationObserver((_, observer) => {
          // The shell asks for the next command.
          if (Number.isNaN(pressed) || !/\^C.*\$\s*$/.test(rows.textContent)) return;
          observer.disconnect();
          resolve(performance.now() - pressed);
        }).observe(rows, { subtree: true, childList: true, characterData: true });
      }),
  );
  // The key must find its listener there.
  await screen.evaluate(() => {});
  await page.keyboard.press("Control+C");
  const measured = await time;
  await page.keyboard.press("Control+D");
  return measured;
}
