/*
 * Shows the form for a new secret and sends it to the service. The three fields are held here as
 * state, and the shared saving options carry the messages and the closing of the dialog into the
 * request. The name is put into upper case while it is typed, in a way that doesn't disturb the
 * caret.
 */
import { type ChangeEvent, useState } from "react";
import { isWrongSecretName, secretNamePattern } from "@/client/admin/secrets/secret-name";
import { useApiMutation } from "@/client/core/api/queries";
import { Input } from "@/client/kit/forms/input";
import { SECRETS_CATEGORY, SecretField, SecretForm, useSecretSaving } from "./secret-form";
import { SecretValueField } from "./secret-value-field";

export function CreateSecretForm({ onClose }: { readonly onClose: () => void }) {
  // Keeps the text as it stands in the field. The trimmed name below is what gets checked for
  // saving, sent and put into the message.
  const [typedName, setTypedName] = useState("");
  const [description, setDescription] = useState("");
  const [value, setValue] = useState("");
  const name = typedName.trim();
  const isNameWrong = isWrongSecretName(typedName);
  const saving = useSecretSaving(
    `${name} saved. Korvel will not show the value again.`,
    "Failed to add secret",
    onClose,
  );
  const creation = useApiMutation("post", "/organization/secrets", saving);
  // Saving needs a name that fits the pattern and a value that isn't blank. The value itself is
  // sent untrimmed, as spaces may belong to it, whereas a blank description becomes null.
  return (
    <SecretForm
      title="Add secret"
      description="Stored encrypted at rest. Korvel will not show the value again once saved, and Korvel can use it by name only when the active restriction policy allows that secret."
      saveLabel="Save secret"
      canSave={secretNamePattern.test(name) && value.trim() !== ""}
      isSaving={creation.isPending}
      onSave={() => creation.mutate({ body: { name, value, description: description.trim() || null } })}
      onCancel={onClose}
      analyticsId="org-secret-create"
    >
      <SecretField id="secret-name" label="Name" isRequired>
        <Input
          id="secret-name"
          aria-required
          aria-invalid={isNameWrong}
          aria-describedby="secret-name-rule"
          autoComplete="off"
          spellCheck={false}
          placeholder="e.g. STRIPE_API_KEY"
          className="font-mono"
          value={typedName}
          onChange={(event) => setTypedName(inUpperCase(event))}
          analyticsId="org-secret-name"
          analyticsCategory={SECRETS_CATEGORY}
        />
        <div id="secret-name-rule" className="flex flex-col gap-1 text-pretty text-xs">
          <p className="text-secondary-foreground">
            Becomes the environment variable name. Uppercase letters, digits, and underscores. It cannot be
            changed afterwards.
          </p>
          {isNameWrong && (
            <p className="text-destructive">
              Must start with a letter and contain only uppercase letters, digits, and underscores.
            </p>
          )}
        </div>
      </SecretField>
      <SecretField id="secret-description" label="Description">
        <Input
          id="secret-description"
          placeholder="What this credential is for"
          value={description}
          onChange={(event) => setDescription(event.target.value)}
          analyticsId="org-secret-description"
          analyticsCategory={SECRETS_CATEGORY}
        />
      </SecretField>
      <SecretValueField
        id="secret-value"
        analyticsId="org-secret-value"
        label="Value"
        placeholder="Paste the credential"
        value={value}
        onChange={setValue}
      />
    </SecretForm>
  );
}

/** The text as it now stands in the field, whose caret stays where it was. */
function inUpperCase({ currentTarget: field }: ChangeEvent<HTMLInputElement>): string {
  const text = field.value.toUpperCase();
  // Text already in upper case needs no correction, so the field is left alone.
  if (text !== field.value) {
    // Has to be read before the field is written, since assigning a new value moves the caret to
    // the end.
    const { selectionStart, selectionEnd, selectionDirection } = field;
    // Written here so that the field already holds the text when React renders it and needn't be
    // changed again, which would lose the caret.
    field.value = text;
    // Typing "b" between "A" and "C" gives "AbC" with the caret at 2. The field becomes "ABC" and
    // the caret returns to 2 instead of 3.
    field.setSelectionRange(selectionStart, selectionEnd, selectionDirection ?? undefined);
  }
  return text;
}
