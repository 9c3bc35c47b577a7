/*
 * Tries the form parts in a browser, since much of what is checked here comes from layout, focus
 * and native events: heights, pastes, arrow keys and what lies on top. Parts are found by label,
 * role or text, as a user would find them. Where a test compares the whole list of reported
 * values, a surplus report fails it just as a missing one does.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { Toaster } from "@/client/kit/feedback/toaster";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { Checkbox } from "./checkbox";
import { Input } from "./input";
import { Label } from "./label";
import { NumberField, NumberFieldGroup, NumberFieldIncrement, NumberFieldInput } from "./number-field";
import { SegmentedControl, SegmentedControlItem } from "./segmented-control";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "./select";
import { Switch } from "./switch";
import { resizeTextareaToContent, Textarea } from "./textarea";

const lines = (count: number) => "line\n".repeat(count);

test("a text area grows with its text up to its limit, and without one to the end", async () => {
  const screen = await render(
    <>
      <Textarea aria-label="limited" defaultValue={lines(30)} />
      <Textarea aria-label="free" size="fitContent" defaultValue={lines(30)} />
      <Textarea
        aria-label="measured"
        size="fitContent"
        defaultValue={lines(30)}
        className="field-sizing-fixed"
      />
    </>,
  );
  const area = (name: string) => screen.getByLabelText(name).element() as HTMLTextAreaElement;
  // Thirty lines need more than the limit, so the height stops at 200 pixels, borders included.
  expect(area("limited").offsetHeight).toBe(200);
  // Equal heights mean that nothing is left to scroll.
  expect(area("free").scrollHeight).toBe(area("free").clientHeight);
  // `field-sizing-fixed` keeps the browser from fitting this one by itself, so its height can only
  // come from the call, and must match what the browser gives its neighbour.
  resizeTextareaToContent(area("measured"));
  expect(area("measured").offsetHeight).toBe(area("free").offsetHeight);
});

test("a text area says when it has no room for all that is pasted", async () => {
  const screen = await render(
    <>
      <Textarea aria-label="Reason" maxLength={10} defaultValue="Because" />
      <Toaster />
    </>,
  );
  const field = screen.getByLabelText("Reason").element() as HTMLTextAreaElement;
  // A dispatched paste runs the handlers but inserts no text, so the field still holds the seven
  // characters of "Because" at the second paste. The event has to bubble, as React listens at the
  // root.
  const paste = (text: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData("text/plain", text);
    field.dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
  };
  const notice = screen.getByText("There is room for 10 characters here.");
  // With everything selected, the ten pasted characters would replace the seven: exactly 10, so
  // there is no notice.
  field.select();
  paste("0123456789");
  await expect.element(notice).not.toBeInTheDocument();
  // With the caret at the end nothing is replaced: 7 and 6 make 13, which is over 10.
  field.setSelectionRange(7, 7);
  paste(" of it");
  await expect.element(notice).toBeVisible();
});

test("what is typed into is named for nobody: fields record no clicks and carry no id for it", async () => {
  const recorded = vi.spyOn(crashReporter, "addBreadcrumb");
  const screen = await render(<Input aria-label="Name" analyticsId="name" analyticsCategory="profile" />);
  await userEvent.click(screen.getByLabelText("Name"));
  expect(recorded).not.toHaveBeenCalled();
  recorded.mockRestore();
  // Searches the whole markup regardless of case, since an `analyticsId` passed through to the
  // element would turn up there as a lower-case attribute.
  expect(screen.getByLabelText("Name").element().outerHTML).not.toMatch(/analytics/i);
});

test("two number fields of one page are told apart and step on their own", async () => {
  const screen = await render(
    ["Seats", "Guests"].map((name) => (
      <NumberField key={name} defaultValue={1}>
        <NumberFieldGroup>
          <NumberFieldInput aria-label={name} />
          <NumberFieldIncrement aria-label={`More ${name}`} />
        </NumberFieldGroup>
      </NumberField>
    )),
  );
  // Without `exact`, "Seats" would also match the button labelled "More Seats".
  const [seats, guests] = [
    screen.getByLabelText("Seats", { exact: true }),
    screen.getByLabelText("Guests", { exact: true }),
  ];
  await userEvent.click(screen.getByLabelText("More Guests"));
  await expect.element(guests).toHaveValue("2");
  await expect.element(seats).toHaveValue("1");
  // Both fields stand on one page without an id of their own, so the ids they are given must
  // differ.
  expect(seats.element().id).not.toBe(guests.element().id);
});

test("a box over a partly chosen list chooses all, also where its clicks aren't reported", async () => {
  const [onCheckedChange, onClick] = [vi.fn(), vi.fn()];
  const screen = await render(
    <Checkbox
      aria-label="All"
      checked="indeterminate"
      analyticsId={null}
      {...{ onCheckedChange, onClick }}
    />,
  );
  await expect.element(screen.getByRole("checkbox")).toBePartiallyChecked();
  await userEvent.click(screen.getByRole("checkbox"));
  // The base part sees an unchecked box, hence `true`. Only the first argument is compared, as
  // details of the event follow it.
  expect(onCheckedChange.mock.calls[0]?.[0]).toBe(true);
  // A null `analyticsId` must not cost the caller's own handler its click.
  expect(onClick).toHaveBeenCalledOnce();
});

test("a switch turns by click, by label and by the space bar", async () => {
  const onCheckedChange = vi.fn();
  const screen = await render(
    <>
      <Switch id="notes" onCheckedChange={onCheckedChange} />
      <Label htmlFor="notes">Take notes</Label>
    </>,
  );
  await userEvent.click(screen.getByRole("switch", { name: "Take notes" }));
  await userEvent.click(screen.getByText("Take notes"));
  // Focus is set directly, so that the third turn is owed to the space bar and not to another
  // click.
  screen.getByRole("switch").element().focus();
  await userEvent.keyboard(" ");
  // Starting from off, three turns give on, off, on. A label click that counted twice would add an
  // entry.
  expect(onCheckedChange.mock.calls.map(([checked]) => checked)).toEqual([true, false, true]);
});

test("segments are chosen by click and arrows, never a disabled one, and only theirs gets the mark", async () => {
  const onValueChange = vi.fn();
  const screen = await render(
    <>
      <SegmentedControl aria-label="View" onValueChange={onValueChange}>
        <SegmentedControlItem id="list" value="list" label="List" />
        <SegmentedControlItem id="map" value="map" label="Map" disabled />
        <SegmentedControlItem id="board" value="board" label="Board" />
      </SegmentedControl>
      <SegmentedControl aria-label="Range" defaultValue="day">
        <SegmentedControlItem id="day" value="day" label="Day" />
      </SegmentedControl>
    </>,
  );
  // Indicators can be in the document while hidden by style, so the computed `display` decides,
  // and the text around a mark tells whose it is.
  const marked = () =>
    [...screen.container.querySelectorAll("[data-slot=radio-group-indicator]")]
      .filter((mark) => getComputedStyle(mark).display !== "none")
      .map((mark) => mark.parentElement?.textContent);
  // The first control has no value yet and so no mark, though the second one has.
  expect(marked()).toEqual(["Day"]);
  await userEvent.click(screen.getByText("List"));
  expect(marked()).toEqual(["List", "Day"]);
  // Dispatched straight at the element, so the event arrives although the segment is disabled. It
  // moves no focus, which stays on "List" for the arrow key below.
  screen
    .getByText("Map")
    .element()
    .dispatchEvent(new MouseEvent("click", { bubbles: true }));
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(screen.getByRole("radio", { name: "Board" })).toBeChecked();
  // One step to the right passes over the disabled "Map", and neither the click nor the arrow
  // reports it.
  expect(onValueChange.mock.calls.map(([value]) => value)).toEqual(["list", "board"]);
});

test("a select in a dialog opens above it and reports the choice", async () => {
  const onValueChange = vi.fn();
  // Maps values to the labels that the trigger shows, so it can read "Fast" before the list has
  // ever been opened.
  const items = { fast: "Fast", thorough: "Thorough" };
  await render(
    <Dialog defaultOpen>
      <DialogContent>
        <DialogTitle>Model</DialogTitle>
        <Select items={items} defaultValue="fast" onValueChange={onValueChange}>
          <SelectTrigger aria-label="Model">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="fast">Fast</SelectItem>
            <SelectItem value="thorough" subtext="Takes its time">
              Thorough
            </SelectItem>
          </SelectContent>
        </Select>
      </DialogContent>
    </Dialog>,
  );
  const trigger = page.getByRole("combobox", { name: "Model" });
  await expect.element(trigger).toHaveTextContent("Fast");
  await userEvent.click(trigger);
  // Clicking the second line of the item must choose the item too, and can only succeed if the
  // dialog doesn't cover the list.
  await userEvent.click(page.getByText("Takes its time"));
  await expect.element(trigger).toHaveTextContent("Thorough");
  // The default value isn't reported, only the choice made by hand.
  expect(onValueChange.mock.calls.map(([value]) => value)).toEqual(["thorough"]);
});
