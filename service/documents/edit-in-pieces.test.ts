import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import { editInPieces } from "./edit-in-pieces";

test("a text by several people, who also deleted, is the same when it was taken in piece by piece", () => {
  const whole = new Doc();
  for (let writer = 0; writer < 4; writer++) {
    const own = new Doc();
    applyUpdate(own, encodeStateAsUpdate(whole));
    const text = own.getXmlFragment("default");
    for (let index = 0; index < 400; index++) {
      const line = new XmlElement("paragraph");
      line.insert(0, [new XmlText(`${writer} ä😀 ${index}`)]);
      text.insert((index * 37) % (text.length + 1), [line]);
    }
    text.delete(10 * writer, 20);
    applyUpdate(whole, encodeStateAsUpdate(own));
  }
  const state = encodeStateAsUpdate(whole);
  const pieces = editInPieces(state);
  const copy = new Doc();
  for (const piece of pieces) applyUpdate(copy, piece);
  expect(pieces.length).toBeGreaterThan(5);
  expect(copy.getXmlFragment("default").toString()).toBe(whole.getXmlFragment("default").toString());
  expect(encodeStateAsUpdate(copy)).toEqual(state);
});
