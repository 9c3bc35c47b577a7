import type { ModelConnection } from "./model-connection";

type OwnKeyModel = Pick<ModelConnection, "api" | "baseUrl" | "modelId">;

/** The built-in models that an organisation may run on a key of its own. Their labels name whose key that is. */
const OWN_KEY_MODELS: Readonly<Record<string, OwnKeyModel>> = {
  "korvel-deep": {
    api: "anthropic_messages",
    baseUrl: "https://api.anthropic.com",
    modelId: "claude-opus-5-5",
  },
};

export function ownKeyModel(value: string | null | undefined): OwnKeyModel | undefined {
  return value ? OWN_KEY_MODELS[value] : undefined;
}
