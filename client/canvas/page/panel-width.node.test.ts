import { expect, test } from "vitest";
import { panelTargetWidth, resolvePanelDrag } from "./panel-width";

test.each([
  ["split", 1200, null, 800],
  ["split", 1200, 600, 600],
  // Neither the chat nor the panel is squeezed.
  ["split", 1200, 1100, 880],
  ["split", 800, 300, 420],
  // A wide window doesn't pull the chat's lines apart.
  ["split", 2400, 600, 1640],
  ["chat-only", 1200, 600, 600],
  ["canvas-expanded", 1200, 600, 1200],
  ["split", 500, 600, 500],
] as const)("%s in %i px with %s chosen: %i px", (mode, layoutWidth, preference, width) => {
  expect(panelTargetWidth(mode, layoutWidth, preference)).toBe(width);
});

test.each([
  [150, { close: true }],
  [300, { close: false, widthPreference: 440 }],
  [700, { close: false, widthPreference: 700 }],
])("a panel dragged to %i px", (requested, drag) => {
  expect(resolvePanelDrag(requested, 1200)).toEqual(drag);
});
