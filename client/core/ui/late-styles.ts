/**
 * Style rules for marks in texts, which join the page's with their first use: for each such rule the browser works out a
 * second look of every element, in a long document for a third more of its time, and whether or not there are marks.
 */
export function lateStyles(css: string): () => void {
  let isAdded = false;
  return () => {
    if (isAdded) return;
    isAdded = true;
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(css);
    document.adoptedStyleSheets.push(sheet);
  };
}
