/*
 * Shows one secret with its facts and its usage log, and offers to replace the value, edit the
 * description or delete it. SecretActions keeps one state for its two dialogs, whose forms do
 * their own saving. Deletion runs from here: a confirmation, then the request, then the callbacks
 * of useRemoveSecret, which leave the page, read the list again and announce the result in that
 * order.
 */
import { type ReactNode, useState } from "react";
import type { OrganizationSecret } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SecretDialog } from "./dialog/secret-dialog";
import { SecretUsageLog } from "./usage-log/secret-usage-log";
import { useInvalidateOrganizationSecrets, useSecretTimeLabel } from "./use-organization-secrets";

interface SecretDetailsProps {
  readonly secret: OrganizationSecret;
}

/** What is known of a secret, what can be done with it, and who used it. */
export function SecretDetails({ secret }: SecretDetailsProps) {
  const timeLabel = useSecretTimeLabel();
  return (
    <>
      <SettingsSectionTitle
        title={<span className="font-mono wrap-anywhere">{secret.name}</span>}
        description={secret.description || "No description"}
      />
      <SettingsSectionContent className="gap-4 py-4">
        <SecretActions secret={secret} />
        <dl className="grid grid-cols-2 gap-4 @md:grid-cols-4">
          <Fact label="Uses">{secret.access_count}</Fact>
          <Fact label="Last used">{timeLabel(secret.last_accessed_at)}</Fact>
          <Fact label="Last updated">{timeLabel(secret.value_updated_at)}</Fact>
          <Fact label="Added">{timeLabel(secret.created_at)}</Fact>
        </dl>
        <SecretUsageLog secretId={secret.id} />
      </SettingsSectionContent>
    </>
  );
}

/**
 * The div keeps a term and its value together in one cell of the grid, which the dl would
 * otherwise fill with them separately.
 */
function Fact({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  return (
    <div className="flex min-w-0 flex-col gap-0.5">
      <dt className="text-secondary-foreground text-xs">{label}</dt>
      <dd className="text-sm tabular-nums">{children}</dd>
    </div>
  );
}

function SecretActions({ secret: { id, name, description } }: SecretDetailsProps) {
  // Undefined while both dialogs are closed. One state for the two means that they cannot be open
  // together.
  const [opened, setOpened] = useState<"rotate" | "edit">();
  const { showDestructiveAlert } = useAlert();
  const removal = useRemoveSecret(name);
  const askToDelete = async () => {
    const isConfirmed = await showDestructiveAlert(`Delete ${name}?`, {
      description:
        "The value is destroyed and anything using it will start failing. Policies that granted this secret stop applying, and the audit history is kept.",
      confirmLabel: "Delete secret",
    });
    if (isConfirmed) removal.mutate({ params: { path: { secret_id: id } } });
  };
  const shared = {
    secretId: id,
    secretName: name,
    // Closing clears the state. A call with true changes nothing, because the buttons open the
    // dialogs and set the mode themselves.
    onOpenChange: (open: boolean) => !open && setOpened(undefined),
  };
  // Both dialogs stay mounted and differ in their open flag, which is true for one of them at
  // most. A null description is turned into text, since the edit mode takes only a string.
  return (
    <div className="flex flex-wrap justify-end gap-2">
      <Button
        variant="ghost"
        size="sm"
        className="text-destructive"
        disabled={removal.isPending}
        onClick={() => void askToDelete()}
        analyticsId="org-secret-delete"
        analyticsCategory="org-secrets"
      >
        Delete
      </Button>
      <Button
        variant="secondary"
        size="sm"
        onClick={() => setOpened("edit")}
        analyticsId="org-secret-edit-open"
        analyticsCategory="org-secrets"
      >
        Edit description
      </Button>
      <Button
        size="sm"
        onClick={() => setOpened("rotate")}
        analyticsId="org-secret-rotate-open"
        analyticsCategory="org-secrets"
      >
        Replace value
      </Button>
      <SecretDialog {...shared} mode="rotate" open={opened === "rotate"} />
      <SecretDialog {...shared} mode="edit" open={opened === "edit"} description={description ?? ""} />
    </div>
  );
}

function useRemoveSecret(name: string) {
  const navigateFromHere = useNavigateFromHere();
  const readAgain = useInvalidateOrganizationSecrets();
  return useApiMutation("delete", "/organization/secrets/{secret_id}", {
    // Runs as the request starts, while this page is still shown. The mutation hands its result to
    // onSuccess as the third argument, and that is the function which goes to the list.
    onMutate: () => navigateFromHere(),
    onSuccess: async (_, __, navigate) => {
      // First: this page would say that there is no such secret.
      await navigate({ to: "/settings/org/secrets" });
      // The toast waits for this reading too, so it is not shown if the list cannot be read again
      // and the call rejects.
      await readAgain();
      showSuccessToast(`${name} deleted.`);
    },
    // A refused request has caused no navigation, so the secret stays on screen, the Delete button
    // works again and the deletion can be repeated.
    onError: (error) => void showErrorToast(error, "Failed to delete secret"),
  });
}
