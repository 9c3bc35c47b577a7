import { expect, test } from "vitest";
import { applyUpdate, Doc, XmlElement, XmlText } from "yjs";
import { documentStateFromMarkdown } from "@/service/documents/document-text";
import { dropSpareLine } from "./spare-line";

test.each([
  ["a new canvas", "", ["early"]],
  ["a canvas with a text", "text", ["early", "text"]],
])("words written before %s has arrived stand without an empty line beside them", (_, markdown, after) => {
  const document = new Doc();
  const line = new XmlElement("paragraph");
  line.insert(0, [new XmlText("early")]);
  const text = document.getXmlFragment("default");
  text.insert(0, [line]);
  applyUpdate(document, documentStateFromMarkdown(markdown));
  dropSpareLine(document);
  const lines = text.toArray().map((block) => (block as XmlElement).toArray().join(""));
  expect(lines.sort()).toEqual(after);
});
