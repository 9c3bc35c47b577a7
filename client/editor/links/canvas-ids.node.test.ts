/*
 * Checks the offsets at which ids are found; in the second row 1 bracket, 31 signs and 3 more put
 * the second at 35.
 */
import { expect, test } from "vitest";
import { findCanvasIds } from "./canvas-ids";

const ID = "memo_01h455vb4pex5vsknk084sn02q";

test.each([
  [`see ${ID}.`, [4]],
  [`(${ID}), ${ID}`, [1, 35]],
  [`x@y.example ${ID}`, [12]],
  [`${ID}a`, []],
  [`my${ID}`, []],
  [`https://app.example/m/${ID}`, []],
  [`www.example/${ID}`, []],
  [`app.example/m/${ID}?chat=1`, []],
  [`/m/${ID}`, [3]],
])("%s", (text, places) => {
  expect(findCanvasIds(text).map(({ start }) => start)).toEqual(places);
});
