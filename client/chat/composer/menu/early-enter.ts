import type { TriggerRange } from "@/client/chat/composer/field/trigger-text";
import type { ComposerTriggerMatch } from "./detect-composer-trigger";

/** Enter, pressed before the menu had found anything. */
export interface EarlyEnter {
  /** The input's text when Enter was pressed. */
  readonly value: string;
  readonly ctrlKey: boolean;
  readonly metaKey: boolean;
  /** Pressed once more: the first one was for the menu, this one sends the message. */
  readonly isRepeated: boolean;
}

/** Whether the text that opened the menu stands where it stood, whatever was typed behind it since. */
export function isStillThere({ textNode, start, end, trigger, query }: ComposerTriggerMatch): boolean {
  return textNode.isConnected && textNode.data.slice(start, end) === trigger + query;
}

/** Puts something in place of typed text, and leaves whoever typed on since where they are. */
export function replaceBehindCaret({ textNode, end }: TriggerRange, replace: () => void): void {
  const selection = document.getSelection();
  const isBehind = selection?.focusNode === textNode && selection.focusOffset > end;
  const left = isBehind ? textNode.length - selection.focusOffset : 0;
  replace();
  const node = selection?.focusNode;
  if (isBehind && node instanceof Text) selection.collapse(node, node.length - left);
}

/** Hands the key on to the input, which it turned out to be for. */
export function pressEnter(editor: HTMLElement, { ctrlKey, metaKey }: EarlyEnter): void {
  const key = { key: "Enter", ctrlKey, metaKey, bubbles: true, cancelable: true };
  editor.dispatchEvent(new KeyboardEvent("keydown", key));
}
