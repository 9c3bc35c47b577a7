/*
 * Shows the form that changes a secret's description. The name serves only for the texts, and the
 * request carries nothing but the id and the description.
 */
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { Input } from "@/client/kit/forms/input";
import { SECRETS_CATEGORY, SecretField, SecretForm, useSecretSaving } from "./secret-form";

interface EditSecretFormProps {
  readonly secretId: string;
  readonly name: string;
  readonly description: string;
  readonly onClose: () => void;
}

export function EditSecretForm({ secretId, name, description, onClose }: EditSecretFormProps) {
  // Starts from the saved description and then goes its own way. A later change of the prop
  // doesn't replace what somebody is typing.
  const [text, setText] = useState(description);
  const saving = useSecretSaving(`${name} updated.`, "Failed to update secret", onClose);
  const change = useApiMutation("patch", "/organization/secrets/{secret_id}", saving);
  // Emptying the field clears the description: a text of spaces alone is trimmed to nothing and
  // sent as null.
  const save = () =>
    change.mutate({
      params: { path: { secret_id: secretId } },
      body: { description: text.trim() || null },
    });
  return (
    <SecretForm
      title="Edit description"
      description={`A note for your team about what ${name} is for. The name and the value are not editable here.`}
      saveLabel="Save"
      canSave
      isSaving={change.isPending}
      onSave={save}
      onCancel={onClose}
      analyticsId="org-secret-edit"
    >
      <SecretField id="secret-edit-description" label="Description">
        <Input
          id="secret-edit-description"
          placeholder="What this credential is for"
          value={text}
          onChange={(event) => setText(event.target.value)}
          analyticsId="org-secret-edit-description"
          analyticsCategory={SECRETS_CATEGORY}
        />
      </SecretField>
    </SecretForm>
  );
}
