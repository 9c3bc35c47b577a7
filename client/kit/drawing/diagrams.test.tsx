/*
 * Follows a diagram from its code to the page: settings are stripped from the code, the renderer
 * draws it, the SVG is sanitized, and the preview shows the picture, a hint or an error. The first
 * tests call these steps directly with strings, while the last runs hook and preview together
 * under faked timers to pin down the delay. Expected strings are compared exactly, line breaks
 * included.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { renderMermaidSvg, stripMermaidDirectives } from "./mermaid";
import { MermaidPreview } from "./mermaid-preview";
import { sanitizeSvg } from "./sanitize-svg";
import { useMermaidSvg } from "./use-mermaid-svg";

// Runs after a failed test too, so faked timers can't leak into the next one.
afterEach(() => {
  vi.useRealTimers();
});

const GRAPH = "flowchart LR\n  A --> B";

// Each row holds a name for the test's title, the code and what must be left of it. A directive
// goes without the line break after it, and "%% {draft} one" stays because no closing signs follow
// its brace.
test.each([
  ["an empty directive", `%%{}%%${GRAPH}`, GRAPH],
  [
    "nested settings",
    `%%{init: {"theme": "dark", "flowchart": {"curve": "basis"}}}%%\n${GRAPH}`,
    `\n${GRAPH}`,
  ],
  ["several", `%% { wrap } %%\nA %%{init: {}}%% B`, "\nA  B"],
  [
    "a comment with braces, which is none",
    `%% {draft} one\n${GRAPH}\n%%{wrap}%%`,
    `%% {draft} one\n${GRAPH}\n`,
  ],
  ["a leading block", `---\nconfig:\n  theme: forest\n---\n${GRAPH}`, GRAPH],
  [
    "all of a leading block but its title",
    `\n---\ntitle: Plan\nconfig: {}\n---\n${GRAPH}`,
    `---\ntitle: Plan\n---\n${GRAPH}`,
  ],
])("settings are taken out of a diagram's code: %s", (_, code, expected) => {
  expect(stripMermaidDirectives(code)).toBe(expected);
});

test("a diagram can't choose its theme, not even with a directive put together from pieces", async () => {
  // Each drawing gets a new number in its id, so two equal pictures would differ by that alone.
  const withoutId = (svg: string) => svg.replaceAll(/mermaid-\d+/g, "");
  const plain = await renderMermaidSvg(GRAPH, false);
  // Taking out "%%{a}%%" joins the signs around it into a new "%%{init…}%%". Stripping runs once,
  // so here the locked settings have to hold the theme.
  const sly = await renderMermaidSvg(`%%%{a}%%%{init: {"theme": "forest"}}%%\n${GRAPH}`, false);
  expect(withoutId(sly)).toBe(withoutId(plain));
  // Shows that the comparison does notice another theme.
  expect(withoutId(await renderMermaidSvg(GRAPH, true))).not.toBe(withoutId(plain));
});

test("a picture runs and loads nothing, and its links leave the window as it is", () => {
  const svg = sanitizeSvg(
    `<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script><style>*{display:none}</style>
     <image href="https://elsewhere.example/seen.png"/><foreignObject><iframe src="/"></iframe></foreignObject>
     <a href="javascript:alert(1)"><text>One</text></a>
     <a href="https://northwind.example"><text onclick="alert(1)">Two</text></a></svg>`,
  );
  const page = new DOMParser().parseFromString(svg, "text/html");
  expect(page.querySelectorAll("script, style, image, foreignObject, iframe, [onclick]")).toHaveLength(0);
  const links = [...page.querySelectorAll("a")];
  // The script address is taken off its link, but the link and its text stay.
  expect(links.map((link) => link.getAttribute("href"))).toEqual([null, "https://northwind.example"]);
  expect(links.every((link) => link.getAttribute("target") === "_blank")).toBe(true);
  expect(page.body.textContent).toContain("Two");
});

/**
 * Hands the hook's result to the preview along with the same code, which the preview needs to tell
 * an empty diagram from one still being drawn.
 */
function Diagram({ code }: { readonly code: string }) {
  return <MermaidPreview {...useMermaidSvg(code, false)} code={code} />;
}

test("the picture follows its code once the writer pauses", async () => {
  // Just these two are faked, so the renderer's other asynchronous work goes on in real time.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const screen = await render(<Diagram code=" " />);
  await expect.element(screen.getByText("Write Mermaid code to see a diagram")).toBeVisible();
  // Blank code has nothing to draw and starts no timer.
  expect(vi.getTimerCount()).toBe(0);

  for (const code of ["flow", "flowchart LR", GRAPH]) {
    // At 200 milliseconds between changes the pause of 300 is never reached. The count of 1 shows
    // that each change replaces the waiting timer and adds none.
    vi.advanceTimersByTime(200);
    await screen.rerender(<Diagram code={code} />);
    expect(vi.getTimerCount()).toBe(1);
  }
  await expect.element(screen.getByText("Rendering diagram…")).toBeVisible();
  vi.advanceTimersByTime(300);
  await expect.element(screen.getByText("B", { exact: true })).toBeVisible();

  await screen.rerender(<Diagram code="flowchart LR\n  A[" />);
  // One millisecond before the pause is over the old picture must still be there.
  vi.advanceTimersByTime(299);
  await expect.element(screen.getByText("B", { exact: true })).toBeVisible();
  vi.advanceTimersByTime(1);
  await expect.element(screen.getByText("Invalid Mermaid syntax")).toBeVisible();

  // Correct code has to clear the error as well, since the preview shows an error before any
  // picture.
  await screen.rerender(<Diagram code={`${GRAPH} --> C`} />);
  vi.advanceTimersByTime(300);
  await expect.element(screen.getByText("C", { exact: true })).toBeVisible();
  await expect.element(screen.getByText("Invalid Mermaid syntax")).not.toBeInTheDocument();
});
