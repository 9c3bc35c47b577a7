import type { Browser, Page } from "@playwright/test";
import { builtScript } from "./built-script";

const ADDRESS = "http://bare.test/";
/** Without the browser's ring around it: at each letter that is drawn around every paragraph, for half as much again. */
const STYLE =
  "white-space: break-spaces; overflow-wrap: break-word; max-width: 40rem; margin: auto; outline: none";

/** The texts that a bare editor can show. */
export type BareText = "interviews" | "paragraphs";

/** A page with nothing but an editor that does nothing but edit. */
export async function openBareEditor(browser: Browser, text: BareText): Promise<Page> {
  const script = await builtScript("bench/bare-editor.ts");
  const page = await browser.newPage();
  const style = `<meta charset="utf-8"><style>.ProseMirror { ${STYLE} }</style>`;
  await page.route(`${ADDRESS}**`, (route) =>
    route.request().url().endsWith(".js")
      ? route.fulfill({ contentType: "text/javascript", body: script })
      : route.fulfill({
          contentType: "text/html",
          body: `<!doctype html>${style}<body><script type="module" src="/editor.js"></script></body>`,
        }),
  );
  await openBareText(page, text);
  return page;
}

export async function openBareText(page: Page, text: BareText): Promise<void> {
  await page.goto(ADDRESS + text);
  await page.waitForFunction(() => (document.querySelector(".ProseMirror")?.childElementCount ?? 0) > 1000);
}
