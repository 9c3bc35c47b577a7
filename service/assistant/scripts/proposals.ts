import { DateTime } from "luxon";
import type { ProposedType } from "../../action-items/proposals/proposal-fields";
import { timeZoneFor } from "../../records/people";
import { proposeChange } from "../tools/propose-change";
import type { Turn } from "../turn";
import { callTool } from "./call-tool";

/** So much of a question is read for its subject. */
const LONGEST_QUESTION = 300;

/** "Propose an issue about the broken links" names one; "Propose something" doesn't. */
const SUBJECT = /\bpropos\w+\b.*?\b(?:about|for|to|that)\s+(?<subject>\S.*?)[.?!\s]*$/i;

/** "Propose it here" asks for a card in the chat. */
const IN_CHAT = /\b(here|in (the|this) chat)\b/i;

interface Sample {
  readonly type: ProposedType;
  /** The change as people call it, such as "a pull request". */
  readonly name: string;
  readonly fields: (title: string, now: DateTime) => Readonly<Record<string, unknown>>;
}

const WHY =
  "It came up in this canvas and has no owner yet.\n\n- Find out who is affected\n- Decide by Friday";

const ISSUE: Sample = {
  type: "issue_create",
  name: "an issue",
  fields: (title) => ({
    title,
    description: WHY,
    team_with_properties: { team_key: "PLT", state: "Todo", labels: ["Improvement"] },
    priority: "medium",
  }),
};

/** The changes that are proposed when a question has these words; an issue when it has none of them. */
const SAMPLES: readonly (readonly [RegExp, Sample])[] = [
  [
    /\bpull request\b/i,
    {
      type: "github_pull_request_create",
      name: "a pull request",
      fields: (title) => ({
        repo: "northwind/website",
        base_branch: "main",
        head_branch: "korvel/first-draft",
        pr_title: title,
        pr_description: WHY,
        reviewers: [],
        files_changed: [{ filename: "src/pages/start.ts", lines_added: 12, lines_deleted: 4 }],
        lines_added: 12,
        lines_deleted: 4,
      }),
    },
  ],
  [
    /\be-?mail\b/i,
    {
      type: "gmail_message",
      name: "an e-mail",
      fields: (title) => ({
        to: [],
        cc: [],
        bcc: [],
        subject: title,
        body: `Hello,\n\n${title}: this came up in our canvas, and we would like to hear what you think.`,
      }),
    },
  ],
  [
    /\b(calendar|event|meeting)\b/i,
    {
      type: "google_calendar_event",
      name: "an event",
      fields(title, now) {
        const start = now.plus({ days: 1 }).set({ hour: 10, minute: 0, second: 0, millisecond: 0 });
        const period = { start: start.toISO(), end: start.plus({ minutes: 30 }).toISO(), recur: null };
        return { title, guest_emails: [], description: "What came up in this canvas.", ...period };
      },
    },
  ],
  [
    /\bslack\b/i,
    { type: "slack_message", name: "a message", fields: (title) => ({ message: `${title}: who can help?` }) },
  ],
  [/\bfolder\b/i, { type: "folder_upsert", name: "a folder", fields: (name) => ({ name, icon: "📁" }) }],
  [
    /\bautomation\b/i,
    {
      type: "agent_upsert",
      name: "an automation",
      fields: (name) => ({ name, prompt: `Look every week at what is new: ${name}.`, triggers: [] }),
    },
  ],
  [
    /\b(agent )?run\b/i,
    { type: "run_start", name: "a run", fields: (title) => ({ title, prompt: `Find out more: ${title}.` }) },
  ],
  [
    /\bskill\b/i,
    {
      type: "skill_create",
      name: "a skill",
      fields: (name) => ({
        name,
        description: `How Northwind does this: ${name}.`,
        instructions: "Ask what is missing, then write a first version in ten lines.",
      }),
    },
  ],
  [
    /\b(wiki|claim)\b/i,
    {
      type: "wiki_claims_upsert",
      name: "a page of the wiki",
      fields: (text) => ({ title: text, claims: [{ text: `${text}.`, status: "supported", evidence: [] }] }),
    },
  ],
  [
    /\b(new|a) canvas\b/i,
    { type: "canvas_create", name: "a canvas", fields: (title) => ({ title, content: WHY, folder: null }) },
  ],
];

/** Proposes what the question names, which people find under the canvas unless they want it in the chat. */
export async function propose(turn: Turn): Promise<void> {
  if (!turn.mayWrite()) return turn.say("Only who may change this canvas can have changes proposed on it.");
  const question = turn.question.text.slice(0, LONGEST_QUESTION);
  const subject = SUBJECT.exec(question)?.groups?.subject ?? "answer support mail on weekends";
  const title = subject.charAt(0).toUpperCase() + subject.slice(1);
  const { type, name, fields } = sampleFor(question, subject);
  const isInChat = IN_CHAT.test(question);
  const now = DateTime.fromMillis(turn.service.clock.now(), {
    zone: timeZoneFor(turn.service.store, turn.asker()),
  });
  const place = isInChat ? "chat" : "canvas";
  const input = { type, fields: fields(title, now), place, tool_caption: `Proposing ${name}` };
  const { isError } = await callTool(turn, proposeChange, input, 600);
  await turn.say(
    isError
      ? `I couldn't propose ${name}.`
      : `I've proposed ${name}, “${title}”. It stands ${isInChat ? "here in the chat" : "under the canvas"}: change what you like and decide on it there.`,
  );
}

/** Chooses the change that a question asks for. Its subject may have such words too: "an issue about the folder". */
function sampleFor(question: string, subject: string): Sample {
  const kind = question.replace(subject, "");
  return SAMPLES.find(([words]) => words.test(kind))?.[1] ?? ISSUE;
}
