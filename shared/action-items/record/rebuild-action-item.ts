/*
 * Turns the fields of an action item's card back into an action. `rebuildAction` collects the
 * field nodes and passes them twice through `readFields`, which hands each one to the reader for
 * its kind. The first pass gathers changes that are merged into a copy of the stored action; the
 * second writes whole values over that copy. Both passes compare with the stored action, not with
 * the result so far, and a value that matches it is never written. Items that already have a
 * result skip all this, and other results are cached by node.
 */
import type { Node } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { actionItem } from "@/shared/document/schema/action-items/action-item";
import { type SplitButtonAttributes, splitButton } from "@/shared/document/schema/action-items/button-nodes";
import {
  type ChannelSelectorFieldAttributes,
  type ChannelsTriggersFieldAttributes,
  type CheckboxFieldAttributes,
  type ChoiceFieldAttributes,
  channelSelectorField,
  channelsTriggersField,
  checkboxField,
  choiceField,
  type DateTimeFieldAttributes,
  dateTimeField,
  type FileFieldAttributes,
  fileField,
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
import { getActionValue, valueText } from "./action-value";
import { writtenMarkdown, writtenNumber, writtenValue } from "./field-value";
import { isSameValue } from "./same-value";
import { mergeDeep, setValueAtPath } from "./set-value";

/** Writes a value into the action, unless it is the one that stands there, or that was implied as none did. */
type Write = (path: string | null, value: unknown, implied?: unknown) => void;
type Stored = (path: string | null) => unknown;
type Reader = (field: Node, write: Write, stored: Stored) => void;

/** Fields whose values join what the action holds. Of two for the same value the one read later counts. */
const merged: Readonly<Record<string, Reader>> = {
  [textField.name]: (field, write, stored) => {
    const { mappedAttr: path, isNumber } = field.attrs as TextFieldAttributes;
    write(path, (isNumber ? writtenNumber : writtenValue)(field.textContent, stored(path)));
  },
  [markdownField.name]: (field, write, stored) => {
    const path = field.attrs.mappedAttr;
    write(path, writtenMarkdown(field, stored(path)));
  },
  [dateTimeField.name]: (field, write) => {
    const date = field.attrs as DateTimeFieldAttributes;
    // Only the start has an implied value. End and recurrence are written wherever they differ
    // from what is stored, so a null here clears them.
    write(date.startDateTimeMappedAttr, date.startDateTime, date.impliedValue);
    write(date.endDateTimeMappedAttr, date.endDateTime);
    write(date.recurMappedAttr, date.recur);
  },
  [scheduleField.name]: (field, write) => {
    const { mappedAttr, value } = field.attrs as ScheduleFieldAttributes;
    if (value) write(mappedAttr, value);
  },
  [selectField.name]: readSelect,
  [checkboxField.name]: (field, write, stored) => {
    const { checked, checkedValue, uncheckedValue, isImplied, isAlwaysSaid, mappedAttr } =
      field.attrs as CheckboxFieldAttributes;
    const value = stored(mappedAttr) ?? null;
    // With a `checkedValue` of "all" and "some" in store, the box counts as unchecked. Leaving it
    // unchecked therefore keeps "some" instead of putting false in its place. With nothing stored,
    // `isImplied` decides, and only `isAlwaysSaid` makes an untouched box write its value.
    const isStoredChecked = value === null ? isImplied : isSameValue(value, checkedValue ?? true);
    if (checked !== isStoredChecked || (isAlwaysSaid && value === null))
      write(mappedAttr, checked ? (checkedValue ?? true) : (uncheckedValue ?? false));
  },
  [choiceField.name]: (field, write, stored) => {
    const { mappedAttr, selectedValue } = field.attrs as ChoiceFieldAttributes;
    write(mappedAttr, chosenValue(selectedValue, stored(mappedAttr)));
  },
  [splitButton.name]: (field, write, stored) => {
    const { mappedAttr, currentValue, impliedValue } = field.attrs as SplitButtonAttributes;
    // The implied value serves twice: it stands in for a missing stored value when the choice is
    // converted, and `write` compares the choice with it, so an untouched button adds nothing to
    // the action.
    write(mappedAttr, chosenValue(currentValue, stored(mappedAttr) ?? impliedValue), impliedValue);
  },
};

/** Fields whose values take the place of what the action holds: lists are never merged. */
const replaced: Readonly<Record<string, Reader>> = {
  [multiSelectField.name]: (field, write, stored) => {
    const { mappedAttr, selectedOptions } = field.attrs as MultiSelectFieldAttributes;
    const keys = (selectedOptions ?? []).map(({ key }) => key);
    // An emptied selection is written as null, not as an empty list, and only over something that
    // wasn't empty: a stored [] stays [].
    if (keys.length > 0) write(mappedAttr, keys);
    else if (!isEmptyList(stored(mappedAttr))) write(mappedAttr, null);
  },
  [valueSummaryField.name]: (field, write) => {
    const { mappedAttr, value } = field.attrs as ValueSummaryFieldAttributes;
    write(mappedAttr, value);
  },
  [channelsTriggersField.name]: (field, write, stored) => {
    const { channels, triggers, ...paths } = field.attrs as ChannelsTriggersFieldAttributes;
    writeList(write, stored, paths.mappedChannelsAttr, channels);
    writeList(write, stored, paths.mappedTriggersAttr, triggers);
  },
  [channelSelectorField.name]: (field, write, stored) => {
    const { mappedAttr, value } = field.attrs as ChannelSelectorFieldAttributes;
    writeList(write, stored, mappedAttr, value);
  },
  [scheduleField.name]: (field, write) => {
    const { value, mappedEmptyAttr, emptyValue } = field.attrs as ScheduleFieldAttributes;
    // The counterpart of the schedule reader in `merged`. A schedule with a value is merged there;
    // one without puts `emptyValue` at a path of its own, after the merge, so that nothing of the
    // old schedule is merged back into it.
    if (!value) write(mappedEmptyAttr, emptyValue);
  },
  [fileField.name]: (field, write, stored) => {
    const { value: files, singleFile, mappedAttr, mappedIdsAttr } = field.attrs as FileFieldAttributes;
    const ids = files.map(({ id }) => id);
    if (singleFile) {
      write(mappedAttr, files[0]);
      write(mappedIdsAttr, ids[0] ?? null);
      return;
    }
    writeList(write, stored, mappedAttr, files);
    writeList(write, stored, mappedIdsAttr, ids);
  },
};

/**
 * Held weakly, so a result can go once its node is gone. Callers get the same object for the same
 * node and mustn't alter it.
 */
const rebuilt = new WeakMap<Node, ActionItem>();

/**
 * The item as its card shows it by now: the stored one, with what people changed in the fields. Null for any other
 * node. What was decided stays as it was.
 */
export function rebuildActionItemFromFields(node: Node): ActionItem | null {
  if (node.type.name !== actionItem.name) return null;
  const item: ActionItem = node.attrs.actionItem;
  if (item.result) return item;
  // Nodes never change: a card that nobody edited since is read once.
  const known = rebuilt.get(node);
  if (known) return known;
  const changed = { ...item, action: rebuildAction(node, item.action) };
  rebuilt.set(node, changed);
  return changed;
}

function rebuildAction(card: Node, action: ActionItem["action"]): ActionItem["action"] {
  const fields: Node[] = [];
  // Fields are collected in document order, and the walk doesn't go down into a field, so a field
  // inside another would not be read.
  card.descendants((node) => {
    const isField = node.type.name in merged || node.type.name in replaced;
    if (isField) fields.push(node);
    // What people write into a text is no part of the card.
    return !isField;
  });
  const changes: Record<string, unknown> = {};
  readFields(fields, merged, action, (path, value) => setValueAtPath(changes, path, value));
  // The clone keeps the node's own attributes untouched, since both the merge and the second pass
  // write into nested objects in place.
  const result = mergeDeep(structuredClone(action), changes);
  readFields(fields, replaced, action, (path, value) => setValueAtPath(result, path, value));
  return result;
}

function readFields(
  fields: readonly Node[],
  readers: Readonly<Record<string, Reader>>,
  action: ActionItem["action"],
  set: (path: string, value: unknown) => void,
): void {
  const stored: Stored = (path) => (path === null ? undefined : getActionValue(action, path));
  const write: Write = (path, value, implied) => {
    // A null where nothing is stored counts as the same and is not written. Nor is a value that
    // equals the implied one, as long as the path is undefined.
    if (path !== null && !isSameValue(value, valueBefore(stored(path), implied))) set(path, value);
  };
  // Kinds go in the order of the table, and only within one kind does the order of the card count.
  // If a text and a checkbox both write to one path, the checkbox wins even when it stands first
  // in the card.
  for (const [kind, read] of Object.entries(readers)) {
    for (const field of fields) if (field.type.name === kind) read(field, write, stored);
  }
}

/**
 * One option can fill several paths: its key, label, url and data. An unchanged key leaves them
 * all alone; a changed one updates them together.
 */
function readSelect(field: Node, write: Write, stored: Stored): void {
  const { selectedOption, mappedAttr, impliedValue, ...paths } = field.attrs as SelectFieldAttributes;
  const key = selectedOption?.key ?? null;
  // As it was: also under the other paths, where the stored option may say more than the field does.
  if (mappedAttr && valueText(valueBefore(stored(mappedAttr), impliedValue)) === valueText(key)) return;
  const data = Object.entries(paths.mappedDataAttrs ?? {});
  if (key === null && paths.mappedEmptyOptionAttr) {
    // The data paths come first because `setValueAtPath` makes missing objects. With "team.id" as
    // data and "team" as the empty path, this order ends in a null team; the reverse would build a
    // team again that holds a null id.
    for (const [, path] of data) write(path, null);
    write(paths.mappedEmptyOptionAttr, null);
    return;
  }
  write(mappedAttr, chosenValue(key, stored(mappedAttr)), impliedValue);
  // What the new option lacks becomes null, so that no label, url or data of the former option
  // stays beside the new key.
  write(paths.mappedLabelAttr, selectedOption?.label ?? null);
  write(paths.mappedUrlAttr, selectedOption?.url ?? null);
  for (const [name, path] of data) write(path, selectedOption?.data?.[name] ?? null);
}

/**
 * A stored null is an answer of its own: only undefined gives way to the implied value.
 */
function valueBefore(stored: unknown, implied: unknown): unknown {
  return stored === undefined ? implied : stored;
}

/** The value of a chosen option, in the kind of the value that stood there. */
function chosenValue(key: string | null, stored: unknown): unknown {
  return key === null ? null : writtenValue(key, stored);
}

function writeList(write: Write, stored: Stored, path: string | null, list: readonly unknown[]): void {
  // An empty list is written only to clear something. Where the path is missing, null or already
  // [], the action stays as it was.
  if (list.length > 0 || !isEmptyList(stored(path))) write(path, list);
}

function isEmptyList(value: unknown): boolean {
  // Anything else that isn't a list counts as filled, so an empty field replaces it.
  return (value ?? null) === null || (Array.isArray(value) && value.length === 0);
}
