/*
 * Checks how clipboard data is read: copied HTML becomes markdown, or an empty string when it
 * holds neither links nor list items, and files are told from text.
 */
import { expect, test } from "vitest";
import { htmlToComposerText, readPastedContent } from "./pasted-content";

test.each([
  ["words say as much in their plain form", "<p>a</p><p><b>b</b></p>", ""],
  [
    "a link",
    'See <a href="https://example.com/a">the [old]  plan</a>.',
    "See [the \\[old\\] plan](https://example.com/a).",
  ],
  ["a bare link", '<a href="https://example.com/">https://example.com/</a>', "https://example.com/"],
  ["a link that runs code", '<a href="javascript:alert(1)">Click</a> <a href="#x">here</a>', "Click here"],
  [
    "lists and paragraphs",
    "<h2>Plan</h2> <p>First<br>second</p>\n<ul><li>a</li><li>b<ol><li>c</li><li>d</li></ol></li></ul><p>End</p>",
    "Plan\n\nFirst\nsecond\n\n- a\n- b\n  1. c\n  2. d\n\nEnd",
  ],
])("copied from a page: %s", (_, html, text) => {
  expect(htmlToComposerText(html)).toBe(text);
});

test("reading a copied page runs nothing of it", async () => {
  // The list item matters: without it or a link the conversion would return an empty string.
  const page = '<li>a<img src="x" onerror="window.wasRun = true"><script>window.wasRun = true</script></li>';
  expect(htmlToComposerText(page)).toBe("- a");
  // An image reports its error later than the conversion returns, so the check waits for a frame.
  await new Promise(requestAnimationFrame);
  expect("wasRun" in window).toBe(false);
});

test.each([
  ["", "files"],
  ["plan.pdf", "files"],
  ["Costs of the year", "text"],
])("a copied file that comes with the text “%s” is pasted as %s", (text, kind) => {
  const data = new DataTransfer();
  data.items.add(new File(["a"], "plan.pdf"));
  // Without a text, or with just the file's name, the files win; other words win over the file.
  if (text) data.setData("text/plain", text);
  expect(readPastedContent(data)?.kind).toBe(kind);
});
