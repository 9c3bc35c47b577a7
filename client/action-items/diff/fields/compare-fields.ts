/*
 * Turns a proposed action into a title and pairs of texts, old and new, for a comparison.
 * compareFields finds the entry for the action's type, wraps the action in a Change and lets the
 * entry pick labels, paths and describers. Change reads both sides from that one action: the
 * proposed value at a path, the present one below a reference key. The describers turn raw values
 * into strings or null. Whether a field has changed is left to whoever reads the result, except
 * where an entry passes hasChanged.
 */
import type { ActionItemAction, EventTriggerSchema } from "@/api/types";
import type { Clock } from "@/client/action-items/fields/chips/summary-texts";
import { getActionValue } from "@/shared/action-items/record/action-value";
import type { FieldComparison, FieldDiff, TypeaheadFieldDiff } from "./field-diff";
import {
  channelNames,
  commaList,
  type Describe,
  dateTime,
  day,
  enabledLabel,
  gitHubState,
  inheritance,
  plainText,
  recurrence,
  sortedList,
  taskStatus,
  triggerSummary,
} from "./value-texts";

interface Wording {
  readonly clock: Clock;
  /** Names the events that start automations. */
  readonly eventTriggers?: EventTriggerSchema | undefined;
}

type CompareFields = (change: Change, wording: Wording) => FieldComparison | null;

/** What is compared of each type of change that needs no view of its own. */
const comparisons: Readonly<Record<string, CompareFields>> = {
  linear_project_update: (change) => {
    const project = change.against("project");
    return {
      title: project.now("name"),
      fields: [
        project.text("Name", "name"),
        project.text("Description", "description", FOLDED),
        project.text("Content", "content", FOLDED),
      ],
    };
  },
  linear_project_upsert: (change) => {
    const project = change.against("project_reference");
    return {
      title: change.proposed("name"),
      fields: [
        project.text("Name", "name"),
        project.text("Description", "description", FOLDED),
        project.text("Priority", "priority"),
        project.text("Content", "content", FOLDED),
      ],
    };
  },
  linear_initiative_update: (change) => {
    const initiative = change.against("initiative");
    return {
      title: initiative.now("name"),
      fields: [
        initiative.text("Name", "name"),
        initiative.text("Description", "description", FOLDED),
        initiative.text("Content", "content", FOLDED),
      ],
    };
  },
  linear_document_update: (change) => {
    const document = change.against("document");
    return {
      title: document.now("title"),
      fields: [document.text("Name", "title"), document.text("Content", "content", FOLDED)],
    };
  },
  github_issue_update: (change) => {
    const issue = change.against("issue_reference");
    return {
      title: change.proposed("title"),
      fields: [
        issue.text("Name", "title", { showFieldTitle: false }),
        issue.text("Description", "description", { ...FOLDED, showFieldTitle: false }),
      ],
      typeaheadFields: [
        issue.value("State", "state", gitHubState),
        issue.value("Issue Type", "issue_type"),
        issue.value("Labels", "labels", sortedList),
        issue.value("Assignees", "assignees", sortedList),
      ],
    };
  },
  agent_upsert: (change, { clock, eventTriggers }) => {
    const agent = change.against("agent_reference");
    // now gives an empty string where there is no name, so it takes || and not ?? to move on to
    // the proposed one.
    return {
      title: agent.now("name") || change.proposed("name"),
      fields: [
        agent.text("Name", "name"),
        agent.text("Prompt", "prompt"),
        agent.text("Triggers", "triggers", { describe: triggerSummary(eventTriggers, clock) }),
      ],
      typeaheadFields: [
        agent.value("Enabled", "enabled", enabledLabel),
        agent.value("Channels", "channels", channelNames),
      ],
    };
  },
  skill_update: (change) => {
    // The present skill keeps its name under title, the change under name. With nowKey the old
    // text comes from skill_reference.title and the new one from name.
    const skill = change.against("skill_reference");
    return {
      title: skill.now("title") || change.proposed("name"),
      fields: [
        skill.text("Name", "name", { nowKey: "title" }),
        skill.text("Description", "description"),
        skill.text("Instructions", "instructions"),
      ],
      typeaheadFields: [skill.value("License", "license"), skill.value("Compatibility", "compatibility")],
    };
  },
  folder_upsert: (change) => {
    if (!change.has("folder_reference")) return null;
    const folder = change.against("folder_reference");
    return {
      title: folder.now("name"),
      fields: [
        folder.text("Name", "name"),
        folder.text("Icon", "icon"),
        folder.text("Description", "description", FOLDED),
      ],
      typeaheadFields: [
        folder.value("Parent", "parent.title"),
        folder.value("Inherit parent permissions", "inherit_parent_permissions", inheritance),
      ],
    };
  },
  google_calendar_event: compareEvents,
  outlook_calendar_event: (change, wording) => {
    const comparison = compareEvents(change, wording);
    // The location becomes the first chip, before Start. Where compareEvents gives null for a new
    // event, the && below passes that null on.
    const location = change.against("event_reference").value("Location", "location", orNone("No location"));
    return comparison && { ...comparison, typeaheadFields: [location, ...comparison.typeaheadFields] };
  },
  google_tasks_task: (change, { clock }) => {
    if (!change.has("task_reference")) return null;
    const task = change.against("task_reference");
    // Lists are told apart by id, and hasChanged then overrules the titles. Moving a task between
    // two lists that are both called "Work" counts as a change though the texts are equal; a list
    // that was merely renamed does not.
    const isOtherList = change.proposed("task_list.id") !== task.now("task_list.id");
    return {
      title: change.proposed("title"),
      fields: [
        task.text("Title", "title", FOLDED),
        task.text("Notes", "notes", FOLDED),
        task.text("Due", "due", { describe: day(clock) }),
        task.text("List", "task_list.title", { hasChanged: isOtherList }),
        task.text("Status", "status", { describe: taskStatus }),
      ],
    };
  },
};

/** Nothing for a change that makes something new, and for types without fields to compare. */
export function compareFields(action: ActionItemAction, wording: Wording): FieldComparison | null {
  // An entry may itself answer null, so null doesn't tell a type without an entry from a change
  // that makes something new. hasComparedFields answers the first question alone.
  return hasComparedFields(action.type)
    ? (comparisons[action.type]?.(new Change(action), wording) ?? null)
    : null;
}

/**
 * A plain lookup would also find what each object inherits: "toString" is in the table by way of
 * its prototype, but is no own entry.
 */
export function hasComparedFields(type: string): boolean {
  // An own entry: the type is the service's word.
  return Object.hasOwn(comparisons, type);
}

/**
 * Has to stay a function declaration: the table above names it while the module loads, when a
 * const down here could not be read yet. The return type is left to inference, which keeps
 * typeaheadFields required; FieldComparison has it optional, and the Outlook entry spreads it
 * without a check.
 */
function compareEvents(change: Change, { clock }: Wording) {
  if (!change.has("event_reference")) return null;
  const event = change.against("event_reference");
  return {
    title: change.proposed("title"),
    fields: [
      event.text("Title", "title", FOLDED),
      event.text("Description", "description", { ...FOLDED, describe: orNone("No description") }),
    ],
    typeaheadFields: [
      event.value("Start", "start", dateTime(clock)),
      event.value("End", "end", dateTime(clock)),
      event.value("Attendees", "guest_emails", commaList),
      event.value("Recurrence", "recur", recurrence),
    ],
  };
}

/**
 * Null and an empty text both become emptyText, so going from one to the other is no change.
 */
function orNone(emptyText: string): Describe {
  return (value) => plainText(value) || emptyText;
}

/**
 * Can stand below the table because the entries read it only when they are called, after the
 * module has loaded.
 */
const FOLDED = { showOnlyDiff: true } as const;

interface TextOptions extends Pick<FieldDiff, "showOnlyDiff" | "showFieldTitle" | "hasChanged"> {
  readonly describe?: Describe;
  /** Where the thing itself has the text, if elsewhere than the change. */
  readonly nowKey?: string;
}

class Change {
  readonly #action: ActionItemAction;

  constructor(action: ActionItemAction) {
    this.#action = action;
  }

  /**
   * Goes by truthiness: an empty string under the key counts as absent, just like null.
   */
  has(key: string): boolean {
    return Boolean(getActionValue(this.#action, key));
  }

  /**
   * Gives an empty string for null and undefined, so callers can fall back with || and compare two
   * results directly.
   */
  proposed(path: string): string {
    return plainText(getActionValue(this.#action, path)) ?? "";
  }

  /** Holds the change against the thing under this key, as it is now. */
  against(reference: string) {
    // The same path serves both sides. After against("task_reference"), now("task_list.id") reads
    // task_reference.task_list.id, while the proposed value is read at task_list.id.
    const value = (path: string) => getActionValue(this.#action, path);
    const now = (path: string) => value(`${reference}.${path}`);
    return {
      now: (path: string): string => plainText(now(path)) ?? "",

      text(label: string, path: string, { describe = plainText, nowKey = path, ...shown }: TextOptions = {}) {
        // One describer words both sides, so a difference in the texts comes from the values and
        // not from the wording. What is left in shown goes into the field as it is; describe and
        // nowKey stay out of it.
        const [oldValue, newValue] = [describe(now(nowKey)), describe(value(path))];
        return { label, oldValue, newValue, ...shown } satisfies FieldDiff;
      },

      // Has no nowKey: a chip's value must lie under the same path in the change and in the thing.
      value(label: string, path: string, describe = plainText): TypeaheadFieldDiff {
        return { label, oldValue: describe(now(path)), newValue: describe(value(path)) };
      },
    };
  }
}
