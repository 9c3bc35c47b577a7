/*
 * Draws markdown in a real browser page and checks what reaches the DOM: which anchors appear and
 * where they lead, how HTML and line breaks come out, when the address tooltip shows, and what a
 * caller's own plugins and components see. The tests share one drawing helper, which waits until
 * the lazily loaded renderer has replaced the plain-text fallback.
 */
import { beforeAll, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { env } from "@/shared/env/page-env";
import { Markdown } from "./markdown";
import { textOfChildren } from "./text-of-children";

/**
 * Has the shape the canvas id pattern asks for: `memo_` and exactly 26 lower-case letters or
 * digits.
 */
const ID = "memo_01h455vb4pex5vsknk084sn02q";
const WEB = env.KORVEL_WEB_BASE_URL;
/**
 * Words and href, as the link test collects them. The plugin writes `/m/` and the id; the full
 * address comes from resolving that against the web base.
 */
const CANVAS_LINK = [ID, `${WEB}/m/${ID}`];

// Loads the renderer ahead, so that the first test doesn't spend its polling time on the import.
beforeAll(() => import("./markdown-renderer"));

/** Every text here ends with a rule, which tells that the renderer is at work. */
async function draw(text: string, props?: Parameters<typeof Markdown>[0]) {
  // The blank line matters: dashes right under a line of text would make it a heading instead of a
  // rule.
  const screen = await render(<Markdown {...props}>{`${text}\n\n---`}</Markdown>);
  await expect.poll(() => screen.container.querySelector("hr")).not.toBeNull();
  return screen;
}

// Each row holds a text and the links expected from it, in order. The third row breaks the id
// pattern in four ways: upper case, one character too many, one too few, and a letter right before
// it. In the last row the refused addresses leave anchors without an href, so only their words
// remain.
test.each([
  [`See ${ID} now`, [CANVAS_LINK]],
  [`${ID},${ID}`, [CANVAS_LINK, CANVAS_LINK]],
  [`${ID.toUpperCase()} ${ID}x ${ID.slice(0, -1)} a${ID}`, []],
  [
    `https://example.com/${ID}/a example.com/${ID}`,
    [
      [`https://example.com/${ID}/a`, `https://example.com/${ID}/a`],
      [`example.com/${ID}`, `http://example.com/${ID}`],
    ],
  ],
  [`\`${ID}\` \`example.com\``, []],
  [`[the **${ID}** plan](https://example.com/)`, [[`the ${ID} plan`, "https://example.com/"]]],
  ["README.md and docs.rs/serde", [["docs.rs/serde", "http://docs.rs/serde"]]],
  ["ana@example.com", [["ana@example.com", "mailto:ana@example.com"]]],
  ["[wiki](/wiki/beta)", [["wiki", `${WEB}/wiki/beta`]]],
  [
    "[run](javascript:alert(1)) [file](file:///etc/passwd) [other](//evil.example)",
    [["run"], ["file"], ["other"]],
  ],
])("the links of %s", async (text, links) => {
  const { container } = await draw(text);
  // A missing href reads as null and is dropped, which shortens the pair to one entry.
  const found = Array.from(container.querySelectorAll("a"), (link) =>
    [link.textContent, link.getAttribute("href")].filter((part) => part !== null),
  );
  expect(found).toEqual(links);
});

test("HTML in a text is text, and its lines stay apart", async () => {
  const { container } = await draw("one\ntwo <img src=x onerror=alert(1)>");
  const { textContent, children } = container.querySelector("p") as HTMLElement;
  expect(textContent).toBe("one\ntwo <img src=x onerror=alert(1)>");
  // Only elements count here, so a lone `br` also proves that no `img` was made.
  expect(Array.from(children, (child) => child.localName)).toEqual(["br"]);
});

test("a link tells its address where its words don't", async () => {
  const screen = await draw("[the plan](https://example.com/plan) https://example.com");
  const tooltip = () => document.querySelector("[data-slot=tooltip-content]")?.textContent;
  await userEvent.tab();
  await expect.poll(tooltip).toBe("https://example.com/plan");
  await userEvent.tab();
  await expect.element(screen.getByRole("link", { name: "https://example.com" })).toHaveFocus();
  await expect.poll(tooltip).toBeUndefined();
});

test("a caller draws links its own way and sees the text before ids become links", async () => {
  const texts: unknown[] = [];
  // Runs ahead of the id plugin, so the paragraph still holds one unsplit text node.
  const collect = () => (tree: { children: { children?: { value?: string }[] }[] }) => {
    texts.push(tree.children[0]?.children?.map((node) => node.value));
  };
  const { container } = await draw(`See ${ID}`, {
    remarkPlugins: [collect],
    components: { a: ({ children }) => <mark>{children}</mark> },
  });
  expect(container.querySelector("mark")?.textContent).toBe(ID);
  expect(texts).toContainEqual([`See ${ID}`]);
});

test("the text of content", () => {
  expect(textOfChildren(["a", 1, null, true, <b key="b">b</b>])).toBe("a1b");
});
