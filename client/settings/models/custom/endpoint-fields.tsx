/*
 * Renders the fields for a model's endpoint: the API it speaks, its address, its model ID and its
 * two token limits. Values come from the caller's form, and an edit is passed back as a change of
 * that one field, so nothing is stored here. The API menu depends on the form's kind, and the
 * hints at the address depend on both kind and API. Limits remain text while they are typed; the
 * parser that marks a wrong one is also used to decide whether the form is complete.
 */
import type { ModelApi } from "@/api/types";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { ORG_MODELS_CATEGORY, OrgModelField, OrgModelInput } from "./org-model-field";
import { type OrgModelForm, parseOptionalTokenCount } from "./org-model-form";
import { baseUrlHints, MODEL_API_LABELS } from "./org-model-texts";

/** In the order in which they are offered, with the ends of their ids. */
const API_IDS: Readonly<Record<ModelApi, string>> = {
  openai_responses: "openai-responses",
  openai_chat_completions: "openai",
  anthropic_messages: "anthropic",
  google_genai: "gemini",
};
/**
 * Object.keys returns these names in the order they are written above, which is what makes that
 * order the menu's order. It is typed as plain strings, hence the cast. Because the record must
 * have an entry for each ModelApi, a new API can't be left out of the menu unnoticed.
 */
const MODEL_APIS = Object.keys(API_IDS) as ModelApi[];

interface EndpointFieldsProps {
  readonly form: OrgModelForm;
  readonly onChange: (changes: Partial<OrgModelForm>) => void;
  /** Begins the fields' ids. */
  readonly prefix: "org-model" | "org-model-edit";
}

/** Where a model is and what it speaks there. */
export function EndpointFields({ form, onChange, prefix }: EndpointFieldsProps) {
  // The responses API is offered for the custom kind alone. withKind follows the same rule when it
  // moves a form to agent_platform, so the two have to change together; otherwise a form could
  // hold an API that its menu doesn't list.
  const apis = MODEL_APIS.filter((api) => form.kind === "custom" || api !== "openai_responses");
  // Spelled out because the add dialog's id departs from the pattern of the others: prefix plus
  // "-model-id" would give "org-model-model-id" there.
  const modelId = prefix === "org-model" ? "org-model-id" : "org-model-edit-model-id";
  // The select can report that nothing is chosen. Such a report is ignored below, so model_api
  // keeps its last value.
  return (
    <>
      <OrgModelField id={`${prefix}-api`} label="API">
        <Select
          items={MODEL_API_LABELS}
          value={form.model_api}
          onValueChange={(api) => api && onChange({ model_api: api })}
        >
          <SelectTrigger
            id={`${prefix}-api`}
            className="h-9 w-full"
            analyticsId={`${prefix}-api`}
            analyticsCategory={ORG_MODELS_CATEGORY}
          >
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {apis.map((api) => (
              <SelectItem
                key={api}
                value={api}
                analyticsId={`${prefix}-api-${API_IDS[api]}`}
                analyticsCategory={ORG_MODELS_CATEGORY}
              >
                {MODEL_API_LABELS[api]}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </OrgModelField>
      <OrgModelInput
        id={`${prefix}-base-url`}
        label="API base URL"
        {...baseUrlHints(form.kind, form.model_api)}
        inputMode="url"
        value={form.base_url}
        onChange={(base_url) => onChange({ base_url })}
      />
      <OrgModelInput
        id={modelId}
        label="Model ID"
        placeholder="The model name your endpoint expects"
        value={form.provider_model_id}
        onChange={(provider_model_id) => onChange({ provider_model_id })}
      />
      <div className="flex gap-3">
        <TokenCountInput
          id={`${prefix}-context`}
          label="Context window (tokens)"
          placeholder="200000"
          value={form.context_limit}
          onChange={(context_limit) => onChange({ context_limit })}
        />
        <TokenCountInput
          id={`${prefix}-max-output`}
          label="Max output tokens"
          placeholder="8192"
          value={form.max_output_tokens}
          onChange={(max_output_tokens) => onChange({ max_output_tokens })}
        />
      </div>
    </>
  );
}

interface TokenCountInputProps {
  readonly id: string;
  readonly label: string;
  readonly placeholder: string;
  /**
   * The raw text, not a number, so that an unfinished or wrong entry stays visible as typed.
   */
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/**
 * Marks the input as invalid when its text can't be read as a limit. An empty field parses to
 * null, meaning no limit, and isn't marked; "1.5" or "0" parses to undefined and is.
 */
function TokenCountInput(props: TokenCountInputProps) {
  const isWrong = parseOptionalTokenCount(props.value) === undefined;
  return <OrgModelInput {...props} inputMode="numeric" aria-invalid={isWrong} />;
}
