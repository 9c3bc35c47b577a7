import type { LanguageModelV3CallOptions } from "@ai-sdk/provider";
import type { ModelConnection } from "../../models/model-connection";

type ProviderOptions = NonNullable<LanguageModelV3CallOptions["providerOptions"]>;

/** How long a model thinks, by the message's response mode. "Auto" leaves it to the model where that works. */
type Thoroughness = "low" | "medium" | "high";
const THOROUGHNESS: Readonly<Record<string, Thoroughness>> = {
  fast: "low",
  auto: "medium",
  thorough: "high",
};

/** Claude models that decide themselves how much to think, and the older ones that want a number of tokens. */
const THINKS_BY_ITSELF = /claude-([a-z]+-5|(opus|sonnet)-4-[6-9])/;
const THINKS_WITHIN_BUDGET = /claude-(opus|sonnet|haiku)-4/;
const BUDGETS: Readonly<Record<Thoroughness, number>> = { low: 0, medium: 4_000, high: 16_000 };

/** For servers that refuse what they don't know. */
export const PLAIN_OPTIONS: ProviderOptions = { anthropic: { toolStreaming: false } };

/**
 * The provider's options for a response mode: how long the model thinks, and that it shows its thoughts where it can.
 */
export function thinkingOptions(
  { api, modelId }: ModelConnection,
  mode: string | null | undefined,
): ProviderOptions {
  const chosen = mode ? THOROUGHNESS[mode] : undefined;
  const effort = chosen ?? "medium";
  switch (api) {
    case "anthropic_messages": {
      if (THINKS_BY_ITSELF.test(modelId)) {
        return { anthropic: { thinking: { type: "adaptive", display: "summarized" }, effort } };
      }
      const budgetTokens = BUDGETS[effort];
      if (!THINKS_WITHIN_BUDGET.test(modelId) || budgetTokens === 0) return {};
      return { anthropic: { thinking: { type: "enabled", budgetTokens } } };
    }
    case "openai_responses":
      // Nothing stays with the provider, so its thoughts come back with the conversation.
      return { openai: { store: false, ...(isChosen(chosen) && { reasoningEffort: chosen }) } };
    case "openai_chat_completions":
      return isChosen(chosen) ? { openaiCompatible: { reasoningEffort: chosen } } : {};
    case "google_genai": {
      const thinkingLevel =
        modelId.includes("gemini-2") || !isChosen(chosen) ? {} : { thinkingLevel: chosen };
      return { google: { thinkingConfig: { includeThoughts: true, ...thinkingLevel } } };
    }
  }
}

function isChosen(effort: Thoroughness | undefined): effort is "low" | "high" {
  return effort === "low" || effort === "high";
}
