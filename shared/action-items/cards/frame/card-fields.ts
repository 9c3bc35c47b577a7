import type { Node, Schema } from "@tiptap/pm/model";
import type { ActionItem, ActionItemFile } from "@/api/types";
import {
  createCheckboxFieldNode,
  createChoiceFieldNode,
  createDateTimeFieldNode,
  createFileFieldNode,
  createMarkdownFieldNode,
  createMultiSelectFieldNode,
  createSelectFieldNode,
  createTextFieldNode,
} from "@/shared/action-items/cards/nodes/fields";
import { createLayoutNode, createStaticTextNode } from "@/shared/action-items/cards/nodes/layout";
import { getActionText, getActionValue, valueText } from "@/shared/action-items/record/action-value";
import { getDisplayFieldEmptyLabel } from "@/shared/action-items/record/display-fields";
import type { ChoiceOption, TextFieldAttributes } from "@/shared/document/schema/action-items/field-nodes";
import { CARD_LOOK, looks } from "./card-look";

interface Choice {
  /** The place of the list to choose from, such as "linear/teams". */
  readonly list: string;
  /** Shown in the field while nothing is chosen. */
  readonly emptyLabel: string;
  /** The service's name for the field, by which it may give another empty label. */
  readonly displayKey?: string;
  readonly tooltip: string;
  /** The path in the action of the choice on which the list depends, such as the team of a list of states. */
  readonly parent?: string;
}

interface SingleChoice extends Choice {
  /** The value that the field shows as long as the action says nothing of it. */
  readonly implied?: unknown;
  readonly canBeEmpty?: boolean;
  /** The paths at which the action gets the option's name, its address and further values of it. */
  readonly label?: string;
  readonly url?: string;
  readonly data?: Readonly<Record<string, string>>;
  /** The object that the action loses when nothing is chosen. */
  readonly whole?: string;
  /** The present choice in the outside system; undefined where there is nothing to compare with. */
  readonly reference?: unknown;
}

interface SeveralChoices extends Choice {
  readonly reference?: unknown;
  /** Whether people may add what the list doesn't have, such as an address. */
  readonly takesOthers?: boolean;
}

interface DayOptions {
  readonly tooltip: string;
  readonly implied?: unknown;
  readonly reference?: unknown;
}

interface PeriodPaths {
  readonly start: string;
  readonly end: string;
  readonly recur?: string;
}

interface PeriodOptions {
  readonly tooltip: string;
  /** The paths of the event's present times in the action; undefined where there is nothing to compare with. */
  readonly reference?: PeriodPaths | undefined;
  /** For what can't be changed on any card. */
  readonly readOnly?: boolean;
}

/** Makes the fields of a card. Each goes by its value's path in the action, and starts with what stands there. */
export class CardFields {
  readonly schema: Schema;
  readonly item: ActionItem;
  readonly readOnly: boolean;

  constructor(schema: Schema, item: ActionItem, readOnly: boolean) {
    this.schema = schema;
    this.item = item;
    this.readOnly = readOnly;
  }

  value(path: string): unknown {
    return getActionValue(this.item.action, path);
  }

  /** A value as a text; an empty one for what isn't there. */
  read(path: string): string {
    return getActionText(this.item.action, path);
  }

  /** A field for the name of the thing, written large. */
  title(path: string, placeholder: string): Node {
    return this.text(path, { placeholder, className: CARD_LOOK.title });
  }

  /** A field for a short description, in a line below the name. */
  summary(path: string): Node {
    const className = looks(CARD_LOOK.small, CARD_LOOK.ruled);
    return this.text(path, { placeholder: "Short description", className });
  }

  /** Starts with what is written there, unless told otherwise. */
  text(path: string, attributes: Partial<TextFieldAttributes>, written = this.read(path)): Node {
    const { readOnly } = this;
    return createTextFieldNode(this.schema, { readOnly, ...attributes, mappedAttr: path }, written);
  }

  markdown(path: string, className?: string): Node {
    const { readOnly } = this;
    return createMarkdownFieldNode(this.schema, { mappedAttr: path, readOnly, className }, this.read(path));
  }

  select(path: string, choice: SingleChoice): Node {
    const { implied, label, url, data, reference } = choice;
    const { value: key, impliedValue } = this.#standing(path, implied);
    return createSelectFieldNode(this.schema, {
      ...this.#choiceAttributes(path, choice),
      allowEmptyOption: choice.canBeEmpty,
      mappedLabelAttr: label,
      mappedUrlAttr: url,
      mappedDataAttrs: data,
      mappedEmptyOptionAttr: choice.whole,
      impliedValue,
      selectedOption: key
        ? { key, label: (label && this.read(label)) || key, url: url && this.read(url) }
        : null,
      referenceOptionValue: reference === undefined ? undefined : valueText(reference) || null,
    });
  }

  /** A choice of a thing that the action holds as an object with id and name. */
  selectThing(whole: string, { label = "name", ...choice }: SingleChoice): Node {
    return this.select(`${whole}.id`, { ...choice, label: `${whole}.${label}`, whole });
  }

  multiSelect(path: string, { reference, takesOthers, ...choice }: SeveralChoices): Node {
    return createMultiSelectFieldNode(this.schema, {
      ...this.#choiceAttributes(path, choice),
      allowCustomOptions: takesOthers,
      selectedOptions: textsOf(this.value(path)).map((key) => ({ key, label: key })),
      referenceOptionValues: reference === undefined ? undefined : textsOf(reference),
    });
  }

  /** A field for a date without a time. */
  day(path: string, { tooltip, implied, reference }: DayOptions): Node {
    const { value, impliedValue } = this.#standing(path, implied);
    return createDateTimeFieldNode(this.schema, {
      startDateTimeMappedAttr: path,
      startDateTime: value || null,
      impliedValue,
      referenceStartDateTime: reference === undefined ? undefined : valueText(reference) || null,
      allowTime: false,
      tooltip,
      readOnly: this.readOnly,
    });
  }

  /** A field for the time of an event: from when to when, and how often. */
  period({ start, end, recur }: PeriodPaths, { tooltip, reference, readOnly }: PeriodOptions): Node {
    const read = (path: string | undefined) => (path && this.read(path)) || null;
    return createDateTimeFieldNode(this.schema, {
      isRangeSelectionMode: true,
      startDateTimeMappedAttr: start,
      endDateTimeMappedAttr: end,
      recurMappedAttr: recur,
      startDateTime: read(start),
      endDateTime: read(end),
      recur: read(recur),
      referenceStartDateTime: reference && read(reference.start),
      referenceEndDateTime: reference && read(reference.end),
      tooltip,
      readOnly: readOnly ?? this.readOnly,
    });
  }

  /** Files that the change carries, with their ids once more by themselves. */
  files(path: string, idsPath: string): Node {
    return createFileFieldNode(this.schema, {
      mappedAttr: path,
      mappedIdsAttr: idsPath,
      value: filesIn(this.value(path), this.value(idsPath)),
      readOnly: this.readOnly,
    });
  }

  /** The only file that the change carries, and its id once more. */
  file(path: string, idPath: string): Node {
    return createFileFieldNode(this.schema, {
      mappedAttr: path,
      mappedIdsAttr: idPath,
      value: filesIn([this.value(path)], [this.read(idPath)].filter(Boolean)).slice(0, 1),
      singleFile: true,
      readOnly: this.readOnly,
    });
  }

  /** `isImplied`: whether it counts as checked as long as the action says nothing of it. */
  checkbox(path: string, label: string, isImplied = false): Node {
    return createCheckboxFieldNode(this.schema, {
      mappedAttr: path,
      checked: (this.value(path) ?? isImplied) === true,
      isImplied,
      label,
      readOnly: this.readOnly,
    });
  }

  /** A field for one of a few options, all of which are in sight. */
  choice(path: string, options: readonly ChoiceOption[]): Node {
    return createChoiceFieldNode(this.schema, {
      mappedAttr: path,
      options,
      selectedValue: this.read(path),
      readOnly: this.readOnly,
    });
  }

  /** Fixed words of the card, which are no value of the action. */
  words(text: string, ...look: readonly string[]): Node {
    return createStaticTextNode(this.schema, { className: looks(...look) }, text);
  }

  row(...fields: readonly Node[]): Node {
    return createLayoutNode(this.schema, { className: CARD_LOOK.row }, fields);
  }

  box(look: string, ...fields: readonly Node[]): Node {
    return createLayoutNode(this.schema, { className: looks(CARD_LOOK.column, look) }, fields);
  }

  #standing(path: string, implied: unknown) {
    const value = this.value(path);
    return {
      value: valueText(value === undefined ? implied : value),
      impliedValue: valueText(implied) || null,
    };
  }

  #choiceAttributes(path: string, { list, emptyLabel, displayKey, tooltip, parent }: Choice) {
    return {
      mappedAttr: path,
      optionsEndpoint: `/action_items/${list}`,
      emptyLabel: displayKey ? getDisplayFieldEmptyLabel(this.item, displayKey, emptyLabel) : emptyLabel,
      tooltip,
      parentOptionMappedAttr: parent,
      parentOptionValue: parent && (this.read(parent) || null),
      readOnly: this.readOnly,
    };
  }
}

/** Models also write a single text where a list is meant. */
function textsOf(list: unknown): readonly string[] {
  if (typeof list === "string" && list.trim()) return [list];
  return Array.isArray(list) ? list.map(valueText) : [];
}

/** The files that an action tells of. One that it has by its id alone is kept too. */
function filesIn(files: unknown, ids: unknown): readonly ActionItemFile[] {
  const described = Array.isArray(files) ? files.filter(isFile) : [];
  const others = textsOf(ids).filter((id) => !described.some((file) => file.id === id));
  return [...described, ...others.map((id) => ({ id, title: id }))];
}

function isFile(value: unknown): value is ActionItemFile {
  const { id, title } = Object(value) as Record<string, unknown>;
  return typeof id === "string" && typeof title === "string";
}

/** The parts of a card's name that there are. */
export function joinNames(...names: readonly string[]): string {
  return names.filter(Boolean).join(" • ");
}
