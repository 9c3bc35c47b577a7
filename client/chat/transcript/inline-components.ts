/*
 * Cuts korvel tags out of the assistant's text and turns them into transcript items. One scan
 * finds code and tags together, so a tag inside code is passed over as part of that code. The
 * attributes of each opening tag decide which block it becomes, and the text between tags is
 * trimmed and kept with the citations. A last pass gives the pieces their ids and gathers
 * neighbouring prompts in one form.
 */
import type {
  AgentPrompt,
  ChatTranscriptItem,
  InlineComponentBlock,
  PromptType,
  TranscriptTextBlock,
} from "./transcript-item";

/**
 * A fence that is never closed reaches to the end of the text. `(?![\s\S])` marks that end, since
 * `$` also matches at line ends under the "m" flag.
 */
const FENCED_CODE =
  /^[ \t>]*(?<fence>`{3,}|~{3,})[^`\n]*\n[\s\S]*?(?:^[ \t>]*\k<fence>[`~]*[ \t]*$|(?![\s\S]))/;
/**
 * The closing backticks must be as many as the opening ones, and the span can't cross a blank
 * line, so a stray backtick doesn't hide a tag in a later paragraph.
 */
const CODE_SPAN = /(?<!`)(?<ticks>`+)(?!`)(?:(?!\n[ \t]*\n)[\s\S])*?(?<!`)\k<ticks>(?!`)/;
/** The start or end of a component. One that is still being written reaches to the end of the text. */
const COMPONENT =
  /<(?<slash>\/?)korvel(?=[\s/>]|(?![\s\S]))(?<attributes>(?:=\s*(?:"[^"]*"|'[^']*')|=(?!\s*["'])|[^>=])*)(?:(?<close>>)|=[\s\S]*|(?![\s\S]))/;
/** Code is read too, since a component in it is an example. */
const CODE_OR_COMPONENT = new RegExp(
  [FENCED_CODE, CODE_SPAN, COMPONENT].map(({ source }) => source).join("|"),
  "gm",
);
const ATTRIBUTE = /([^\s"'>/=]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'=<>`]+)))?/g;

/**
 * The Record type makes the compiler ask for an entry here whenever PromptType grows.
 */
const PROMPT_TYPES: Readonly<Record<PromptType, true>> = {
  text: true,
  schedule: true,
  submit: true,
  slack_channel: true,
  github_repo: true,
  linear_team: true,
  discord_channel: true,
  microsoft_teams_channel: true,
};

const ENTITIES: Readonly<Record<string, string>> = { amp: "&", lt: "<", gt: ">", quot: '"', apos: "'" };

type Prompt = { readonly type: "prompt" } & AgentPrompt;
type Attributes = ReadonlyMap<string, string>;

export function hasInlineComponents(text: string): boolean {
  return text.includes("<korvel");
}

/** Takes the components out of the assistant's text; what stands around them stays as it was written. */
export function splitInlineComponents(
  base: Omit<ChatTranscriptItem, "block">,
  { text, citations }: TranscriptTextBlock,
): ChatTranscriptItem[] {
  const pieces: (TranscriptTextBlock | InlineComponentBlock | Prompt)[] = [];
  const addText = (words: string) => {
    if (words.trim() !== "")
      pieces.push({ type: "text", text: words.trim(), ...(citations && { citations }) });
  };

  let cursor = 0;
  for (const { 0: match, index, groups } of text.matchAll(CODE_OR_COMPONENT)) {
    // The group is undefined only when code matched; a tag without attributes gives "". The cursor
    // stays put, so the code goes out with the text around it.
    if (groups?.attributes === undefined) continue;
    addText(text.slice(cursor, index));
    cursor = index + match.length;
    // Closing tags and tags still being written are cut from the text but add no piece.
    if (groups.close && !groups.slash) pieces.push(parseInlineComponent(readAttributes(groups.attributes)));
  }
  addText(text.slice(cursor));
  return groupPrompts(pieces, base);
}

function parseInlineComponent(attributes: Attributes): InlineComponentBlock | Prompt {
  // A type of " " becomes "" here, so a connection with it ends up as unknown.
  const type = attributes.get("type")?.trim();
  const email = attributes.get("email");
  const kind = attributes.get("component") ?? attributes.get("action");
  if (kind === "connection" && type) return { type: "connection", connection: { type } };
  if (kind === "feedback" || kind === "support") return { type: "feedback", feedback: { action: kind } };
  if (kind === "invite" && email) {
    const name = attributes.get("name");
    return { type: "invite", invite: { email, ...(name && { name }) } };
  }
  const prompt = kind === "prompt" ? readPrompt(type, attributes) : undefined;
  return prompt ?? { type: "unknown_korvel_component" };
}

function readPrompt(type: string | undefined, attributes: Attributes): Prompt | undefined {
  // Only a submit prompt may lack a question; any other prompt without one becomes an unknown
  // component.
  const question = attributes.get("question") ?? (type === "submit" ? "_submit" : undefined);
  if (question === undefined || !isPromptType(type)) return undefined;
  const rruleExpression = type === "schedule" && attributes.get("rrule_expression");
  return { type: "prompt", prompt: type, question, ...(rruleExpression && { rruleExpression }) };
}

function isPromptType(type: string | undefined): type is PromptType {
  // Looking at own keys only keeps inherited names such as "toString" from passing as prompt
  // types.
  return type !== undefined && Object.hasOwn(PROMPT_TYPES, type);
}

/** Questions that follow each other share one form. */
function groupPrompts(
  pieces: readonly (TranscriptTextBlock | InlineComponentBlock | Prompt)[],
  base: Omit<ChatTranscriptItem, "block">,
): ChatTranscriptItem[] {
  const items: ChatTranscriptItem[] = [];
  // The list inside the last form's block; later prompts are pushed into it after the item is
  // already in `items`. Blank text between two tags was dropped earlier, so it doesn't part them.
  let form: AgentPrompt[] | undefined;
  let forms = 0;
  for (const [index, piece] of pieces.entries()) {
    if (piece.type !== "prompt") {
      form = undefined;
      items.push({ ...base, id: `${base.id}-${index + 1}`, block: piece });
      continue;
    }
    if (!form) {
      form = [];
      // Forms are numbered among themselves, so text before a form doesn't change its id.
      forms++;
      const block = { type: "prompt_group", prompts: form } as const;
      items.push({ ...base, id: `${base.id}-prompt-group-${forms}`, block });
    }
    const { type: _, ...prompt } = piece;
    form.push(prompt);
  }
  return items;
}

function readAttributes(text: string): Attributes {
  return new Map(
    Array.from(text.matchAll(ATTRIBUTE), ([, name = "", double, single, bare]) => [
      name.toLowerCase(),
      decodeEntities(double ?? single ?? bare ?? ""),
    ]),
  );
}

function decodeEntities(text: string): string {
  // One pass decodes each entity once: "&amp;lt;" becomes "&lt;", not "<".
  return text.replaceAll(
    /&(?:#(\d+)|#x([\da-f]+)|(amp|lt|gt|quot|apos));/gi,
    (entity, decimal, hex, name) => {
      if (name) return ENTITIES[name.toLowerCase()] ?? entity;
      const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
      // String.fromCodePoint throws above 0x10ffff, so such an entity stays as written.
      return code <= 0x10ffff ? String.fromCodePoint(code) : entity;
    },
  );
}
