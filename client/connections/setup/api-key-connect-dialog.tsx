/*
 * Offers a dialog in which a user connects a service by pasting a key, and posts that key to the
 * API. The outer component decides from the connection whether there is a dialog at all; the inner
 * one holds the open state, the typed entries and the running save. A submit goes from the form
 * through `save` to `connect`, and `close` follows only when the request went through. A failed
 * request leaves the dialog open with its entries, so the user can correct them and submit again.
 */
import { type ReactElement, useState } from "react";
import type { Connection } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { Markdown } from "@/client/kit/markdown/markdown";
import { DialogDescription, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { connectionListingQueries } from "@/client/things/connection/connection-listing-queries";
import { SetupDialog } from "./setup-dialog";
import { SetupField, SetupForm } from "./setup-form";
import { useSetupSaving } from "./use-setup-saving";

/** Its keys belong to one documentation project each. */
const MINTLIFY = "mintlify";
/**
 * The first state of the entries and the one they return to after a completed save. Its type also
 * limits which fields `change` accepts.
 */
const EMPTY = { key: "", domain: "", projectId: "" };

interface ApiKeyConnectDialogProps {
  /** Opens the dialog. */
  readonly trigger: ReactElement;
  readonly connection: Connection;
}

/** Connects a service by the user's key for it. Nothing at all for connectors that take none. */
export function ApiKeyConnectDialog({ trigger, connection }: ApiKeyConnectDialogProps) {
  // The check of `type` comes first because `api_key` is read only from data of that kind. Missing
  // data, another kind and a missing key type all end in undefined, and so in no dialog.
  const keyType = connection.data?.type === "api_key" ? connection.data.api_key.key_type : undefined;
  if (!keyType) return null;
  // The state sits in a component of its own, so the early return above doesn't change which hooks
  // a component calls between renders.
  return <KeyDialog trigger={trigger} connection={connection} keyType={keyType} />;
}

function KeyDialog({
  trigger,
  connection,
  keyType,
}: ApiKeyConnectDialogProps & { readonly keyType: string }) {
  const { name, description } = connection;
  const [isOpen, setIsOpen] = useState(false);
  // Stands here and not in the content: who looks something up elsewhere finds the entries again.
  const [entries, setEntries] = useState(EMPTY);
  // The text goes to the log; the user is shown the message of the error itself. As this too
  // stands outside the content, a dialog closed and reopened during a save still shows it as
  // running.
  const { isSaving, save } = useSetupSaving("Failed to add API key");

  // Merges into the current entries, so `change({ domain: "x" })` leaves the key and the project
  // ID as they were.
  const change = (changes: Partial<typeof EMPTY>) => setEntries((current) => ({ ...current, ...changes }));
  const isMintlify = keyType === MINTLIFY;
  // Only the copies that are checked and sent are trimmed; the inputs keep the text as typed. "
  // key-4711 " is sent as "key-4711", and a key of mere spaces can't be submitted.
  const key = entries.key.trim();
  const domain = entries.domain.trim();

  const connect = async () => {
    // Spreading `false` adds nothing, so other key types send just `type` and `key`. For this one
    // `project_id` goes along even when it was left blank.
    const { error } = await apiClient.POST("/user_api_keys", {
      body: {
        type: keyType,
        key,
        ...(isMintlify && { project_id: entries.projectId.trim(), domain }),
      },
    });
    // The client hands the error back as a value. Thrown, it reaches the catch in `save`, which
    // reports it and skips `close`; without this line a refused key would be announced as
    // connected.
    if (error) throw error;
    showSuccessToast(`${name} connected successfully!`);
    // Not awaited, so the dialog closes without waiting for the lists to be read again.
    void appQueryClient.invalidateQueries(connectionListingQueries);
  };
  // Runs after a successful send. Cancel only sets the open state, which is why the entries
  // outlast it.
  const close = () => {
    setIsOpen(false);
    setEntries(EMPTY);
  };

  return (
    <SetupDialog
      trigger={trigger}
      triggerAnalyticsId="api-key-dialog-trigger"
      open={isOpen}
      onOpenChange={setIsOpen}
      className="max-w-120"
    >
      {() => (
        <>
          <DialogHeader>
            <DialogTitle>Connect to {name}</DialogTitle>
            {description && (
              <DialogDescription render={<div />}>
                <Markdown>{description}</Markdown>
              </DialogDescription>
            )}
          </DialogHeader>
          <SetupForm
            submitLabel="Connect"
            savingLabel="Connecting..."
            canSubmit={key !== "" && (!isMintlify || domain !== "")}
            isSaving={isSaving}
            onSubmit={() => void save(connect, close)}
            onCancel={() => setIsOpen(false)}
            analyticsId="api-key-connect-button"
          >
            <SetupField id="api-key" label="API Key">
              <SecretInput
                id="api-key"
                placeholder="Enter your API key"
                value={entries.key}
                onChange={(event) => change({ key: event.target.value })}
                analyticsId="api-key-input"
              />
            </SetupField>
            {isMintlify && (
              <>
                <SetupField id="domain" label="Domain">
                  <Input
                    id="domain"
                    placeholder="Your Mintlify domain"
                    value={entries.domain}
                    onChange={(event) => change({ domain: event.target.value })}
                    analyticsId="api-key-domain-input"
                  />
                </SetupField>
                <SetupField id="project-id" label="Project ID (optional)">
                  <Input
                    id="project-id"
                    placeholder="Your Mintlify project ID"
                    value={entries.projectId}
                    onChange={(event) => change({ projectId: event.target.value })}
                    analyticsId="api-key-project-id-input"
                  />
                </SetupField>
              </>
            )}
          </SetupForm>
        </>
      )}
    </SetupDialog>
  );
}
