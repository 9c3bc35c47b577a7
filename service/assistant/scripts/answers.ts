/*
 * Holds ready-made Markdown answers and says them in the chat. No tool is called and nothing is
 * read from the store: what varies is the service address and the canvas id that go into links.
 * The functions wait for say or return its promise, so that a caller can wait for the whole answer
 * before it starts the next script.
 */
import type { Turn } from "../turn";

const TOPICS = `I answer from a script, and every question with a little work. Some words make me do more:

- **think**, **tools**, **skill**, **subagent**: steps on the way to an answer
- **shell**, **background**: commands with live output
- **connectors**: what your connected services hold
- **code**, **markdown**, **diagram**, **sources**, **long**: kinds of text
- **file**, **picture**: what I make for you
- **prompts**, **connect**, **invite**, **feedback**: what I ask of you
- **write it into the canvas**: a change in the document
- **rewrite**, **shorten** or **change** a paragraph: a card with the new text, for you to decide on
- **propose** an issue, a pull request, an e-mail, an event, a Slack message, a folder, a canvas, a run, an automation, a skill or a wiki claim: a card to decide on
- **compact**, **fallback**, **reconnect**, **error**, **model disabled**: what can go wrong`;

/**
 * The backticks of the fence are escaped because the text is itself a template literal, which they
 * would otherwise end.
 */
const CODE = `This counts the teams that opened the beta in their first week:

\`\`\`ts
interface Team {
  readonly name: string;
  readonly openedAt: Date | null;
}

const WEEK_MS = 7 * 24 * 3_600_000;

export function earlyTeams(teams: readonly Team[], start: Date): Team[] {
  return teams.filter(({ openedAt }) => {
    if (!openedAt) return false;
    return openedAt.getTime() - start.getTime() < WEEK_MS;
  });
}
\`\`\`

Call \`earlyTeams(teams, new Date("2027-03-14"))\` for the launch week.`;

const DIAGRAM = `Here is how an invitation becomes an open beta:

\`\`\`mermaid
flowchart LR
  A[Invitation list] --> B{Texts ready?}
  B -- yes --> C[Send on 14 March]
  B -- no --> D[Wait for translation]
  D --> B
  C --> E[First canvas within a day]
\`\`\`

Only the Spanish texts are still missing.`;

/**
 * Brings together a table with a right-aligned column, a numbered list with a nested one,
 * emphasis, a quote, ticked and open tasks and a bare link, so that one answer exercises them all.
 */
const FORMATS = `## Rollout at a glance

| Region | Teams | Opens |
| --- | ---: | --- |
| Nordics | 12 | 14 March |
| Iberia | 9 | 21 March |
| Central Europe | 14 | 28 March |

1. Freya confirms the **Nordic** teams
2. Ana checks the *Spanish* texts
   - the invitation
   - the first canvas

> Support is there until 18:00.

- [x] Status page
- [ ] Old importer, see https://northwind.example/importer`;

/**
 * writeLong goes through these in order and starts again after the last. The list must not become
 * empty: a remainder by zero is NaN, and every paragraph would be undefined.
 */
const PARAGRAPHS = [
  "The beta begins with forty teams, because that is as many as support can look after on one day.",
  "Most of them write everything down twice: once in the meeting and once for those who weren't there.",
  "What they ask for first is a way to find last year's decision without knowing who took it.",
  "The old importer stays for a month, so that nobody has to move on the day on which they learn.",
  "Costs stay within the plan as long as fewer than a tenth of the teams record every day.",
] as const;

/**
 * With five texts above, sixty paragraphs repeat each of them twelve times.
 */
const LONG_ANSWER_PARAGRAPHS = 60;

/**
 * Put together at the time of the call, because the address for the link is known only from the
 * turn.
 */
export const help = (turn: Turn) =>
  turn.say(`${TOPICS}

A real language model answers once an admin has added one in the [model settings](${turn.service.address}/settings/org/models).`);
export const greet = (turn: Turn) => turn.say("Hello! What shall we work on?");
export const showCode = (turn: Turn) => turn.say(CODE);
export const showDiagram = (turn: Turn) => turn.say(DIAGRAM);
export const showFormats = (turn: Turn) => turn.say(FORMATS);

/** Two texts, each with what it rests on. */
export async function showSources(turn: Turn): Promise<void> {
  // No commit stands between this text and the next, so both belong to one message, while each
  // keeps its own list of sources.
  await turn.say("The beta opens on 14 March with forty teams.", [
    {
      document_title: "Launch plan",
      document_url_with_citation: `${turn.service.address}/m/${turn.chat().canvas_id}?cited_text=14%20March`,
      cited_text: "We open the beta on 14 March with forty teams.",
    },
  ]);
  // The leading space separates this sentence from the one before, which ends in a full stop. The
  // second source has neither a title nor a quoted passage, which shows how a source looks with
  // nothing but its address.
  await turn.say(" Most teams write everything down twice, which is what they want to be rid of.", [
    {
      document_title: "Two hundred conversations",
      document_url_with_citation: "https://northwind.example/research/conversations",
      cited_text: "They write everything down twice",
    },
    { document_title: null, document_url_with_citation: "https://northwind.example/support/2026-11" },
  ]);
}

/** Writes an answer that takes about a minute, for trying what happens meanwhile. */
export async function writeLong(turn: Turn): Promise<void> {
  // The remainder picks the text: index 7 gives 7 % 5 = 2, the third paragraph.
  const paragraphs = Array.from(
    { length: LONG_ANSWER_PARAGRAPHS },
    (_, index) => PARAGRAPHS[index % PARAGRAPHS.length],
  );
  // The whole text goes to say in one call, so the pace at which it appears is decided there and
  // not here.
  await turn.say(paragraphs.join("\n\n"));
}

/** Asks what is to be in a skill, before there is one. */
export const askAboutSkill = (turn: Turn) =>
  turn.say(`What should I know how to handle? Tell me

- which task comes up again and again,
- how you do it when it goes well,
- what I should never do.

Then write **propose a skill**, and I put a first version on a card for you to change and accept.`);
