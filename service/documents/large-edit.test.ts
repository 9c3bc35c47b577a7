/*
 * Feeds large edits to a bare document, without a service or windows, and looks at what is handed
 * on for storing and what Yjs keeps back. Both tests build their edits from tables of which one
 * stays empty, so each expected length is one less than what was written.
 */
import { type Connection, Document } from "@hocuspocus/server";
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, encodeStateVector, XmlElement } from "yjs";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { takeLargeEdit } from "./large-edit";
import { keepSound } from "./sound-blocks";

/**
 * Serves only as the origin of the edit: the document has no connections, so nothing is sent to
 * anybody.
 */
const SENDER = {} as Connection;

/** Tables that are filled after all of them stand there, one of them never. */
function writeTables(count: number): Doc {
  const written = new Doc();
  const text = written.getXmlFragment("default");
  written.transact(() => {
    const tables = Array.from({ length: count }, () => new XmlElement("table"));
    text.insert(0, tables);
    // The first table gets no row and is gone once the edit is whole: 2000 written tables leave
    // 1999.
    for (const table of tables.slice(1)) {
      const [row, cell] = [new XmlElement("tableRow"), new XmlElement("tableCell")];
      cell.insert(0, [new XmlElement("paragraph")]);
      row.insert(0, [cell]);
      table.insert(0, [row]);
    }
  });
  return written;
}

test.each([
  ["is taken in to its end", () => {}],
  ["is needed before", (finish: () => void) => finish()],
])("a large edit that %s is stored once, and never a part of it", async (_, meanwhile) => {
  const document = new Document("plan");
  const text = document.getXmlFragment("default");
  const stored: Uint8Array[] = [];
  document.onUpdate((_document, _sender, edit) => stored.push(edit));
  const sound = keepSound(text, canvasSchema);
  // Has to listen before the edit is handed over, as it resolves with the first transaction, which
  // is the first piece.
  const hasBegun = new Promise((resolve) => document.once("afterTransaction", resolve));

  const edit = encodeStateAsUpdate(writeTables(2000));
  const { isWhole, finish } = takeLargeEdit(document, sound, edit, SENDER);
  await hasBegun;
  // Some text is there already, yet nothing was stored: while a piece is taken in, its changes are
  // only collected.
  expect([text.length > 0, stored.length]).toEqual([true, 0]);
  meanwhile(finish);
  await isWhole;

  expect(stored).toHaveLength(1);
  const copy = new Doc();
  for (const each of stored) applyUpdate(copy, each);
  expect(copy.getXmlFragment("default").length).toBe(1999);
  expect(copy.getXmlFragment("default").toString()).toBe(text.toString());
});

test("much that refers to something missing isn't kept, and is there when it comes again with that", async () => {
  const [document, written] = [new Document("plan"), writeTables(1000)];
  const sound = keepSound(document.getXmlFragment("default"), canvasSchema);
  // The edit made from this state holds the 2000 lines but not the tables they were put in front
  // of, so the document can't place them.
  const before = encodeStateVector(written);
  const text = written.getXmlFragment("default");
  for (let line = 0; line < 2000; line++) text.insert(0, [new XmlElement(`paragraph of ${line} words`)]);
  await takeLargeEdit(document, sound, encodeStateAsUpdate(written, before), SENDER).isWhole;
  // Yjs would keep such lines until the tables come. What is larger than 20,000 bytes is dropped
  // instead.
  expect(document.store.pendingStructs?.update.length ?? 0).toBeLessThan(20_000);
  await takeLargeEdit(document, sound, encodeStateAsUpdate(written), SENDER).isWhole;
  // 2000 lines and 999 of the 1000 tables.
  expect(document.getXmlFragment("default").length).toBe(2999);
});
