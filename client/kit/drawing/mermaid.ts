import { lateModule } from "@/client/kit/late-module";

/** Diagrams of other people could restyle themselves, or the page, with these. */
const LOCKED_SETTINGS = [
  "theme",
  "themeVariables",
  "themeCSS",
  "darkMode",
  "look",
  "fontFamily",
  "altFontFamily",
  "fontSize",
  "securityLevel",
];

const mermaid = lateModule(() => import("mermaid"));
const sanitizer = lateModule(() => import("./sanitize-svg"));

/** The diagram renderer. The first diagram of a page loads it. */
export const loadMermaid = mermaid.load;

let lastId = 0;

/** Draws a diagram as SVG that is safe to insert. Rejects with the place and the reason where the code is wrong. */
export async function renderMermaidSvg(code: string, dark: boolean): Promise<string> {
  const [{ default: renderer }, { sanitizeSvg }] = await Promise.all([loadMermaid(), sanitizer.load()]);
  lastId += 1;
  const { svg } = await renderer.render(`mermaid-${lastId}`, stripMermaidDirectives(code), {
    config: {
      startOnLoad: false,
      theme: dark ? "dark" : "default",
      securityLevel: "strict",
      // Named and not inherited: the renderer measures its labels before they are on the page.
      fontFamily: getComputedStyle(document.body).fontFamily,
      suppressErrorRendering: true,
      secure: LOCKED_SETTINGS,
    },
  });
  return sanitizeSvg(svg);
}

/** Whether a diagram couldn't be drawn because of its code, and not because a part of the renderer didn't load. */
export function isDiagramError(error: unknown): error is Error {
  const renderer = mermaid.loaded();
  return renderer !== undefined && error instanceof renderer.MermaidError;
}

/** `%%{init: {"theme": "dark"}}%%`, with as many braces inside one another as settings have. */
const DIRECTIVE = new RegExp(`%%\\s*${bracesPattern(5)}\\s*%%`, "g");

function bracesPattern(depth: number): string {
  return depth === 0 ? "\\{[^{}]*\\}" : `\\{(?:[^{}]|${bracesPattern(depth - 1)})*\\}`;
}

/** A block between two lines of dashes, with which a diagram may begin. */
const LEADING_BLOCK = /^\s*---[^\S\n]*\n(.*?)\n[^\S\n]*---[^\S\n]*(?:\n|$)/s;

/** Takes out the settings that a diagram brings along. It keeps its title. */
export function stripMermaidDirectives(code: string): string {
  const withoutBlock = code.replace(LEADING_BLOCK, (_, block: string) => {
    const title = /^title[^\S\n]*:.*$/m.exec(block)?.[0];
    return title ? `---\n${title}\n---\n` : "";
  });
  return withoutBlock.replace(DIRECTIVE, "");
}
