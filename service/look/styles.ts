/*
 * Supplies the look of the service's own pages: where the two font files lie, the client's design
 * tokens as custom properties, and the shared rules that use them. The rules take their colours
 * through var(), so the output of tokenStyles has to be in the same page. Font addresses in the
 * rules end in the keys of FONT_FILES, under which lookRoutes serves them, so a renamed key has to
 * change in both places.
 */
import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";

/**
 * Ends in a slash, as a URL resolved with .. does, so the paths below are appended without one.
 */
const root = fileURLToPath(new URL("../..", import.meta.url));

const FONTS = `${root}node_modules/@fontsource-variable/geist/files/`;

/** The font in two parts: most pages never need the second. */
export const FONT_FILES: Readonly<Record<string, string>> = {
  "geist.woff2": `${FONTS}geist-latin-wght-normal.woff2`,
  "geist-extended.woff2": `${FONTS}geist-latin-ext-wght-normal.woff2`,
};

/** The client's design tokens as plain custom properties, so that the service's few pages look like its own. */
export function tokenStyles(): string {
  // The client's file is written for Tailwind, whose theme block means nothing to a browser. Its
  // header becomes an ordinary :root rule, and lines such as --color-*: initial; are dropped,
  // since a star can't be part of a property name. The header has to read exactly like this, or it
  // isn't replaced.
  return readFileSync(`${root}client/styles/tokens.css`, "utf8")
    .replace("@theme static {", ":root {")
    .replaceAll(/^\s*--[a-z]+-\*: initial;\n/gm, "");
}

/**
 * Both faces share one family name, and the browser fetches the second when a page has a character
 * in its range, such as ő at U+0151. The last rule needs !important to win over transitions set by
 * more specific selectors such as .button.
 */
export const PAGE_STYLES = `
@font-face {
  font-family: "Geist Variable";
  src: url("/auth/look/geist.woff2") format("woff2-variations");
  font-weight: 100 900;
}
@font-face {
  font-family: "Geist Variable";
  src: url("/auth/look/geist-extended.woff2") format("woff2-variations");
  font-weight: 100 900;
  unicode-range: U+0100-02BA, U+1E00-1E9F;
}
*, ::before, ::after { box-sizing: border-box; }
html { height: 100%; }
body {
  margin: 0;
  min-height: 100%;
  font: 400 var(--text-base) / 1.45 var(--font-sans);
  color: var(--color-foreground);
  background: var(--color-sidebar);
  -webkit-font-smoothing: antialiased;
}
h1, h2, p, ul, fieldset { margin: 0; padding: 0; border: 0; }
h1 { font-size: 20px; line-height: 28px; font-weight: 600; letter-spacing: -0.01em; }
h2 { font-size: var(--text-xs); line-height: 16px; font-weight: 500; color: var(--color-muted-foreground); }
ul { list-style: none; }
a { color: var(--color-main-600); text-decoration: underline; text-underline-offset: 2px; }
[data-theme="dark"] a { color: var(--color-main-700); }
a:hover { text-decoration-thickness: 2px; }
:focus-visible { outline: 2px solid var(--color-main-500); outline-offset: 1px; }
.quiet { color: var(--color-muted-foreground); font-size: var(--text-sm); }
.sheet {
  background: var(--color-background);
  border: 1px solid var(--color-border);
  border-radius: var(--radius-lg);
}
button, input, select { font: inherit; color: inherit; }
.button {
  height: 32px;
  padding: 0 12px;
  border: 0;
  border-radius: var(--radius-md);
  font-size: var(--text-sm);
  font-weight: 500;
  background: var(--color-background);
  box-shadow: inset 0 0 0 1px var(--color-border-strong), var(--shadow-button);
  transition: background var(--duration-fast);
}
.button:hover { background: var(--color-elevation-2); }
.button.main { color: var(--color-primary-foreground); background: var(--color-primary); box-shadow: var(--shadow-button); }
.button.main:hover { background: var(--color-primary-hover); }
.button:active { filter: brightness(0.95); }
.field {
  height: 32px;
  width: 100%;
  padding: 0 10px;
  border: 1px solid var(--color-border-strong);
  border-radius: var(--radius-md);
  background: var(--color-background);
}
.field::placeholder { color: var(--color-muted-foreground); }
.field:focus { outline: 2px solid var(--color-main-500); outline-offset: -1px; border-color: transparent; }
[type="search"]::-webkit-search-cancel-button { filter: grayscale(1); opacity: 0.6; }
.label { display: grid; gap: 4px; font-size: var(--text-sm); font-weight: 500; }
.label .field { font-weight: 400; }
.failure {
  padding: 8px 10px;
  border-radius: var(--radius-md);
  font-size: var(--text-sm);
  color: var(--color-destructive-subtle-foreground);
  background: var(--color-destructive-subtle);
}
@media (prefers-reduced-motion: reduce) { * { transition: none !important; } }
`;
