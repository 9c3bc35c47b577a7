import { detectLinks } from "@/client/core/links/link-detector";
import { emojiShortcodePattern } from "./emoji-shortcodes";
import emojisAddress from "./slack-emojis.generated.json?url";

// This module is loaded when a message first needs it: the table is large.

/** Of each name the plain emoji, then its variants for skin tones 2 to 6. */
type EmojiTable = ReadonlyMap<string, readonly string[]>;

interface TextTree {
  readonly type: string;
  value?: string;
  readonly children?: readonly TextTree[];
}

/** A markdown plugin that writes emoji for their shortcodes, in texts only: code and addresses stay as they are. */
export type MessageEmojiPlugin = () => (tree: TextTree) => void;

export async function loadMessageEmojiPlugin(): Promise<MessageEmojiPlugin> {
  const response = await fetch(emojisAddress);
  if (!response.ok) throw new Error(`Failed to load chat emoji: ${response.status}`);
  const { emojis } = (await response.json()) as { emojis: Record<string, string[]> };
  const table: EmojiTable = new Map(Object.entries(emojis));
  return () => (tree) => replaceInTexts(tree, table);
}

function replaceInTexts(node: TextTree, table: EmojiTable): void {
  if (node.type === "text" && node.value?.includes(":")) node.value = replaceShortcodes(node.value, table);
  for (const child of node.children ?? []) replaceInTexts(child, table);
}

function replaceShortcodes(text: string, table: EmojiTable): string {
  const links = detectLinks(text);
  return text.replace(new RegExp(emojiShortcodePattern, "g"), (match, name: string, tone, start: number) => {
    const isInLink = links.some((link) => start < link.lastIndex && start + match.length > link.index);
    const variant = tone ? Number(tone) - 1 : 0;
    return (isInLink ? undefined : table.get(name)?.[variant]) ?? match;
  });
}
