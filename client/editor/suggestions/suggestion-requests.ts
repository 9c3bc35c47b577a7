import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { SuggestionFetcher } from "@/client/editor/canvas-editor/server-suggestions";
import { cursorMarkdownContext } from "./markdown-context";

/** A change counts as typed so long after the key. */
const ARMED_MS = 250;
/** Somebody who pauses for so long may want to be helped on. */
const PAUSE_MS = 400;

interface Candidate {
  readonly doc: Node;
  readonly selectionFrom: number;
}

interface PendingSuggestionRequest {
  readonly abortController: AbortController;
  /** The line for which the text is meant, and the caret's place in it. */
  readonly baselineTextblock: Node;
  readonly baselineOffsetInTextblock: number;
}

interface Answers {
  readonly show: (text: string, from: number) => void;
  readonly clear: () => unknown;
  readonly isShown: () => boolean;
}

/** Asks for a continuation when somebody pauses while writing. There is one request at most, and only the last counts. */
export class SuggestionRequests {
  readonly #editor: Editor;
  readonly #fetchSuggestion: SuggestionFetcher;
  readonly #answers: Answers;
  #pendingRequest: PendingSuggestionRequest | undefined;
  #lastRequestedCandidate: Candidate | undefined;
  #autoTriggerArmTimeout: ReturnType<typeof setTimeout> | undefined;
  #autoRequestTimeout: ReturnType<typeof setTimeout> | undefined;

  constructor(editor: Editor, fetchSuggestion: SuggestionFetcher, answers: Answers) {
    this.#editor = editor;
    this.#fetchSuggestion = fetchSuggestion;
    this.#answers = answers;
  }

  /** Asks at the caret. Answers whether there was anything to ask. */
  request(): boolean {
    const { isEditable, state } = this.#editor;
    const { $from } = state.selection;
    const context = isEditable && $from.parent.isTextblock ? cursorMarkdownContext(this.#editor) : null;
    if (!context) return false;
    this.#pendingRequest?.abortController.abort();
    const request: PendingSuggestionRequest = {
      abortController: new AbortController(),
      baselineTextblock: $from.parent,
      baselineOffsetInTextblock: $from.parentOffset,
    };
    this.#pendingRequest = request;
    const body = {
      before_cursor: context.beforeCursorMarkdown,
      after_cursor: context.afterCursorMarkdown,
    };
    const start = performance.now();
    this.#fetchSuggestion(body, { signal: request.abortController.signal }).then(
      (answer) => this.#finish(request, answer?.text ?? ""),
      (error) => {
        if (!request.abortController.signal.aborted) {
          const ms = Math.round(performance.now() - start);
          appBridge.logger.error("[Suggestion] Request failed", { ms, error });
        }
        this.#finish(request, "");
      },
    );
    return true;
  }

  /** A key that writes something lets the change that follows count as typed; any other one doesn't. */
  arm(event: KeyboardEvent): void {
    clearTimeout(this.#autoTriggerArmTimeout);
    const writes = (event.key.length === 1 && !event.ctrlKey && !event.metaKey) || event.key === "Enter";
    this.#autoTriggerArmTimeout = writes ? setTimeout(() => this.#disarm(), ARMED_MS) : undefined;
  }

  /** The document has changed: when it was by typing, a pause from now on leads to a request. */
  documentChanged(): void {
    if (this.#autoTriggerArmTimeout === undefined) return;
    this.#disarm();
    if (!this.#isWaitedFor()) return;
    const candidate = this.#candidate();
    clearTimeout(this.#autoRequestTimeout);
    this.#autoRequestTimeout = setTimeout(() => {
      const isStill = isSame(candidate, this.#candidate()) && this.#isWaitedFor();
      if (!isStill || isSame(candidate, this.#lastRequestedCandidate)) return;
      this.#lastRequestedCandidate = candidate;
      this.request();
    }, PAUSE_MS);
  }

  /** The user has gone on: no answer is wanted any more. */
  dismiss(): void {
    clearTimeout(this.#autoRequestTimeout);
    this.#pendingRequest?.abortController.abort();
    this.#pendingRequest = undefined;
  }

  destroy(): void {
    this.#disarm();
    this.dismiss();
  }

  #finish(request: PendingSuggestionRequest, text: string): void {
    if (this.#editor.isDestroyed || this.#pendingRequest !== request) return;
    this.#pendingRequest = undefined;
    const { empty, $from } = this.#editor.state.selection;
    const isSamePlace =
      empty &&
      $from.parentOffset === request.baselineOffsetInTextblock &&
      $from.parent.eq(request.baselineTextblock);
    if (text && isSamePlace) this.#answers.show(text, $from.pos);
    else this.#answers.clear();
  }

  #isWaitedFor(): boolean {
    const { view, isEditable, state } = this.#editor;
    // The list of a menu that stands at the caret takes the same keys.
    const hasMenu = view.dom.hasAttribute("aria-activedescendant");
    const isWriting = isEditable && view.hasFocus() && !view.composing && state.selection.empty;
    return isWriting && !hasMenu && !this.#pendingRequest && !this.#answers.isShown();
  }

  #candidate(): Candidate {
    const { doc, selection } = this.#editor.state;
    return { doc, selectionFrom: selection.from };
  }

  #disarm(): void {
    clearTimeout(this.#autoTriggerArmTimeout);
    this.#autoTriggerArmTimeout = undefined;
  }
}

function isSame(one: Candidate, other: Candidate | undefined): boolean {
  return one.doc === other?.doc && one.selectionFrom === other.selectionFrom;
}
