/*
 * Runs the tooltip in a real browser, since hover, keyboard focus and measured widths are what it
 * checks. The tests read the popup through its data-slot attribute and compare the rendered markup
 * where no popup may exist. Together they cover opening by pointer and by keyboard, the quiet
 * return of focus from a menu, the cases in which the child is drawn alone, and which children are
 * accepted.
 */
import { Fragment } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "./tooltip";
import { requireSingleTooltipChild } from "./tooltip-child";
import { TooltipProvider } from "./tooltip-provider";

const button = <button type="button">Share</button>;
/**
 * Searches the whole document, because a portaled popup lies outside the container that render
 * returns. It gives undefined while no tooltip is in the page.
 */
const tooltipText = () => document.querySelector("[data-slot=tooltip-content]")?.textContent;

test("hovering or focusing an element tells what it does and which keys do it", async () => {
  // The zero delay wins over the shared one because TooltipProvider spreads its props last.
  const screen = await render(
    <TooltipProvider delay={0}>
      <Tooltip content="Open menu" keyboardBinding={KEYBOARD_SHORTCUTS.cmdk}>
        {button}
      </Tooltip>
    </TooltipProvider>,
  );
  await userEvent.hover(screen.getByRole("button"));
  // textContent joins the label and the key caps without a blank between them.
  await expect.poll(tooltipText).toBe("Open menuCtrlK");
  await userEvent.unhover(screen.getByRole("button"));
  await expect.poll(tooltipText).toBeUndefined();
  await userEvent.tab();
  await expect.poll(tooltipText).toBe("Open menuCtrlK");
});

test("a menu that Escape closes leaves no tooltip behind for the next Escape", async () => {
  const screen = await render(
    <TooltipProvider delay={0}>
      <DropdownMenu>
        <Tooltip content="More actions">
          <DropdownMenuTrigger aria-label="More" />
        </Tooltip>
        <DropdownMenuContent>
          <DropdownMenuItem>Rename</DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </TooltipProvider>,
  );
  const more = screen.getByRole("button", { name: "More" });
  await userEvent.tab();
  await expect.poll(tooltipText).toBe("More actions");
  await userEvent.keyboard("{Enter}");
  // The menu must have taken the focus before Escape is pressed, or the key would not test how the
  // menu gives it back.
  await expect.element(screen.getByRole("menuitem")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(more).toHaveFocus();
  await expect.element(screen.getByRole("menu")).not.toBeInTheDocument();
  // Not polled: the button has its focus back and the menu is gone, so a tooltip opened by that
  // focus would count as a failure even if it vanished later.
  expect(tooltipText()).toBeUndefined();
});

test("without anything to show the child stands alone, whatever it is", async () => {
  const screen = await render(
    <Tooltip>
      {button}
      {button}
    </Tooltip>,
  );
  // Two children pass here because an inactive Tooltip returns them before
  // requireSingleTooltipChild is reached.
  expect(screen.container.innerHTML).toBe('<button type="button">Share</button>'.repeat(2));
  await screen.rerender(
    <Tooltip content="Share" disabled>
      {button}
    </Tooltip>,
  );
  expect(screen.container.innerHTML).toBe('<button type="button">Share</button>');
});

test("a trigger keeps its focus when its tooltip is switched off", async () => {
  const screen = await render(<Tooltip content="Share">{button}</Tooltip>);
  await userEvent.click(screen.getByRole("button"));
  // The first render was active, so Tooltip stays on the ActiveTooltip branch and merely passes
  // disabled. The button keeps its DOM node and with it the focus.
  await screen.rerender(
    <Tooltip content="Share" disabled>
      {button}
    </Tooltip>,
  );
  await expect.element(screen.getByRole("button")).toHaveFocus();
});

test("a tooltip outside the portal lies beside its trigger", async () => {
  const screen = await render(
    <Tooltip open content="Share" portal={false}>
      {button}
    </Tooltip>,
  );
  // One "Share" is the button's own text, the other the popup's. A portaled popup would not count
  // towards the container's text.
  await expect.poll(() => screen.container.textContent).toBe("ShareShare");
});

test("a name without a blank is read whole", async () => {
  await render(
    <Tooltip open content={"board_report_with_all_comments_".repeat(4)}>
      {button}
    </Tooltip>,
  );
  const tooltip = () => document.querySelector("[data-slot=tooltip-content]");
  // Without this wait both sides of the next check could be undefined, and it would pass with no
  // tooltip in the page.
  await expect.poll(tooltip).not.toBeNull();
  // The popup hides its overflow, so a text that didn't wrap would be cut off and make scrollWidth
  // larger than clientWidth. The 124 characters offer no blank to break at.
  expect(tooltip()?.scrollWidth).toBe(tooltip()?.clientWidth);
});

test("a fragment can't carry a tooltip", () => {
  expect(requireSingleTooltipChild(button)).toBe(button);
  // The fragment is a valid element and fails by its type; the array and the string are no
  // elements at all.
  for (const child of [<Fragment key="one">{button}</Fragment>, [button, button], "Share"])
    expect(() => requireSingleTooltipChild(child)).toThrow("exactly one element that is not a fragment");
});
