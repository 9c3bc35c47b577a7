/*
 * Checks the corners of preset outlines by their number, one known corner and the sides of the box
 * they must reach.
 */
import { expect, test } from "vitest";
import { presetVertices } from "./preset-vertices";

/**
 * Away from the origin and twice as wide as high, so a lost offset or swapped axes would show.
 */
const BOX = { x: 10, y: 20, width: 200, height: 100 };

test.each([
  ["rightArrow", 7, { x: 210, y: 70 }],
  // In a long box its point is as deep as half the box is high.
  ["chevron", 6, { x: 160, y: 20 }],
  ["pentagon", 5, { x: 110, y: 20 }],
  ["star5", 10, { x: 110, y: 20 }],
  ["star2", 6, { x: 110, y: 20 }],
  ["star100000", 128, { x: 110, y: 20 }],
])("%s has %i corners within its box", (name, count, corner) => {
  // The stars show the limits: star2 is drawn with 3 points and star100000 with 64, each point
  // adding two corners.
  const vertices = presetVertices(name, BOX) ?? [];
  expect(vertices).toHaveLength(count);
  expect(vertices.some(({ x, y }) => Math.hypot(x - corner.x, y - corner.y) < 1e-9)).toBe(true);
  expect(Math.min(...vertices.map(({ x }) => x))).toBeCloseTo(10);
  expect(Math.max(...vertices.map(({ x }) => x))).toBeCloseTo(210);
  expect(Math.max(...vertices.map(({ y }) => y))).toBeCloseTo(120);
});

test("what isn't made of straight lines has no corners", () => {
  expect(["rect", "ellipse", "cloud"].map((name) => presetVertices(name, BOX))).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});
