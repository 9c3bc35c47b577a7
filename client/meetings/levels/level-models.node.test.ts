/*
 * Checks the level curve and both bar models as pure functions, with fixed time steps in place of
 * a clock.
 */
import { expect, test } from "vitest";
import { bloomModel, levelOf, scrollModel } from "./level-models";

const FRAME_S = 0.016;

test.each([
  [0, 0],
  [0.0099, 0],
  [0.01, 0],
  [0.05, 0.48],
  [0.11, 1],
  [0.9, 1],
])("a volume of %d looks like a level of %d", (volume, level) => {
  // One digit means a tolerance of 0.05. A volume of 0.11 gives slightly more than 1 before the
  // cap.
  expect(levelOf(volume)).toBeCloseTo(level, 1);
});

test("what was heard scrolls to the left and fades out", () => {
  const step = scrollModel(3);
  // Each bar goes 30% of the way to its right neighbour's former value: 0.3 then leaves 0.09 in
  // the middle and 0.21 on the right.
  expect(step(1, FRAME_S)).toEqual([0, 0, 0.3]);
  const [first, second, last] = step(0, FRAME_S);
  expect([first, second, last].map((value) => Number(value?.toFixed(2)))).toEqual([0, 0.09, 0.21]);
});

test("a sound swells from the middle, the outer bars a moment later and never above it", () => {
  const step = bloomModel(5);
  const began = step(1, FRAME_S);
  expect(began[2]).toBeGreaterThan(0.3);
  let values = began;
  for (let frame = 0; frame < 60; frame++) {
    // Thirty loud frames, then thirty silent ones, so the order of the bars is checked while
    // rising and while falling.
    values = step(frame < 30 ? 1 : 0, FRAME_S);
    const [outer = 0, inner = 0, middle = 0, right, last] = values;
    expect([right, last]).toEqual([inner, outer]);
    expect(inner).toBeLessThanOrEqual(middle);
    expect(outer).toBeGreaterThanOrEqual(inner * 0.6);
  }
  expect(values[2]).toBeLessThan(0.1);
});

test("a single bar has the whole level", () => {
  const step = bloomModel(1);
  for (let frame = 0; frame < 40; frame++) step(1, FRAME_S);
  expect(step(1, FRAME_S)[0]).toBeCloseTo(1);
});
