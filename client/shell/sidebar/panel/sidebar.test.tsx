/*
 * Drives the sidebar in a browser and checks what a user would notice: its width, its edge, the
 * trigger and the dialog on narrow windows. `openWindow` mounts a sidebar with a page beside it,
 * and `dragEdge` plays a drag with dispatched pointer events. Width and open state are kept in
 * `localStorage`, so opening a second window in one test acts like a reload.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { cleanup, render } from "vitest-browser-react";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { SidebarMenuButton } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarProvider, type SidebarProviderProps } from "@/client/kit/sidebar/sidebar-provider";
import { SidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { Sidebar } from "./sidebar";

/**
 * Also the x at which `dragEdge` presses, so a move to 300 asks for a width of 300.
 */
const DEFAULT_WIDTH = 256;

beforeEach(() => page.viewport(1200, 800));
afterEach(async () => {
  // The width is written when the window closes.
  await cleanup();
  // Clearing before the cleanup would let that last write leak into the next test.
  localStorage.clear();
});

/**
 * An `output` has the role `status`, by which `width` finds it.
 */
function Width() {
  return <output>{useSidebar().width}</output>;
}

function openWindow(props: SidebarProviderProps = {}) {
  return render(
    <SidebarProvider {...props}>
      <Sidebar>
        <SidebarMenuButton>Home</SidebarMenuButton>
        <SidebarMenuButton closeMobileOnClick={false}>More</SidebarMenuButton>
      </Sidebar>
      <main>
        <SidebarTrigger />
        <input aria-label="Text" />
        <Width />
      </main>
    </SidebarProvider>,
  );
}

const width = () => expect.element(page.getByRole("status"));
const trigger = () => page.getByRole("button", { name: "Toggle Sidebar" });
const handle = () => page.getByRole("separator", { name: "Resize sidebar" });

/** Presses the edge, moves the pointer over the given places and lets it go. */
function dragEdge(...places: number[]) {
  // Only the press goes to the handle. Moves and the release are sent to the window.
  const fire = (type: string, clientX: number, target: EventTarget = window) =>
    target.dispatchEvent(new PointerEvent(type, { clientX, clientY: 300, button: 0, bubbles: true }));
  fire("pointerdown", DEFAULT_WIDTH, handle().element());
  return {
    async move() {
      // The press has to be drawn before the window hears the moves.
      await expect.poll(() => document.body.style.userSelect).toBe("none");
      for (const x of places) fire("pointermove", x);
      // Letting go is left to the caller, so that a test can end the drag in another way.
      return { release: () => fire("pointerup", places.at(-1) ?? DEFAULT_WIDTH) };
    },
  };
}

test("the shortcut closes the sidebar for good, but not while somebody types", async () => {
  const screen = await openWindow();
  await userEvent.click(screen.getByLabelText("Text"));
  await userEvent.keyboard("{Control>}b{/Control}");
  await width().toHaveTextContent("256");
  // With the focus still in the field, the second press would be ignored like the first.
  (document.activeElement as HTMLElement).blur();
  await userEvent.keyboard("{Control>}b{/Control}");
  await width().toHaveTextContent("0");
  // The collapsed `aside` is still mounted but has `aria-hidden`, so a query by role doesn't find
  // it.
  await expect.element(page.getByRole("complementary")).not.toBeInTheDocument();
  await screen.unmount();
  await openWindow();
  await width().toHaveTextContent("0");
});

// Numbers outside the limits are moved to 208 or 352, and anything unreadable falls back to the
// default.
test.each([
  ["500", "352"],
  ["100", "208"],
  ["not a number", "256"],
])("a stored width of %s is used as %s", async (stored, used) => {
  localStorage.setItem("root-sidebar-width", stored);
  await openWindow();
  await width().toHaveTextContent(used);
});

// A pull to 150 is below the minimum of 208 but not far enough to collapse, while 20 is. A press
// that ends at 258 has moved 2 px, which is within the threshold of 3, so it counts as a click and
// closes the sidebar.
test.each([
  ["beyond its limit", [300, 900], "352"],
  ["below its limit", [150], "208"],
  ["to nothing", [150, 20], "0"],
  ["nowhere, which is a click", [258], "0"],
])("the edge can be dragged %s", async (_where, places, expected) => {
  await openWindow();
  (await dragEdge(...places).move()).release();
  await width().toHaveTextContent(expected);
  // If the style stayed behind, text on the page couldn't be selected after the drag.
  await expect.poll(() => document.body.style.userSelect).toBe("");
});

test("a window that loses the focus lets go of the edge", async () => {
  await openWindow();
  await dragEdge(256).move();
  // The pointer hasn't left its starting place, so a release would count as a click and close the
  // sidebar. Losing the focus must not, and the width stays at 256.
  window.dispatchEvent(new Event("blur"));
  await expect.poll(() => document.body.style.userSelect).toBe("");
  await width().toHaveTextContent("256");
});

test("the keyboard moves the edge within its limits", async () => {
  await openWindow();
  (handle().element() as HTMLElement).focus();
  // The step with Shift is 24 px larger than the plain one, which is how 256 ends at 232.
  await userEvent.keyboard("{ArrowRight}{Shift>}{ArrowLeft}{/Shift}");
  await width().toHaveTextContent("232");
  // The arrow after End, and later the one after Home, pushes against a limit and must change
  // nothing.
  await userEvent.keyboard("{End}{ArrowRight}");
  await width().toHaveTextContent("352");
  await userEvent.keyboard("{Home}{ArrowLeft}");
  await width().toHaveTextContent("208");
});

test("an area can hold the sidebar open or do without it, and the user's choice waits", async () => {
  // The stored choice says closed, yet `keepOpenOnDesktop` wins in this area.
  localStorage.setItem("sidebar-expanded", "false");
  const screen = await openWindow({ keepOpenOnDesktop: true });
  await width().toHaveTextContent("256");
  await expect.element(trigger()).not.toBeInTheDocument();
  // Elsewhere this click would close the sidebar. Here it can't be toggled, so the width stays.
  (await dragEdge(256).move()).release();
  await width().toHaveTextContent("256");
  await screen.rerender(
    <SidebarProvider hideOnDesktop>
      <SidebarTrigger />
      <Width />
    </SidebarProvider>,
  );
  await width().toHaveTextContent("0");
  await userEvent.keyboard("{Control>}b{/Control}");
  // Neither the area that forces it open nor the shortcut pressed without a sidebar may overwrite
  // the choice.
  expect(localStorage.getItem("sidebar-expanded")).toBe("false");
});

test("on a narrow window the sidebar is a sheet that closes behind the row that was followed", async () => {
  await page.viewport(500, 800);
  await openWindow();
  await userEvent.click(trigger());
  // This row has `closeMobileOnClick` off, so the sheet stays open. The row "Home" closes it.
  await userEvent.click(page.getByRole("button", { name: "More" }));
  await expect.element(page.getByRole("dialog", { name: "Sidebar" })).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Home" }));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await userEvent.click(trigger());
  await expect.element(page.getByRole("dialog")).toBeVisible();
  await page.viewport(1200, 800);
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await page.viewport(500, 800);
  await width().toHaveTextContent("0");
});
