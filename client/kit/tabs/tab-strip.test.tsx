/*
 * Drives the tab strip in a real browser with clicks and keys, and checks focus, selection and
 * position. A small owner component holds the open tabs and the active one, as the strip keeps
 * neither itself. The checks wait and retry, because state changes and scrolling land after the
 * input.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { TabStrip } from "./tab-strip";

/**
 * Each name is both id and label, so names must differ. They only seed the state: a later render
 * with other names changes nothing.
 */
function Strip({ names }: { names: readonly string[] }) {
  const [open, setOpen] = useState(names);
  const [active, setActive] = useState(names[0]);
  return (
    <TabStrip
      tabs={open.map((name) => ({ id: name, label: name, icon: <svg /> }))}
      activeTab={active}
      onSelectTab={setActive}
      onCloseTab={(id) => {
        const left = open.filter((name) => name !== id);
        setOpen(left);
        // Closing another tab leaves the choice alone; closing the last one leaves no active tab.
        if (id === active) setActive(left[0]);
      }}
      onNewTab={() => setOpen([...open, "Library"])}
      tabElementId={(id) => `tab-${id}`}
      panelElementId={(id) => `panel-${id}`}
      analyticsName="test"
    />
  );
}

const tab = (name: string) => page.getByRole("tab", { name, exact: true });

test("the arrow keys choose tabs, round the ends", async () => {
  await render(<Strip names={["Plan", "Teams", "Mail"]} />);
  await tab("Plan").click();
  // Each step starts where the one before ended. From place 0 of 3, left gives (0 - 1 + 3) % 3 =
  // 2, and right gives (2 + 1) % 3 = 0.
  for (const [key, name] of [
    ["{ArrowLeft}", "Mail"],
    ["{ArrowRight}", "Plan"],
    ["{End}", "Mail"],
    ["{Home}", "Plan"],
  ] as const) {
    await userEvent.keyboard(key);
    await expect.element(tab(name)).toHaveFocus();
    await expect.element(tab(name)).toHaveAttribute("aria-selected", "true");
  }
});

test("closing by keyboard leaves the focus on the tab that is shown then", async () => {
  await render(<Strip names={["Plan", "Teams"]} />);
  await tab("Plan").click();
  // Tab moves from the chosen tab to its cross, and Enter presses that.
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.element(tab("Plan")).not.toBeInTheDocument();
  await expect.element(tab("Teams")).toHaveFocus();
});

test("the middle button closes a tab without choosing it", async () => {
  await render(<Strip names={["Plan", "Teams"]} />);
  await tab("Teams").click({ button: "middle" });
  await expect.element(tab("Teams")).not.toBeInTheDocument();
  await expect.element(tab("Plan")).toHaveAttribute("aria-selected", "true");
});

test("the chosen tab stays in sight when the strip gets narrower", async () => {
  const names = ["Plan", "Teams", "Mail", "Launch", "Budget"];
  const strip = (width: number) => (
    <div style={{ width }}>
      <Strip names={names} />
    </div>
  );
  const screen = await render(strip(1200));
  await tab("Budget").click();
  // The same tree is drawn again, so "Budget" stays active and only the width changes. The scroll
  // must then come from the strip's resize observer.
  await screen.rerender(strip(400));
  const end = (element: Element | null | undefined) => element?.getBoundingClientRect().right ?? 0;
  const newTab = page.getByRole("button", { name: "New tab" });
  const isInSight = () => end(tab("Budget").element()) <= newTab.element().getBoundingClientRect().left;
  await expect.poll(isInSight).toBe(true);
});
