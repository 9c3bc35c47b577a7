import type { ModelApi } from "@/api/types";
import type { ServiceContext } from "../context";
import type { OrgModelRecord } from "../records/models";
import { decrypt } from "../store/encryption";
import { ownKeyModel } from "./own-key-models";

/** How a model is reached. It holds the key: never log it, never answer it. */
export interface ModelConnection {
  readonly api: ModelApi;
  /** As its admin typed it. */
  readonly baseUrl: string;
  /** What its provider calls the model. */
  readonly modelId: string;
  readonly credentials: ModelCredentials;
  readonly maxOutputTokens: number | null;
}

export type ModelCredentials =
  | { readonly kind: "api_key"; readonly apiKey: string }
  /** The whole JSON key that Google gives out. */
  | { readonly kind: "service_account"; readonly json: string };

/** The record's half of a connection; what `encrypt(service, text, record.id)` made of the key is the other. */
export function connectionOf(service: ServiceContext, record: OrgModelRecord): ModelConnection | undefined {
  if (!record.encrypted_credentials) return undefined;
  return describeConnection(record, decrypt(service, record.encrypted_credentials, record.id));
}

type ConnectionFields = Pick<
  OrgModelRecord,
  "kind" | "base_alias" | "model_api" | "base_url" | "provider_model_id" | "max_output_tokens"
>;

/** Nothing when the fields don't say where the model is. `secret` is an API key or a service account's JSON key. */
export function describeConnection(model: ConnectionFields, secret: string): ModelConnection | undefined {
  const maxOutputTokens = model.max_output_tokens ?? null;
  if (model.kind === "builtin_key") {
    const own = ownKeyModel(model.base_alias);
    return own && { ...own, credentials: { kind: "api_key", apiKey: secret }, maxOutputTokens };
  }
  const { model_api: api, base_url: baseUrl, provider_model_id: modelId } = model;
  if (!api || !baseUrl || !modelId) return undefined;
  const credentials: ModelCredentials =
    model.kind === "agent_platform"
      ? { kind: "service_account", json: secret }
      : { kind: "api_key", apiKey: secret };
  return { api, baseUrl, modelId, credentials, maxOutputTokens };
}
