/*
 * Checks by plain arithmetic, without a page, where the transcript panel lands around either shape
 * of pill in a window of fixed size.
 */
import { expect, test } from "vitest";
import { placePanel, placePanelBeside } from "./content-placement";

const WINDOW = { width: 422, height: 372 };

// The pill is 52 px wide and 32 px high here: 76 - 26 = 50 on the left, 12 + 32 + 8 = 52 below.
test.each([
  {
    name: "opens upwards from the pill's left edge",
    ...{ centerX: 76, bottom: 12 },
    panel: { left: 50, width: 320, height: 240, bottom: 52 },
  },
  {
    name: "ends at the pill's right edge near the screen's",
    ...{ centerX: 302, bottom: 12 },
    panel: { left: 8, width: 320, height: 240, bottom: 52 },
  },
  {
    name: "opens downwards only where there is more room",
    ...{ centerX: 76, bottom: 300 },
    panel: { left: 50, width: 320, height: 240, top: 80 },
  },
  {
    name: "is as high as the room there is",
    ...{ centerX: 76, bottom: 150 },
    panel: { left: 50, width: 320, height: 174, bottom: 190 },
  },
])("the transcript $name", ({ centerX, bottom, panel }) => {
  expect(placePanel({ centerX, bottom }, WINDOW)).toEqual(panel);
});

// At 211 both sides have 211 - 19 - 16 = 176 px, and the tie goes to the right.
test.each([
  [31, { left: 58, width: 320 }],
  [391, { left: 44, width: 320 }],
  [211, { left: 238, width: 176 }],
])("beside the tall pill at %d the transcript takes the wider side", (centerX, panel) => {
  expect(placePanelBeside({ centerX, bottom: 12 }, WINDOW)).toMatchObject({ ...panel, bottom: 12 });
});
