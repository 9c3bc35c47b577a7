/*
 * Gives the summary fields of a card their chips: dates, schedules, channels with triggers,
 * channels alone, and plain values. Each view extends its schema node and hands `chipView` a
 * `fill` function, which writes the text into the chip and reports whether the field is empty. The
 * date chip also reports whether it differs from its reference. The two views that show times take
 * the 24-hour setting from their options.
 */
import type { Node } from "@tiptap/pm/model";
import { DateTime } from "luxon";
import { openTriggerDialog } from "@/client/action-items/menus/triggers/open-trigger-dialog";
import { createIconElement } from "@/client/kit/icons/icon-element";
import type { IconName } from "@/client/kit/icons/registry";
import { describeSchedule } from "@/client/things/schedule/describe-schedule";
import {
  type ChannelsTriggersFieldAttributes,
  channelSelectorField,
  channelsTriggersField,
  type DateTimeFieldAttributes,
  dateTimeField,
  EMPTY_REFERENCE,
  NO_DATE_REFERENCE,
  type ScheduleFieldAttributes,
  scheduleField,
  valueSummaryField,
} from "@/shared/document/schema/action-items/field-nodes";
import { chipView } from "./chip-view";
import { describeDates, describeTriggers, describeValue } from "./summary-texts";

/** That of a date without a time. */
const DATE_LENGTH = "2027-01-31".length;

interface ClockOptions {
  readonly use24h: boolean;
}

/**
 * Holds until `configure` sets another value, as `createFieldExtensions` does.
 */
const CLOCK: ClockOptions = { use24h: true };

export const dateTimeFieldView = dateTimeField.extend<ClockOptions>({
  addOptions: () => CLOCK,
  addNodeView() {
    const { use24h } = this.options;
    return (props) =>
      chipView(props, {
        fill(chip, { attrs }) {
          const field = attrs as DateTimeFieldAttributes;
          // The present is read at each fill, as it decides whether the year is shown.
          write(chip, describeDates(field, { use24h, now: DateTime.now() }), "IconCalendar2");
          return { isEmpty: !field.startDateTime && !field.recur, isChanged: isChangedDate(field) };
        },
      });
  },
});

/**
 * Either end is enough to mark the field as changed. An end without a reference is never compared,
 * and a missing date is compared as `EMPTY_REFERENCE`, so clearing a date that had a reference
 * counts as a change.
 */
function isChangedDate(field: DateTimeFieldAttributes): boolean {
  const differs = (date: string | null, reference: string) =>
    reference !== NO_DATE_REFERENCE && !isSameTime(date ?? EMPTY_REFERENCE, reference);
  return (
    differs(field.startDateTime, field.referenceStartDateTime) ||
    differs(field.endDateTime, field.referenceEndDateTime)
  );
}

/** Calendars write one moment in several time zones. */
function isSameTime(one: string, other: string): boolean {
  // "2027-03-10T09:00+01:00" and "2027-03-10T08:00Z" are the same. A bare date in `one` has to
  // match as text, since `Date.parse` would take it for midnight UTC. Texts that can't be parsed
  // give NaN, which equals nothing.
  return one === other || (one.length > DATE_LENGTH && Date.parse(one) === Date.parse(other));
}

export const scheduleFieldView = scheduleField.extend<ClockOptions>({
  addOptions: () => CLOCK,
  addNodeView() {
    const { use24h } = this.options;
    return (props) =>
      chipView(props, {
        fill(chip, { attrs }) {
          const { value } = attrs as ScheduleFieldAttributes;
          write(chip, value ? describeSchedule(value, use24h) : "Select a schedule...", "IconClock");
          return { isEmpty: !value };
        },
      });
  },
});

export const channelsTriggersFieldView = channelsTriggersField.extend({
  addNodeView: () => (props) =>
    chipView(props, {
      onPress: openTriggerDialog,
      fill(chip, { attrs }) {
        const { channels, triggers } = attrs as ChannelsTriggersFieldAttributes;
        write(chip, describeTriggers(channels, triggers), "IconThunder");
        return { isEmpty: channels.length + triggers.length === 0 };
      },
    }),
});

export const channelSelectorFieldView = channelSelectorField.extend({
  addNodeView: () => (props) =>
    chipView(props, {
      fill(chip, { attrs }: Node) {
        // The phrase replaced here must stay the same as the fallback in `describeTriggers`, or an
        // empty field would speak of triggers.
        write(
          chip,
          describeTriggers(attrs.value, []).replace("No triggers", "Select channels..."),
          "IconHash",
        );
        return { isEmpty: attrs.value.length === 0 };
      },
    }),
});

export const valueSummaryFieldView = valueSummaryField.extend({
  addNodeView: () => (props) =>
    chipView(props, {
      isButton: false,
      fill(chip, { attrs }) {
        write(chip, describeValue(attrs.value));
        // Never reported as empty, even where the text is "Not set".
        return { isEmpty: false };
      },
    }),
});

function write(chip: HTMLElement, text: string, icon?: IconName): void {
  // Replacing all children keeps repeated fills from piling up. The text goes in as a text node,
  // so markup in a value is shown and not parsed.
  chip.replaceChildren(...(icon ? [createIconElement(icon)] : []), text);
}
