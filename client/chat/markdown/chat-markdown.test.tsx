/*
 * Draws chat texts in a real browser and checks what a reader would find: text, links, tooltips,
 * colours and the number of lines. Most tests go through `draw`, which waits for the first drawn
 * element, and then hand new props to the same view to see what a change does. Every test starts
 * with a fresh fake service.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { beforeAll, beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { appendCitationMarkers } from "@/client/chat/transcript/citation-markers";
import { appQueryClient } from "@/client/core/api/queries";
import { codeHighlighter } from "@/client/kit/code/code-highlighter";
import { loadMermaid } from "@/client/kit/drawing/mermaid";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { env } from "@/shared/env/page-env";
import { ChatMarkdown, type ChatMarkdownProps } from "./chat-markdown";

const CANVAS = `${env.KORVEL_WEB_BASE_URL}/m/memo_01h455vb4pex5vsknk084sn02q`;

// Loads the modules that the views otherwise fetch late, so the tests wait for a drawing and not
// for its code.
beforeAll(() =>
  Promise.all([import("@/client/kit/markdown/markdown-renderer"), codeHighlighter.load(), loadMermaid()]),
);
beforeEach(() => void fakeService());

async function draw(props: ChatMarkdownProps) {
  const screen = await render(<ChatMarkdown {...props} />, {
    wrapper: ({ children }) => <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>,
  });
  // Only an element ends the wait; bare text inside the prose doesn't match the selector.
  await expect.poll(() => screen.container.querySelector("[data-chat-prose] > *")).not.toBeNull();
  return screen;
}

test("mentions tell whom they call", async () => {
  const content =
    "<group:group_1> <agent:korvel/Korvel> <audience:here/here> <audience:everyone/all> <user:user_gone/Ana%20Ruiz>";
  const screen = await openView(<ChatMarkdown content={content} />);
  // Each row holds the label shown, the tooltip's words and the token as written. The last user
  // can't be loaded, so the name in the token, with %20 read as a space, stands in.
  for (const [label, explanation, token] of [
    ["@group_1", "Members of group_1", "<group:group_1>"],
    ["@Korvel", "Korvel", "<agent:korvel/Korvel>"],
    ["@here", "Everyone with access to this Canvas", "<audience:here/here>"],
    ["@all", "Everyone in this organization", "<audience:everyone/all>"],
    ["@Ana Ruiz", "Could not load this user", "<user:user_gone/Ana%20Ruiz>"],
  ] as const) {
    const mention = screen.getByText(label, { exact: true });
    await expect.element(mention).toHaveAttribute("data-mention-token", token);
    await userEvent.hover(mention);
    // Polls because the tooltip of the mention before may still be open when the pointer moves on.
    await expect
      .poll(() => document.querySelector("[data-slot=tooltip-content]")?.textContent)
      .toBe(explanation);
  }
});

test("pages of the client go by their names where people named them", async () => {
  const content = `[The **plan**](${CANVAS}) [${CANVAS}](${CANVAS}) [site](https://example.com)`;
  const screen = await draw({ content, isUserMessage: true });
  const links = () => screen.getByRole("link").elements();
  const resources = () => links().map((link) => link.getAttribute("data-korvel-resource-href"));
  expect(links().map((link) => link.textContent)).toEqual(["The plan", CANVAS, "site"]);
  // Only the first link becomes a resource link: the second has the bare address as its label, and
  // the third leads elsewhere.
  expect(resources()).toEqual([CANVAS, null, null]);
  // The same text from the assistant goes through the plain link view, which sets no such
  // attribute.
  await screen.rerender(<ChatMarkdown content={content} isUserMessage={false} />);
  expect(resources()).toEqual([null, null, null]);
});

test("a citation shows its passage, and a number without one shows nothing", async () => {
  const screen = await draw({
    content: appendCitationMarkers("It opens in March.", [1, 2, 3]),
    citations: [
      {
        document_url_with_citation: "https://example.com/plan",
        document_title: "Plan",
        cited_text: "In **March**",
      },
      { document_url_with_citation: "javascript:alert(1)", document_title: null },
    ],
  });
  // Number 1 shows its title, number 2 has none and shows its number, and number 3 finds no
  // citation and leaves nothing behind, not even a space.
  expect(screen.container.textContent).toBe("It opens in March. Plan 2");
  // The script address gets no `href`, yet its mark is still drawn.
  expect(Array.from(screen.container.querySelectorAll("a"), (link) => link.getAttribute("href"))).toEqual([
    "https://example.com/plan",
    null,
  ]);
  await userEvent.hover(screen.getByRole("link", { name: "Plan" }));
  await expect.poll(() => document.querySelector(".citation-overlay strong")?.textContent).toBe("March");
});

test("code can be copied, in its colours where its language is known", async () => {
  const { container } = await draw({
    content: "```ts\nconst a = 1;\n```\n\n```unheard\nconst b = 2;\n```\n\n`c`",
  });
  // Two buttons for three pieces of code: inline code has no `pre` around it, and the button comes
  // with that.
  expect(container.querySelectorAll("[aria-label='Copy code']")).toHaveLength(2);
  expect(Array.from(container.querySelectorAll("code"), (code) => code.textContent)).toEqual([
    "const a = 1;\n",
    "const b = 2;\n",
    "c",
  ]);
  // The keyword in the unheard language stays plain, so just one `const` is coloured.
  expect(Array.from(container.querySelectorAll(".hljs-keyword"), (word) => word.textContent)).toEqual([
    "const",
  ]);
});

test("half a diagram isn't called wrong before the message ends", async () => {
  // The fence is closed but the bracket after "Plan" isn't, so the diagram can't be drawn until
  // the last step adds it.
  const content = "```mermaid\nflowchart LR\n  A[Plan\n```";
  const screen = await draw({ content, isStreaming: true });
  await expect.element(screen.getByText("Rendering diagram…")).toBeVisible();
  // The code block steps aside for a diagram, and its copy button goes with it.
  expect(screen.container.querySelector("[aria-label='Copy code']")).toBeNull();
  await screen.rerender(<ChatMarkdown content={content} isStreaming={false} />);
  await expect.element(screen.getByText("Invalid Mermaid syntax")).toBeVisible();
  await screen.rerender(<ChatMarkdown content={content.replace("Plan", "Plan]")} />);
  await expect.element(screen.getByRole("button", { name: "Full screen" })).toBeVisible();
});

test("what is finished of a growing text stays untouched", async () => {
  const start = "# Plan\n\n- one\n- two\n\n```js\nlet a;\n```\n\nThe end";
  const screen = await draw({ content: start, isStreaming: true });
  const changed: (string | null)[] = [];
  const observer = new MutationObserver((records) =>
    changed.push(...records.map(({ target }) => target.textContent)),
  );
  // Watching starts after the first drawing and before the text grows, so the records hold only
  // what the growth changed.
  observer.observe(screen.container, {
    subtree: true,
    childList: true,
    characterData: true,
    attributes: true,
  });
  await screen.rerender(<ChatMarkdown content={`${start} is near`} isStreaming />);
  await expect.element(screen.getByText("The end is near")).toBeVisible();
  // One record in all: the text node of the last paragraph. A heading, list or code block drawn
  // anew would add others.
  expect(changed).toEqual(["The end is near"]);
  observer.disconnect();
});

test("a preview keeps every kind of text on one line", async () => {
  const content =
    "# Plan\n\none\ntwo\n\n1. three\n\n> four\n\n| a | b |\n|---|---|\n| c | d |\n\n```js\nfive\n```\n\n---\n\nsix";
  const { container } = await draw({ content, singleLine: true });
  // Blanks are folded before comparing, since the views put a space where a rule, a break or the
  // end of a cell was.
  expect(container.textContent?.trim().replaceAll(/\s+/g, " ")).toBe(
    "Plan one two three four a b c d five six",
  );
  // An inline element has one rectangle for each line that it covers, so a single one proves that
  // nothing wrapped.
  expect(container.querySelector("[data-chat-prose]")?.getClientRects()).toHaveLength(1);
});
