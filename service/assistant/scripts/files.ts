/*
 * Makes files and hands them to the chat through makeFile. Words in the question decide whether
 * showFile gives the canvas as Markdown or HTML, a sample presentation, or a table of regions, and
 * its call is finished before the file is handed over. The picture is a bar chart that is built
 * once, when the module loads.
 */
import { readFileSync } from "node:fs";
import { html } from "hono/html";
import { copyName } from "../../sandbox/copy-names";
import { makeFile } from "../make-file";
import type { Turn } from "../turn";

const TEAMS = `region,teams,opens
Nordics,12,2027-03-14
Iberia,9,2027-03-21
Central Europe,14,2027-03-28
Americas,5,2027-04-11
`;

/**
 * The same numbers as the teams column above, in the same order; a change there has to be made
 * here too.
 */
const BARS = [12, 9, 14, 5] as const;
/**
 * A team is 9 units high, and the bars stand on y = 160. The third, with 14 teams, is 126 high and
 * starts at x = 170, y = 34. From 18 teams on, a bar would reach beyond the upper edge.
 */
const CHART = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 180" width="640" height="360">
<rect width="320" height="180" fill="#f6f5f2"/>
${BARS.map((teams, index) => `<rect x="${30 + index * 70}" y="${160 - teams * 9}" width="50" height="${teams * 9}" rx="4" fill="#4b5bd6"/>`).join("\n")}
</svg>`;

interface Output {
  readonly name: string;
  /**
   * Text for what is made here, raw bytes for the sample that is read from disk.
   */
  readonly bytes: Uint8Array | string;
  readonly words: string;
}

/** A file that the assistant has made. */
export async function showFile(turn: Turn): Promise<void> {
  const { name, bytes, words } = outputOf(turn);
  const callId = await turn.call("create_file", { path: name, tool_caption: `Writing ${name}` });
  await turn.pause(500);
  await turn.finish({ callId, name: "create_file", output: "Created" });
  makeFile(turn, "file_created", name, bytes);
  await turn.say(words);
}

/**
 * The first match wins: a question with both "document" and "web page" gets the Markdown file, and
 * one with none of the words gets the table.
 */
function outputOf({ service, chat, question }: Turn): Output {
  const canvas = service.readCanvas(chat().canvas_id);
  const title = canvas?.title || "Untitled canvas";
  const name = copyName(title, () => false);
  const text = canvas?.content ?? "";
  if (/\bdocument\b/i.test(question.text)) {
    return { name: `${name}.md`, bytes: text, words: "Here is the canvas as a document." };
  }
  if (/\bweb page\b/i.test(question.text)) {
    return { name: `${name}.html`, bytes: pageOf(title, text), words: "Here is the canvas as a web page." };
  }
  if (/\bpresentation\b/i.test(question.text)) {
    // Resolved against this module, so the working directory of the process doesn't matter.
    const bytes = readFileSync(new URL("../../seeds/sample-files/season.pptx", import.meta.url));
    const words =
      "I answer from a script and have only this sample. A model would make slides of your canvas.";
    return { name: "Sample.pptx", bytes, words };
  }
  return { name: "teams.csv", bytes: TEAMS, words: "Here are the teams by region, ready for a spreadsheet." };
}

/** Headings and paragraphs; the rest stands there as it is written. */
function pageOf(title: string, text: string): string {
  const blocks = text.split(/\n{2,}/).map((block) => {
    // Matches only a block of a single line, as the dot stops at a line break. "## Plan" becomes a
    // heading, whatever its level, while "## Plan" with text right below it stays a paragraph.
    const heading = /^#+ (.*)$/.exec(block)?.[1];
    return heading ? html`<h2>${heading}</h2>` : html`<p>${block}</p>`;
  });
  // The html tag escapes the title and the text of the canvas, and puts in the blocks as they are,
  // since they come from the same tag.
  return String(html`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<title>${title}</title>
<style>body { max-width: 42rem; margin: 3rem auto; font: 1rem/1.6 sans-serif } p { white-space: pre-line }</style>
${blocks}
</html>`);
}

/** Makes a picture and shows it in the chat. */
export async function showPicture(turn: Turn): Promise<void> {
  await turn.say("The regions side by side:");
  // Closes the message with the sentence before the picture is added.
  turn.commit();
  makeFile(turn, "file_display", "regions.svg", CHART);
}
