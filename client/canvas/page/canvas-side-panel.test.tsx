/*
 * Tests the side panel's edge and its Escape key in a real browser. A small parent holds mode and
 * width, as the panel only reports changes through callbacks, and the tests read the outcome from
 * the width of the aside. Widths are polled where a change has to be drawn first.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { CanvasSidePanel } from "./canvas-side-panel";
import type { LayoutMode } from "./layout-mode";

// Wide enough for the 1000 px row that the panel is measured in.
beforeEach(() => page.viewport(1200, 600));

function Panel({ mode: first, tab = "library" }: { mode: LayoutMode; tab?: string }) {
  const [mode, setMode] = useState(first);
  const [width, setWidth] = useState(600);
  return (
    <div style={{ display: "flex", width: 1000, height: 400 }}>
      <CanvasSidePanel
        activePanelTab={tab}
        mode={mode}
        layoutWidth={1000}
        widthPreference={width}
        onClose={() => setMode("chat-only")}
        onWidthPreferenceChange={setWidth}
      >
        <button type="button">Inside</button>
        <input aria-label="Name" />
      </CanvasSidePanel>
      <button type="button" onClick={() => setMode("split")}>
        Open
      </button>
    </div>
  );
}

const edge = () => page.getByRole("separator", { name: "Resize Canvas panel" });
const panelWidth = () => document.querySelector("aside")?.offsetWidth;

function fire(type: string, clientX: number, target: EventTarget = window) {
  target.dispatchEvent(new PointerEvent(type, { clientX, button: 0, bubbles: true }));
}

/**
 * Presses on the edge and moves the pointer as far left of the panel's right side as the panel
 * should be wide. The button stays down: each test ends the drag its own way. Text selection being
 * off is the sign that the drag has begun, and a move fired before that could be missed.
 */
async function drag(toWidth: number) {
  const right = document.querySelector("aside")?.getBoundingClientRect().right ?? 0;
  fire("pointerdown", 0, edge().element());
  await expect.poll(() => document.body.style.userSelect).toBe("none");
  fire("pointermove", right - toWidth);
}

test("a panel that is dragged away comes back as wide as it was", async () => {
  await render(<Panel mode="split" />);
  await drag(500);
  await expect.poll(panelWidth).toBe(500);
  // Losing the window ends the drag as letting go would, and the 500 px are kept.
  window.dispatchEvent(new Event("blur"));
  await expect.poll(() => document.body.style.userSelect).toBe("");

  await drag(450);
  // Far past the right side the panel closes in the middle of the drag. The 450 px passed on the
  // way must not be remembered, which is why it opens at 500 below.
  fire("pointermove", 10_000);
  await expect.poll(panelWidth).toBe(0);
  // Closing has ended the drag too, though no pointerup was fired; otherwise the page's text could
  // no longer be selected.
  expect(document.body.style.userSelect).toBe("");
  // The content is still in the page while the panel is closed, but must not take the focus.
  const inside = document.querySelector("aside button") as HTMLElement;
  inside.focus();
  expect(inside).not.toHaveFocus();
  await page.getByRole("button", { name: "Open" }).click();
  await expect.poll(panelWidth).toBe(500);
});

test("the keyboard moves the edge", async () => {
  await render(<Panel mode="split" />);
  edge().element().focus();
  await userEvent.keyboard("{ArrowLeft}");
  // One press moves the edge by 16 px, from 600 to 616.
  await expect.poll(panelWidth).toBe(616);
});

test.each([
  ["library", "Inside", 0],
  ["library", "Open", 600],
  // The document keeps the key for its text.
  ["canvas", "Inside", 600],
])("Escape in the tab %s with the focus on %s leaves %i px", async (tab, focused, width) => {
  await render(<Panel mode="split" tab={tab} />);
  page.getByRole("button", { name: focused }).element().focus();
  await userEvent.keyboard("{Escape}");
  await expect.poll(panelWidth).toBe(width);
});

test("Escape in a field of the panel belongs to the field", async () => {
  await render(<Panel mode="split" />);
  await page.getByRole("textbox", { name: "Name" }).click();
  await userEvent.keyboard("{Escape}");
  expect(panelWidth()).toBe(600);
});

test("Escape leaves the panel open while a comment is being written there", async () => {
  await render(
    <>
      <Panel mode="split" />
      <form data-comment-box="">Half written</form>
    </>,
  );
  // The focus is on a button, where Escape would otherwise close the panel. The form stands
  // outside the panel and is never focused: its being in the page is enough.
  page.getByRole("button", { name: "Inside" }).element().focus();
  await userEvent.keyboard("{Escape}");
  expect(panelWidth()).toBe(600);
});
