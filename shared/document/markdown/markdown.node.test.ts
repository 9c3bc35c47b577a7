/*
 * Checks that markdown survives the way into ProseMirror nodes and back. The first table expects
 * the very text that was read, the second a settled spelling that differs from the input. Later
 * tests build nodes by hand where a case needs a shape of its own, such as a quote with a filled
 * caption, or call the normalizing and trimming helpers directly. The last ones use very long
 * input and ask only for a result of plausible size.
 */
import { Fragment, type Node } from "@tiptap/pm/model";
import { expect, test, vi } from "vitest";
import { actionItemsSchema, canvasSchema } from "@/shared/document/schema/document-schema";
import { readDocument, writeDocument } from "./engines";
import { normalizeMarkdown } from "./normalize-markdown";
import { trimTrailingNewlines } from "./trim-newlines";

/**
 * Reading and writing name the same engine, so a round trip holds one reader against its own
 * writer.
 */
const read = (markdown: string) => readDocument("legacy", canvasSchema, markdown);
const write = (node: Node) => writeDocument("legacy", node);
const { nodes } = canvasSchema;
/**
 * ProseMirror refuses a text node without characters, so an empty paragraph gets no content at
 * all.
 */
const paragraph = (text = "") => nodes.paragraph?.create(null, text ? canvasSchema.text(text) : null) as Node;
/**
 * createChecked throws when the blocks don't fit the schema, so a badly built document fails here
 * and not later in the writer. Node types are looked up with ?., hence the undefined values to
 * drop.
 */
const documentOf = (...blocks: (Node | undefined)[]) =>
  canvasSchema.topNodeType.createChecked(
    null,
    blocks.filter((block) => block !== undefined),
  );

// Each text is already spelled as the writer spells it, down to list signs and blank lines. In the
// case of empty lines, three blank lines stand for floor((3 - 1) / 2) = 1 empty paragraph and five
// for 2, so the writer has to give back just as many.
test.each([
  [
    "text with marks",
    "A **bold**, *leaning*, ~~struck~~ and <u>underlined</u> word, H<sub>2</sub>O and `code`.",
  ],
  ["bold within words and quotes", 'un**believ**able, <strong>"so"</strong>called'],
  ["a highlight with its colour", '<mark data-color="#ffee00">mind</mark> the gap'],
  ["code that is linked", "[`main.ts`](https://example.com/main.ts)"],
  [
    "addresses as they were written",
    "[a](/m/memo_1#wiki-claim:x_y) [b](<https://example.com/a b(c)>) [c](wiki-claim:x) [d](korvel://app/home)",
  ],
  ["signs that are no markup", "2\\*3\\*4, snake_case, \\_\\_init\\_\\_, a\\<T>, \\[x\\] and &c."],
  ["lines that open no block", "\\# no heading\\\n1\\. no list\\\n\\- neither\\\n\\--- | ---"],
  ["breaks at the end", "one\\\ntwo<br><br>"],
  ["headings", "# One\n\n###### Six \\#"],
  ["lists within lists", "- a\n  1. b\n  2. c\n\n     more of c\n- d"],
  ["neighbouring lists", "- a\n\n* b\n\n1. c\n\n2) d"],
  ["tasks", "- [ ] open\n  - [x] done\n- [x] \\[ \\] not a second box"],
  ["code with fences inside", "````md\n```js\n1\n```\n````"],
  ["code without text", "```mermaid\n```"],
  ["a quote", "> one\n>\n> two"],
  ["a toggle", "<details open>\n<summary>1 &lt; 2</summary>\n\n- in\n\n</details>"],
  [
    "a toggle around code that closes one",
    "<details>\n<summary>x</summary>\n\n```\n</details>\n```\n\n</details>",
  ],
  ["a table", "| a | b |\n| --- | --- |\n| 1 \\| 2 | `x\\|y` |\n|  | two\u001fparagraphs<br>here |"],
  [
    "pictures",
    '![a cat](https://example.com/cat.png "Cat")\n\n<img src="/c.png" alt="&lt;c&gt;" width="200">',
  ],
  ["a table of contents", '<div data-type="table-of-content"></div>'],
  ["mentions", "[@Ana Ruiz](/users/user_ana)[@here](#audience:here) and [@Design](#group:group_1)"],
  ["pills", "Ask in {{resource:slack_channel:C1,C%2C2}} or {{resource:linear_team}}"],
  ["empty lines", "one\n\n\n\ntwo\n\n\n\n\n\nthree"],
  ["a skill", "---\nname: review\ndescription: Reviews a change\nversion: 2\n---\n\n# Steps"],
  [
    "what a document says about itself",
    '---\nversion: 1.10 # not 1.1\ndate: 2026-01-01\nzip: "01234"\nflag: 0x1F\n---\n\nText',
  ],
  ["a rule at the head", "***\n\nname: x\n\n---"],
  ["rules in a list", "- ___\n- a\n\n  ---"],
])("written again as it was read: %s", (_, markdown) => {
  // Nodes made with create aren't validated. Without check(), a tree that breaks the schema could
  // still be written as the right text and pass.
  const document = read(markdown);
  document.check();
  expect(write(document)).toBe(markdown);
});

// The third entry is what comes out. Every YAML text in the list ends the same way: the head isn't
// kept as frontmatter but becomes a yaml code block with its text untouched, be it malformed, very
// long, built with an alias or using __proto__ as a key. Boxes among plain items make two lists,
// and the second gets another sign, as equal signs would merge them when read again.
test.each([
  ["a wrapped paragraph", "one\ntwo", "one two"],
  ["a bare address", "see https://example.com/a_b", "see [https://example.com/a_b](https://example.com/a_b)"],
  ["an address that runs code", "[x](javascript:alert(1))", "\\[x\\](javascript:alert(1))"],
  ["a picture within text", "before ![](/a.png) after", "before\n\n![](/a.png)\n\nafter"],
  ["unknown tags", "<script>alert(1)</script>", "\\<script>alert(1)\\</script>"],
  ["a quote with a list", "> a\n> - b", "> a\n\n- b"],
  ["a caption, which reads as text", "> a\n>\n> — Ana", "> a\n>\n> — Ana"],
  ["boxes among plain items", "- a\n- [ ] b", "- a\n\n* [ ] b"],
  ...[
    "name: a\ndescription: [b",
    `a: ${"b".repeat(200_000)}`,
    `a:\n${"- b\n".repeat(10_000)}c: d`,
    `"a b": c\n\n# Ours\ngröße:\n${"- b\n".repeat(10_000)}c: d`,
    "a: &a [1]\nb: *a",
    "__proto__: {admin: true}",
    "a:\n  - __proto__: b",
  ].map((yaml): [string, string, string] => [
    "broken frontmatter",
    `---\n${yaml}\n---`,
    `\`\`\`yaml\n${yaml}\n\`\`\``,
  ]),
  ["frontmatter that isn't any", "---\nsome text\n---", "***\n\n## some text"],
])("read as people mean it: %s", (_, markdown, expected) => {
  expect(write(read(markdown))).toBe(expected);
});

test("only a changed field of a frontmatter is written anew", () => {
  const text = read('---\n# Ours\nname: a\ndescription: b\nversion: "1.10"\n---');
  // The new value is a text that looks like a number, which is what makes the quotes in the
  // expected line necessary: YAML would read a bare 2027 as a number.
  const name = nodes.frontmatter_field?.create({ key: "name" }, canvasSchema.text("2027"));
  const head = text.firstChild as Node;
  // copy keeps the attributes of the head and replaces only its children. The second child is
  // passed on as the same object, so just the name differs.
  const edited = head.copy(Fragment.from([name as Node, head.child(1)]));
  // The comment and the quotes around 1.10 must come through as they were written. A version
  // written anew from its value could lose either.
  expect(write(edited)).toBe('---\n# Ours\nname: "2027"\ndescription: b\nversion: "1.10"\n---');
});

test("a text of many blocks comes back whole, and only edited blocks are written again", () => {
  const blocks = Array.from(
    { length: 500 },
    (_, index) => `## Part ${index}\n\n- *a* ${index}\n- b\n\nText ${index}`,
  );
  const markdown = blocks.join("\n\n");
  const document = read(markdown);
  // This write has to come before the spy, so that its own walk through the heading isn't counted.
  expect(write(document)).toBe(markdown);

  const heading = vi.spyOn(document.child(0), "children", "get");
  // The old blocks are the same objects under a new parent, each one place further down. What the
  // writer reuses therefore can't depend on the position of a block.
  const edited = canvasSchema.topNodeType.create(null, [paragraph("New"), ...document.children]);
  expect(write(edited)).toBe(`New\n\n${markdown}`);
  // Equal text wouldn't tell reuse from writing everything a second time. The untouched getter
  // shows that the content of the first heading wasn't visited again.
  expect(heading).not.toHaveBeenCalled();
});

test("a figure quote names its source last", () => {
  const quote = nodes.quote?.create(null, [paragraph("one"), paragraph("two")]);
  const caption = nodes.quoteCaption?.create(null, canvasSchema.text("Ana"));
  const figure = nodes.blockquoteFigure?.create(
    null,
    [quote, caption].filter((node) => node !== undefined),
  );
  // The caption goes one way only: written as a last paragraph with a dash, it is read again as an
  // ordinary paragraph of the quote, as the case of the caption in the table above shows.
  expect(write(documentOf(figure))).toBe("> one\n>\n> two\n>\n> — Ana");
});

test("looks that markdown can't tell leave the text alone", () => {
  const code = canvasSchema.mark("code");
  const red = canvasSchema.mark("textStyle", { color: "red" });
  // Code runs over the first two texts, the colour over the last two. A writer that closed code at
  // the border between the texts would give two runs of backticks side by side, which markdown
  // reads as one code with backticks inside.
  const line = [
    canvasSchema.text("a", [code]),
    canvasSchema.text("b", [code, red]),
    canvasSchema.text(" c", [red]),
  ];
  expect(write(documentOf(nodes.paragraph?.create(null, line)))).toBe("`ab` c");
});

test("action items are read with their records, and nothing else is", () => {
  // Silences the expected complaint about the broken item and records it for the last assertion.
  const log = vi.spyOn(console, "error").mockReturnValue();
  const item = { id: "item_1", action: { type: "issue_create", title: "Fix ```` fences" }, title: "Fix" };
  // The title holds a run of four backticks, so the fence needs five. Reading takes any backtick
  // fence of at least four signs for an action item if its info fits.
  const block = `\`\`\`\`\`json:issue\n${JSON.stringify(item, null, 2)}\n\`\`\`\`\``;
  const document = readDocument(
    "legacy",
    actionItemsSchema,
    `# Heading\n\n${block}\n\n\`\`\`\`json:issue\n{\n\`\`\`\``,
  );
  document.check();
  // The heading finds no place in this schema and the second item isn't valid JSON, so one item
  // remains. Its whole record has to sit in the attribute, or writing couldn't restore the block.
  expect(document.children.map(({ attrs }) => attrs.actionItem)).toEqual([item]);
  expect(write(document)).toBe(block);
  expect(log).toHaveBeenCalledWith(expect.stringContaining("Error deserializing action item: "));
});

const task = (text: string) => `- [ ] ${text}`;

// A case with two entries expects its text unchanged. In the code case the fence of four backticks
// stays open to the end: three backticks are too short, tildes are another sign, and the last
// fence has text behind it. Carriage returns count as content here because readMarkdown turns them
// into line feeds before it looks at lines.
test.each([
  ["a blank line between tasks goes", `${task("a")}\n\n- [x] b`, `${task("a")}\n- [x] b`],
  ["one before an ordinary item stays", `${task("a")}\n\n- b`],
  ["two blank lines stay", `${task("a")}\n\n\n${task("b")}`],
  [
    "code stays",
    `\`\`\`\`\n${task("a")}\n\n${task("b")}\n\`\`\`\n~~~~\n\`\`\`\`js\n${task("a")}\n\n${task("b")}`,
  ],
  ["frontmatter stays", `---\n${task("a")}\n\n${task("b")}\n...\n`],
  ["an open frontmatter is text", `---\n${task("a")}\n\n${task("b")}`, `---\n${task("a")}\n${task("b")}`],
  ["a box without a space is none", `- [ ]a\n\n- [ ]b`],
  ["a carriage return is no blank line", `${task("a")}\r\n\r\n${task("b")}`],
])("before reading, %s", (_, text, expected = text) => {
  expect(normalizeMarkdown(text)).toBe(expected);
});

test("a text ends in a line feed only after a table or a quote's source", () => {
  // The table is used both inside a document and on its own, as trimming accepts either kind of
  // node.
  const table = read("| a |\n| --- |").child(0);
  const quote = (source: string) =>
    nodes.blockquoteFigure?.create(null, [
      nodes.quote?.create(null, paragraph("a")) as Node,
      nodes.quoteCaption?.create(null, source ? canvasSchema.text(source) : null) as Node,
    ]);
  // Each case holds the written text, its node and the result. The text alone can't decide: the
  // same quote loses both line feeds with an empty caption and keeps one with a source. Empty
  // paragraphs behind a table don't count, and where no line feed stands, none is added.
  const cases: [string, Node, string][] = [
    ["| a |\n\n\n\n", documentOf(table, paragraph(), paragraph()), "| a |\n"],
    ["a\n\n", documentOf(paragraph("a")), "a"],
    ["> a\n\n", documentOf(quote("")), "> a"],
    ["> a\n\n", documentOf(quote("Ana")), "> a\n"],
    ["\n", documentOf(paragraph()), ""],
    ["a \n", documentOf(paragraph("a")), "a "],
    ["| a |", table, "| a |"],
  ];
  for (const [text, node, expected] of cases) expect(trimTrailingNewlines(text, node)).toBe(expected);
});

// Each took minutes or more memory than there is, and the service reads and writes for everybody.
test.each([
  ["details that nobody closes", "<details>\n".repeat(30_000)],
  ["an empty summary of many lines", `<details>\n<summary>${"\n".repeat(200_000)}a</summary>\n</details>`],
  ["marks that begin and never end", "**_".repeat(20_000)],
  ["empty lines between two words", `a${"\n".repeat(100_000)}b`],
])("a crafted text is read and written: %s", (_, markdown) => {
  // Only a non-empty result is asked for, since the point is that both steps finish at these
  // sizes.
  expect(write(read(markdown))).not.toBe("");
});

test("blanks and line breaks without end within a line are written", () => {
  const lineBreak = nodes.hardBreak?.create() as Node;
  const breaks = Array.from({ length: 20_000 }, () => lineBreak);
  const line = nodes.paragraph?.create(null, [...breaks, canvasSchema.text(`a${" ".repeat(200_000)}b`)]);
  const code = canvasSchema.text(` ${"a".repeat(200_000)}`, [canvasSchema.mark("code")]);
  const written = write(documentOf(line, nodes.paragraph?.create(null, code)));
  // The bound is the two long runs together, 200,000 blanks and 200,000 letters. The breaks and
  // remaining signs take the text beyond it.
  expect(written.length).toBeGreaterThan(400_000);
});
