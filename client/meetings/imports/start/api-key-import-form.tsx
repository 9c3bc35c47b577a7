/*
 * Takes a key, trims it and posts it with the ids of the provider and the method. The typed text
 * lives in this component and the request's state in the mutation, which together decide whether
 * the button can be pressed. What follows a success comes from a hook shared with the file form; a
 * failure shows a toast and leaves the text for another try.
 */
import { type FormEvent, useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { Card } from "@/client/kit/basics/card";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { IMPORTS_CATEGORY } from "@/client/meetings/imports/import-card";
import type { ImportFormProps } from "./meeting-import-provider-details";
import { StartImportButton } from "./start-import-button";
import { useImportCreated } from "./use-import-created";

const FIELD_ID = "meeting-import-api-key";

/** Starts an import with a key of the other service. */
export function ApiKeyImportForm({ provider, surface }: ImportFormProps) {
  const [text, setText] = useState("");
  // Derived on each render, so " secret " stays in the field while "secret" is sent.
  const key = text.trim();
  const importCreated = useImportCreated();
  const start = useApiMutation("post", "/meeting_imports/runs/api_key", {
    ...importCreated,
    // Stands after the spread, so this handler counts even if the shared options bring one of
    // their own.
    onError: (error) => void showErrorToast(error),
    // A finished request is remembered for a while, and with it the key.
    gcTime: 0,
  });

  const submit = (event: FormEvent) => {
    // Without this the browser would send the form itself and load the page anew.
    event.preventDefault();
    // Checked here as well as on the button, so a form submitted in another way can't send an
    // empty key or a second request.
    if (!key || start.isPending) return;
    start.mutate({
      body: { provider_id: provider.id, surface_id: surface.id, api_key: key, import_options: {} },
    });
  };

  return (
    <Card render={<form onSubmit={submit} />} className="w-full gap-3 p-4">
      <Label htmlFor={FIELD_ID}>{surface.display_name}</Label>
      <SecretInput
        id={FIELD_ID}
        value={text}
        onChange={(event) => setText(event.target.value)}
        placeholder={`${provider.display_name} ${surface.display_name.toLowerCase()}`}
        analyticsId="meeting-import-api-key"
        analyticsCategory={IMPORTS_CATEGORY}
      />
      <div className="flex justify-end">
        <StartImportButton
          canStart={key !== ""}
          isStarting={start.isPending}
          analyticsId="start-api-key-meeting-import"
        />
      </div>
    </Card>
  );
}
