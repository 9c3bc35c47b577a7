/*
 * Sows a few finished documents, written out in Markdown, that between them cover length, tables,
 * task lists, a diagram and folded text. Each goes through sowCanvas, which also gives it a chat.
 * Their ids are fixed and exported, so that other seeds can point to a document without looking it
 * up.
 */
import type { ServiceContext } from "../context";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "./canvas-seed";
import { interviewNotes } from "./interview-notes";

/**
 * Changing the name inside canvasId changes the stored id and every link that is built from it.
 */
export const INTERVIEW_NOTES = canvasId("interviewnotes");
export const ROLLOUT = canvasId("rollout");
export const HANDBOOK = canvasId("handbook");

/**
 * Folder and grants may be missing. The rollout has only a folder and the handbook only a grant,
 * and either is enough for sowCanvas to mark the chat beside it as shared. The texts are template
 * strings, so a backtick needs a backslash, and a doubled backslash leaves a single one in the
 * Markdown: that keeps the bar in the cell with 18:00 from starting a new column.
 */
const CANVASES: CanvasSeed[] = [
  {
    id: INTERVIEW_NOTES,
    title: "Two hundred conversations",
    creator_id: "user_leila",
    folder: "folder_research",
    grants: [EVERYONE],
    updated_at: "2026-11-27T15:40:00.000Z",
    content: interviewNotes(),
  },
  {
    id: ROLLOUT,
    title: "Rollout by region",
    creator_id: "user_freya",
    folder: "folder_product",
    updated_at: "2026-11-20T09:15:00.000Z",
    content: `Who gets the beta when, and what has to be ready before.

| Region | Teams | Opens | Owner | Waits for |
| --- | --- | --- | --- | --- |
| Nordics | 12 | 14 March | [@Freya Jensen](/users/user_freya) | nothing |
| Iberia | 9 | 21 March | [@Ana Ruiz](/users/user_ana) | Spanish texts |
| Central Europe | 14 | 28 March | [@Jonas Weber](/users/user_jonas) | **the new importer** |
| Americas | 5 | 11 April | [@Ethan Brooks](/users/user_ethan) | support until 18:00 \\| 21:00 |

## What we watch

| Measure | Good | Look closer | Stop |
| --- | --- | --- | --- |
| First canvas within a day | over 70 % | 50 to 70 % | under 50 % |
| Crashes a thousand hours | under 1 | 1 to 5 | over 5 |
| Answers within an hour | \`>= 95 %\` | \`>= 80 %\` | less |

## Before each opening

- [x] Texts read by somebody who speaks the language
- [ ] Support knows the three questions that everybody asks
- [ ] The way back is tried out, *not only written down*
`,
  },
  {
    id: HANDBOOK,
    title: "How we work",
    creator_id: "user_sofia",
    grants: [{ ...EVERYONE, permission_level: "viewer" }],
    updated_at: "2026-11-12T13:00:00.000Z",
    content: `Everybody may read this. Sofia and the people team keep it up to date.

## Decisions

> Whoever does the work decides. Whoever is affected is asked first.

\`\`\`mermaid
graph LR
  Question --> Draft
  Draft --> Comments
  Comments --> Decision
  Decision --> Canvas
\`\`\`

## Days

1. Mornings are quiet: no meetings before eleven
2. Fridays end with a look at what shipped
3. Nobody answers at night

<details>
<summary>And when something burns?</summary>

Call whoever is on duty. The number stands in the channel's topic.

</details>

---

Questions go to [@Sofia Lindqvist](/users/user_sofia).
`,
  },
];

/** Documents to try the editor on: a very long one, one with tables, one that most people can only read. */
export function seedDocuments({ store }: ServiceContext): void {
  store.transaction(() => {
    // No organization is passed, so the canvases go to Northwind, the default.
    for (const canvas of CANVASES) sowCanvas(store, canvas);
  });
}
