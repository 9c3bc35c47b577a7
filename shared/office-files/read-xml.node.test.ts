/*
 * Checks the XML reader on small texts: names, references and CDATA, the choice between whole and
 * opening elements, and the refusal of damaged input.
 */
import { describe, expect, test } from "vitest";
import { attribute, childElement, parseXml, textWithin, xmlElements } from "./read-xml";

describe("a part's XML", () => {
  test("is read by local names, with its references", () => {
    const root = parseXml(
      `<?xml version="1.0"?><!-- <no> --><w:a xmlns:w="urn:w"><w:b w:title='1 > 0 &amp; "so"' id="7"/><c>x &lt; <![CDATA[<y>]]>&#x41;</c></w:a>`,
    );
    // `so` stands only inside the quoted title, so it must not be found as an attribute.
    const b = childElement(root, "b");
    expect(b && [attribute(b, "title"), attribute(b, "id"), attribute(b, "so")]).toEqual([
      '1 > 0 & "so"',
      "7",
      undefined,
    ]);
    expect(textWithin(childElement(root, "c"))).toBe("x < <y>A");
  });

  test("gives only what was chosen, in the document's order", () => {
    const text = "<t><table name='1'><row><v>a</v></row><row/></table><table name='2'/><other/></t>";
    const found = [
      ...xmlElements(text, (name) => (name === "row" ? "whole" : name === "table" ? "opening" : undefined)),
    ];
    // A table is given at its opening tag, before its rows, and therefore holds no text.
    expect(found.map((element) => [element.name, textWithin(element)])).toEqual([
      ["table", ""],
      ["row", "a"],
      ["row", ""],
      ["table", ""],
    ]);
  });

  test.each(["", "no elements", "<a><b></a></b>", "<a><b/>", "<a", "</a>", "<a>".repeat(2_000)])(
    "that is damaged is refused: %.20s",
    (text) => {
      // The 2,000 nested elements already fail at the depth limit of 1,000.
      expect(() => parseXml(text)).toThrow();
    },
  );
});
