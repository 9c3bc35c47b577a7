/*
 * Merges two separately made documents and checks which paragraphs dropSpareLine leaves.
 */
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import { dropSpareLine } from "./spare-line";

function write(words: string): Doc {
  const document = new Doc();
  const line = new XmlElement("paragraph");
  line.insert(0, [new XmlText(words)]);
  document.getXmlFragment("default").insert(0, [line]);
  return document;
}

test.each([
  ["a new canvas", "", ["early"]],
  ["a canvas with a text", "text", ["early", "text"]],
])("words written before %s has arrived stand without an empty line beside them", (_, arriving, after) => {
  const document = write("early");
  // The arriving paragraph carries another clientID, by which it is told from the one written
  // here.
  applyUpdate(document, encodeStateAsUpdate(write(arriving)));
  dropSpareLine(document);
  const blocks = document.getXmlFragment("default").toArray();
  const lines = blocks.map((block) => (block as XmlElement).toArray().join(""));
  // Which paragraph comes first depends on random client IDs, so the lines are sorted.
  expect(lines.sort()).toEqual(after);
});
