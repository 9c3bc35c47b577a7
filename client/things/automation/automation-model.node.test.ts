/*
 * Checks the plain functions behind an automation's triggers, without a page: how event triggers
 * are described and labelled, how a list of triggers is prepared for saving and changed, and which
 * mail address reaches an automation. A small builder makes event triggers, and one schema with a
 * single system serves all the lookups. What the schema doesn't know is tested as well, since
 * labels then have to come from the trigger itself.
 */
import { expect, test } from "vitest";
import type { EventTrigger, EventTriggerSchema, ScheduleTrigger } from "@/api/types";
import { describeEventTrigger, eventTriggerDisplay } from "./event-triggers";
import { getAutomationIngressEmail } from "./ingress-email";
import { getTriggerKindLabel } from "./trigger-kinds";
import { toTriggerWriteList, unsavedTriggerId, upsertTrigger } from "./trigger-writes";

/**
 * The extra fields are spread last, so a test can replace even the id, as the one for unsaved
 * triggers does.
 */
const event = (event_type: string, more: Partial<EventTrigger> = {}): EventTrigger => ({
  id: "trigger_1",
  type: "event",
  event_type,
  ...more,
});

/**
 * The event type declares no filters, so the filter labels expected below can't come from here.
 */
const schema: EventTriggerSchema = {
  systems: [
    {
      key: "github",
      label: "GitHub",
      icon_url: "/github.svg",
      connected: true,
      event_types: [{ type: "github.issue_opened", label: "Issue opened", filters: [] }],
    },
  ],
};

// Each row holds a name for the test, the trigger and the expected description. Labels are made
// from the filters' keys: `repository_name` becomes "Repository name" and `AUTHOR` becomes
// "Author". A value shows its label, or its id where it has none; several are joined by commas,
// and filters by a middle dot.
test.each<[string, EventTrigger, string | null]>([
  ["no filters", event("github.issue_opened"), null],
  [
    "a text, an option and several",
    event("github.issue_opened", {
      filters: {
        repository_name: "website",
        AUTHOR: { id: "1", label: "Ana" },
        label: [{ id: "2", label: "bug" }],
      },
    }),
    "Repository name: website · Author: Ana · Label: bug",
  ],
  [
    "typed texts",
    event("x.y", { filters: { author: { id: "ana" }, tags: [{ id: "a" }, { id: "b" }] } }),
    "Author: ana · Tags: a, b",
  ],
  [
    "a webhook, whose filters would hide its address",
    event("webhook.received", { filters: { path: "a" }, data: { url: "https://in.example/1" } }),
    "Webhook URL: https://in.example/1",
  ],
  [
    "a mailbox",
    event("ingress_email.received", { filters: { from: "ana" }, data: { email_address: "a@in.example" } }),
    "Email Address: a@in.example · From: ana",
  ],
])("%s are described", (_, trigger, description) => {
  expect(describeEventTrigger(trigger, schema).description).toBe(description);
});

test("a trigger that doesn't name its system is still recognised by its event", () => {
  const trigger = event("github.issue_opened");
  expect(describeEventTrigger(trigger, schema)).toMatchObject({
    label: "Issue opened",
    systemLabel: "GitHub",
  });
  // Here the missing system key does count: the event type still yields a channel type, but no
  // system label. Once the key is given, the icon comes from the schema.
  expect(eventTriggerDisplay(trigger, schema)).toMatchObject({
    channelType: "github_repo",
    systemLabel: null,
  });
  const named = { ...trigger, event_system_key: "github" };
  expect(eventTriggerDisplay(named, schema)).toMatchObject({ iconUrl: "/github.svg", iconAlt: "GitHub" });
  expect(getTriggerKindLabel({ type: "event", eventType: "github.issue_opened" }, schema)).toBe(
    "Issue opened",
  );
  // An event type that the schema doesn't list is shown as it is.
  expect(getTriggerKindLabel({ type: "event", eventType: "jira.moved" }, schema)).toBe("jira.moved");
});

test("triggers are sent without what the service adds, and unsaved ones without their id", () => {
  const daily: ScheduleTrigger = {
    id: "trigger_2",
    type: "rrule",
    rrule_expression: "FREQ=DAILY",
    timezone: null,
    start_at: null,
    next_run_at: "2027-01-02T09:00:00Z",
  };
  // The made-up id marks the trigger as unsaved and has to come out as null below. The label is
  // only for display and must not be sent.
  const added = event("github.issue_opened", { id: unsavedTriggerId(), event_type_label: "Issue opened" });
  const sent = toTriggerWriteList([daily, added]);
  // Takes out the one field the service computes; the rest of a saved schedule, its id included,
  // is expected unchanged.
  const { next_run_at: _, ...schedule } = daily;
  const issue = { type: "event", id: null, event_type: "github.issue_opened", filters: null, data: null };
  expect(sent).toEqual([schedule, issue]);

  const hourly = { type: "rrule", rrule_expression: "FREQ=HOURLY" } as const;
  // The three cases of `upsertTrigger`: without an id the trigger is appended, with a known id it
  // takes that trigger's place and id, and with an unknown id the list stays as it was.
  expect(upsertTrigger(sent, hourly)).toEqual([...sent, hourly]);
  expect(upsertTrigger(sent, hourly, "trigger_2")).toEqual([{ ...hourly, id: "trigger_2" }, issue]);
  expect(upsertTrigger(sent, hourly, "trigger_gone")).toEqual(sent);
});

test("mail reaches an automation at its trigger's address, else at one of its own", () => {
  const mailbox = event("ingress_email.received", { data: { email_address: "a@in.example" } });
  expect(getAutomationIngressEmail("memo_abc", mailbox)).toBe("a@in.example");
  // Without an address on the trigger one is made from the automation's id, less its prefix:
  // "memo_abc" gives "korvel-agent-abc@". With neither there is none.
  expect(getAutomationIngressEmail("memo_abc", event("ingress_email.received"))).toMatch(
    /^korvel-agent-abc@/,
  );
  expect(getAutomationIngressEmail(undefined)).toBeNull();
});
