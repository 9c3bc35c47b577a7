/*
 * Supplies the wording for the organisation's own models: fixed text tables, and two functions
 * that choose between texts. The tables are keyed by model kind or by request format, and their
 * Record types make the type check fail when a new kind or format has no text. baseUrlHints reads
 * the help table for most kinds and steps around it for Agent Platform. Nothing here keeps state.
 */
import type { ModelApi, OrgLlmModel, OrgLlmModelKind } from "@/api/types";

export const ORG_MODEL_KIND_DESCRIPTIONS: Readonly<Record<OrgLlmModelKind, string>> = {
  builtin_key: "Use your own API key with a model already supported and configured by Korvel.",
  agent_platform: "Use Google, partner, or open models through Agent Platform (formerly Vertex AI).",
  custom: "Use a public endpoint that implements a supported OpenAI, Anthropic, or Gemini API.",
};

export const MODEL_API_LABELS: Readonly<Record<ModelApi, string>> = {
  openai_responses: "OpenAI Responses",
  openai_chat_completions: "OpenAI Chat Completions",
  anthropic_messages: "Anthropic Messages",
  google_genai: "Google Gemini",
};

export const MODEL_API_BASE_URL_HELP: Readonly<Record<ModelApi, string>> = {
  openai_responses:
    "Enter the API base URL or the full /responses endpoint. Korvel avoids duplicating the route.",
  openai_chat_completions:
    "Enter the API base URL or the full /chat/completions endpoint. Korvel avoids duplicating the route.",
  anthropic_messages: "Enter the API base URL. Korvel appends the request route.",
  google_genai: "Enter the API base URL. Korvel appends the request route.",
};

const AGENT_PLATFORM_HELP =
  "Paste an Agent Platform URL containing /projects/{project}/locations/{location}. Full endpoint paths are preserved when the selected API requires them.";

/** What the address field of a model asks for. */
export function baseUrlHints(kind: OrgLlmModelKind, api: ModelApi) {
  // Agent Platform is settled before the format is looked at, so its hint stays the same whichever
  // api is passed.
  if (kind === "agent_platform") {
    const placeholder = "https://aiplatform.googleapis.com/v1/projects/my-project/locations/global";
    return { placeholder, help: AGENT_PLATFORM_HELP };
  }
  // Both OpenAI formats get an example address ending in /v1; the Anthropic and Gemini ones end at
  // the host. A custom model with openai_responses therefore shows /v1, and one with
  // anthropic_messages doesn't.
  const isOpenAi = api === "openai_responses" || api === "openai_chat_completions";
  return {
    placeholder: `https://gateway.example.com${isOpenAi ? "/v1" : ""}`,
    help: MODEL_API_BASE_URL_HELP[api],
  };
}

/** What a request does that tries the credentials of a model. */
export const ORG_MODEL_VERIFY_PHASES: Readonly<Record<OrgLlmModelKind, readonly string[]>> = {
  builtin_key: ["Checking your API key…", "Sending a test message…", "Waiting for a reply…"],
  agent_platform: [
    "Checking your service account…",
    "Sending an Agent Platform test message…",
    "Waiting for a reply…",
  ],
  custom: ["Reaching your endpoint…", "Sending a test message…", "Waiting for a reply…"],
};

export const ORG_MODEL_FLAVOR_PHASES: readonly string[] = [
  "Asking the model to say hello…",
  "Counting tokens on our fingers…",
  "Queueing behind someone else’s GPUs…",
  "Checking the model is who it says it is…",
  "Measuring the context window…",
  "Politely requesting a completion…",
  "Sharpening the tokenizer…",
  "Reading the model its rights…",
  "Waiting for the first token to arrive…",
  "Consulting the provider status page…",
];

/** The kind of a model in a list; a built-in one goes by the model that it runs. */
export function orgModelKindLabel({ kind, base_alias }: OrgLlmModel): string {
  // The || also covers a missing alias, so the label is never blank.
  if (kind === "builtin_key") return base_alias || "Built-in";
  // Custom is the fallback here: a kind added to the type later would read "Custom" without a type
  // error, unlike in the tables above.
  return kind === "agent_platform" ? "Agent Platform" : "Custom";
}
