/*
 * Renders chat markdown from fixed texts: a full answer, a diagram, citations, mentions and a
 * one-line form, and finally an answer that grows as if it were being streamed. The first five are
 * plain strings passed to ChatMarkdown. GrowingAnswer alone holds state: it reveals a longer and
 * longer slice of the joined texts on a timer.
 */
import { useEffect, useState } from "react";
import { ChatMarkdown } from "@/client/chat/markdown/chat-markdown";
import { appendCitationMarkers } from "@/client/chat/transcript/citation-markers";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { env } from "@/shared/env/page-env";

/**
 * Appears in the texts both bare and as the target of a markdown link, so both forms of a canvas
 * address are covered.
 */
const CANVAS = `${env.KORVEL_WEB_BASE_URL}/m/memo_01h455vb4pex5vsknk084sn02q`;

/**
 * The backticks and code fences are escaped because the text is itself a template literal. One
 * fence names a language and the other does not.
 */
const ANSWER = `# Launch plan

I read the plan and the **three open questions**. Two of them have issues already, so I only propose one more.

The status page is \`unowned\`; see [the draft](https://example.com/draft) or ${CANVAS}.

## What is left

1. Set up the status page
2. Decide on the importer:
   - keep it for a month
   - or remove it with the beta

### Who does what

| Task | Owner | Due |
| --- | --- | --- |
| Status page | Ana | Friday |
| Importer | Ben | Monday |

> Costs stay within the plan.

\`\`\`ts
// Opens the beta on the day of the launch.
export function isOpen(now: Date): boolean {
  return now >= new Date("2026-03-14") && teams.length < 40;
}
\`\`\`

\`\`\`
npm start
\`\`\`

---

- [x] Read the plan
- [ ] Find an owner :wave:`;

const DIAGRAM = `The road of a release:

\`\`\`mermaid
flowchart LR
  A[Plan] --> B{Approved?}
  B -->|yes| C[Beta]
  B -->|no| A
\`\`\`

Ask me for more.`;

/**
 * Mentions have the form kind, id and name inside angle brackets. The name is percent-encoded, so
 * "Ana%20Ruiz" stands for "Ana Ruiz".
 */
const QUESTION = `<user:user_unknown/Ana%20Ruiz> and <group:group_1/Design>, does [Launch plan](${CANVAS}) still hold?
<agent:korvel/Korvel>, tell <audience:here/here> what ${CANVAS} lacks.`;

const CITED = `${appendCitationMarkers("The beta opens on 14 March with forty teams.", [1, 2])}

${appendCitationMarkers("Support stays closed on the weekend.", [3, 4])}`;

/**
 * The entries grow sparser: the first has a title and a passage with markdown, the second a short
 * passage, the third a null title and no passage at all.
 */
const citations = [
  {
    document_url_with_citation: "https://www.notion.so/launch?cited_text=opens",
    document_title: "Launch plan for the spring",
    cited_text:
      "We open the beta on **14 March** with forty teams.\n\n- Ana owns the list\n- Ben owns the page",
  },
  { document_url_with_citation: "https://example.com/teams", document_title: "Teams", cited_text: "Forty." },
  { document_url_with_citation: "https://example.com/support", document_title: null },
];

function ChatTexts() {
  const column = "block max-w-[400px]";
  return (
    <>
      <Specimen title="An answer" className={column}>
        <ChatMarkdown content={ANSWER} isUserMessage={false} />
      </Specimen>
      <Specimen title="An answer with a diagram" className={column}>
        <ChatMarkdown content={DIAGRAM} isUserMessage={false} />
      </Specimen>
      <Specimen title="An answer with citations" note="Rest on one to read the passage." className={column}>
        <ChatMarkdown content={CITED} citations={citations} isUserMessage={false} />
      </Specimen>
      <Specimen title="A message with mentions and links" className={column}>
        <ChatMarkdown content={QUESTION} isUserMessage />
      </Specimen>
      <Specimen title="On one line" className={`${column} truncate`}>
        <ChatMarkdown content={ANSWER} isUserMessage={false} singleLine />
      </Specimen>
      <Specimen title="An answer that grows" className={column}>
        <GrowingAnswer />
      </Specimen>
    </>
  );
}

const LONG_ANSWER = `${ANSWER}\n\n${DIAGRAM}`;
const STEP_MS = 20;
/**
 * Four characters every 20 ms make at most 200 characters a second.
 */
const STEP_LENGTH = 4;

function GrowingAnswer() {
  const [length, setLength] = useState(0);
  // Length 0 means not started and a length at or past the end means finished; only between the
  // two does the text grow.
  const isStreaming = length > 0 && length < LONG_ANSWER.length;
  useEffect(() => {
    if (!isStreaming) return undefined;
    // Each run schedules a single step, and the changed length triggers the next run. Lengths go
    // 1, 5, 9 and so on and may pass the end by up to three, which slice tolerates.
    const timer = setTimeout(() => setLength(length + STEP_LENGTH), STEP_MS);
    // Cancels the pending step, so a press on the button in mid-flow restarts the text without an
    // old timer jumping it ahead, and none fires after unmount.
    return () => clearTimeout(timer);
  }, [isStreaming, length]);
  // The button sets the length to 1 rather than 0, because 0 counts as not started and would
  // schedule nothing.
  return (
    <>
      <Button variant="outline" size="sm" analyticsId={null} onClick={() => setLength(1)}>
        Write
      </Button>
      <ChatMarkdown
        content={LONG_ANSWER.slice(0, length)}
        isStreaming={isStreaming}
        isUserMessage={false}
        className="mt-4"
      />
    </>
  );
}

export default { title: "Chat texts", view: ChatTexts };
