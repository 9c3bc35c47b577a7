/*
 * Builds the editor nodes for the fields of a card. Callers give a ProseMirror schema and
 * attributes, and `createNode` gets them together with the name of the node type, which is read
 * from its definition so that the two can't drift apart. Text and Markdown fields also turn a
 * string into content. Select and date-time fields first translate their reference values, because
 * null and undefined mean different things to the caller; the other functions pass their
 * attributes on as they are.
 */
import type { Node, Schema } from "@tiptap/pm/model";
import { readMarkdownBlocks } from "@/shared/document/markdown/read-markdown";
import {
  type ChannelsTriggersFieldAttributes,
  type CheckboxFieldAttributes,
  type ChoiceFieldAttributes,
  channelsTriggersField,
  checkboxField,
  choiceField,
  type DateTimeFieldAttributes,
  dateTimeField,
  EMPTY_REFERENCE,
  type FileFieldAttributes,
  fileField,
  type MarkdownFieldAttributes,
  type MultiSelectFieldAttributes,
  markdownField,
  multiSelectField,
  type ScheduleFieldAttributes,
  type SelectFieldAttributes,
  scheduleField,
  selectField,
  type TextFieldAttributes,
  textField,
  type ValueSummaryFieldAttributes,
  valueSummaryField,
} from "@/shared/document/schema/action-items/field-nodes";
import {
  type ReadonlyFileListAttributes,
  readonlyFileList,
} from "@/shared/document/schema/action-items/file-list-node";
import { createNode, type Given } from "./create-node";

export function createTextFieldNode(
  schema: Schema,
  attributes: Given<TextFieldAttributes>,
  text: string | null | undefined,
): Node {
  // Null, undefined and "" all give a field without children. ProseMirror throws on a text node
  // with no characters, so `schema.text` must not be reached with "".
  return createNode(schema, textField.name, attributes, text ? [schema.text(text)] : []);
}

export function createMarkdownFieldNode(
  schema: Schema,
  attributes: Given<MarkdownFieldAttributes>,
  markdown: string | null | undefined,
): Node {
  // A missing text is read as an empty document, so the Markdown reader gets a string in every
  // case.
  return createNode(schema, markdownField.name, attributes, readMarkdownBlocks(schema, markdown ?? ""));
}

/** `referenceOptionValue` null: nothing is chosen in the outside system now. Undefined: there is nothing to compare with. */
type GivenSelect = Omit<Given<SelectFieldAttributes>, "referenceOptionValue"> & {
  /**
   * Declared anew because null has to be allowed here, with a meaning of its own that is
   * translated before the node is made.
   */
  readonly referenceOptionValue?: string | null | undefined;
};

export function createSelectFieldNode(
  schema: Schema,
  { referenceOptionValue, ...attributes }: GivenSelect,
): Node {
  // A `selectedOption` that is given wins. With a value alone, the value is its own label: "eng"
  // becomes { key: "eng", label: "eng" }. A missing or empty value gives null, so no option with
  // an empty key arises.
  const { selectedOption, selectedOptionValue: key } = attributes;
  // The test for the reference is `=== null` and not a general one for missing values: undefined
  // has to pass through unchanged, or a field with nothing to compare with would look like one
  // whose outside value is empty.
  return createNode(schema, selectField.name, {
    ...attributes,
    selectedOption: selectedOption ?? (key ? { key, label: key } : null),
    referenceOptionValue: referenceOptionValue === null ? EMPTY_REFERENCE : referenceOptionValue,
  });
}

export function createMultiSelectFieldNode(
  schema: Schema,
  attributes: Given<MultiSelectFieldAttributes>,
): Node {
  return createNode(schema, multiSelectField.name, attributes);
}

export function createCheckboxFieldNode(schema: Schema, attributes: Given<CheckboxFieldAttributes>): Node {
  return createNode(schema, checkboxField.name, attributes);
}

export function createChoiceFieldNode(schema: Schema, attributes: Given<ChoiceFieldAttributes>): Node {
  return createNode(schema, choiceField.name, attributes);
}

type DateReference = "referenceStartDateTime" | "referenceEndDateTime";

/** A reference of null: there is no date in the outside system now. Undefined: there is nothing to compare with. */
type GivenDateTime = Omit<Given<DateTimeFieldAttributes>, DateReference> & {
  readonly [Name in DateReference]?: string | null | undefined;
};

export function createDateTimeFieldNode(schema: Schema, attributes: GivenDateTime): Node {
  const { referenceStartDateTime: start, referenceEndDateTime: end } = attributes;
  // The spread still holds both references as they were given, so the translated ones must come
  // after it. Each is translated by itself: a start of null with an end of undefined gives
  // `EMPTY_REFERENCE` for the start and leaves the end undefined.
  return createNode(schema, dateTimeField.name, {
    ...attributes,
    referenceStartDateTime: start === null ? EMPTY_REFERENCE : start,
    referenceEndDateTime: end === null ? EMPTY_REFERENCE : end,
  });
}

export function createScheduleFieldNode(schema: Schema, attributes: Given<ScheduleFieldAttributes>): Node {
  return createNode(schema, scheduleField.name, attributes);
}

export function createChannelsTriggersFieldNode(
  schema: Schema,
  attributes: Given<ChannelsTriggersFieldAttributes>,
): Node {
  return createNode(schema, channelsTriggersField.name, attributes);
}

export function createValueSummaryFieldNode(
  schema: Schema,
  attributes: Given<ValueSummaryFieldAttributes>,
): Node {
  return createNode(schema, valueSummaryField.name, attributes);
}

export function createFileFieldNode(schema: Schema, attributes: Given<FileFieldAttributes>): Node {
  return createNode(schema, fileField.name, attributes);
}

export function createReadonlyFileListNode(
  schema: Schema,
  attributes: Given<ReadonlyFileListAttributes>,
): Node {
  return createNode(schema, readonlyFileList.name, attributes);
}
