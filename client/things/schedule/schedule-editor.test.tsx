/*
 * Drives the schedule form and its popover in a browser as a user would, by role and name, and
 * checks what they hand to their callbacks. openEditor renders the form with a mock and returns
 * helpers that pick options and read the latest call. Results of a click are awaited with
 * expect.poll, since they may reach the callback after the click itself is done.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { Button } from "@/client/kit/buttons/button";
import { openView } from "@/client/testing/open-view";
import { ScheduleEditor } from "./schedule-editor";
import type { StoredSchedule } from "./schedule-trigger";
import { ScheduleTriggerPopover, type ScheduleTriggerPopoverProps } from "./schedule-trigger-popover";

const LAST_FRIDAYS: StoredSchedule = {
  rrule_expression: "FREQ=MONTHLY;BYDAY=-1FR",
  timezone: "Europe/Berlin",
  start_at: "2026-12-25T09:00:00+01:00",
};

const weekdays = expect.objectContaining({ rrule_expression: "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR" });

async function openEditor(stored?: Partial<StoredSchedule>) {
  const onChange = vi.fn<(schedule: StoredSchedule | undefined) => void>();
  // No argument opens a new schedule, an empty object the last Fridays, and a partial one replaces
  // only what it names.
  const initialValue = stored && { ...LAST_FRIDAYS, ...stored };
  const screen = await openView(<ScheduleEditor initialValue={initialValue} onChange={onChange} />);
  const choose = async (control: string, option: string) => {
    await screen.getByRole("combobox", { name: control }).click();
    await screen.getByRole("option", { name: option, exact: true }).click();
  };
  // A function, so that each poll reads the call that is latest by then.
  return { screen, choose, onChange, rule: () => onChange.mock.lastCall?.[0]?.rrule_expression };
}

test("a new schedule runs on weekdays until something else is chosen", async () => {
  const { screen, choose, onChange, rule } = await openEditor();
  // The form reports its starting value once, before anything is touched.
  expect(onChange).toHaveBeenCalledExactlyOnceWith(weekdays);
  await screen.getByRole("switch", { name: "Weekdays only" }).click();
  await expect.poll(rule).toBe("FREQ=DAILY");
  await choose("Frequency", "Once");
  await expect.poll(rule).toBe("FREQ=DAILY;COUNT=1");
});

test("a stored rule that the form can't say stays to the letter until a frequency is chosen", async () => {
  const { screen, choose, onChange, rule } = await openEditor({});
  expect(onChange).toHaveBeenCalledExactlyOnceWith(LAST_FRIDAYS);
  await expect.element(screen.getByRole("combobox", { name: "Frequency" })).toHaveTextContent("Custom");
  await expect.element(screen.getByText("FREQ=MONTHLY;BYDAY=-1FR")).toBeVisible();
  await expect.element(screen.getByText("Repeat every")).not.toBeInTheDocument();

  await choose("Start time", "10:30");
  // The start is written anew, with milliseconds, once the time changes, while the rule and the
  // zone stay. Until then the stored text came back unaltered.
  const later = { ...LAST_FRIDAYS, start_at: "2026-12-25T10:30:00.000+01:00" };
  await expect.poll(() => onChange.mock.lastCall?.[0]).toEqual(later);

  // December 25, 2026 is both the fourth and the last Friday, but this choice counts from the
  // start of the month, so 4FR replaces -1FR.
  await choose("Frequency", "Monthly on the 4th Friday");
  await expect.poll(rule).toBe("FREQ=MONTHLY;BYDAY=4FR");
  await expect.element(screen.getByText("Custom schedule")).not.toBeInTheDocument();
});

test("a schedule ends as the form says, and only while it says so", async () => {
  const { screen, choose, rule } = await openEditor({ rrule_expression: "FREQ=DAILY;INTERVAL=3" });
  await screen.getByRole("radio", { name: "After a set number of occurrences" }).click();
  await expect.element(screen.getByRole("spinbutton", { name: "Occurrences" })).toHaveValue(10);
  await expect.poll(rule).toBe("FREQ=DAILY;INTERVAL=3;COUNT=10");
  // The plain choice has neither interval nor end, so both leave the rule.
  await choose("Frequency", "Daily");
  await expect.poll(rule).toBe("FREQ=DAILY");
});

test("what would never run, or never end, isn't saved, and the form says why", async () => {
  const { screen, choose, onChange, rule } = await openEditor({ rrule_expression: "FREQ=DAILY;INTERVAL=3" });
  await screen.getByRole("radio", { name: "After a specific date" }).click();
  await expect.element(screen.getByRole("status")).toHaveTextContent("Choose the date after which it ends.");
  // A call with undefined, not the lack of a call: the form withdraws the schedule it reported
  // before.
  await expect.poll(() => onChange.mock.lastCall).toEqual([undefined]);
  await screen.getByRole("button", { name: "End date" }).click();
  await screen.getByRole("button", { name: "Go to the Next Month" }).click();
  await screen.getByRole("button", { name: /, .* 10th/ }).click();
  // Only the beginning is compared, as the rest depends on the month in which the calendar opened.
  await expect.poll(rule).toMatch(/^FREQ=DAILY;INTERVAL=3;UNTIL=/);

  // The start is unchanged: it did for a rule that repeats, but a single run at a past time would
  // never come.
  await choose("Frequency", "Once");
  await expect.element(screen.getByRole("status")).toHaveTextContent("This time has passed.");
  await expect.poll(() => onChange.mock.lastCall).toEqual([undefined]);
});

test("hours and days of a custom schedule can be set, and one day stays", async () => {
  const { screen, choose, rule } = await openEditor({ rrule_expression: "FREQ=WEEKLY;INTERVAL=2;BYDAY=MO" });
  // The click leaves the only chosen day pressed, so the weekly rule keeps a day to run on.
  await screen.getByRole("button", { name: "Mon" }).click();
  await expect.element(screen.getByRole("button", { name: "Mon" })).toHaveAttribute("aria-pressed", "true");

  await choose("Unit", "Hours");
  await screen.getByRole("radio", { name: "Between set times" }).click();
  // Hours 9 to 17 in steps of 2; further down, steps of 4 leave 9, 13 and 17. The chosen day makes
  // it a weekly rule though the unit is hours.
  await expect.poll(rule).toBe("FREQ=WEEKLY;BYDAY=MO;BYHOUR=9,11,13,15,17;BYMINUTE=0");
  const interval = screen.getByRole("spinbutton", { name: "Repeat every" });
  // The field has to stay empty here: if it sprang back to 1, the 4 would be typed beside it.
  await interval.fill("");
  await userEvent.keyboard("4");
  await expect.poll(rule).toBe("FREQ=WEEKLY;BYDAY=MO;BYHOUR=9,13,17;BYMINUTE=0");
  await expect.element(interval).toHaveAttribute("max", "14");
});

// Midnight on the browser's clock can still be December 8 in Honolulu, so a picked day must be
// carried over by its date, not by its moment.
test("a picked day is the one that is stored", async () => {
  const { screen, onChange } = await openEditor({ timezone: "Pacific/Honolulu" });
  await screen.getByRole("button", { name: "Start on" }).click();
  await screen.getByRole("button", { name: /December 9/ }).click();
  await expect.poll(() => onChange.mock.lastCall?.[0]?.start_at).toMatch(/^2026-12-09T/);
});

/**
 * Holds the open state, which the popover leaves to its parent. The value stays undefined even
 * after saving.
 */
function ScheduleButton({ onScheduleChange }: Pick<ScheduleTriggerPopoverProps, "onScheduleChange">) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <ScheduleTriggerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      value={undefined}
      onScheduleChange={onScheduleChange}
    >
      <Button>Add Schedule</Button>
    </ScheduleTriggerPopover>
  );
}

test("the popover saves what it shows, and clears it", async () => {
  const onScheduleChange = vi.fn();
  const screen = await openView(<ScheduleButton onScheduleChange={onScheduleChange} />);
  await screen.getByRole("button", { name: "Add Schedule" }).click();
  await screen.getByRole("button", { name: "Save Schedule" }).click();
  await expect.poll(() => onScheduleChange.mock.lastCall).toEqual([weekdays]);
  // Gone because saving closes the popover, so the next click on "Add Schedule" opens it again.
  await expect.element(screen.getByRole("button", { name: "Clear" })).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Add Schedule" }).click();
  await screen.getByRole("button", { name: "Clear" }).click();
  await expect.poll(() => onScheduleChange.mock.lastCall).toEqual([undefined]);
});
