export type MentionKind = "user" | "agent" | "group" | "audience";

/** A mention as it stands in the text of a message. */
export interface MentionToken {
  readonly kind: MentionKind;
  /** The id of the person, the group or the assistant, or the name of an audience. */
  readonly target: string;
  /** The name that the writer saw; empty when the text doesn't say it. */
  readonly fallbackLabel: string;
  /** The piece of text from which the mention was read. */
  readonly token: string;
}

const TOKEN = /<(user|agent|group|audience):([^\s<>/]+)(?:\/([^<>\r\n]*))?>/g;

/** Signs that would end the token, an address in markdown or a cell of its tables, and the escape sign itself. */
const UNSAFE = /[\s\p{Cc}<>/|%]/gu;

/** Cuts a text at its mentions. A text without any is the only piece. */
export function parseMentionTokens(text: string): (string | MentionToken)[] {
  const pieces: (string | MentionToken)[] = [];
  let end = 0;
  for (const match of text.matchAll(TOKEN)) {
    const [token, kind, target = "", label = ""] = match;
    if (match.index > end) pieces.push(text.slice(end, match.index));
    pieces.push({
      kind: kind as MentionKind,
      target: unescapePart(target),
      fallbackLabel: unescapePart(label),
      token,
    });
    end = match.index + token.length;
  }
  if (end < text.length || pieces.length === 0) pieces.push(text.slice(end));
  return pieces;
}

/** Whether a text mentions people. The assistant doesn't count: it reads along anyway. */
export function hasMention(text: string): boolean {
  return parseMentionTokens(text).some((piece) => typeof piece !== "string" && piece.kind !== "agent");
}

export function mentionsAssistant(text: string): boolean {
  return parseMentionTokens(text).some((piece) => typeof piece !== "string" && piece.kind === "agent");
}

/**
 * Writes a mention, such as `<user:user_01/Ana%20Ruiz>`. Markdown takes it for an address, whatever the name holds,
 * so that nothing inside it turns into emphasis or a link of its own.
 */
export function userMentionToken(kind: MentionKind, target: string, fallbackLabel = ""): string {
  const label = fallbackLabel && `/${escapePart(fallbackLabel)}`;
  return `<${kind}:${escapePart(target)}${label}>`;
}

function escapePart(text: string): string {
  return text.replaceAll(UNSAFE, encodeURIComponent);
}

/** Texts that weren't written here may hold a bare percent sign. */
function unescapePart(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
