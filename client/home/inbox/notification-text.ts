import type { NotificationRichText, NotificationTextPart } from "@/api/types";
import type { MarkdownNode, MarkdownParent } from "@/client/core/mentions/mention-nodes";
import { userMentionToken } from "@/shared/mentions/mention-tokens";

/** A notification's text as markdown, in which texts that must be read as they are have stand-ins. */
export interface NotificationMarkdown {
  readonly markdown: string;
  readonly plainTextByPlaceholder: ReadonlyMap<string, string>;
}

export function inboxNotificationMarkdown({ parts }: NotificationRichText): NotificationMarkdown {
  const everything = JSON.stringify(parts);
  const plainTextByPlaceholder = new Map<string, string>();
  const standIn = ({ plain_text }: NotificationTextPart, index: number) => {
    let placeholder = `KORVELNOTIFICATIONPLAINTEXTPART${index}END`;
    // Grows until it is unique: if "…PART1END" occurs anywhere, "…PART1ENDX" is tried next.
    while (everything.includes(placeholder)) placeholder += "X";
    plainTextByPlaceholder.set(placeholder, plain_text);
    return placeholder;
  };
  const markdown = parts.map((part, index) => {
    switch (part.type) {
      case "text":
        return part.text ?? part.plain_text;
      case "user_reference":
        // A mention needs both the id and a label. An empty label still counts as one, an empty id
        // doesn't.
        return part.user_id && typeof part.fallback_label === "string"
          ? userMentionToken("user", part.user_id, part.fallback_label)
          : part.plain_text;
      case "email_reference":
        return `**${standIn(part, index)}**`;
      default:
        // Unknown kinds are shown literally, so their text can't turn into markup.
        return standIn(part, index);
    }
  });
  return { markdown: markdown.join(""), plainTextByPlaceholder };
}

/** A markdown plugin that puts the texts back in place of their stand-ins. */
export function restoreNotificationPlaceholders(texts: NotificationMarkdown["plainTextByPlaceholder"]) {
  return () => (tree: MarkdownNode) => {
    // With no names the pattern would be an empty group, which matches every text and splits it
    // into single characters.
    if (texts.size === 0) return;
    // The longest first: one may begin like another.
    const names = [...texts.keys()].sort((a, b) => b.length - a.length);
    // The group makes split keep the names among the pieces. Without a g flag, test carries no
    // position over from one text to the next.
    restoreIn(tree, new RegExp(`(${names.join("|")})`), texts);
  };
}

/**
 * Walks the tree and changes it in place. Only nodes of type text are replaced; other nodes are
 * searched through their children.
 */
function restoreIn(node: MarkdownNode, names: RegExp, texts: ReadonlyMap<string, string>): void {
  if (!node.children) return;
  const children = node.children.flatMap((child): MarkdownNode[] => {
    if (child.type !== "text" || !names.test(child.value ?? "")) {
      restoreIn(child, names, texts);
      return [child];
    }
    // "to NAME now" becomes "to ", NAME and " now". A text that is just the name splits with an
    // empty string on either side, and these are dropped.
    const pieces = (child.value ?? "").split(names).filter((piece) => piece !== "");
    // The restored text becomes a text node after parsing, so its characters are no longer read as
    // markup.
    return pieces.map((piece) => ({ type: "text", value: texts.get(piece) ?? piece }));
  });
  // The array is refilled rather than replaced, after all children have been worked out.
  (node as MarkdownParent).children.splice(0, node.children.length, ...children);
}

/**
 * Applied from top to bottom. The rules for headings, quotes and lists look for line starts, so
 * they must run before the last one folds line breaks into spaces; otherwise only the first line
 * would lose its marker. Single underscores count only with whitespace or an end of the text
 * outside them.
 */
const UNWRAPPED: readonly (readonly [RegExp, string])[] = [
  [/\[([^\]]*)\]\([^)]*\)/g, "$1"],
  [/`([^`]*)`/g, "$1"],
  [/\*\*([\s\S]*?)\*\*/g, "$1"],
  [/__([\s\S]*?)__/g, "$1"],
  [/\*([^*]*)\*/g, "$1"],
  [/(^|\s)_([^_]*)_(?=\s|$)/g, "$1$2"],
  [/~~([\s\S]*?)~~/g, "$1"],
  [/^ {0,3}#{1,6} +/gm, ""],
  [/^ {0,3}> ?/gm, ""],
  [/^ *[-*+] +/gm, ""],
  [/\s+/g, " "],
];

/** A markdown text as one line without markup. */
export function stripMarkdownSummary(markdown: string): string {
  // replaceAll throws on a pattern without the g flag, so a new rule needs it too.
  return UNWRAPPED.reduce((text, [markup, content]) => text.replaceAll(markup, content), markdown).trim();
}
