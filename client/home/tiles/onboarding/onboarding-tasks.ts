/*
 * Holds the texts, links and done state of the onboarding tasks. `TASKS` is the source of the ids:
 * the id type is derived from its keys, and its order is the order of the resulting list.
 * `onboardingTasks` joins those texts with what the service reports and what the organization
 * itself shows, and returns fresh objects on each call. The links are kept apart, looked up by the
 * same ids when a row is rendered.
 */
import { linkOptions } from "@tanstack/react-router";
import type { CurrentUser, OnboardingStatus } from "@/api/types";

interface OnboardingTaskText {
  readonly label: string;
  readonly description: string;
  /** On the button that leads to where it is done. */
  readonly ctaLabel: string;
}

export interface OnboardingTask extends OnboardingTaskText {
  readonly id: OnboardingTaskId;
  readonly checked: boolean;
}

/**
 * Derived from the keys of `TASKS`, so a task added there fails type checking until `checked`
 * below has an entry for it. Its link must be added too, since rows look links up by this type.
 */
export type OnboardingTaskId = keyof typeof TASKS;

/** In the order in which they are offered. */
const TASKS = {
  connect_slack: {
    label: "Connect Slack, or Teams to chat with Korvel",
    description: "Connect Slack or Microsoft Teams so Korvel can help from your team chat.",
    ctaLabel: "Connect app",
  },
  invite_member: {
    label: "Invite 3 team members",
    description: "Invite three teammates to your workspace so your team can collaborate in Korvel.",
    ctaLabel: "Invite teammates",
  },
  transcribe: {
    label: "Transcribe a meeting with the desktop app",
    description: "Record or import a meeting so Korvel can summarize it and create follow-up tasks.",
    ctaLabel: "Open meetings",
  },
  "first-message": {
    label: "Send your first message, or task",
    description: "Use the composer above to ask Korvel a question or assign your first task.",
    ctaLabel: "Start chatting",
  },
  "org-workspace": {
    label: "Set up your organization",
    description: "Set up your org on Korvel properly with your name and logo",
    ctaLabel: "Open organization settings",
  },
  "create-agent": {
    label: "Create your first automation",
    description: "Build an automation that can run on a schedule, respond in chat, or automate repeat work.",
    ctaLabel: "Create automation",
  },
} satisfies Record<string, OnboardingTaskText>;

/** Where each is done. */
export const onboardingTaskLinks = {
  connect_slack: linkOptions({ to: "/settings/org/connections" }),
  invite_member: linkOptions({ to: "/settings/org/members", search: { invite: true } }),
  transcribe: linkOptions({ to: "/meetings" }),
  "first-message": linkOptions({ to: "/" }),
  "org-workspace": linkOptions({ to: "/settings/org/details" }),
  "create-agent": linkOptions({ to: "/agents", search: { create: true } }),
};

/** What the service doesn't know counts as open. */
export function onboardingTasks(
  status: OnboardingStatus | undefined,
  organization: CurrentUser["organization"],
): OnboardingTask[] {
  // Five answers come from the status, one from the organization. `org-workspace` can therefore be
  // checked while the status is still undefined.
  const checked: Record<OnboardingTaskId, boolean | undefined> = {
    connect_slack: status?.has_connected_chat_platform,
    invite_member: status?.has_invited_members,
    transcribe: status?.has_transcribed_meeting,
    "first-message": status?.has_sent_first_message,
    "org-workspace": isSetUp(organization),
    "create-agent": status?.has_created_agent,
  };
  // `Object.keys` returns string keys like these in the order they were written, which keeps the
  // offered order. It is typed as `string[]`, hence the cast. An undefined answer becomes false
  // here.
  return (Object.keys(TASKS) as OnboardingTaskId[]).map((id) => ({
    id,
    ...TASKS[id],
    checked: checked[id] ?? false,
  }));
}

/** A new one is called "Somebody's organization" until it is given a name of its own. */
function isSetUp(organization: CurrentUser["organization"]): boolean {
  // Both halves must hold: a logo with an address, and a name without the whole word
  // "organization" in any case. "Ana's organization" fails even with a logo, while "Acme
  // Organizations" passes, as no word ends before the "s". A missing name counts as empty text,
  // which doesn't match, so the logo alone decides then.
  return Boolean(organization?.icon_file?.signed_url) && !/\borganization\b/i.test(organization?.name ?? "");
}
