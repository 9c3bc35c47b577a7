/*
 * Lets an admin change one stored model in a dialog. Opening it takes a snapshot of the model and
 * fills a form from it; on saving, the difference between the two is sent as a patch. After a
 * successful request the models are read again, then the dialog closes, and the parent hears of it
 * once the closing is complete. A failed request leaves the dialog open with what was typed.
 */
import { type RefObject, useRef, useState } from "react";
import type { OrgLlmModel } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { CredentialsField } from "./credentials-field";
import { EndpointFields } from "./endpoint-fields";
import { OrgModelDialogForm } from "./org-model-dialog-form";
import { OrgModelInput } from "./org-model-field";
import {
  changesOfOrgModel,
  formOfOrgModel,
  isOrgModelComplete,
  type OrgModelForm,
  verifiesOrgModel,
} from "./org-model-form";
import { ORG_MODEL_VERIFY_PHASES } from "./org-model-texts";
import { useReadModelsAgain } from "./use-read-models-again";

interface EditOrgModelDialogProps {
  readonly model: OrgLlmModel;
  /** Runs once the dialog has gone. */
  readonly onClosed: () => void;
  /**
   * Gets the focus when the dialog closes; the row passes its menu button.
   */
  readonly finalFocus: RefObject<HTMLElement | null>;
}

/** Changes one model of the organisation. Stands in the page only while somebody does so. */
export function EditOrgModelDialog({ model, onClosed, finalFocus }: EditOrgModelDialogProps) {
  // Starts open because mounting the component is what opens it. Closing goes in two steps: this
  // turns false, and onClosed runs after the dialog reports that the change is complete. If the
  // parent unmounted it at once, the closing couldn't play out.
  const [isOpen, setIsOpen] = useState(true);
  // What is sent is what differs from this: another admin may change the rest meanwhile.
  const [opened] = useState(model);
  // Filled once, on mounting. A later refresh of the model prop doesn't overwrite what somebody is
  // typing.
  const [form, setForm] = useState(() => formOfOrgModel(opened));
  const nameField = useRef<HTMLInputElement>(null);
  const readModelsAgain = useReadModelsAgain();
  const update = useApiMutation("patch", "/organization/org-llm-models/{model_id}", {
    // The dialog stays until the fresh models have been read, so that the list behind it shows the
    // new values when it closes.
    onSuccess: async () => {
      await readModelsAgain();
      setIsOpen(false);
    },
    onError: (error) => void showErrorToast(error, "Failed to update model"),
  });
  // Merges into the current state and not into the form of this render, so two changes made before
  // the next render both survive.
  const change = (changes: Partial<OrgModelForm>) => setForm((current) => ({ ...current, ...changes }));
  // Worked out on every render, since it is needed before saving too: it decides whether the
  // progress speaks of verification or of plain saving.
  const body = changesOfOrgModel(opened, form);
  const save = () => {
    // With nothing changed there is no request. Typing " Own " over the name "Own" gives an empty
    // body after trimming, so Save merely closes the dialog.
    if (Object.keys(body).length === 0) setIsOpen(false);
    else update.mutate({ params: { path: { model_id: model.value } }, body });
  };

  return (
    <Dialog open={isOpen} onOpenChange={setIsOpen} onOpenChangeComplete={(open) => !open && onClosed()}>
      <DialogContent className="max-w-128" initialFocus={nameField} finalFocus={finalFocus}>
        <DialogHeader>
          <DialogTitle>Edit {model.label}</DialogTitle>
          <DialogDescription>{describe(model)}</DialogDescription>
        </DialogHeader>
        <OrgModelDialogForm
          submitLabel="Save"
          canSubmit={isOrgModelComplete(form, model)}
          isSubmitting={update.isPending}
          phases={verifiesOrgModel(body) ? ORG_MODEL_VERIFY_PHASES[model.kind] : null}
          onSubmit={save}
          onCancel={() => setIsOpen(false)}
          analyticsPrefix="org-model-edit"
        >
          <OrgModelInput
            ref={nameField}
            id="org-model-edit-name"
            label="Name"
            value={form.display_name}
            onChange={(display_name) => change({ display_name })}
          />
          {model.kind === "builtin_key" ? (
            <OrgModelInput id="org-model-edit-base-model" label="Model" value={form.base_alias} disabled />
          ) : (
            <EndpointFields form={form} onChange={change} prefix="org-model-edit" />
          )}
          <CredentialsField form={form} onChange={change} stored={model} />
        </OrgModelDialogForm>
      </DialogContent>
    </Dialog>
  );
}

/**
 * The switch covers the kinds without a default, so the declared string result makes the type
 * checker object if a kind is added and not handled.
 */
function describe(model: OrgLlmModel): string {
  switch (model.kind) {
    case "custom":
      return "API, endpoint, model ID, or key changes are verified with a small streaming request.";
    case "agent_platform": {
      // Without a stored project id the text refers to the endpoint URL instead.
      const project = model.agent_platform_project_id ?? "from the endpoint URL";
      return `Runs ${model.provider_model_id} in Google Cloud project ${project}.`;
    }
    case "builtin_key":
      return `Runs ${model.base_alias} on your organization's own API key.`;
  }
}
