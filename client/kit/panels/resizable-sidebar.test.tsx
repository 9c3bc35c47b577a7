/*
 * Drives the sidebar in a real browser with synthetic pointer events and real key presses, and
 * checks its width, its callbacks and what it leaves in storage. The panel sits in a flex row 1200
 * pixels wide in a window of 2000, and the expected numbers follow from these two sizes. A drag is
 * started through the handle, and its later events are sent to the window.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { cleanup, render } from "vitest-browser-react";
import { ResizableSidebar, type ResizableSidebarProps } from "./resizable-sidebar";

// With the default ratio of 0.5 this window allows a panel of at most 1000 pixels.
beforeEach(() => page.viewport(2000, 600));
afterEach(async () => {
  // The width is written when the panel goes.
  await cleanup();
  // Has to follow the cleanup: a width written during unmounting would otherwise survive into the
  // next test.
  localStorage.clear();
});

function openPanel(props: ResizableSidebarProps = {}) {
  return render(
    <div style={{ display: "flex", width: 1200 }}>
      <ResizableSidebar disableTransition {...props}>
        Activity
      </ResizableSidebar>
      <main style={{ flex: 1 }} />
    </div>,
  );
}

const handle = () => page.getByRole("separator", { name: "Resize panel", includeHidden: true });
/**
 * The handle is a direct child of the panel, so its parent's width is the panel's.
 */
const panelWidth = () => handle().element().parentElement?.offsetWidth;

function fire(type: string, clientX: number, target: EventTarget = window) {
  target.dispatchEvent(new PointerEvent(type, { clientX, button: 0, bubbles: true }));
}

/** Presses the edge and waits until the window hears what the pointer does next. */
async function pressHandle() {
  fire("pointerdown", 0, handle().element());
  // Text selection being off is the visible sign that the drag is being followed; moves sent
  // earlier could go unheard.
  await expect.poll(() => document.body.style.userSelect).toBe("none");
}

test("a dragged width is there again the next time, each panel's under its own key", async () => {
  const screen = await openPanel({ storageKey: "one" });
  const left = handle().element().parentElement?.getBoundingClientRect().left ?? 0;
  await pressHandle();
  // The width is the pointer's distance from the panel's left edge, so this asks for 420.
  fire("pointermove", left + 420);
  fire("pointerup", left + 420);
  await expect.poll(panelWidth).toBe(420);
  expect(document.body.style.userSelect).toBe("");
  await screen.unmount();

  const again = await openPanel({ storageKey: "one" });
  expect(panelWidth()).toBe(420);
  await again.unmount();
  await openPanel({ storageKey: "two", defaultWidth: 500 });
  expect(panelWidth()).toBe(500);
});

test("a panel whose width the page keeps stores nothing", async () => {
  const onWidthChange = vi.fn();
  const screen = await openPanel({ width: 500, onWidthChange });
  await userEvent.tab();
  await userEvent.keyboard("{ArrowRight}{End}{Home}");
  // One arrow step adds 16 to 500, End asks for half the window and Home for the minimum. The
  // caller never passes a new width back, so the panel stays at 500.
  expect(onWidthChange.mock.calls).toEqual([[516], [1000], [300]]);
  expect(panelWidth()).toBe(500);
  await screen.unmount();
  expect(localStorage.getItem("sidebarWidth")).toBeNull();
});

test("a drag that leaves too little room ends once, and then its owner hears of it", async () => {
  const calls: string[] = [];
  await openPanel({
    remainingWidthCollapseThreshold: 400,
    onResizeStart: () => calls.push("start"),
    onResizeEnd: () => calls.push("end"),
    onCollapseThresholdExceeded: () => calls.push("no room"),
  });
  const left = handle().element().parentElement?.getBoundingClientRect().left ?? 0;
  await pressHandle();
  // The others need 400 of 1200, which leaves 800 for the panel. At 900 the width is held at 800
  // but the drag goes on; 1001 leaves 199, less than half of 400, and ends it; 1100 comes too late
  // to count.
  for (const width of [900, 1001, 1100]) fire("pointermove", left + width);
  await expect.poll(panelWidth).toBe(800);
  // The release after the early end must not report a second end.
  fire("pointerup", left + 1100);
  expect(calls).toEqual(["start", "end", "no room"]);
});

test("a window that loses the focus ends the drag and gives text selection back", async () => {
  const onResizeEnd = vi.fn();
  await openPanel({ onResizeEnd });
  await pressHandle();
  window.dispatchEvent(new Event("blur"));
  await expect.poll(() => document.body.style.userSelect).toBe("");
  expect(onResizeEnd).toHaveBeenCalledOnce();
});

test("a collapsed panel takes no room and can't be entered", async () => {
  await openPanel({ collapsed: true });
  expect(panelWidth()).toBe(0);
  await userEvent.tab();
  // The handle can normally be focused, but not inside an inert panel, so Tab leaves the focus on
  // the body.
  expect(document.activeElement).toBe(document.body);
});
