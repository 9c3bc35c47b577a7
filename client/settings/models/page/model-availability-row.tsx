/*
 * Draws one list item for a built-in model, with its badges, its ratings and a switch that offers
 * it to people or withdraws it. The row keeps no on/off state of its own: a press sends a PATCH,
 * success has the model list read again, and the switch moves when the new option arrives from the
 * parent. A blocker text both disables the switch and explains why.
 */
import type { LlmModelOption } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Label } from "@/client/kit/forms/label";
import { UserPill } from "@/client/kit/people/user-pill";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { useReadModelsAgain } from "@/client/settings/models/custom/use-read-models-again";
import { ModelBadge } from "@/client/things/model/model-badges";
import { ModelLogo } from "@/client/things/model/model-logo";
import { ModelRatings } from "@/client/things/model/model-ratings";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";

interface ModelAvailabilityRowProps {
  readonly option: LlmModelOption;
  readonly isAdmin: boolean;
}

/** A built-in model and whether people are offered it. */
export function ModelAvailabilityRow({ option, isAdmin }: ModelAvailabilityRowProps) {
  const readModelsAgain = useReadModelsAgain();
  // The success callback returns the promise of the re-read. TanStack Query waits for such a
  // promise before a mutation stops being pending, which is what the guard in onChange relies on.
  const update = useApiMutation("patch", "/organization/llm-models/{model_id}", {
    onSuccess: readModelsAgain,
    // After a failure nothing has to be rolled back, because the switch still shows option.enabled
    // as last read.
    onError: (error) => void showErrorToast(error, "Failed to update model"),
  });
  const blocker = modelAvailabilityBlocker(option, isAdmin);
  const switchId = `org-llm-model-${option.value}`;
  return (
    <li className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-6 border-border border-b py-4 last:border-b-0">
      <div className="flex min-w-0 flex-col gap-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <ModelLogo option={option} />
          <Label htmlFor={switchId}>{option.label}</Label>
          {option.default && <ModelBadge>Default</ModelBadge>}
          {option.beta && <ModelBadge>Beta</ModelBadge>}
          {option.staff_only && <ModelBadge>Staff</ModelBadge>}
        </div>
        {option.description && (
          <p className="text-pretty text-secondary-foreground text-xs">{option.description}</p>
        )}
        {option.ratings && <ModelRatings ratings={option.ratings} className="mt-1 max-w-72" />}
        {option.enabled === false && (
          <p className="mt-1 flex min-w-0 items-center gap-1 text-muted-foreground text-xs">
            Disabled by {option.disabled_by_user ? <UserPill user={option.disabled_by_user} /> : "admin"}
          </p>
        )}
      </div>
      <DisabledReason reason={blocker}>
        <SettingsSwitch
          id={switchId}
          analyticsId={switchId}
          checked={option.enabled !== false}
          disabled={blocker !== null}
          onChange={(enabled) => {
            // The switch isn't disabled while a change is under way, so a second press arrives
            // here and is dropped. Without this, two opposite changes could overlap.
            if (update.isPending) return;
            update.mutate({ params: { path: { model_id: option.value } }, body: { enabled } });
          }}
        />
      </DisabledReason>
    </li>
  );
}

/** Why the model can't be switched. */
function modelAvailabilityBlocker(option: LlmModelOption, isAdmin: boolean): string | null {
  // Tested before the role, so an admin is held back too and a member reads this reason instead of
  // the one about admins.
  if (option.availability_required) {
    return "This model powers an organization model setting and cannot be disabled.";
  }
  return isAdmin ? null : "Only admins can manage model availability.";
}
