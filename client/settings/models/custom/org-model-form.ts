/*
 * Holds the rules of the model form apart from its components: what it starts with, when it is
 * complete, and how it becomes a request body. Inputs are kept as typed text and are trimmed or
 * parsed when they are judged or sent. A stored model is turned into a form first, and changes are
 * found by comparing form with form. Completeness should be checked before a body is built,
 * because the builders don't report wrong input.
 */
import type {
  ModelApi,
  OrgLlmModel,
  OrgLlmModelCreate,
  OrgLlmModelKind,
  OrgLlmModelUpdate,
} from "@/api/types";
import { isSameServer } from "@/shared/address/is-same-server";

/** A model as it is typed. */
export interface OrgModelForm {
  readonly kind: OrgLlmModelKind;
  readonly display_name: string;
  readonly api_key: string;
  readonly service_account_json: string;
  readonly base_alias: string;
  readonly model_api: ModelApi;
  readonly base_url: string;
  readonly provider_model_id: string;
  /**
   * Text, as are the other inputs; parseOptionalTokenCount turns it into a number.
   */
  readonly context_limit: string;
  readonly max_output_tokens: string;
}

export const ORG_MODEL_FORM_DEFAULTS: OrgModelForm = {
  kind: "builtin_key",
  display_name: "",
  api_key: "",
  service_account_json: "",
  base_alias: "",
  model_api: "openai_chat_completions",
  base_url: "",
  provider_model_id: "",
  context_limit: "",
  max_output_tokens: "",
};

/** A change of one of these is tried out before it is stored. */
const ORG_MODEL_VERIFIED_FIELDS = [
  "api_key",
  "service_account_json",
  "model_api",
  "base_url",
  "provider_model_id",
] as const satisfies (keyof OrgLlmModelUpdate)[];

/**
 * Looks at whether a field is present, not at its value. A new name or limit alone therefore gives
 * false.
 */
export function verifiesOrgModel(changes: OrgLlmModelUpdate): boolean {
  return ORG_MODEL_VERIFIED_FIELDS.some((field) => field in changes);
}

/** Null: no limit. Nothing for what is no such number. */
export function parseOptionalTokenCount(text: string): number | null | undefined {
  const trimmed = text.trim();
  // Has to come before the conversion, because Number("") is 0 and a blank field would be taken
  // for a wrong count.
  if (trimmed === "") return null;
  const count = Number(trimmed);
  // Rejects NaN, fractions, zero, negatives and integers too large to be exact. Number also reads
  // exponents, so "1e3" gives 1000.
  return Number.isSafeInteger(count) && count > 0 ? count : undefined;
}

/**
 * Switches the kind and adjusts what depends on it. The alias survives only if the kind is the
 * same, and the responses API gives way to chat completions for agent_platform. Credentials and
 * the other texts are carried over.
 */
export function withKind(form: OrgModelForm, kind: OrgLlmModelKind): OrgModelForm {
  const { model_api, base_alias } = form;
  const isMissingApi = kind === "agent_platform" && model_api === "openai_responses";
  return {
    ...form,
    kind,
    base_alias: kind === form.kind ? base_alias : "",
    model_api: isMissingApi ? "openai_chat_completions" : model_api,
  };
}

/** Whether a stored model keeps its credentials: they never go to a server for which nobody has typed them. */
export function keepsCredentials(model: OrgLlmModel, form: OrgModelForm): boolean {
  // A missing stored address is compared as an empty string, the same value that formOfOrgModel
  // puts into the form.
  return isSameServer(model.base_url ?? "", form.base_url.trim());
}

/** Whether the form says enough to reach its model. A stored one has a built-in model and its credentials already. */
export function isOrgModelComplete(form: OrgModelForm, stored?: OrgLlmModel): boolean {
  const isFilled = (...fields: (keyof OrgModelForm)[]) => fields.every((field) => form[field].trim() !== "");
  if (!isFilled("display_name")) return false;
  const credentials = form.kind === "agent_platform" ? "service_account_json" : "api_key";
  if (!(stored && keepsCredentials(stored, form)) && !isFilled(credentials)) return false;
  // Built-in models have no endpoint fields to check, so the decision ends here.
  if (form.kind === "builtin_key") return stored !== undefined || isFilled("base_alias");
  // Null is a valid answer here, no limit; undefined alone makes the form incomplete.
  const limits = [form.context_limit, form.max_output_tokens].map(parseOptionalTokenCount);
  return isFilled("base_url", "provider_model_id") && !limits.includes(undefined);
}

/**
 * Builds the body for creating a model, with just the fields that its kind has. Call it for a
 * complete form: a limit that can't be read becomes null here, the same as no limit.
 */
export function newOrgModel(form: OrgModelForm): OrgLlmModelCreate {
  const display_name = form.display_name.trim();
  const api_key = form.api_key.trim();
  if (form.kind === "builtin_key") {
    return { kind: form.kind, display_name, api_key, base_alias: form.base_alias };
  }
  const endpoint = {
    display_name,
    model_api: form.model_api,
    base_url: form.base_url.trim(),
    provider_model_id: form.provider_model_id.trim(),
    context_limit: parseOptionalTokenCount(form.context_limit) ?? null,
    max_output_tokens: parseOptionalTokenCount(form.max_output_tokens) ?? null,
  };
  return form.kind === "custom"
    ? { kind: form.kind, api_key, ...endpoint }
    : { kind: form.kind, service_account_json: form.service_account_json.trim(), ...endpoint };
}

/**
 * The counterpart of typing: missing values become empty text, and a limit of 8000 becomes "8000".
 * Both credentials stay empty from the defaults, which later means that no new ones were typed.
 */
export function formOfOrgModel(model: OrgLlmModel): OrgModelForm {
  return {
    ...ORG_MODEL_FORM_DEFAULTS,
    kind: model.kind,
    display_name: model.label,
    base_alias: model.base_alias ?? "",
    model_api: model.model_api ?? ORG_MODEL_FORM_DEFAULTS.model_api,
    base_url: model.base_url ?? "",
    provider_model_id: model.provider_model_id ?? "",
    context_limit: String(model.context_limit ?? ""),
    max_output_tokens: String(model.max_output_tokens ?? ""),
  };
}

/** Only what differs from the stored model, and credentials where new ones were typed. */
export function changesOfOrgModel(model: OrgLlmModel, form: OrgModelForm): OrgLlmModelUpdate {
  // Comparing in form terms lets a missing stored value and an empty field count as equal.
  const stored = formOfOrgModel(model);
  const changes: OrgLlmModelUpdate = {};
  const takeText = (field: "display_name" | "base_url" | "provider_model_id") => {
    const text = form[field].trim();
    if (text !== stored[field]) changes[field] = text;
  };
  const credentials = model.kind === "agent_platform" ? "service_account_json" : "api_key";
  const typed = form[credentials].trim();

  takeText("display_name");
  // Blank means keep the present credentials, so the field is left out and not sent as an empty
  // string.
  if (typed !== "") changes[credentials] = typed;
  // For a built-in model the name and the key are all that can change.
  if (model.kind === "builtin_key") return changes;
  if (form.model_api !== stored.model_api) changes.model_api = form.model_api;
  takeText("base_url");
  takeText("provider_model_id");
  for (const field of ["context_limit", "max_output_tokens"] as const) {
    // Compares the text and sends the number: clearing "8000" sends null, and an untouched limit
    // isn't sent at all.
    if (form[field] !== stored[field]) changes[field] = parseOptionalTokenCount(form[field]) ?? null;
  }
  return changes;
}
