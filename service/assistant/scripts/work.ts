/*
 * Answers with what can be read off the canvas itself: its title, its number of words and its
 * beginning as the cited text. The canvas is fetched once at the start, and thought, command
 * output and answer all use that copy. A missing canvas still gets an answer, with a stock title
 * and 0 words.
 */
import { titleOf } from "../titles";
import type { Turn } from "../turn";
import { printLines } from "./commands";
import { readCanvas } from "./tools";

/** An everyday answer: a thought, a look at the canvas, a short command and a text that says where it comes from. */
export async function work(turn: Turn): Promise<void> {
  const { service } = turn;
  const canvas = service.readCanvas(turn.chat().canvas_id);
  const title = canvas?.title || "this canvas";
  // Splitting " a b " gives empty strings at both ends; the filter drops them, which leaves 2
  // words.
  const words = canvas?.content.split(/\s+/).filter(Boolean).length ?? 0;

  await turn.think(
    `Before I answer I want to see what ${title} says about it. If it names a date or somebody who looks after it, that belongs into the answer.`,
  );
  await readCanvas(turn, title);
  await printLines(turn, "Counting the words", "wc -w canvas.md", [`${words} canvas.md`], 1500);

  const question = titleOf(turn.question.text);
  // An empty question title makes the && give an empty string, so the "for" part disappears.
  await turn.say(`I went through **${title}**${question && ` for “${question}”`}: it has ${words} words.`, [
    {
      document_title: title,
      document_url_with_citation: `${service.address}/m/${turn.chat().canvas_id}`,
      cited_text: canvas?.content.slice(0, 120) ?? "",
    },
  ]);
  await turn.say(`

You can count them yourself:

\`\`\`sh
# Without the frontmatter
sed '1{/^---$/,/^---$/d}' canvas.md | wc -w
\`\`\`

I'm a script, and this is all that I know to say to your question. Write **help** to see what more I can show.`);
}
