/*
 * Checks that a text kept by keepSound reaches other people only in a form that they can draw.
 * Some tests pass every update of one Yjs document on to a second, and compare what that one shows
 * after each step. Others look at the mended blocks directly, merge what two people did apart, or
 * measure one large update. What a text holds already is mended when keepSound is called, and
 * later edits by its observer, so the place of that call decides which way a test takes.
 */
import { expect, test } from "vitest";
import {
  applyUpdate,
  Doc,
  encodeStateAsUpdate,
  Map as SharedMap,
  XmlElement,
  type XmlFragment,
  XmlText,
} from "yjs";
import { actionItemsSchema, canvasSchema } from "@/shared/document/schema/document-schema";
import { followText } from "./canvas-text";
import { keepSound } from "./sound-blocks";

type Attributes = Readonly<Record<string, unknown>>;

function block(name: string, attributes: Attributes, ...inner: (XmlElement | string)[]): XmlElement {
  const element = new XmlElement(name);
  // Yjs stores numbers, lists and objects as they are. Only its types ask for a string, hence the
  // cast.
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value as string);
  element.insert(
    0,
    inner.map((each) => (typeof each === "string" ? new XmlText(each) : each)),
  );
  return element;
}

const item = (text: string) => block("listItem", {}, block("paragraph", {}, text));
const options = [{ key: "a", label: "A" }];

// A row holds the name, what is sent, the content, what others may see, and a part of the
// Markdown. A level of 1e9 lies outside 1 to 6 and becomes 1, while a start of 2027 is in range
// and stays.
test.each([
  ["heading", { level: 1e9, id: "here" }, ["Hi"], { level: 1, id: "here" }, "# Hi"],
  ["heading", { level: 3, id: 5 }, ["Hi"], { level: 3, id: null }, "### Hi"],
  ["image", { src: { a: 1 }, width: 300 }, [], { src: null, width: 300 }, '<img width="300">'],
  // Without the window that uploads it, a picture's place would be taken for one that was left behind.
  ["imageUploadPlaceholder", { uploadId: "up", uploaderId: 7 }, [], { uploadId: "up", uploaderId: 7 }, ""],
  ["orderedList", { start: 2027 }, [item("Hi")], { start: 2027 }, "2027. Hi"],
  ["zr_resource_pill", { selectedOptions: 5 }, [], { selectedOptions: null }, ""],
  ["zr_resource_pill", { selectedOptions: options }, [], { selectedOptions: options }, ""],
  // Written by a client that knows more.
  ["poll", { size: 1e9 }, ["Hi"], { size: 1e9 }, "Hi"],
])("of a %s with %j others see only what they can draw", (name, sent, inner, kept, markdown) => {
  const [shared, other] = [new Doc(), new Doc()];
  const [text, seen] = [shared.getXmlFragment("default"), other.getXmlFragment("default")];
  const { read } = followText(shared);
  keepSound(text, canvasSchema);
  const shown: unknown[] = [];
  // Looked at after every update: a wrong value that only a later message put right would show up
  // here.
  shared.on("update", (update) => {
    applyUpdate(other, update);
    shown.push((seen.get(0) as XmlElement).getAttributes());
  });

  text.insert(0, [block(name, sent, ...inner)]);
  // JSON strings are compared, so the kept attributes must stand in the order in which they were
  // sent.
  expect(new Set(shown.map((each) => JSON.stringify(each)))).toEqual(new Set([JSON.stringify(kept)]));
  expect(read()).toContain(markdown);
});

test("what was stored before, and what changes later, is mended too", () => {
  const text = new Doc().getXmlFragment("default");
  const cell = block("tableCell", { colspan: 1e9, colwidth: [100] }, block("paragraph", {}));
  text.insert(0, [block("table", {}, block("tableRow", {}, cell))]);
  // The table is there before this call, so the first pass has to mend it. The changes below go
  // through the observer.
  keepSound(text, canvasSchema);
  expect(cell.getAttributes()).toEqual({ colspan: 1, colwidth: [100] });
  cell.setAttribute("colspan", 2 as unknown as string);
  cell.setAttribute("colwidth", "wide");
  expect(cell.getAttributes()).toEqual({ colspan: 2, colwidth: null });
});

test("the fields of a card keep the choices that they can show, and no others", () => {
  const text = new Doc().getXmlFragment("default");
  keepSound(text, actionItemsSchema);
  const team = { key: "PLT", label: "Platform" };
  const fields = [team, { key: "PLT" }, "PLT"].map((selectedOption) =>
    block("zr_select", { selectedOption }),
  );
  const box = block("zr_layout", { contentEditable: "no" }, ...fields);
  text.insert(0, [block("zr_action_item", {}, box)]);
  // CHECKS has no entry for selectedOption, and a usual value of null alone would keep the string
  // and refuse the object. So this rests on a validate function in the schema.
  expect(fields.map((field) => field.getAttribute("selectedOption"))).toEqual([team, null, null]);
  expect(box.getAttribute("contentEditable")).toBe(true);
});

test("what no text can hold is gone before others see it", () => {
  const [shared, other] = [new Doc(), new Doc()];
  const [text, seen] = [shared.getXmlFragment("default"), other.getXmlFragment("default")];
  keepSound(text, canvasSchema);
  text.insert(0, [block("paragraph", {}, "Plan")]);
  applyUpdate(other, encodeStateAsUpdate(shared));
  const shown = new Set<string>();
  shared.on("update", (update) => {
    applyUpdate(other, update);
    shown.add(seen.toString());
  });

  const paragraph = text.get(0) as XmlElement;
  // The text "Plan" counts as one child, so these two land behind it.
  paragraph.insert(1, [new SharedMap() as unknown as XmlText, block("text", {})]);
  text.insert(0, [new XmlText("loose"), new SharedMap() as unknown as XmlText, block("doc", {})]);
  // One transaction makes the chain arrive whole. Blocks at depths 0 to 99 stay, and the one at
  // depth 100 is deleted with all that it holds, which leaves 100 of 2000.
  shared.transact(() => {
    let inmost: XmlFragment = text;
    for (let depth = 0; depth < 2000; depth++) {
      inmost.insert(0, [block("poll", {})]);
      inmost = inmost.get(0) as XmlElement;
    }
  });
  const polls = "<poll>".repeat(100) + "</poll>".repeat(100);
  expect([...shown]).toEqual(["<paragraph>Plan</paragraph>", `${polls}<paragraph>Plan</paragraph>`]);
  expect(followText(shared).read().trim()).toBe("Plan");
});

test("a table whose last rows two people removed at once is gone", () => {
  const [shared, ana, ben] = [new Doc(), new Doc(), new Doc()];
  const text = shared.getXmlFragment("default");
  keepSound(text, canvasSchema);
  const row = () => block("tableRow", {}, block("tableCell", {}, block("paragraph", {})));
  text.insert(0, [block("quote", {}, block("table", {}, row(), row())), block("paragraph", {}, "Plan")]);
  // Ana removes row 0 and Ben row 1, each from a copy that still has both. Only the second merge
  // empties the table. It is deleted then, and so is the quote, which held nothing else.
  for (const [place, window] of [ana, ben].entries()) {
    applyUpdate(window, encodeStateAsUpdate(shared));
    const quote = window.getXmlFragment("default").get(0) as XmlElement;
    (quote.get(0) as XmlElement).delete(place, 1);
  }
  for (const window of [ana, ben]) applyUpdate(shared, encodeStateAsUpdate(window));
  expect(text.toString()).toBe("<paragraph>Plan</paragraph>");
});

test("a long text that comes at once costs no more for each of its blocks than a short one", () => {
  const costOf = (length: number) => {
    const [written, shared] = [new Doc(), new Doc()];
    const blocks = Array.from({ length }, () => block("paragraph", {}, "Hi"));
    written.getXmlFragment("default").insert(0, blocks);
    const edit = encodeStateAsUpdate(written);
    keepSound(shared.getXmlFragment("default"), canvasSchema);
    // Processor time, not time on the clock, so that waiting for other processes doesn't count.
    // The blocks are built before it starts.
    const start = process.cpuUsage();
    applyUpdate(shared, edit);
    return process.cpuUsage(start).user / length;
  };
  // The result is dropped: this run only warms up the code for the two that are compared.
  costOf(3000);
  // With twenty times the blocks, a cost that grows with the square would be about twenty times as
  // high for each, well over the limit of ten.
  expect(costOf(60_000)).toBeLessThan(10 * costOf(3000));
});
