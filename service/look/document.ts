/*
 * Builds a complete HTML page from a title, styles, an optional script and a body. The client's
 * tokens come first, then the shared rules, then the page's own, so that a page can override what
 * is shared. The theme script stands in the head and runs before the body is read, which keeps a
 * page from showing in the wrong theme first.
 */
import { html, raw } from "hono/html";
import { PAGE_STYLES, tokenStyles } from "./styles";

type Html = ReturnType<typeof html>;

/** The theme chosen in the client holds here too. */
const THEME_SCRIPT = `
const chosen = (() => {
  try { return localStorage.getItem("theme")?.replaceAll('"', ""); } catch { return null; }
})();
const dark = matchMedia("(prefers-color-scheme: dark)");
const apply = () => {
  const isDark = chosen === "dark" || (chosen !== "light" && dark.matches);
  document.documentElement.dataset.theme = isDark ? "dark" : "light";
};
apply();
dark.addEventListener("change", apply);
`;

/** One of the service's own pages. */
export function pageDocument(page: { title: string; styles: string; script?: string; body: Html }): Response {
  // The title is escaped here, while raw() puts styles and scripts in unchanged, so their text
  // must not close its own tag.
  const document = html`<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${page.title}</title>
    <link rel="icon" href="/korvel-mark.svg" />
    <style>${raw(tokenStyles() + PAGE_STYLES + page.styles)}</style>
    <script>${raw(THEME_SCRIPT)}</script>
  </head>
  <body>
    ${page.body}
    ${page.script ? html`<script type="module">${raw(page.script)}</script>` : ""}
  </body>
</html>`;
  return new Response(String(document), {
    headers: {
      "content-type": "text/html; charset=utf-8",
      "cache-control": "no-store",
      // Nobody else's page may show this one and have it clicked.
      "content-security-policy": "frame-ancestors 'none'",
      "referrer-policy": "same-origin",
    },
  });
}
