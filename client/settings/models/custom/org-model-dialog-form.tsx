/*
 * Wraps a dialog's fields in a form with a progress display and the Cancel and submit buttons. The
 * caller owns all state: it says whether submitting is possible and whether a request is running,
 * and gets callbacks in return.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { SubmitProgress } from "@/client/kit/feedback/submit-progress";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { ORG_MODELS_CATEGORY } from "./org-model-field";
import { ORG_MODEL_FLAVOR_PHASES } from "./org-model-texts";

interface OrgModelDialogFormProps {
  readonly submitLabel: string;
  readonly canSubmit: boolean;
  /**
   * While true, submitting is blocked and the progress is active; Cancel stays usable.
   */
  readonly isSubmitting: boolean;
  /** What the running request does with the provider; nothing when it only saves. */
  readonly phases: readonly string[] | null;
  readonly onSubmit: () => void;
  readonly onCancel: () => void;
  /** Begins the ids of the two buttons. */
  readonly analyticsPrefix: string;
  /** The fields. */
  readonly children: ReactNode;
}

/** What both dialogs have in common. */
export function OrgModelDialogForm({
  submitLabel,
  canSubmit,
  isSubmitting,
  phases,
  onSubmit,
  onCancel,
  analyticsPrefix,
  children,
}: OrgModelDialogFormProps) {
  // Used twice on purpose: it disables the button, and the submit handler checks it again, so a
  // submit event that arrives in another way can't start a second request.
  const isEnabled = canSubmit && !isSubmitting;
  return (
    <form
      className="flex min-w-0 flex-col gap-4"
      onSubmit={(event) => {
        // Without this the browser would send the form itself and reload the page.
        event.preventDefault();
        if (isEnabled) onSubmit();
      }}
    >
      {children}
      <SubmitProgress
        active={isSubmitting}
        phases={phases ?? ["Saving…"]}
        flavorPhases={phases ? ORG_MODEL_FLAVOR_PHASES : []}
      />
      <DialogFooter>
        <Button
          variant="ghost"
          size="sm"
          onClick={onCancel}
          analyticsId={`${analyticsPrefix}-cancel`}
          analyticsCategory={ORG_MODELS_CATEGORY}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!isEnabled}
          analyticsId={`${analyticsPrefix}-submit`}
          analyticsCategory={ORG_MODELS_CATEGORY}
        >
          {submitLabel}
        </Button>
      </DialogFooter>
    </form>
  );
}
