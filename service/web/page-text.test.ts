/*
 * Checks that pageText cuts at the right places, and that a huge page neither blocks the process
 * nor grows without limit.
 */
import { setInterval as every } from "node:timers/promises";
import { expect, test } from "vitest";
import { pageText } from "./page-text";

const read = (html: string) => pageText(html, "http://page.example/", new AbortController().signal);

test("letters that are longer in small don't shift what is left out of a page", async () => {
  // "İ" becomes two characters in small letters, so places found in a lowered copy would be wrong
  // here.
  const page = "<title>İİ İstanbul</title><p>İİİİİİ<script>steal()</script>Sonra</p>";
  expect(await read(page)).toEqual({ title: "İİ İstanbul", text: "İİİİİİSonra", isCut: false });
});

test("a page of millions of tags leaves room for others, and no more of it is kept than anybody reads", async () => {
  const ending = new AbortController();
  let answered = 0;
  // Counts only while pageText lets others run; the abort ends the loop with an error, which is
  // swallowed.
  const others = (async () => {
    for await (const _ of every(1, undefined, { signal: ending.signal })) answered++;
  })().catch(() => {});
  const { text, isCut } = await read(`<title>${"t".repeat(1e6)}</title>${"<b>a".repeat(1e6)}`);
  ending.abort();
  await others;
  expect([text.length, isCut]).toEqual([500_000, true]);
  expect(answered).toBeGreaterThan(0);
});
