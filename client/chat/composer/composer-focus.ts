import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { placeCaretAtEnd } from "./field/caret";

interface AwaitedComposer {
  readonly chatId: string;
  /** The element that had the focus when the composer was asked for. */
  readonly asker: Element | null;
}

let awaited: AwaitedComposer | undefined;

/** Lets a chat's composer have the focus as soon as it is there, unless somebody has gone on elsewhere by then. */
export function focusComposerOf(chatId: string): void {
  awaited = { chatId, asker: document.activeElement };
}

/** Whether the composer of this chat was asked for and may have the focus. True once. */
export function takeComposerFocus(chatId: string): boolean {
  if (awaited?.chatId !== chatId) return false;
  const { asker } = awaited;
  awaited = undefined;
  return isFocusFree(asker);
}

/** Marks what stands around the field in which the messages of the chat in view are written. */
export const COMPOSER_MARK = { "data-chat-composer": "" };

/** Lets people write in the chat in view. False if there is none. */
export function focusShownComposer(): boolean {
  const fields = document.querySelectorAll<HTMLElement>("[data-chat-composer] [role=textbox]");
  const shown = [...fields].find((field) => field.isContentEditable && field.checkVisibility());
  if (shown) placeCaretAtEnd(shown);
  return shown !== undefined;
}

export function isInComposer(element: Element | null): boolean {
  return Boolean(element?.closest("[data-chat-composer]"));
}
