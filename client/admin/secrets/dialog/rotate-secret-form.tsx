/*
 * Draws the form that replaces a secret's value. The typed value lives in this component's state
 * and goes out as the body of a POST to the secret's rotate address. What follows is left to the
 * callbacks of useSecretSaving: on success they end in onClose, on failure the form stays with the
 * value still in it.
 */
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { Input } from "@/client/kit/forms/input";
import { SECRETS_CATEGORY, SecretField, SecretForm, useSecretSaving } from "./secret-form";
import { SecretValueField } from "./secret-value-field";

interface RotateSecretFormProps {
  readonly secretId: string;
  readonly name: string;
  readonly onClose: () => void;
}

export function RotateSecretForm({ secretId, name, onClose }: RotateSecretFormProps) {
  const [value, setValue] = useState("");
  const saving = useSecretSaving(`${name} updated.`, "Failed to update secret", onClose);
  const rotation = useApiMutation("post", "/organization/secrets/{secret_id}/rotate", saving);
  // Trimming serves only the check that something was typed: two spaces alone keep the button
  // disabled, while " a " is sent with both its spaces. The name is shown for reading only, and
  // the request tells the secret by its id.
  return (
    <SecretForm
      title="Replace value"
      description={`Korvel does not show the current value of ${name}, and replacing it is permanent. Anything still using the old value will stop working.`}
      saveLabel="Replace value"
      canSave={value.trim() !== ""}
      isSaving={rotation.isPending}
      onSave={() => rotation.mutate({ params: { path: { secret_id: secretId } }, body: { value } })}
      onCancel={onClose}
      analyticsId="org-secret-rotate"
    >
      <SecretField id="secret-rotate-name" label="Name">
        <Input
          id="secret-rotate-name"
          disabled
          readOnly
          className="font-mono"
          value={name}
          analyticsId="org-secret-rotate-name"
          analyticsCategory={SECRETS_CATEGORY}
        />
      </SecretField>
      <SecretValueField
        id="secret-rotate-value"
        analyticsId="org-secret-rotate-value"
        label="New value"
        placeholder="Paste the new credential"
        value={value}
        onChange={setValue}
      />
    </SecretForm>
  );
}
