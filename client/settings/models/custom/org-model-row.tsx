/*
 * Shows one model of the organisation as a list row with a switch for offering it and a menu for
 * editing or removing it. The row keeps no copy of the model: after a switch it has the models
 * read again and shows what comes back. Removing asks for confirmation, sends the delete request
 * and then leaves the refresh to the parent. Editing mounts a dialog that brings its own request.
 * Members who aren't admins see the row with its controls disabled.
 */
import { useRef, useState } from "react";
import type { OrgLlmModel } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { Badge } from "@/client/kit/basics/badge";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ModelLogo } from "@/client/things/model/model-logo";
import { orgModelToOption } from "@/client/things/model/model-options";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { EditOrgModelDialog } from "./edit-org-model-dialog";
import { ORG_MODELS_CATEGORY } from "./org-model-field";
import { orgModelKindLabel } from "./org-model-texts";
import { useReadModelsAgain } from "./use-read-models-again";

interface OrgModelRowProps {
  readonly model: OrgLlmModel;
  readonly isAdmin: boolean;
  /**
   * Called after the delete request has succeeded; refreshing the list is up to the receiver.
   */
  readonly onRemoved: () => unknown;
}

/** A model of the organisation: whether people are offered it, and what admins may do with it. */
export function OrgModelRow({ model, isAdmin, onRemoved }: OrgModelRowProps) {
  // The edit dialog is mounted only while this is true, so each opening starts from the model as
  // it is then. It goes back to false once the dialog has finished closing.
  const [isEditing, setIsEditing] = useState(false);
  // The dialog is opened from a menu item that is gone by the time it closes, so the menu's button
  // is handed over as the place for the focus to return to.
  const menuButton = useRef<HTMLButtonElement>(null);
  const { showDestructiveAlert } = useAlert();
  const readModelsAgain = useReadModelsAgain();
  // Both requests below address the same model, so they share the path.
  const params = { path: { model_id: model.value } };
  // Serves the switch alone; the edit dialog has an update of its own, so saving there doesn't
  // make this one pending.
  const update = useApiMutation("patch", "/organization/org-llm-models/{model_id}", {
    onSuccess: readModelsAgain,
    onError: (error) => void showErrorToast(error, "Failed to update model"),
  });
  // While this runs, the menu button is disabled, which keeps a second removal from being started
  // there.
  const removal = useApiMutation("delete", "/organization/org-llm-models/{model_id}", {
    onSuccess: onRemoved,
    onError: (error) => void showErrorToast(error, "Failed to remove model"),
  });

  // Waits for the answer before anything is sent; declining leaves the model as it is.
  const askToRemove = async () => {
    const isConfirmed = await showDestructiveAlert(`Remove ${model.label}?`, {
      description:
        "The model is archived and its credentials are discarded. Adding it back requires entering them again.",
      confirmLabel: "Remove model",
    });
    if (isConfirmed) removal.mutate({ params });
  };

  // Built from the model's value so that it differs between rows. The label points to it as well,
  // so clicking the name works the switch.
  const switchId = `org-model-enabled-${model.value}`;
  return (
    <li className="flex min-h-12 items-center gap-3 border-border border-b py-2 last:border-b-0">
      <span className="flex min-w-0 flex-1 items-center gap-2">
        <ModelLogo option={orgModelToOption(model)} />
        <Label htmlFor={switchId} className="min-w-0">
          <span className="truncate">{model.label}</span>
        </Label>
        <Badge variant="ghost" size="sm" className="shrink-0">
          {orgModelKindLabel(model)}
        </Badge>
      </span>
      <SettingsSwitch
        id={switchId}
        analyticsId={switchId}
        checked={model.enabled}
        disabled={!isAdmin}
        onChange={(enabled) => {
          // A toggle during a running update is dropped, not queued. The switch shows
          // model.enabled and not the click, so it reflects the new state once the models have
          // been read again, and a failed update leaves it where it was.
          if (!update.isPending) update.mutate({ params, body: { enabled } });
        }}
      />
      <DropdownMenu>
        <Tooltip content="More actions" disabled={!isAdmin}>
          <DropdownMenuTrigger
            ref={menuButton}
            variant="ghost"
            size="iconXs"
            disabled={!isAdmin || removal.isPending}
            aria-label="More actions"
            analyticsId={`org-model-options-${model.value}`}
            analyticsCategory={ORG_MODELS_CATEGORY}
          >
            <Icon name="IconDotGrid1x3Horizontal" />
          </DropdownMenuTrigger>
        </Tooltip>
        <DropdownMenuContent align="end">
          <DropdownMenuItem
            onClick={() => setIsEditing(true)}
            analyticsId={`org-model-edit-${model.value}`}
            analyticsCategory={ORG_MODELS_CATEGORY}
          >
            Edit
          </DropdownMenuItem>
          <DropdownMenuItem
            variant="danger"
            onClick={() => void askToRemove()}
            analyticsId={`org-model-delete-${model.value}`}
            analyticsCategory={ORG_MODELS_CATEGORY}
          >
            Remove
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {isEditing && (
        <EditOrgModelDialog model={model} onClosed={() => setIsEditing(false)} finalFocus={menuButton} />
      )}
    </li>
  );
}
