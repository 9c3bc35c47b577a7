/*
 * Switches the dialog between choosing a template and editing it, depending on whether a template
 * is set. That template is the user's choice or, before there is one, the template named by
 * initialTemplateId. The preview is loaded as a separate module, and a spinner stands in until it
 * has arrived.
 */
import { useState } from "react";
import type { AutomationTemplate } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { StepFadeTransition } from "@/client/kit/overlays/step-fade-transition";
import { TemplatePicker } from "./template-picker";
import type { AutomationCreation } from "./use-automation-creation";

/** With the editor of the instructions. */
const previewStep = lateModule(() => import("./template-preview-step"));

interface TemplateStepsProps {
  readonly isEditing: boolean;
  /**
   * An id that isn't in the list simply leaves the user at the choice of templates.
   */
  readonly initialTemplateId: string | undefined;
  readonly creation: AutomationCreation;
}

/** What the dialog holds: the choice of a template, then that template. It begins anew whenever the dialog opens. */
export function TemplateSteps({ isEditing, initialTemplateId, creation }: TemplateStepsProps) {
  const templates = useApiQuery("get", "/automation-templates");
  // Undefined until the list is loaded, so with an initial id the picker shows first and gives way
  // to the preview when the data comes.
  const initial = templates.data?.data.find(({ id }) => id === initialTemplateId);
  // Undefined until the user has chosen or gone back.
  const [chosen, setChosen] = useState<AutomationTemplate | null>();
  // Null means that the user went back, and must not fall through to the initial template. With ??
  // here, the back button would lead straight to the preview again.
  const template = chosen === undefined ? initial : chosen;
  // Checked together with template below, since a template may be chosen before the module is
  // there.
  const preview = useLateModule(previewStep);

  return (
    <StepFadeTransition step={template ? "preview" : "select"} className="flex flex-1 flex-col">
      {!template && (
        <TemplatePicker
          templates={templates}
          isEditing={isEditing}
          creation={creation}
          onChoose={setChosen}
        />
      )}
      {template && !preview && (
        <div className="m-auto transition-opacity delay-300 starting:opacity-0">
          <Spinner />
        </div>
      )}
      {template && preview && (
        <preview.TemplatePreviewStep
          template={template}
          isEditing={isEditing}
          creation={creation}
          onBack={() => setChosen(null)}
        />
      )}
    </StepFadeTransition>
  );
}
