import { Node } from "@tiptap/core";
import type { ActionItemFile, AutomationTrigger, BlueprintChannel, ScheduleTriggerWrite } from "@/api/types";
import { isRecord } from "@/shared/plain-values";
import { hasTexts, isAnything, isListOf, isNothingOr, unwritten } from "./unwritten";

interface FieldAttributes {
  /** The dotted path of the value in the action; none for what is only shown. */
  readonly mappedAttr: string | null;
  readonly readOnly: boolean;
  readonly className: string;
  readonly tooltip: string | null;
}

const FIELD: FieldAttributes = { mappedAttr: null, readOnly: false, className: "", tooltip: null };

export interface TextFieldAttributes extends FieldAttributes {
  readonly placeholder: string;
  /** False for a text of one line. */
  readonly allowLineBreaks: boolean;
  /** The action gets what is written here as a number, also where it had none before. */
  readonly isNumber: boolean;
}

const TEXT: TextFieldAttributes = { ...FIELD, placeholder: "", allowLineBreaks: false, isNumber: false };

/** A plain text of the action that people write in the card. Line feeds are part of it. */
export const textField = Node.create({
  name: "zr_text",
  group: "layout",
  content: "text*",
  marks: "",
  // Nothing that is typed or pasted here becomes a heading, a list or a link.
  code: true,
  isolating: true,
  defining: true,
  selectable: false,
  whitespace: "pre",
  addAttributes: () => unwritten(TEXT),
  renderHTML: () => ["div", 0],
});

export type MarkdownFieldAttributes = FieldAttributes;

/** A field for formatted text. */
export const markdownField = Node.create({
  name: "zr_markdown",
  group: "layout",
  content: "block+",
  isolating: true,
  defining: true,
  selectable: false,
  whitespace: "normal",
  addAttributes: () => unwritten(FIELD),
  renderHTML: () => ["div", 0],
});

/** One thing that a select field offers. */
export interface ActionItemOption {
  /** The value that the action gets; null for the empty option. */
  readonly key: string | null;
  readonly label: string;
  readonly url?: string | null | undefined;
  readonly iconUrl?: string | null | undefined;
  readonly iconClassName?: string | undefined;
  /** Stands as a dot where there is no picture. */
  readonly color?: string | undefined;
  /** The name of an icon, or an emoji. */
  readonly icon?: string | undefined;
  /** Further values, which `mappedDataAttrs` puts into the action. Of a chat they describe it. */
  readonly data?: Readonly<Record<string, unknown>> | null | undefined;
}

/** The change replaces nothing that is known. */
export const NO_REFERENCE = "TYPEAHEAD_REFERENCE_VALUE_NOT_SET";
const NO_REFERENCES = "MULTI_TYPEAHEAD_REFERENCE_VALUE_NOT_SET";
/** The change replaces the empty option. A shared document would give a null its default. */
export const EMPTY_REFERENCE = "NULL_VALUE_SELECTED";

export interface OptionsFieldAttributes extends FieldAttributes {
  readonly iconClassName: string;
  /** The name of a built-in list. */
  readonly optionsType: string | null;
  /** The path at which the service has the list. */
  readonly optionsEndpoint: string | null;
  /** Shown while nothing is chosen. */
  readonly emptyLabel: string;
  /** The choice on which the list depends, such as the team of a list of states, and its path in the action. */
  readonly parentOptionValue: string | null;
  readonly parentOptionMappedAttr: string | null;
  readonly allowEmptyOption: boolean;
}

const OPTIONS: OptionsFieldAttributes = {
  ...FIELD,
  iconClassName: "",
  optionsType: null,
  optionsEndpoint: null,
  emptyLabel: "Not set",
  parentOptionValue: null,
  parentOptionMappedAttr: null,
  allowEmptyOption: false,
};

export interface SelectFieldAttributes extends OptionsFieldAttributes {
  readonly mappedLabelAttr: string | null;
  readonly mappedUrlAttr: string | null;
  /** The paths at which the action gets further values of the option, by their names there. */
  readonly mappedDataAttrs: Readonly<Record<string, string>> | null;
  /** The path that is set to null while nothing is chosen. */
  readonly mappedEmptyOptionAttr: string | null;
  readonly selectedOptionValue: string | null;
  readonly selectedOption: ActionItemOption | null;
  /** The key of the option that the change replaces. */
  readonly referenceOptionValue: string;
  /** The key that stands there as long as the action says nothing of it. */
  readonly impliedValue: string | null;
}

const SELECT: SelectFieldAttributes = {
  ...OPTIONS,
  mappedLabelAttr: null,
  mappedUrlAttr: null,
  mappedDataAttrs: null,
  mappedEmptyOptionAttr: null,
  selectedOptionValue: null,
  selectedOption: null,
  referenceOptionValue: NO_REFERENCE,
  impliedValue: null,
};

const isText = (value: unknown) => typeof value === "string";

const isOption = (value: unknown) => {
  if (!isRecord(value)) return false;
  const { key, label, url, iconUrl, iconClassName, color, icon, data } = value;
  const isMissingOrText = (text: unknown) => text === undefined || text === null || isText(text);
  return (
    isText(label) &&
    isNothingOr(isText)(key) &&
    [url, iconUrl, iconClassName, color, icon].every(isMissingOrText) &&
    (data === undefined || isNothingOr(isRecord)(data))
  );
};

/** A field that people change by its own control or menu, never by typing in the document. */
const CHOSEN = {
  group: "layout",
  atom: true,
  selectable: false,
  renderHTML: (): ["div"] => ["div"],
} as const;

/** One choice out of a list, most often one of an outside system. */
export const selectField = Node.create({
  ...CHOSEN,
  name: "zr_select",
  addAttributes: () =>
    unwritten(SELECT, {
      mappedDataAttrs: isNothingOr((value) => isRecord(value) && Object.values(value).every(isText)),
      selectedOption: isNothingOr(isOption),
    }),
});

export interface MultiSelectFieldAttributes extends OptionsFieldAttributes {
  readonly selectedOptions: readonly ActionItemOption[] | null;
  /** Whether people may add values that no list has. */
  readonly allowCustomOptions: boolean;
  /** The keys of the options that the change replaces. */
  readonly referenceOptionValues: readonly string[] | string;
}

const MULTI_SELECT: MultiSelectFieldAttributes = {
  ...OPTIONS,
  selectedOptions: null,
  allowCustomOptions: false,
  referenceOptionValues: NO_REFERENCES,
};

/** A field for several options of a list. */
export const multiSelectField = Node.create({
  ...CHOSEN,
  name: "zr_multi_select",
  addAttributes: () =>
    unwritten(MULTI_SELECT, {
      selectedOptions: isNothingOr(isListOf(isOption)),
      referenceOptionValues: (value) => value === NO_REFERENCES || isListOf(isText)(value),
    }),
});

export interface CheckboxFieldAttributes extends FieldAttributes {
  readonly checked: boolean;
  readonly label: string;
  /** The values that the action gets: true and false when not given. */
  readonly checkedValue: unknown;
  readonly uncheckedValue: unknown;
  /** Whether the box counts as checked as long as the action says nothing of it. */
  readonly isImplied: boolean;
  /** Whether the action gets the box's value even if it said nothing of it before. */
  readonly isAlwaysSaid: boolean;
}

const CHECKBOX: CheckboxFieldAttributes = {
  ...FIELD,
  checked: false,
  label: "",
  checkedValue: null,
  uncheckedValue: null,
  isImplied: false,
  isAlwaysSaid: false,
};

export const checkboxField = Node.create({
  ...CHOSEN,
  name: "zr_checkbox",
  addAttributes: () => unwritten(CHECKBOX, { checkedValue: isAnything, uncheckedValue: isAnything }),
});

export interface ChoiceOption {
  readonly key: string;
  readonly label: string;
  readonly tooltip?: string | null | undefined;
}

export interface ChoiceFieldAttributes extends FieldAttributes {
  readonly options: readonly ChoiceOption[];
  readonly selectedValue: string | null;
}

const CHOICE: ChoiceFieldAttributes = { ...FIELD, options: [], selectedValue: null };

/** One choice out of few, all in sight. */
export const choiceField = Node.create({
  ...CHOSEN,
  name: "zr_choice",
  addAttributes: () => unwritten(CHOICE, { options: isListOf(hasTexts("key", "label")) }),
});

/** The change replaces no date that is known. */
export const NO_DATE_REFERENCE = "DATE_REFERENCE_VALUE_NOT_SET";

export interface DateTimeFieldAttributes extends Omit<FieldAttributes, "mappedAttr"> {
  /** A date, or a date with its time. */
  readonly startDateTime: string | null;
  readonly endDateTime: string | null;
  /** The dates that the change replaces; `EMPTY_REFERENCE` where there is none now. */
  readonly referenceStartDateTime: string;
  readonly referenceEndDateTime: string;
  /** The start that stands there as long as the action says nothing of it. */
  readonly impliedValue: string | null;
  readonly isRangeSelectionMode: boolean;
  readonly allowTime: boolean;
  /** The recurrence rule of an event that happens again. */
  readonly recur: string | null;
  readonly startDateTimeMappedAttr: string | null;
  readonly endDateTimeMappedAttr: string | null;
  readonly recurMappedAttr: string | null;
}

const DATE_TIME: DateTimeFieldAttributes = {
  readOnly: false,
  className: "",
  tooltip: null,
  startDateTime: null,
  endDateTime: null,
  referenceStartDateTime: NO_DATE_REFERENCE,
  referenceEndDateTime: NO_DATE_REFERENCE,
  impliedValue: null,
  isRangeSelectionMode: false,
  allowTime: true,
  recur: null,
  startDateTimeMappedAttr: null,
  endDateTimeMappedAttr: null,
  recurMappedAttr: null,
};

export const dateTimeField = Node.create({
  ...CHOSEN,
  name: "zr_date_time",
  addAttributes: () => unwritten(DATE_TIME),
});

export interface ScheduleFieldAttributes extends FieldAttributes {
  readonly value: ScheduleTriggerWrite | null;
  /** The path at which the action gets `emptyValue` while there is no schedule. */
  readonly mappedEmptyAttr: string | null;
  readonly emptyValue: unknown;
}

const SCHEDULE: ScheduleFieldAttributes = { ...FIELD, value: null, mappedEmptyAttr: null, emptyValue: null };

/** A field for the times at which something happens again and again. */
export const scheduleField = Node.create({
  ...CHOSEN,
  name: "zr_schedule",
  addAttributes: () =>
    unwritten(SCHEDULE, { value: isNothingOr(hasTexts("rrule_expression")), emptyValue: isAnything }),
});

export interface ChannelsTriggersFieldAttributes extends Omit<FieldAttributes, "mappedAttr"> {
  readonly channels: readonly BlueprintChannel[];
  readonly triggers: readonly AutomationTrigger[];
  readonly mappedChannelsAttr: string | null;
  readonly mappedTriggersAttr: string | null;
}

const CHANNELS_TRIGGERS: ChannelsTriggersFieldAttributes = {
  readOnly: false,
  className: "",
  tooltip: null,
  channels: [],
  triggers: [],
  mappedChannelsAttr: null,
  mappedTriggersAttr: null,
};

/** A field for the channels whose messages start an automation. */
export const channelsTriggersField = Node.create({
  ...CHOSEN,
  name: "zr_channels_triggers",
  addAttributes: () =>
    unwritten(CHANNELS_TRIGGERS, {
      channels: isListOf(hasTexts("type")),
      triggers: isListOf(hasTexts("type")),
    }),
});

export interface ChannelSelectorFieldAttributes extends FieldAttributes {
  readonly value: readonly BlueprintChannel[];
}

const CHANNEL_SELECTOR: ChannelSelectorFieldAttributes = { ...FIELD, value: [] };

/** The channels of outside tools in which an automation listens. */
export const channelSelectorField = Node.create({
  ...CHOSEN,
  name: "zr_channel_selector",
  addAttributes: () => unwritten(CHANNEL_SELECTOR, { value: isListOf(hasTexts("type", "origin_id")) }),
});

export interface ValueSummaryFieldAttributes extends FieldAttributes {
  readonly value: unknown;
}

const VALUE_SUMMARY: ValueSummaryFieldAttributes = { ...FIELD, value: null };

/** A value that is shown in short and written back as it is. */
export const valueSummaryField = Node.create({
  ...CHOSEN,
  name: "zr_value_summary",
  addAttributes: () => unwritten(VALUE_SUMMARY, { value: isAnything }),
});

export interface FileFieldAttributes extends FieldAttributes {
  readonly value: readonly ActionItemFile[];
  readonly singleFile: boolean;
  /** The path at which the action has the files' ids alone. */
  readonly mappedIdsAttr: string | null;
}

const FILES: FileFieldAttributes = { ...FIELD, value: [], singleFile: false, mappedIdsAttr: null };

/** A field for the files that the change carries. */
export const fileField = Node.create({
  ...CHOSEN,
  name: "zr_file_upload",
  group: "layout block",
  allowGapCursor: false,
  addAttributes: () => unwritten(FILES, { value: isListOf(hasTexts("title")) }),
});
