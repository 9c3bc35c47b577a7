/*
 * Plays the part of a voice model in a call, by fixed rules. Sound comes in through hear(), which
 * gathers words into a turn; a pause ends the turn, and its words choose a tool that the page is
 * asked to run. The page sends the tool's output to handle(), where it is kept until a second
 * event asks for a response. Only then does the speaker get the text, which speak() hands out
 * piece by piece.
 */
import { z } from "zod";
import { createId } from "@/shared/identifiers";
import { parseJson } from "@/shared/plain-values";
import { VOICE_TOOLS } from "@/shared/voice/voice-tools";
import { createListener, type HeardWord } from "../speech/listener";
import { writeDown } from "../speech/transcript";
import { Speaker } from "./speaker";
import { TELEPHONE_RATE } from "./telephone-sound";

/** Who pauses for so long waits for an answer. */
const TURN_PAUSE_SECONDS = 1;
const MAX_SPOKEN_CHARACTERS = 600;

type ToolKey = keyof typeof VOICE_TOOLS;

/** What is said about the answer of each tool. */
const spokenAnswers = {
  sendMessage: z.object({ message: z.string() }).transform(({ message }) => message),
  chatStatus: z.object({ spoken_summary: z.string() }).transform(({ spoken_summary }) => spoken_summary),
  canvasContext: z
    .object({ title: z.string(), content: z.string() })
    .transform(({ title, content }) => `This canvas is called ${title || "Untitled"}. It says: ${content}`),
} satisfies Record<ToolKey, z.ZodType<string>>;

/**
 * Other events that a page may send don't match and are passed over.
 */
const clientEvent = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("conversation.item.create"),
    item: z.object({ type: z.literal("function_call_output"), call_id: z.string(), output: z.string() }),
  }),
  z.object({ type: z.literal("response.create") }),
]);

/** Talks with somebody as a voice model would: hears what is wanted, calls a tool, and says what came of it. */
export class Talk {
  readonly #send: (event: object) => void;
  readonly #speaker = new Speaker();
  /**
   * Replaced after each turn, so that its word times start again together with the seconds counted
   * here.
   */
  #listener = createListener(TELEPHONE_RATE);
  /** Since the last turn ended. */
  #seconds = 0;
  /**
   * Empty between turns; the first words put into it begin a turn.
   */
  #heard: HeardWord[] = [];
  #turnId = "";
  #lastItemId: string | null = null;
  /**
   * The one call whose output is awaited. A newer turn replaces it, and a late output for the
   * older call no longer fits.
   */
  #call: { readonly id: string; readonly tool: ToolKey } | undefined;
  #answer: string | undefined;

  constructor(send: (event: object) => void) {
    this.#send = send;
  }

  /** What is to be heard of it next. */
  speak(length: number): Float32Array {
    return this.#speaker.next(length);
  }

  hear(samples: Float32Array): void {
    // Time is counted in sound received and not by the clock, so packets that come late or in a
    // burst don't make a pause.
    this.#seconds += samples.length / TELEPHONE_RATE;
    const words = this.#listener.hear(samples);
    if (words.length > 0) this.#takeWords(words);
    const last = this.#heard.at(-1);
    // With a last word that ended at 2.4 seconds, the turn ends once 3.4 seconds have been heard.
    // Silence without any word before it ends nothing.
    if (last && this.#seconds - last.end >= TURN_PAUSE_SECONDS) this.#endTurn();
  }

  /** Takes an event of the page. One that doesn't fit changes nothing. */
  handle(data: string): void {
    const event = clientEvent.safeParse(parseJson(data)).data;
    if (event?.type === "response.create") this.#sayAnswer();
    // Without an open call the id is undefined, which no string equals, so an output that comes
    // twice is ignored the second time.
    if (event?.type !== "conversation.item.create" || event.item.call_id !== this.#call?.id) return;
    // An output of the wrong shape leaves no answer, and the next request for a response stays
    // silent.
    this.#answer = spokenAnswers[this.#call.tool].safeParse(parseJson(event.item.output)).data;
    this.#call = undefined;
  }

  #takeWords(words: readonly HeardWord[]): void {
    if (this.#heard.length === 0) {
      // Whoever is interrupted listens.
      this.#speaker.hush();
      this.#turnId = createId("item");
      const previous_item_id = this.#lastItemId;
      // Sent before the first delta, so that the page knows the item its words belong to and the
      // one it follows.
      this.#send({ type: "input_audio_buffer.committed", item_id: this.#turnId, previous_item_id });
      this.#lastItemId = this.#turnId;
    }
    this.#heard.push(...words);
    const delta = words.map(({ word }) => `${word} `).join("");
    const type = "conversation.item.input_audio_transcription.delta";
    this.#send({ type, item_id: this.#turnId, delta });
  }

  #endTurn(): void {
    const words = writeDown(this.#heard);
    const transcript = words.map(({ punctuated_word }) => punctuated_word).join(" ");
    const type = "conversation.item.input_audio_transcription.completed";
    this.#send({ type, item_id: this.#turnId, transcript });
    // The tool is chosen by the bare words, while the message keeps the punctuation.
    this.#callTool(chooseTool(words.map(({ word }) => word)), transcript);
    // Words, seconds and listener are reset together: the pause is measured between a word's end
    // and the seconds, so both have to count from the same start.
    this.#heard = [];
    this.#seconds = 0;
    this.#listener = createListener(TELEPHONE_RATE);
  }

  #callTool(tool: ToolKey, message: string): void {
    const { name } = VOICE_TOOLS[tool];
    const call_id = createId("call");
    const input = JSON.stringify(tool === "sendMessage" ? { message } : {});
    const item = { type: "function_call", call_id, name, arguments: input };
    this.#call = { id: call_id, tool };
    // An answer to the turn before that was never asked for is dropped, so it can't be spoken as
    // the answer to this one.
    this.#answer = undefined;
    this.#send({ type: "response.created" });
    // The call is announced with empty arguments, which follow whole in the next event.
    this.#send({ type: "response.output_item.added", item: { ...item, arguments: "" } });
    this.#send({ type: "response.function_call_arguments.done", call_id, arguments: input });
    this.#send({ type: "response.output_item.done", item });
  }

  #sayAnswer(): void {
    const text = this.#answer?.slice(0, MAX_SPOKEN_CHARACTERS);
    if (!text) return;
    // Cleared at once, so that asking for a second response doesn't say the same again.
    this.#answer = undefined;
    const item_id = createId("item");
    this.#lastItemId = item_id;
    this.#send({ type: "response.created" });
    // The speaker reports each word as its sound begins, so the transcript keeps pace with the
    // voice. If somebody interrupts, hush() replaces this callback and no "done" is sent.
    this.#speaker.say(text, (word) =>
      this.#send(
        word === undefined
          ? { type: "response.output_audio_transcript.done", item_id, transcript: text }
          : { type: "response.output_audio_transcript.delta", item_id, delta: `${word} ` },
      ),
    );
  }
}

/**
 * The order decides: "what is the canvas doing" asks for the chat's status, as "doing" is tried
 * first. "What is on the canvas", once heard in lower case, reads the canvas, and anything else
 * goes into the chat as a message.
 */
function chooseTool(words: readonly string[]): ToolKey {
  if (words.includes("doing")) return "chatStatus";
  return words.includes("what") && words.includes("canvas") ? "canvasContext" : "sendMessage";
}
