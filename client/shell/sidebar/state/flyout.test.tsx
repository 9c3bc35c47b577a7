/*
 * Checks the hover-intent flyout in a browser, with real pointer, keyboard and focus. Two small
 * panels share one slot, as the home and customize sidebars do, and the tests follow a panel from
 * opening to closing, including the switch between panels and a menu nested in one.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import type { OpenSlot } from "./hover-intent";
import { useHoverIntentFlyout } from "./use-hover-intent-flyout";

beforeEach(() => page.viewport(900, 600));

function Peek({ name, slot }: { name: string; slot: OpenSlot }) {
  const { triggerProps, panelProps, isOpen } = useHoverIntentFlyout(true, slot);
  return (
    <div>
      <button type="button" {...triggerProps}>
        {name}
      </button>
      <section {...panelProps} aria-label={`${name} panel`} hidden={!isOpen}>
        <button type="button">{name} first</button>
        <DropdownMenu>
          <DropdownMenuTrigger>{name} menu</DropdownMenuTrigger>
          <DropdownMenuContent side="right" sideOffset={100}>
            <DropdownMenuItem>Rename</DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </section>
    </div>
  );
}

function Rail() {
  // The lazy initial state keeps one slot object across renders. Both panels must get the same
  // one, or neither would know of the other.
  const [slot] = useState<OpenSlot>(() => ({ current: undefined }));
  return (
    <>
      <Peek name="Home" slot={slot} />
      <Peek name="Customize" slot={slot} />
      <p style={{ marginTop: 200 }}>Elsewhere</p>
    </>
  );
}

/**
 * Without an exact match, "Home" would also find "Home first" and "Home menu".
 */
const trigger = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * A query by role passes over hidden elements, so a closed panel counts as not in the document
 * although it stays mounted.
 */
const panel = (name: string) => page.getByRole("region", { name: `${name} panel` });

test("a panel opens under a resting pointer and closes behind it", async () => {
  await render(<Rail />);
  await userEvent.hover(trigger("Home"));
  await expect.element(panel("Home")).toBeVisible();
  await userEvent.hover(page.getByText("Home first"));
  await userEvent.hover(page.getByText("Elsewhere"));
  await expect.element(panel("Home")).not.toBeInTheDocument();
});

test("the keyboard opens it at once, and Escape leads back to the trigger", async () => {
  await render(<Rail />);
  (trigger("Home").element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(page.getByText("Home first")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(panel("Home")).not.toBeInTheDocument();
  await expect.element(trigger("Home")).toHaveFocus();
});

// Home's panel holds the focus when Customize opens. Taking over the slot closes Home with its
// focus returned, so the focus lands on Home's trigger instead of getting lost in a hidden panel.
test("of two panels only one is open", async () => {
  await render(<Rail />);
  (trigger("Home").element() as HTMLElement).focus();
  await userEvent.keyboard("{ArrowRight}");
  await userEvent.hover(trigger("Customize"));
  await expect.element(panel("Customize")).toBeVisible();
  await expect.element(panel("Home")).not.toBeInTheDocument();
  await expect.element(trigger("Home")).toHaveFocus();
});

// The flyout's Escape handler steps back while a popup is open in its panel, so this key press
// ends only the menu.
test("a menu opened in a panel holds it open, and takes Escape for itself", async () => {
  await render(<Rail />);
  await userEvent.hover(trigger("Home"));
  await userEvent.click(page.getByText("Home menu"));
  await userEvent.hover(page.getByText("Rename"));
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByText("Rename")).not.toBeInTheDocument();
  await expect.element(panel("Home")).toBeVisible();
});
