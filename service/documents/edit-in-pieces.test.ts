/*
 * Tests that an edit cut into pieces leaves the same document as the whole one, and that the work
 * of deleting is bounded by what was written. The second test encodes its edit by hand, because it
 * deletes far more than the document holds.
 */
import { createEncoder, toUint8Array, writeVarUint } from "lib0/encoding";
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, encodeStateVector, XmlElement, XmlText } from "yjs";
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
      // Scatters the lines among those of earlier writers, so that blocks refer to neighbours of
      // other clients and the pieces have to be ordered across them.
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
  // Compares the bytes too, which also cover what was deleted.
  expect(encodeStateAsUpdate(copy)).toEqual(state);
});

test("letters that nobody wrote are no work, however many of them an edit deletes", () => {
  const [written, copy] = [new Doc({ gc: false }), new Doc()];
  written.getText("default").insert(0, "abc");
  const state = encodeStateAsUpdate(written);
  const encoder = createEncoder();
  // No writers; one client, of whose letters one stretch is gone: from the second on.
  for (const number of [0, 1, written.clientID, 1, 1, 2 ** 40]) writeVarUint(encoder, number);
  // The edit brings no letters itself, so the copy's state has to say that the client wrote three.
  // From the second on, 3 - 1 = 2 are left to delete.
  applyUpdate(copy, state);
  for (const piece of editInPieces(toUint8Array(encoder), encodeStateVector(copy))) applyUpdate(copy, piece);
  expect(copy.getText("default").toString()).toBe("a");
});
