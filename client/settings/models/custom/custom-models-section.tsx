/*
 * Shows the organisation's own models as a list below a title that carries the button for adding
 * one. The models and the admin and availability flags come in as props; the section itself holds
 * just whether the add dialog is open. Removal starts in a row, which calls back here so that the
 * lists are refreshed and keyboard focus finds a new place. People who can't add models still see
 * the section, with the button disabled and the reason given.
 */
import { useRef, useState } from "react";
import type { LlmModelOption, OrgLlmModel } from "@/api/types";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { takeLostFocus } from "@/client/core/ui/take-lost-focus";
import { ComingSoonBadge, ExperimentalBadge } from "@/client/kit/basics/access-badges";
import { Button } from "@/client/kit/buttons/button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import { modelSettingsSearchEntries } from "@/client/things/setting/search-entries/models";
import { AddOrgModelDialog } from "./add-org-model-dialog";
import { ORG_MODELS_CATEGORY } from "./org-model-field";
import { OrgModelRow } from "./org-model-row";
import { SetupGuideLink } from "./setup-guide-link";
import { useReadModelsAgain } from "./use-read-models-again";

const UNAVAILABLE = "Custom models are not available for your organization yet.";

interface CustomModelsSectionProps {
  readonly orgModels: readonly OrgLlmModel[];
  /**
   * Handed through to the add dialog; the list of the organisation's models doesn't use it.
   */
  readonly builtInModels: readonly LlmModelOption[];
  readonly isAdmin: boolean;
  /** Whether the organisation may have models of its own. */
  readonly isAvailable: boolean;
  /**
   * While true, the settings target is reported as not ready.
   */
  readonly isLoading: boolean;
  readonly onRemoved: () => unknown;
}

/** The models that an organisation runs on credentials of its own. */
export function CustomModelsSection({
  orgModels,
  builtInModels,
  isAdmin,
  isAvailable,
  isLoading,
  onRemoved,
}: CustomModelsSectionProps) {
  const [isAdding, setIsAdding] = useState(false);
  // Takes the focus after a removal, because the removed row's menu button goes away together with
  // the row.
  const addButton = useRef<HTMLButtonElement>(null);
  const readModelsAgain = useReadModelsAgain();
  // Runs after a row's delete request has succeeded. The order matters: the caller's own handling
  // is awaited first, then the models are read again, and the focus is dealt with last, once the
  // refreshed list has had its chance to drop the row that held it.
  const forgetRemoved = async () => {
    await onRemoved();
    await readModelsAgain();
    takeLostFocus(addButton.current);
  };
  // The same entry supplies the label, the description and the target that the settings search
  // leads to.
  const setting = modelSettingsSearchEntries.customModels;
  // Unavailability wins over missing admin rights, so a member without either reads about
  // availability. The closing null matters: with nothing in the way both parts are false, and the
  // button's test against null would take false for a reason and stay disabled.
  const blocker =
    (!isAvailable && UNAVAILABLE) || (!isAdmin && "Only admins can manage organization models.") || null;
  // Archived models may still be in the data. They are dropped here, and if nothing else is left
  // the whole list is omitted, not rendered empty.
  const listed = orgModels.filter(({ archived }) => !archived);
  return (
    <section className="flex w-full flex-col gap-4">
      <SettingsTarget setting={setting} isReady={!isLoading} scrollBlock="start" className="-my-2 py-2">
        <SettingsSectionTitle
          title={
            <>
              {setting.label}
              {isAvailable ? <ExperimentalBadge /> : <ComingSoonBadge tooltipContent={UNAVAILABLE} />}
            </>
          }
          description={
            <>
              {isAvailable ? setting.description : <RequestAccess />}{" "}
              <SetupGuideLink analyticsId="org-model-byok-setup-guide" />
            </>
          }
        >
          <DisabledReason reason={blocker} className="self-start">
            <Button
              ref={addButton}
              size="sm"
              className="self-start"
              disabled={blocker !== null}
              onClick={() => setIsAdding(true)}
              analyticsId="org-model-add-open"
              analyticsCategory={ORG_MODELS_CATEGORY}
            >
              Add model
            </Button>
          </DisabledReason>
        </SettingsSectionTitle>
      </SettingsTarget>
      {listed.length > 0 && (
        <SettingsSectionContent>
          <ul aria-label="Custom models">
            {listed.map((model) => (
              <OrgModelRow key={model.value} model={model} isAdmin={isAdmin} onRemoved={forgetRemoved} />
            ))}
          </ul>
        </SettingsSectionContent>
      )}
      <AddOrgModelDialog open={isAdding} onOpenChange={setIsAdding} builtInModels={builtInModels} />
    </section>
  );
}

/**
 * Stands where the description would be while the organisation can't have custom models. The
 * button is styled as an inline link so that it reads as the end of the paragraph, and it opens
 * the shared feedback dialog with texts for this request.
 */
function RequestAccess() {
  const { openFeedbackDialog } = useFeedbackDialog();
  return (
    <>
      Run models with your organization’s own provider credentials, from Agent Platform to a custom endpoint.
      We are rolling this out gradually — reach out to be included.{" "}
      <Button
        variant="link"
        size="fitContent"
        className="inline text-sm"
        onClick={() =>
          openFeedbackDialog({
            title: "Request access to custom models",
            description: "Tell us which models you would like to run on your own provider credentials.",
            placeholder: "Which models or providers would you like to bring your own key for?",
          })
        }
        analyticsId="org-model-request-access"
        analyticsCategory={ORG_MODELS_CATEGORY}
      >
        Request access
      </Button>
    </>
  );
}
