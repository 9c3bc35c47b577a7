/*
 * Tests the limits on how large a document may get and how much one person may have open. Plain
 * objects stand in for rooms and connections, carrying just the sizes the limits read, while the
 * edits come from real Yjs documents. The last test measures how the weight grows when the same
 * lines are replaced over and over.
 */
import { type Connection, Document } from "@hocuspocus/server";
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, type XmlFragment, XmlText } from "yjs";
import { hasSpaceToOpen, spaceFor } from "./document-size";
import { checkEdit } from "./edit-shape";
import { weighParts } from "./long-document";
import type { Room } from "./room";
import type { Rooms } from "./rooms";

const FULL = 400_000;

const ANA = { person: { id: "user_ana" } };

/**
 * With 19,990 bytes in the journal, an edit of ten bytes or more crosses the step at 20,000, so
 * what the person has open elsewhere is reckoned too.
 */
const roomOf = (size: number) => ({ size: () => size, journalBytes: () => 19_990 }) as Room;
/** Ana has documents of these sizes open. */
const roomsWith = (...sizes: readonly number[]) => {
  const document = { getConnections: () => [{ context: ANA }] };
  return { list: () => sizes.map((size) => ({ ...roomOf(size), document })) } as unknown as Rooms;
};

function paragraph(words: string): XmlElement {
  const written = new XmlElement("paragraph");
  written.insert(0, [new XmlText(words)]);
  return written;
}

const write = (text: XmlFragment) => text.insert(0, [paragraph("More")]);

// Size is the document written in, other the second one Ana has open. A document counts for at
// most 400,000: beside one of 800,000 there remain 600,000 - 400,000 = 200,000, but 200,000 and
// 400,000 together leave nothing.
test.each([
  ["writes", 0, 0, write, true],
  ["writes in a full document", FULL, 0, write, false],
  ["writes beside one that is too large", 0, 2 * FULL, write, true],
  ["writes beside several large ones", FULL / 2, FULL, write, false],
  ["deletes in one that is too large", 2 * FULL, 0, (text: XmlFragment) => text.delete(0, 2), true],
  [
    "puts less in the place of something there",
    2 * FULL,
    0,
    (text: XmlFragment) => {
      text.delete(0, 2);
      write(text);
    },
    true,
  ],
])("whoever %s", (_, size, other, change, isTaken) => {
  const [document, window] = [new Document("plan"), new Doc()];
  window.getXmlFragment("default").insert(0, ["One", "Two", "Three"].map(paragraph));
  applyUpdate(document, encodeStateAsUpdate(window));
  const edits: Uint8Array[] = [];
  window.on("update", (edit) => edits.push(edit));
  // One transaction makes one edit, so deleting and writing are weighed against each other.
  window.transact(() => change(window.getXmlFragment("default")));

  const connection = { document, context: ANA } as unknown as Connection;
  const [edit = new Uint8Array()] = edits;
  const take = () => checkEdit(edit, spaceFor(edit, connection, roomOf(size), roomsWith(size, other)));
  if (isTaken) expect(take).not.toThrow();
  else expect(take).toThrow("too large");
});

test("a document that is too large opens, but not beside another one", () => {
  // The large one counts as 400,000, which gives sums of 400,000, 401,000 and 800,000 against a
  // limit of 500,000.
  const opens = [0, 1000, FULL].map((open) => hasSpaceToOpen(roomOf(2 * FULL), "user_ana", roomsWith(open)));
  expect(opens).toEqual([true, true, false]);
});

test("a document that is rewritten again and again grows by a third of what it remembers", () => {
  const document = new Doc();
  const text = document.getXmlFragment("default");
  const weight = weighParts(document);
  // The rounds add up in one document: it is weighed after 10 and after 30. Both times 1500 lines
  // are there, so the difference comes from the 20 * 1500 lines deleted in between.
  const [first = 0, last = 0] = [10, 20].map((rounds) => {
    for (let round = 0; round < rounds; round++)
      document.transact(() => {
        text.delete(0, text.length);
        text.insert(
          0,
          Array.from({ length: 1500 }, () => paragraph("Today")),
        );
      });
    return weight();
  });
  // Of each line that is deleted two parts stay.
  const perLine = (last - first) / (20 * 1500);
  expect(perLine).toBeCloseTo(2 / 3);
});
