/*
 * Holds a fixed list of suggested automations and answers it with the logos of the connectors that
 * each one uses. The entries name their connectors only by key. Names and logo addresses are
 * looked up at each call, since the logos are asked for with the service at hand. A connector that
 * isn't found, or has no logo, drops out of its template's integrations, while the template itself
 * stays.
 */
import type { AutomationTemplate } from "@/api/types";
import { findConnector } from "../connections/catalogue";
import { logosOf } from "../connections/connection-answers";
import type { ServiceContext } from "../context";

/**
 * An entry can't bring integrations of its own, because they are derived from `uses` when the list
 * is asked for. The order of the keys is the order of the logos in the answer.
 */
interface Template extends Omit<AutomationTemplate, "integrations"> {
  /** The keys of the connectors whose logos it shows. */
  readonly uses: readonly string[];
}

/**
 * Says only on which days a run comes due. The hour stands beside it in suggested_start_time, so
 * that two templates share this rule and yet suggest 09:00 and 10:00.
 */
const WEEKDAYS = "FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR";

/**
 * The answer keeps this order. Each entry suggests either a schedule or the types of channels that
 * set it off, and has null for the other. Days and start are separate: "customer-voices" repeats
 * daily, weekends included, though its suggested first day is a weekday. A key in `uses` that the
 * catalogue doesn't know causes no error, its logo is just absent.
 */
const TEMPLATES: readonly Template[] = [
  {
    id: "standup-summary",
    name: "Standup summary",
    description: "Every morning, what everybody finished and what stands in their way",
    category: "Planning",
    uses: ["slack", "linear"],
    suggested_schedule: {
      rrule_expression: WEEKDAYS,
      suggested_start_time: "09:00",
      suggested_start_day: "next_weekday",
    },
    suggested_channel_types: null,
    prompt: `Write a summary for our standup, short enough to be read in a minute.

1. Look at what was finished since the last working day, person by person
2. Say what each of them works on today
3. End with what is blocked, and by whom it can be unblocked

Leave out people of whom there is nothing new.
`,
  },
  {
    id: "week-in-review",
    name: "Week in review",
    description: "Decisions, news and open questions of the week, on Friday afternoon",
    category: "Planning",
    uses: ["notion", "google_calendar"],
    suggested_schedule: {
      rrule_expression: "FREQ=WEEKLY;BYDAY=FR",
      suggested_start_time: "16:00",
      suggested_start_day: "next_friday",
    },
    suggested_channel_types: null,
    prompt: `Sum up the week for people who were away.

- **Decided**: each decision in one sentence, with the canvas in which it stands
- **New**: what can be used now that couldn't be used on Monday
- **Open**: questions that nobody has answered for more than a week
`,
  },
  {
    id: "monday-plan",
    name: "Plan for the week",
    description: "On Monday morning, the meetings and tasks that need preparing",
    category: "Planning",
    uses: ["google_calendar", "linear"],
    suggested_schedule: {
      rrule_expression: "FREQ=WEEKLY;BYDAY=MO",
      suggested_start_time: "08:00",
      suggested_start_day: "next_monday",
    },
    suggested_channel_types: null,
    prompt: `Plan my week.

1. List this week's meetings that need preparing, and what there is to prepare
2. Add the tasks that are due this week, the most urgent first
3. Propose two hours for work that must not be interrupted
`,
  },
  {
    id: "review-reminders",
    name: "Review reminders",
    description: "Remind reviewers of pull requests that have waited for a day",
    category: "Engineering",
    uses: ["github", "slack"],
    suggested_schedule: {
      rrule_expression: WEEKDAYS,
      suggested_start_time: "10:00",
      suggested_start_day: "next_weekday",
    },
    suggested_channel_types: null,
    prompt: `Find pull requests that have waited for a review for more than a day.

Write one message to each reviewer, with a link to each pull request and a sentence on what it changes. Nobody is reminded of the same pull request twice on one day.
`,
  },
  {
    id: "bug-triage",
    name: "Bug triage",
    description: "Turns a report in a channel into an issue for the right team",
    category: "Engineering",
    uses: ["slack", "linear", "sentry"],
    suggested_schedule: null,
    suggested_channel_types: ["slack_channel", "linear_team"],
    prompt: `Somebody has reported a bug.

1. Ask for what is missing: what they did, what they expected, what happened instead
2. Look whether the bug is known already. If so, answer with its issue
3. Otherwise propose a new issue for the team whose area it is, with the steps that lead to the bug
`,
  },
  {
    id: "release-notes",
    name: "Release notes",
    description: "Drafts notes that customers understand from what was merged",
    category: "Engineering",
    uses: ["github"],
    suggested_schedule: null,
    suggested_channel_types: ["github_repo"],
    prompt: `Draft notes for the next release from what was merged since the last one.

Begin with what people notice, in their words. Changes that nobody notices go into one sentence at the end.
`,
  },
  {
    id: "support-answers",
    name: "Answers for support",
    description: "Drafts a reply from your canvases when somebody asks in a channel",
    category: "Customers",
    uses: ["slack", "intercom"],
    suggested_schedule: null,
    suggested_channel_types: ["slack_channel"],
    prompt: `Somebody asks on behalf of a customer.

Look for the answer in our canvases and draft a reply of at most five sentences, with a link to where it stands. If you don't find it, say who would know.
`,
  },
  {
    id: "customer-voices",
    name: "Customers' voices",
    description: "Once a day, what customers asked for and how often",
    category: "Customers",
    uses: ["intercom", "hubspot", "gmail"],
    suggested_schedule: {
      rrule_expression: "FREQ=DAILY",
      suggested_start_time: "17:30",
      suggested_start_day: "next_weekday",
    },
    suggested_channel_types: null,
    prompt: `Read what customers wrote today.

Group it by what they ask for, the most frequent first, and add one quote to each group. Names and addresses of customers stay out of it.
`,
  },
];

/**
 * Builds new template objects for each call, but the copy is shallow: suggested_schedule and
 * suggested_channel_types are the very objects of the list above. Whoever changes them in an
 * answer changes them for later calls too.
 */
export function automationTemplates(service: ServiceContext): AutomationTemplate[] {
  // `uses` is taken out here so that the keys don't get into the answer as a field of their own.
  return TEMPLATES.map(({ uses, ...template }) => ({
    ...template,
    integrations: uses.flatMap((key) => {
      const connector = findConnector(key);
      // An empty array adds nothing under flatMap. If "sentry" weren't in the catalogue,
      // "bug-triage" would show two integrations, for "slack" and "linear".
      if (!connector) return [];
      const { logo_url, logo_url_dark } = logosOf(service, connector);
      // Only the ordinary logo decides whether a connector is shown. The dark one is passed on as
      // it comes, so a reader of the answer can't conclude from logo_url that logo_url_dark is
      // there.
      return logo_url ? { key, name: connector.name, logo_url, logo_url_dark } : [];
    }),
  }));
}
