/*
 * Covers the kit's button and the helpers around it in a real browser, so that sizes, colours and
 * pointer behaviour are read from computed styles rather than from class names. Besides the look,
 * it checks how clicks are recorded, how a trigger tells native buttons from other elements, and
 * how a part merges with the element its caller hands in.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { renderElement } from "@/client/kit/render-element";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import { badgeVariants } from "./badge-variants";
import { Button } from "./button";

// The default size `md` brings `h-10`, 40px, and the caller's `h-7` makes 28px. That works only if
// the caller's classes come last and displace those of the table.
test("a caller's classes replace the table's height and colour for that button only", async () => {
  const screen = await render(
    <>
      <Button>Plain</Button>
      <Button className="h-7 bg-transparent">Own</Button>
    </>,
  );
  const plain = getComputedStyle(screen.getByText("Plain").element());
  const own = getComputedStyle(screen.getByText("Own").element());
  expect([plain.height, own.height]).toEqual(["40px", "28px"]);
  expect(own.backgroundColor).toBe("rgba(0, 0, 0, 0)");
  // Guards the check above: were the theme's colours not loaded, both buttons would be
  // transparent.
  expect(plain.backgroundColor).not.toBe(own.backgroundColor);
});

// The two buttons take separate class sets, `disabled:` and `aria-disabled:`, which have to stay
// in step.
test("disabled buttons fade and ignore the pointer, whichever way they are disabled", async () => {
  const screen = await render(
    <>
      <Button disabled>Native</Button>
      <Button aria-disabled="true">Aria</Button>
    </>,
  );
  for (const label of ["Native", "Aria"]) {
    const style = getComputedStyle(screen.getByText(label).element());
    expect(style).toMatchObject({ pointerEvents: "none", opacity: "0.45" });
  }
});

// A null id skips the recording but not the handler, hence two calls of `onClick` and a single
// breadcrumb.
test("a click is recorded under its id and still reaches the caller", async () => {
  const recorded = vi.spyOn(crashReporter, "addBreadcrumb");
  const onClick = vi.fn();
  const screen = await render(
    <>
      <Button analyticsId="save" analyticsCategory="editor" onClick={onClick}>
        Save
      </Button>
      <Button analyticsId={null} onClick={onClick}>
        Unnamed
      </Button>
    </>,
  );
  await userEvent.click(screen.getByText("Save"));
  await userEvent.click(screen.getByText("Unnamed"));
  expect(onClick).toHaveBeenCalledTimes(2);
  // The button's category arrives in the breadcrumb as `area`.
  expect(recorded).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ message: "save", data: { area: "editor" } }),
  );
  recorded.mockRestore();
});

function NamedItem() {
  return null;
}
NamedItem.displayName = "DropdownMenuItem";

// Undefined and false are different answers: undefined leaves the decision to the headless part,
// false denies a native button. The last row shows that an explicit flag beats what the element's
// tag says.
test.each([
  ["no element", undefined, undefined, undefined],
  ["a button tag", <button key="0" type="button" />, undefined, true],
  ["another tag", <div key="0" />, undefined, false],
  ["the kit's button", <Button key="0" />, undefined, true],
  ["a menu item", <NamedItem key="0" />, undefined, false],
  ["an explicit flag", <div key="0" />, true, true],
])("a trigger that renders %s knows whether it is a native button", (_, element, flag, expected) => {
  expect(resolveNativeButton(element, flag)).toBe(expected);
});

test("a part drawn as its caller's element keeps both sides' classes, handlers and references", async () => {
  const own = { click: vi.fn(), ref: { current: null } };
  const theirs = { click: vi.fn(), ref: { current: null } };
  const screen = await render(
    renderElement({
      render: (
        <button type="button" ref={theirs.ref} className="p-4" onClick={theirs.click}>
          Both
        </button>
      ),
      props: { ref: own.ref, className: "p-2 font-medium", onClick: own.click },
      state: { slot: "badge", open: false },
    }),
  );
  const button = screen.getByText("Both");
  await userEvent.click(button);
  // Both sides set a padding; the caller's `p-4` displaces the part's `p-2`, while `font-medium`
  // meets no rival and stays.
  expect(button.element().className).toBe("font-medium p-4");
  expect(button.element().getAttribute("data-slot")).toBe("badge");
  // A state that is false leaves its attribute out altogether, so selectors on mere presence, such
  // as `data-open:`, don't match.
  expect(button.element().hasAttribute("data-open")).toBe(false);
  expect(own.ref.current).toBe(button.element());
  expect(theirs.ref.current).toBe(button.element());
  expect([own.click.mock.calls.length, theirs.click.mock.calls.length]).toEqual([1, 1]);
});

test("small outlined pills get the wider inset, other small pills keep theirs", () => {
  // The pattern asks for a whole class between spaces, so `px-2.5` would not pass for `px-2`.
  expect(badgeVariants({ size: "sm", rounded: "full", variant: "outline" })).toMatch(/(^| )px-2( |$)/);
  expect(badgeVariants({ size: "sm", rounded: "full" })).toMatch(/(^| )px-1\.5( |$)/);
});
