/*
 * Builds the whole HTML source of a page for the printer as one string. The title is escaped and
 * serves as the page's title and as its visible heading; the content follows under it, and the
 * stylesheet is written into the head. The content goes in as the markup it is, so a caller has to
 * pass HTML there and plain text as the title.
 */
import { escapeHtml } from "@/shared/document/markdown/escape-text";

/** A page of its own that shows a text for the printer: black on white, whatever the theme. */
export function buildPrintDocument(title: string, contentHtml: string): string {
  // A title such as "a < b" would otherwise be read as markup in both places that use it.
  const heading = escapeHtml(title);
  // The doctype has to be the very first thing in the string, or browsers lay the page out in
  // quirks mode. The stylesheet constant stands further down, which works because it is read when
  // the function is called and not when the module loads.
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<title>${heading}</title>
<style>${PRINT_STYLESHEET}</style>
</head>
<body>
<div class="print-header"><h1>${heading}</h1></div>
<div class="print-content">${contentHtml}</div>
</body>
</html>`;
}

/**
 * Kept inside the page, so that printing waits for no stylesheet request. Code blocks wrap because
 * paper can't scroll, and buttons and menus that come along with the content are hidden. The
 * body's padding is for the screen: in print it falls away, and the margin of the page rule takes
 * its place.
 */
export const PRINT_STYLESHEET = `
* { box-sizing: border-box; }
@page { margin: 1in; }
body {
  margin: 0;
  padding: 24px;
  background: #fff;
  color: #000;
  font: 12pt/1.6 system-ui, -apple-system, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif;
}
.print-header { margin-bottom: 24px; padding-bottom: 16px; border-bottom: 1px solid #e5e5e5; }
.print-header h1 { margin: 0; color: #000; font-size: 24pt; font-weight: 600; }
.print-content { margin-bottom: 32px; }

.print-content :is(h1, h2, h3, h4, h5, h6) {
  margin: 1.5em 0 0.5em;
  font-size: 12pt;
  font-weight: 600;
  line-height: 1.3;
  break-after: avoid;
}
.print-content h1 { font-size: 20pt; }
.print-content h2 { font-size: 16pt; }
.print-content h3 { font-size: 14pt; }
:is(p, h1, h2, h3, h4, h5, h6, li, th, td, summary, figcaption) { unicode-bidi: plaintext; }
p { margin: 0.75em 0; }
ul, ol { margin: 0.75em 0; padding-left: 1.5em; }
li { margin: 0.25em 0; }
ul[data-type="taskList"] { padding-left: 0; list-style: none; }
ul[data-type="taskList"] > li { display: flex; gap: 8px; }
ul[data-type="taskList"] > li > div { flex: 1; }
ul[data-type="taskList"] p { margin: 0; }
figure { margin: 0; }
blockquote { margin: 1em 0; padding-left: 1em; border-left: 3px solid #e5e5e5; color: #555; }

code, pre { font-family: ui-monospace, Menlo, Consolas, "Liberation Mono", monospace; font-size: 10pt; }
pre {
  padding: 12px;
  border-radius: 4px;
  background: #f5f5f5;
  white-space: pre-wrap;
  word-break: break-word;
  overflow-x: auto;
}
code { padding: 2px 4px; border-radius: 3px; background: #f5f5f5; }
pre code { padding: 0; background: none; }

table { width: 100%; margin: 1em 0; border-collapse: collapse; }
th, td { padding: 8px; border: 1px solid #ddd; text-align: left; }
th { background: #f5f5f5; font-weight: 600; }
img { max-width: 100%; height: auto; }
a { color: #000; text-decoration: underline; }
hr { margin: 1.5em 0; border: 0; border-top: 1px solid #e5e5e5; }

button, [role="button"], .action-item-menu, .floating-menu, [data-floating-menu] { display: none !important; }
pre, blockquote, table { break-inside: avoid; }
@media print {
  body { padding: 0; }
}
`;
