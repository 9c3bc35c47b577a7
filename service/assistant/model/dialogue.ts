import type { LanguageModelV3, LanguageModelV3CallOptions, LanguageModelV3Prompt } from "@ai-sdk/provider";
import type { ModelConnection } from "../../models/model-connection";
import { ModelFailure } from "../../models/model-failure";
import { entriesOf, isMessage, type OriginalAnswer } from "../../records/chat-log";
import type { OrgModelRecord } from "../../records/models";
import { providerTools } from "../tools";
import { type Turn, working } from "../turn";
import { type AnswerParts, ask } from "./ask";
import { withDesktopPicture } from "./desktop-picture";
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

/** The instructions, tools and messages with which a model is asked in each step of a turn. */
export interface Dialogue extends Speaker {
  /** All that was said until now, or a summary where it fills the model's context. */
  nextOptions(): Promise<LanguageModelV3CallOptions>;
  /** Whether a request that the model's server refused can be made in another way. */
  canDoWithout(failure: ModelFailure): boolean;
  learnFrom(answer: ReadAnswer): void;
  /** The answer in the provider's own form, which the model wants to read again word for word. */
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

/** Parts of a request that a server may refuse, in the order in which they are left out then. */
const EXTRAS = ["the provider's tools", "thoughts and pictures", "tools"] as const;
type Extra = (typeof EXTRAS)[number];

export function openDialogue(turn: Turn, speaker: Speaker): Dialogue {
  const { record, connection, model } = speaker;
  const { store } = turn.service;
  const { api, modelId, maxOutputTokens } = connection;
  const name = `${api} ${modelId}`;
  const limit = record.context_limit ?? record.context_window ?? undefined;
  const limits = maxOutputTokens ? { maxOutputTokens } : {};
  let givenUp = 0;
  const takes = (extra: Extra) => EXTRAS.indexOf(extra) >= givenUp;
  let isTooLong = false;
  let wasSummarised = false;
  let tokenLength = TOKEN_LENGTH;
  let askedLength = 0;

  const messages = () => entriesOf(store, turn.chat().id).filter(isMessage);
  const prompt = (): LanguageModelV3Prompt => {
    const isRich = takes("thoughts and pictures");
    const known = afterSummary(messages(), summaries(store).get(turn.chat().id));
    const said = promptOf(turn.service, known, {
      asker: turn.asker(),
      model: isRich ? name : "",
      wantsSignatures: isRich && SIGNING.includes(api),
      seesPictures: isRich,
    });
    const last = said.at(-1);
    if (last) last.providerOptions = KEEP;
    const picture = isRich ? turn.service.desktopRequests.known(turn.id)?.picture : undefined;
    const system = { role: "system" as const, content: instructionsFor(turn), providerOptions: KEEP };
    return [system, ...withDesktopPicture(said, picture)];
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

  const ownTools = () =>
    offeredTools(turn).map(({ name, description, inputSchema }) => ({
      type: "function" as const,
      name,
      description,
      inputSchema: inputSchema(),
    }));
  const providersTools = () => {
    const place = toolPlace(turn);
    return place ? providerTools.flatMap(({ offer }) => offer(place, api) ?? []) : [];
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
      const tools = [
        ...(takes("tools") ? ownTools() : []),
        ...(takes("the provider's tools") ? providersTools() : []),
      ];
      const providerOptions = takes("thoughts and pictures")
        ? thinkingOptions(connection, turn.question.mode)
        : PLAIN_OPTIONS;
      return { prompt: said, providerOptions, ...limits, ...(tools.length > 0 && { tools }) };
    },
    canDoWithout({ kind, status }) {
      if (kind === "too_long" && !wasSummarised) {
        isTooLong = true;
        return true;
      }
      if (kind !== "other" || status !== 400 || givenUp === EXTRAS.length) return false;
      // Nothing is gained by giving up what wasn't there.
      givenUp += givenUp === 0 && providersTools().length === 0 ? 2 : 1;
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
