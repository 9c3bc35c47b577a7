/*
 * Checks in a real browser what opens a popover, where its panel stands and what gets the focus.
 * Most tests render a small tree, act on it as a user would and then poll, because the panel
 * appears, moves and leaves some time after the event. The focus rule for touch and mouse is
 * called directly on an element built by hand. Components with state of their own stand in for
 * callers that remove an anchor or keep a picked value.
 */
import { type ComponentProps, useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { Command, CommandItem, CommandList } from "@/client/kit/commands/command";
import { Popover, PopoverAnchor, PopoverContent, PopoverTrigger } from "./popover";
import { popoverInitialFocus } from "./popover-initial-focus";
import { SearchableSelect } from "./searchable-select";

test("a disabled trigger opens nothing, even as an element that knows nothing of it", async () => {
  const onClick = vi.fn();
  const screen = await render(
    <Popover>
      <PopoverTrigger disabled onClick={onClick} render={<RowButton />} />
      <PopoverContent>Details</PopoverContent>
    </Popover>,
  );
  // The DOM's own click goes out at once, without the checks that a simulated user's click makes
  // first.
  (screen.getByText("Row").element() as HTMLElement).click();
  await expect.element(screen.getByText("Details")).not.toBeInTheDocument();
  expect(onClick).not.toHaveBeenCalled();
});

/**
 * Drops `disabled`, so the browser still delivers clicks to this button and the refusal has to
 * come from the trigger's own handlers.
 */
function RowButton({ disabled: _, ...props }: ComponentProps<"button">) {
  return (
    <button type="button" {...props}>
      Row
    </button>
  );
}

/**
 * The block of 200 pixels pushes the anchor well below the trigger, so the panel's top tells
 * beside which of the two it stands.
 */
function Anchored() {
  const [hasAnchor, setHasAnchor] = useState(true);
  return (
    <Popover defaultOpen>
      <div style={{ height: 200 }}>
        <PopoverTrigger onClick={() => {}}>Trigger</PopoverTrigger>
      </div>
      {hasAnchor && <PopoverAnchor>Anchor</PopoverAnchor>}
      <PopoverContent>
        <button type="button" onClick={() => setHasAnchor(false)}>
          Remove
        </button>
      </PopoverContent>
    </Popover>
  );
}

test("the popover opens beside its anchor, and beside its trigger once the anchor is gone", async () => {
  const screen = await render(<Anchored />);
  const top = () => screen.getByRole("dialog").element().getBoundingClientRect().top;
  await expect.poll(top).toBeGreaterThan(200);
  await userEvent.click(screen.getByText("Remove"));
  await expect.poll(top).toBeLessThan(100);
});

test("an anchor outside a popover is the developer's mistake", async () => {
  const silence = vi.spyOn(console, "error").mockImplementation(() => {});
  await expect(render(<PopoverAnchor />)).rejects.toThrow("PopoverAnchor must be used within Popover");
  silence.mockRestore();
});

test("a list without a search field is worked by the arrow keys as soon as it opens", async () => {
  const pick = vi.fn();
  // React events bubble through the component tree, even out of a portal, so this handler would
  // hear the panel's wheel events if the panel didn't stop them.
  const onWheel = vi.fn();
  const screen = await render(
    <div onWheel={onWheel}>
      <Popover>
        <PopoverTrigger>Sort</PopoverTrigger>
        <PopoverContent>
          <Command>
            <CommandList>
              <CommandItem onSelect={pick}>Name</CommandItem>
              <CommandItem onSelect={pick}>Created</CommandItem>
            </CommandList>
          </Command>
        </PopoverContent>
      </Popover>
    </div>,
  );
  await userEvent.click(screen.getByText("Sort"));
  // Keys sent before the focus has moved would still reach the trigger.
  await expect.poll(() => document.activeElement?.hasAttribute("cmdk-root")).toBe(true);
  // The first item is active from the start, so one arrow press leads from Name to Created.
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(pick).toHaveBeenCalledExactlyOnceWith("Created");

  screen
    .getByText("Name")
    .element()
    .dispatchEvent(new WheelEvent("wheel", { bubbles: true }));
  expect(onWheel).not.toHaveBeenCalled();
});

test("the search takes the focus whatever stands before it; by touch it doesn't bring up the keyboard", () => {
  const popup = document.createElement("div");
  // The button comes first on purpose: taking the first control would choose it instead of the
  // search.
  popup.innerHTML = "<button>GitHub</button><div cmdk-root><input cmdk-input></div>";
  expect(popoverInitialFocus("touch", popup)).toBe(popup);
  expect(popoverInitialFocus("mouse", popup)).toBe(popup.querySelector("input"));
});

function OwnerSelect({ onPick }: { onPick: (value: string) => void }) {
  const [owner, setOwner] = useState("");
  return (
    <SearchableSelect
      options={[
        { value: "a", label: "Ana" },
        { value: "b", label: "Ben" },
        { value: "e", label: "Emil" },
      ]}
      disabledOptionValues={["e"]}
      emptyLabel="Nobody"
      selectedValue={owner}
      onSelectedValueChange={(value) => {
        onPick(value);
        setOwner(value);
      }}
    />
  );
}

test("picking the chosen option again clears it, and a disabled one can't be picked", async () => {
  const onPick = vi.fn();
  const screen = await render(<OwnerSelect onPick={onPick} />);
  const button = screen.getByText("Nobody");
  // Round one picks "b", round two finds Ben chosen and answers "", and round three calls nothing
  // because Emil is disabled.
  for (const search of ["Ben", "Ben", "Emil"]) {
    await userEvent.click(screen.getByRole("combobox", { name: "Nobody", expanded: false }));
    await expect.element(screen.getByRole("option", { name: "Ana" })).toBeVisible();
    // Escape closes the list where Enter picked nothing, as with Emil.
    await userEvent.keyboard(`${search}{Enter}{Escape}`);
    await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  }
  expect(onPick.mock.calls).toEqual([["b"], [""]]);
  await expect.element(button).toBeVisible();
});
