/*
 * Turns the events of a voice session into a list of who said what. `handle` works out the id and
 * text for each event, and `#write` replaces the entry with that id or puts a new one in its
 * place. Events without an id share a numbered local one until the next answer or turn begins.
 * Each write makes a new `entries` array, so a changed reference means changed content.
 */
import type { VoiceEvent } from "./voice-events";

export interface RealtimeTranscriptEntry {
  readonly id: string;
  readonly role: "user" | "assistant";
  readonly text: string;
}

/** All that was said in a voice session, in the order of the conversation. */
export class VoiceTranscript {
  entries: readonly RealtimeTranscriptEntry[] = [];
  #lastNumber = 0;
  /** The entries that are being written, where the voice service names none. */
  #assistantId: string | undefined;
  #userId: string | undefined;
  /**
   * Unlike an answer, whose text is looked up by id, the user's words are gathered here, so a new
   * turn has to clear them.
   */
  #userText = "";
  /** The next words of the user begin a new turn. */
  #isNewTurn = false;

  handle(event: VoiceEvent): void {
    switch (event.type) {
      case "response.created":
        this.#assistantId = undefined;
        break;
      case "response.output_audio_transcript.delta": {
        const id = this.#assistantEntry(event);
        this.#write({ id, role: "assistant", text: this.#textOf(id) + event.delta });
        break;
      }
      case "response.output_audio_transcript.done":
        this.#write({ id: this.#assistantEntry(event), role: "assistant", text: event.transcript });
        break;
      case "input_audio_buffer.committed":
        this.#userId = undefined;
        this.#userText = "";
        this.#isNewTurn = true;
        // Claims the turn's place at once, because an answer may start before the words are
        // recognised. They later replace the empty text under the same id.
        this.#write({ id: this.#userEntry(event.item_id), role: "user", text: "" }, event.previous_item_id);
        break;
      case "conversation.item.input_audio_transcription.delta":
        if (!event.delta) break;
        this.#userText = this.#isNewTurn ? event.delta : this.#userText + event.delta;
        this.#writeUser(event.item_id);
        break;
      case "conversation.item.input_audio_transcription.completed":
        this.#userText = event.transcript;
        this.#writeUser(event.item_id);
        break;
    }
  }

  #writeUser(itemId: string | undefined): void {
    this.#isNewTurn = false;
    this.#write({ id: this.#userEntry(itemId), role: "user", text: this.#userText });
  }

  #assistantEntry({
    item_id,
    response_id,
  }: {
    item_id?: string | undefined;
    response_id?: string | undefined;
  }) {
    // The item id wins over the response id. Events of one answer meet in one entry only if they
    // name it the same way.
    const named = item_id ?? response_id;
    if (named) return `assistant-${named}`;
    this.#assistantId ??= this.#localId("assistant");
    return this.#assistantId;
  }

  #userEntry(itemId: string | undefined): string {
    if (itemId) return `user-${itemId}`;
    this.#userId ??= this.#localId("user");
    return this.#userId;
  }

  /**
   * Both roles share one counter, as in "assistant-1" followed by "user-2".
   */
  #localId(role: RealtimeTranscriptEntry["role"]): string {
    this.#lastNumber += 1;
    return `${role}-${this.#lastNumber}`;
  }

  #textOf(id: string): string {
    return this.entries.find((entry) => entry.id === id)?.text ?? "";
  }

  #write(entry: RealtimeTranscriptEntry, previousItemId?: string | null): void {
    const place = this.entries.findIndex(({ id }) => id === entry.id);
    if (place >= 0) {
      this.entries = this.entries.with(place, entry);
      return;
    }
    // The earlier item's role isn't known, so both prefixes are tried. With `user-a` and
    // `assistant-c` listed, a new entry after "a" finds place 0 and goes in at 1. No id, or an
    // unknown one, gives -1 and the end of the list.
    const before = this.entries.findIndex(
      ({ id }) => previousItemId && (id === `user-${previousItemId}` || id === `assistant-${previousItemId}`),
    );
    this.entries = this.entries.toSpliced(before >= 0 ? before + 1 : this.entries.length, 0, entry);
  }
}
