/*
 * Collects what a custom model needs in one form object and posts it to the organisation's models.
 * The chosen kind decides which fields appear: a built-in model to pick for "builtin_key",
 * endpoint fields for the other two, and credentials for all of them. The fields hold no copy of
 * the form; they report changes to the dialog, which merges them. After a success the models are
 * read again, and then the form is reset and the dialog closed.
 */
import { useRef, useState } from "react";
import type { LlmModelOption, OrgLlmModelKind } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { ExperimentalBadge } from "@/client/kit/basics/access-badges";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { ModelLogo } from "@/client/things/model/model-logo";
import { CredentialsField } from "./credentials-field";
import { EndpointFields } from "./endpoint-fields";
import { OrgModelDialogForm } from "./org-model-dialog-form";
import { ORG_MODELS_CATEGORY, OrgModelField, OrgModelInput } from "./org-model-field";
import {
  isOrgModelComplete,
  newOrgModel,
  ORG_MODEL_FORM_DEFAULTS,
  type OrgModelForm,
  withKind,
} from "./org-model-form";
import { ORG_MODEL_KIND_DESCRIPTIONS, ORG_MODEL_VERIFY_PHASES } from "./org-model-texts";
import { SetupGuideLink } from "./setup-guide-link";
import { useReadModelsAgain } from "./use-read-models-again";

/**
 * The order here is the order of the buttons. Each id serves as the button's element id and as its
 * analytics id.
 */
const KINDS: readonly { readonly kind: OrgLlmModelKind; readonly label: string; readonly id: string }[] = [
  { kind: "builtin_key", label: "Built-in model", id: "org-model-kind-builtin" },
  { kind: "agent_platform", label: "Agent Platform", id: "org-model-kind-agent-platform" },
  { kind: "custom", label: "Custom endpoint", id: "org-model-kind-custom" },
];

interface AddOrgModelDialogProps {
  /**
   * The parent owns this; the dialog merely asks for a change through onOpenChange.
   */
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * May include models that can't run on a key of one's own, as BaseModelField leaves those out.
   */
  readonly builtInModels: readonly LlmModelOption[];
}

/** Sets up a model on the organisation's own credentials. What was typed stays until the model is there. */
export function AddOrgModelDialog({ open, onOpenChange, builtInModels }: AddOrgModelDialogProps) {
  // Kept outside the dialog's content, so cancelling or closing doesn't clear it as long as the
  // parent keeps this component mounted. Reopening then shows what was typed, credentials
  // included.
  const [form, setForm] = useState(ORG_MODEL_FORM_DEFAULTS);
  // Gets the focus when the dialog opens, ahead of the kind buttons that come before it.
  const nameField = useRef<HTMLInputElement>(null);
  const readModelsAgain = useReadModelsAgain();
  const addOrgModel = useApiMutation("post", "/organization/org-llm-models", {
    onSuccess: async () => {
      // Awaited first, so the dialog stays open with its form filled until the models have been
      // read again. Resetting afterwards makes the next opening start from the defaults.
      await readModelsAgain();
      setForm(ORG_MODEL_FORM_DEFAULTS);
      onOpenChange(false);
    },
    // Neither resets nor closes, so somebody can correct an entry and submit again.
    onError: (error) => void showErrorToast(error, "Failed to add model"),
  });
  // Merges into the current form, not the one last rendered, so two changes in a row both last.
  // For example, change({ display_name: "Opus" }) leaves base_alias as it was. The kind buttons go
  // through withKind instead, as the kind also decides which fields are shown.
  const change = (changes: Partial<OrgModelForm>) => setForm((current) => ({ ...current, ...changes }));

  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent className="max-w-128" initialFocus={nameField}>
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2">
            Add custom model <ExperimentalBadge />
          </DialogTitle>
          <DialogDescription>
            Runs on your organization's own provider credentials. They are verified with a small streaming
            request and stored encrypted. Custom models are a new feature — let us know if something doesn't
            work for your provider. <SetupGuideLink analyticsId="org-model-byok-setup-guide-dialog" />
          </DialogDescription>
        </DialogHeader>
        <OrgModelDialogForm
          submitLabel="Add model"
          canSubmit={isOrgModelComplete(form)}
          isSubmitting={addOrgModel.isPending}
          phases={ORG_MODEL_VERIFY_PHASES[form.kind]}
          onSubmit={() => addOrgModel.mutate({ body: newOrgModel(form) })}
          onCancel={() => onOpenChange(false)}
          analyticsPrefix="org-model-add"
        >
          <div className="flex flex-col gap-1.5">
            <div className="flex flex-wrap gap-1">
              {KINDS.map(({ kind, label, id }) => (
                <Button
                  key={kind}
                  id={id}
                  variant={kind === form.kind ? "secondary" : "ghost"}
                  size="compact"
                  // As wide when it is chosen as when it isn't.
                  className="px-2.5"
                  aria-pressed={kind === form.kind}
                  onClick={() => setForm((current) => withKind(current, kind))}
                  analyticsId={id}
                  analyticsCategory={ORG_MODELS_CATEGORY}
                >
                  {label}
                </Button>
              ))}
            </div>
            <p className="text-pretty text-secondary-foreground text-xs">
              {ORG_MODEL_KIND_DESCRIPTIONS[form.kind]}
            </p>
          </div>
          <OrgModelInput
            ref={nameField}
            id="org-model-name"
            label="Name"
            placeholder="e.g. Opus (Acme key)"
            value={form.display_name}
            onChange={(display_name) => change({ display_name })}
          />
          {form.kind === "builtin_key" ? (
            <BaseModelField
              models={builtInModels}
              value={form.base_alias}
              onChange={(base_alias) => change({ base_alias })}
            />
          ) : (
            <EndpointFields form={form} onChange={change} prefix="org-model" />
          )}
          <CredentialsField form={form} onChange={change} />
        </OrgModelDialogForm>
      </DialogContent>
    </Dialog>
  );
}

interface BaseModelFieldProps {
  /**
   * The full list; the field itself narrows it down.
   */
  readonly models: readonly LlmModelOption[];
  /**
   * The value of the chosen model, or an empty string while none is chosen. The Select gets null
   * for the latter, so that it shows its placeholder.
   */
  readonly value: string;
  /**
   * Isn't called when the Select reports null, so a choice can be replaced here but not cleared.
   */
  readonly onChange: (value: string) => void;
}

/** Chooses among the built-in models that run on a key of one's own. */
function BaseModelField({ models, value, onChange }: BaseModelFieldProps) {
  // Ties the label to the trigger and begins the options' analytics ids: a model with the value
  // "x" gets "org-model-base-alias-x".
  const id = "org-model-base-alias";
  // Used for the Select's items and for the rows alike, so the two can't differ. If no model
  // supports such a key, the list is empty and there is nothing to pick.
  const offered = models.filter((model) => model.byok_api_key_supported);
  return (
    <OrgModelField id={id} label="Model">
      <Select items={offered} value={value || null} onValueChange={(chosen) => chosen && onChange(chosen)}>
        <SelectTrigger
          id={id}
          className="h-9 w-full"
          analyticsId={id}
          analyticsCategory={ORG_MODELS_CATEGORY}
        >
          <SelectValue placeholder="Pick a model" />
        </SelectTrigger>
        <SelectContent>
          {offered.map((model) => (
            <SelectItem
              key={model.value}
              value={model.value}
              analyticsId={`${id}-${model.value}`}
              analyticsCategory={ORG_MODELS_CATEGORY}
            >
              <ModelLogo option={model} />
              {model.label}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </OrgModelField>
  );
}
