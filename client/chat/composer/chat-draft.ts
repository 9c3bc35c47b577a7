import { useSyncExternalStore } from "react";
import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import { draftAdditionsKey, draftKey, noteWords } from "@/client/chat/store/chat-storage";
import type { ComposerAttachment } from "@/client/core/chat/composer-attachment";
import type { LlmOption } from "@/client/core/chat/llm-config";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { type Throttled, throttle } from "@/client/core/ui/throttle";
import { AttachmentStore } from "./attachment-store";
import { lastingAttachment } from "./lasting-attachment";
import type { MentionSharePrompt } from "./share-prompt";

const STORE_DELAY_MS = 300;

interface DraftContent {
  readonly text: string;
  readonly selectedActions: readonly SkillAction[];
}

/** The skills and files that a draft has besides its text. */
interface DraftAdditions {
  readonly selectedActions: readonly SkillAction[];
  readonly attachments: readonly ComposerAttachment[];
}

/** An earlier message that the one being written takes the place of. */
export interface EditedMessage {
  /** Gone is a message that was deleted or left the queue before its new form was sent, which becomes a new message. */
  readonly kind: "sent" | "queued" | "gone";
  readonly id: string;
  /** What was being written before. It comes back afterwards, with the attachments that wait in their store. */
  readonly setAside: DraftContent;
}

/** The content of a message that is being sent. It goes back into the composer if that fails. */
export interface SentContent {
  readonly text: string;
  readonly attachments: readonly ComposerAttachment[];
  /** The message that it takes the place of. */
  readonly edited: EditedMessage | null;
}

interface DraftState extends DraftContent {
  /** The response mode: how long the assistant is to think. */
  readonly responseMode: LlmOption | null;
  readonly edited: EditedMessage | null;
  readonly sharePrompt: MentionSharePrompt | null;
  /** A message is on its way out; a second one would be the same again. */
  readonly isSending: boolean;
  readonly isUsageOpen: boolean;
}

const EMPTY: DraftState = {
  text: "",
  selectedActions: [],
  responseMode: null,
  edited: null,
  sharePrompt: null,
  isSending: false,
  isUsageOpen: false,
};

/**
 * What somebody is writing in one chat. Whatever waits for the service keeps to the draft it began with, also when
 * another chat has come into view. After a restart it is there again, but for files that were still uploading.
 */
export class ChatDraft {
  readonly attachments = new AttachmentStore();
  readonly canvasId: string;
  readonly chatId: string;
  readonly #storeText: Throttled<[string]>;
  readonly #storeAdditions: Throttled<[]>;
  readonly #listeners = new Set<() => void>();
  #state: DraftState;
  /** What this window last wrote down or found. */
  #storedAdditions: DraftAdditions | null;

  constructor(canvasId: string, chatId: string) {
    this.canvasId = canvasId;
    this.chatId = chatId;
    const text = getStorageItem<string>({ key: draftKey(chatId) }) ?? "";
    const additions = getStorageItem<DraftAdditions>({ key: draftAdditionsKey(chatId) });
    this.#state = { ...EMPTY, text, selectedActions: additions?.selectedActions ?? [] };
    this.attachments.set(additions?.attachments ?? []);
    this.#storedAdditions = additions;

    const store = (key: string, value: unknown) => {
      setStorageItem({ key, value });
      if (value) noteWords(this);
    };
    this.#storeText = throttle((text) => store(draftKey(chatId), text || null), STORE_DELAY_MS, {
      leading: false,
    });
    const storeAdditions = () => {
      const left = this.#lastingAdditions();
      if (!left && !this.#storedAdditions) return;
      // As with the text, other windows must hear of these, not of what was added there since.
      if (!left) setStorageItem({ key: draftAdditionsKey(chatId), value: this.#storedAdditions });
      store(draftAdditionsKey(chatId), left);
      this.#storedAdditions = left;
    };
    this.#storeAdditions = throttle(storeAdditions, STORE_DELAY_MS, { leading: false });
    this.attachments.subscribe(this.#keepAdditions);
  }

  readonly get = (): DraftState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  readonly update = (changes: Partial<DraftState>): void => {
    const before = lastingContent(this.#state);
    this.#state = { ...this.#state, ...changes };
    const { text, selectedActions } = lastingContent(this.#state);
    if (text !== before.text) {
      if (text === "") {
        // Other windows hear which words leave the storage. They must be these, not what was written there since.
        this.#storeText(before.text);
        this.#storeText.flush();
      }
      this.#storeText(text);
      if (text === "") this.#storeText.flush();
    }
    if (selectedActions !== before.selectedActions) this.#keepAdditions();
    for (const tell of this.#listeners) tell();
  };

  readonly setText = (text: string): void => this.update({ text });

  /** Another window of the same person may have sent what stands here, too. */
  readonly hear = ({ key, oldValue, newValue }: StorageEvent): void => {
    if (oldValue === null || newValue !== null) return;
    if (key === draftKey(this.chatId)) this.#dropText(oldValue);
    if (key === draftAdditionsKey(this.chatId)) this.#dropAdditions(JSON.parse(oldValue));
  };

  #dropText(gone: string): void {
    const { text } = lastingContent(this.#state);
    if (text === "") return;
    if (gone === JSON.stringify(text) && !this.#state.edited) this.update({ text: "" });
    else this.#storeText(text);
  }

  #dropAdditions(gone: DraftAdditions): void {
    this.#storedAdditions = null;
    if (this.#state.edited) {
      this.#storeAdditions();
      return;
    }
    const isGone = ({ canvasId }: SkillAction) =>
      gone.selectedActions.some((one) => one.canvasId === canvasId);
    this.attachments.removeSent(gone.attachments);
    this.update({ selectedActions: this.#state.selectedActions.filter((action) => !isGone(action)) });
  }

  readonly #keepAdditions = (): void => {
    this.#storeAdditions();
    // Nobody may find again what is out.
    if (!this.#lastingAdditions()) this.#storeAdditions.flush();
  };

  /** Writes down at once what was typed or added last. */
  readonly save = (): void => {
    this.#storeText.flush();
    this.#storeAdditions.flush();
  };

  /** Ends uploads and frees what the attachments hold: what is left is what a restart would bring back. */
  readonly release = (): void => {
    this.finishEdit();
    this.save();
    this.attachments.replace(this.#lastingAttachments());
    // Whoever writes in this chat from now on stores it.
    this.#storeAdditions.cancel();
  };

  #lastingAdditions(): DraftAdditions | null {
    const { selectedActions } = lastingContent(this.#state);
    const attachments = this.#lastingAttachments();
    return selectedActions.length + attachments.length > 0 ? { selectedActions, attachments } : null;
  }

  #lastingAttachments(): ComposerAttachment[] {
    const attachments = this.#state.edited ? this.attachments.waiting : this.attachments.get();
    return attachments.filter((one) => !this.attachments.isSelection(one)).flatMap(lastingAttachment);
  }

  /** Puts an earlier message into the composer. What was being written comes back after the edit. */
  readonly beginEdit = (edited: Pick<EditedMessage, "kind" | "id">, content: DraftContent): void => {
    this.finishEdit();
    const { text, selectedActions } = this.#state;
    this.attachments.setAside();
    this.update({ ...content, edited: { ...edited, setAside: { text, selectedActions } } });
  };

  /** Brings back what was being written before the edit. */
  readonly finishEdit = (): void => {
    const { edited } = this.#state;
    if (!edited) return;
    this.attachments.bringBack(this.attachments.isSelection);
    this.update({ ...edited.setAside, edited: null });
  };

  get isEmpty(): boolean {
    const { text, selectedActions, edited } = this.#state;
    return !text.trim() && !edited && selectedActions.length + this.attachments.get().length === 0;
  }

  /** Adds what was being written in another chat, and says whether there was anything. */
  readonly takeOver = (other: ChatDraft): boolean => {
    const { edited, ...left } = other.get();
    const own = this.#state;
    const attachments = other.attachments.takeComplete();
    const text = joinTexts(edited?.setAside.text ?? "", left.text);
    if (text === "" && attachments.length + left.selectedActions.length === 0) return false;
    this.attachments.set((current) => [...current, ...attachments]);
    this.update({
      text: joinTexts(own.text, text),
      selectedActions: [...own.selectedActions, ...left.selectedActions],
    });
    other.update({ text: "", selectedActions: [], edited: null });
    return true;
  };

  /**
   * Empties the composer of a message that is out, but not of what was added to it since. An edit that was begun
   * meanwhile goes on: the message was set aside for it.
   */
  readonly clearSent = ({ text, attachments, edited }: SentContent): void => {
    const { edited: current, text: now } = this.#state;
    if (current === edited) {
      this.attachments.removeSent(attachments);
      const added = textBehind(text, now);
      if (!edited) {
        this.update({ text: added, selectedActions: [] });
        return;
      }
      this.attachments.bringBack();
      this.update({ ...edited.setAside, text: joinTexts(edited.setAside.text, added), edited: null });
    } else if (current && !edited) {
      this.attachments.removeSentFromWaiting(attachments);
      const setAside = { text: textBehind(text, current.setAside.text), selectedActions: [] };
      this.update({ edited: { ...current, setAside } });
    }
  };
}

function textBehind(sent: string, now: string): string {
  return now.startsWith(sent) ? now.slice(sent.length).replace(/^\n+/, "") : now;
}

/** Texts that were written apart, as one. */
export function joinTexts(...texts: readonly string[]): string {
  return texts.filter((text) => text.trim() !== "").join("\n\n");
}

/** An edit ends with the page: after a restart its text would be sent as a new message. */
function lastingContent(state: DraftState): DraftContent {
  return state.edited?.setAside ?? state;
}

/** What a view needs of a draft: while somebody types, only views whose part changes are drawn again. */
export function useDraft<Part>(draft: ChatDraft, select: (state: DraftState) => Part): Part {
  return useSyncExternalStore(draft.subscribe, () => select(draft.get()));
}

/** The drafts of all chats that were in view, for as long as the panel is there. */
export class ChatDrafts {
  readonly #drafts = new Map<string, ChatDraft>();

  of(canvasId: string, chatId: string): ChatDraft {
    const known = this.#drafts.get(chatId);
    if (known?.canvasId === canvasId) return known;
    const draft = new ChatDraft(canvasId, chatId);
    this.#drafts.set(chatId, draft);
    return draft;
  }

  /** The chats of a canvas in which something is being written. */
  writtenIn(canvasId: string): string[] {
    const drafts = [...this.#drafts.values()];
    return drafts
      .filter((draft) => draft.canvasId === canvasId && !draft.isEmpty)
      .map(({ chatId }) => chatId);
  }

  readonly hear = (event: StorageEvent): void => {
    for (const draft of this.#drafts.values()) draft.hear(event);
  };

  readonly save = (): void => {
    for (const draft of this.#drafts.values()) draft.save();
  };

  readonly release = (): void => {
    for (const draft of this.#drafts.values()) draft.release();
  };
}
