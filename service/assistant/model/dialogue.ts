import type { LanguageModelV3, LanguageModelV3CallOptions, LanguageModelV3Prompt } from "@ai-sdk/provider";
import type { ModelConnection } from "../../models/model-connection";
import { ModelFailure } from "../../models/model-failure";
import { entriesOf, isMessage, type OriginalAnswer } from "../../records/chat-log";
import type { OrgModelRecord } from "../../records/models";
import { providerTools } from "../tools";
import { type Turn, working } from "../turn";
import { type AnswerParts, ask } from "./ask";
import { instructionsFor } from "./instructions";
import { promptOf } from "./prompt";
import { lengthOf, TOKEN_LENGTH } from "./prompt-length";
import type { ReadAnswer } from "./read-answer";
import { offeredTools, toolPlace } from "./run-tools";
import { afterSummary, summaries, summaryPrompt } from "./summary";
import { PLAIN_OPTIONS, thinkingOptions } from "./thinking";

interface Speaker {
  readonly record: OrgModelRecord;
  readonly connection: ModelConnection;
  readonly model: LanguageModelV3;
}

/** What a model is asked with in each step of a turn. */
export interface Dialogue extends Speaker {
  /** All that was said until now, or a summary where it fills the model's context. */
  nextOptions(): Promise<LanguageModelV3CallOptions>;
  /** Whether the refused request can be made in another way. */
  canDoWithout(failure: ModelFailure): boolean;
  learnFrom(answer: ReadAnswer): void;
  /** What the model wants to read again word for word. */
  originalOf(answer: ReadAnswer): OriginalAnswer | undefined;
}

/** A conversation is summarised when it fills so much of the model's context. */
const FULL = 0.8;
/** So much of the context a summary is made from. */
const SUMMARISED = 0.6;
const SUMMARISING = "Summarising the conversation";

/** Below that much, what providers add of their own counts for too much. */
const FEWEST_COUNTED_TOKENS = 1_000;

/** Their models refuse to go on with a step whose signed thoughts are missing. */
const SIGNING: readonly ModelConnection["api"][] = ["anthropic_messages", "google_genai"];

/** Lets a provider keep what it has read until here. Others don't heed it. */
const KEEP = { anthropic: { cacheControl: { type: "ephemeral" } } };

export function openDialogue(turn: Turn, speaker: Speaker): Dialogue {
  const { record, connection, model } = speaker;
  const { store } = turn.service;
  const { api, modelId, maxOutputTokens } = connection;
  const name = `${api} ${modelId}`;
  const limit = record.context_limit ?? record.context_window ?? undefined;
  const limits = maxOutputTokens ? { maxOutputTokens } : {};
  /** Not every server takes pictures and settings for thoughts, nor does every model take tools. */
  let isPlain = false;
  let takesTools = true;
  let isTooLong = false;
  let wasSummarised = false;
  let tokenLength = TOKEN_LENGTH;
  let askedLength = 0;

  const messages = () => entriesOf(store, turn.chat().id).filter(isMessage);
  const prompt = (): LanguageModelV3Prompt => {
    const known = afterSummary(messages(), summaries(store).get(turn.chat().id));
    const said = promptOf(turn.service, known, {
      model: isPlain ? "" : name,
      wantsSignatures: !isPlain && SIGNING.includes(api),
      seesPictures: !isPlain,
    });
    const last = said.at(-1);
    if (last) last.providerOptions = KEEP;
    return [{ role: "system", content: instructionsFor(turn), providerOptions: KEEP }, ...said];
  };
  const isFull = (said: LanguageModelV3Prompt) =>
    limit !== undefined && lengthOf(said) / tokenLength > limit * FULL;

  const summarise = async (said: LanguageModelV3Prompt) => {
    const until = messages().at(-1)?.id ?? "";
    turn.report({ type: "context_compaction_start" });
    turn.tell(working(SUMMARISING));
    const length = lengthOf(said);
    const room = Math.min(limit ? limit * tokenLength : length, length) * SUMMARISED;
    const asked = {
      model,
      connection,
      options: { prompt: summaryPrompt(said, room), ...limits },
      signal: turn.signal,
      onTrouble: () => turn.tell(working(`Waiting for ${record.label}`)),
      onTryAgain: () => turn.tell(working(SUMMARISING)),
    };
    const summary = await ask(asked, readText);
    summaries(store).put({ id: turn.chat().id, until, summary });
    turn.report({ type: "context_compaction_complete", summary });
    turn.tell(working());
  };

  const toolsNow = () => {
    const own = offeredTools(turn).map(({ name, description, inputSchema }) => ({
      type: "function" as const,
      name,
      description,
      inputSchema: inputSchema(),
    }));
    const place = isPlain ? undefined : toolPlace(turn);
    return [...own, ...(place ? providerTools.flatMap(({ offer }) => offer(place, api) ?? []) : [])];
  };

  return {
    ...speaker,
    async nextOptions() {
      let said = prompt();
      if (isTooLong || isFull(said)) {
        await summarise(said);
        isTooLong = false;
        wasSummarised = true;
        said = prompt();
        if (isFull(said))
          throw new ModelFailure("The conversation is too long for the model.", { kind: "too_long" });
      }
      askedLength = lengthOf(said);
      const tools = takesTools ? toolsNow() : [];
      const providerOptions = isPlain ? PLAIN_OPTIONS : thinkingOptions(connection, turn.question.mode);
      return { prompt: said, providerOptions, ...limits, ...(tools.length > 0 && { tools }) };
    },
    canDoWithout({ kind, status }) {
      if (kind === "too_long" && !wasSummarised) {
        isTooLong = true;
        return true;
      }
      if (kind !== "other" || status !== 400 || !takesTools) return false;
      if (isPlain) takesTools = false;
      isPlain = true;
      return true;
    },
    learnFrom({ usage }) {
      wasSummarised = false;
      const tokens = usage?.inputTokens.total ?? 0;
      if (tokens > FEWEST_COUNTED_TOKENS) tokenLength = askedLength / tokens;
    },
    originalOf({ original }) {
      const saysMore = original.some(({ type, providerOptions }) => providerOptions || type === "reasoning");
      return saysMore || SIGNING.includes(api) ? { model: name, content: original } : undefined;
    },
  };
}

async function readText(parts: AnswerParts): Promise<string> {
  let text = "";
  for await (const part of parts) if (part.type === "text-delta") text += part.delta;
  if (text.trim()) return text.trim();
  throw new ModelFailure("The model made no summary of the conversation.", { kind: "too_long" });
}
