/*
 * Renders the single credential input of the model dialogs: a password line for an API key, or a
 * text box for service account JSON when the form's kind is agent_platform. It holds no state. The
 * typed text lives in the form that the caller passes in, and edits go back up as partial changes.
 * For a stored model, the typed address is compared with the stored one, and the result decides
 * which placeholder and help text appear.
 */
import type { OrgLlmModel } from "@/api/types";
import { Textarea } from "@/client/kit/forms/textarea";
import { helpId, ORG_MODELS_CATEGORY, OrgModelField, OrgModelInput } from "./org-model-field";
import { keepsCredentials, type OrgModelForm } from "./org-model-form";

interface CredentialsFieldProps {
  readonly form: OrgModelForm;
  readonly onChange: (changes: Partial<OrgModelForm>) => void;
  /** The model that is changed, if it isn't a new one. */
  readonly stored?: OrgLlmModel;
}

/** Takes the key that the model is asked with. Of a stored model it may stay empty: nobody is shown the old one. */
export function CredentialsField({ form, onChange, stored }: CredentialsFieldProps) {
  // Adding and editing get different ids, which analytics uses too, so the two can be told apart
  // there.
  const prefix = stored ? "org-model-edit" : "org-model";
  const isKept = stored !== undefined && keepsCredentials(stored, form);
  // A blank address doesn't count as a move, so clearing the field to type a new one doesn't bring
  // up the warning.
  const isLost = stored !== undefined && !isKept && form.base_url.trim() !== "";
  if (form.kind !== "agent_platform") {
    return (
      <OrgModelInput
        id={`${prefix}-key`}
        label="API key"
        type="password"
        placeholder={isKept ? "Leave blank to keep the current key" : "Never shown again after saving"}
        help={isLost && "The address leads to another server. Enter the key for it."}
        value={form.api_key}
        onChange={(api_key) => onChange({ api_key })}
      />
    );
  }
  const id = `${prefix}-service-account`;
  // A stored model that keeps its credentials ends up with false here, so no help paragraph is
  // rendered and the text area points to none.
  const help = isLost
    ? "The address leads to another server. Enter the service account for it."
    : !stored && (
        <>
          Grant the service account Agent Platform User (
          <code className="font-mono">roles/aiplatform.user</code>) access to the project in the endpoint URL,
          and enable the model in Model Garden.
        </>
      );
  return (
    <OrgModelField id={id} label="Service account JSON" help={help}>
      <Textarea
        id={id}
        aria-describedby={help ? helpId(id) : undefined}
        rows={4}
        autoComplete="off"
        spellCheck={false}
        placeholder={
          isKept
            ? "Leave blank to keep the current service account"
            : "Paste the complete downloaded JSON key"
        }
        className="min-h-24 font-mono text-xs md:text-xs"
        value={form.service_account_json}
        onChange={(event) => onChange({ service_account_json: event.target.value })}
        analyticsId={id}
        analyticsCategory={ORG_MODELS_CATEGORY}
      />
    </OrgModelField>
  );
}
