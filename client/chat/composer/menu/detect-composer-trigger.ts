import type { TriggerRange } from "@/client/chat/composer/field/trigger-text";

export type ComposerTrigger = "@" | "/";

/** The text before the caret that opened the menu, such as "@an". */
export interface ComposerTriggerMatch extends TriggerRange {
  readonly trigger: ComposerTrigger;
  readonly query: string;
  /** Nothing was typed: the button beside the input opened the menu. */
  readonly fromButton: boolean;
}

/** A sign that begins a word opens a menu, and what follows it is searched there. */
export function detectComposerTrigger(
  editor: HTMLElement,
  { allowCommands }: { readonly allowCommands: boolean },
): ComposerTriggerMatch | null {
  const selection = document.getSelection();
  const textNode = selection?.anchorNode;
  if (!selection?.isCollapsed || !(textNode instanceof Text) || !editor.contains(textNode)) return null;
  const end = selection.anchorOffset;
  const text = textNode.data.slice(0, end);
  const start = Math.max(text.lastIndexOf("@"), allowCommands ? text.lastIndexOf("/") : -1);
  if (start === -1 || /\S$/.test(text.slice(0, start))) return null;
  const trigger = text[start] as ComposerTrigger;
  const query = text.slice(start + 1);
  // People have a first and a last name; commands are one word.
  if ((trigger === "/" ? /\s/ : /[\r\n]/).test(query)) return null;
  return { trigger, query, textNode, start, end, fromButton: false };
}

export function isSameMatch(a: ComposerTriggerMatch | null, b: ComposerTriggerMatch | null): boolean {
  if (!a || !b) return a === b;
  return a.textNode === b.textNode && a.start === b.start && a.trigger === b.trigger && a.query === b.query;
}
