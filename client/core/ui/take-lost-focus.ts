import { answeredQuestion, focusAfterWait } from "./focus-after-wait";

/** Gives the focus to an element if what had it is gone, or is only a question that is closing. */
export function takeLostFocus(element: HTMLElement | null): void {
  focusAfterWait(element, answeredQuestion());
}
