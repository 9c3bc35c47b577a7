/*
 * Lays out the page of one provider: title, choice of method, help for that method and the form
 * that fits it. The provider comes in whole from the caller, and the one piece of state here is
 * the id of the chosen method. From it the current surface is derived, which then decides both the
 * help text and the form. The forms do their own sending, so nothing comes back from them to this
 * component.
 */
import { useState } from "react";
import type { MeetingImportProvider, MeetingImportSurface } from "@/api/types";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Label } from "@/client/kit/forms/label";
import { RadioGroup, RadioGroupItem } from "@/client/kit/forms/radio-group";
import { Icon } from "@/client/kit/icons/icon";
import { useShowPageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { IMPORTS_CATEGORY, NoticeCard } from "@/client/meetings/imports/import-card";
import { ProviderIcon } from "@/client/meetings/imports/provider-icon";
import { SettingsBackLink } from "@/client/things/setting/layout/settings-back-link";
import { SettingsSectionTitle, SettingsSubsection } from "@/client/things/setting/layout/settings-section";
import { checkAddress } from "@/shared/address/check-address";
import { ApiKeyImportForm } from "./api-key-import-form";
import { FileImportForm } from "./file-import-form";

interface MeetingImportProviderDetailsProps {
  readonly provider: MeetingImportProvider;
}

/** What can be imported from the service, and how. */
export function MeetingImportProviderDetails({ provider }: MeetingImportProviderDetailsProps) {
  const { id, display_name } = provider;
  // The settings page's top bar has its own way back, so the link below is drawn only when that
  // bar isn't shown.
  const hasTopBar = useShowPageSidebarTrigger();
  return (
    <>
      {!hasTopBar && (
        <SettingsBackLink
          to="/settings/org/meeting-imports"
          analyticsId="back-to-meeting-imports"
          analyticsCategory={IMPORTS_CATEGORY}
        >
          Back to import
        </SettingsBackLink>
      )}
      <SettingsSectionTitle
        icon={<ProviderIcon providerId={id} label={display_name} />}
        title={`Import from ${display_name}`}
      />
      <ImportMethods provider={provider} />
    </>
  );
}

/**
 * Picks the surface to import with and settles the cases in which there is none. The form is keyed
 * by the surface's id, so changing the method mounts a new form and drops what was entered in the
 * old one, even between two surfaces of the same kind.
 */
function ImportMethods({ provider }: MeetingImportProviderDetailsProps) {
  const { display_name, coming_soon, surfaces } = provider;
  // Undefined until someone chooses. The id is kept rather than the surface, so newly read
  // provider data is picked up.
  const [chosenId, setChosenId] = useState<string>();
  // Falls back to the first surface if nothing is chosen or the chosen id is gone. With surfaces
  // "key" and "table", the start gives "key", and choosing "table" gives the second.
  const surface = surfaces.find(({ id }) => id === chosenId) ?? surfaces[0];
  // Comes before the look at the surfaces: a provider that is coming soon gets this notice even if
  // it already lists methods.
  if (coming_soon) {
    return (
      <NoticeCard title={`${display_name} imports are coming soon`}>
        This provider is listed so it can appear in the import assistant before imports are enabled.
      </NoticeCard>
    );
  }
  // Reached only with an empty list, since the fallback above takes the first surface there is.
  if (!surface) return <NoticeCard>No import methods are available for this provider yet.</NoticeCard>;
  return (
    <>
      {surfaces.length > 1 ? (
        <SettingsSubsection title="Import method">
          <RadioGroup
            aria-label="Import method"
            value={surface.id}
            onValueChange={setChosenId}
            className="mt-3 mb-4"
          >
            {surfaces.map(({ id, display_name }) => (
              <SurfaceChoice key={id} id={id} label={display_name} />
            ))}
          </RadioGroup>
          <SurfaceHelp surface={surface} />
        </SettingsSubsection>
      ) : (
        <SurfaceHelp surface={surface} />
      )}
      <ImportForm key={surface.id} provider={provider} surface={surface} />
    </>
  );
}

function SurfaceChoice({ id, label }: { readonly id: string; readonly label: string }) {
  // Joins the label to its radio button, so a click on the text chooses too. The prefix keeps the
  // bare surface id from clashing with other ids on the page.
  const elementId = `meeting-import-surface-${id}`;
  return (
    <div className="flex items-center gap-2">
      <RadioGroupItem id={elementId} value={id} />
      <Label htmlFor={elementId} className="font-normal">
        {label}
      </Label>
    </div>
  );
}

function SurfaceHelp({ surface }: { readonly surface: MeetingImportSurface }) {
  const { description, plan_note, help_url } = surface;
  // The address comes with the provider's data, so it becomes a link only if the check calls it a
  // web address; the test's "javascript:alert(1)" gets none. The link uses the href that the check
  // returns, not the raw text.
  const help = checkAddress(help_url ?? "");
  return (
    <div className="flex flex-col items-start gap-1 text-pretty text-secondary-foreground text-sm">
      <p>{description}</p>
      {plan_note && <p className="text-muted-foreground text-xs">{plan_note}</p>}
      {help?.kind === "web" && (
        <ExternalLink
          href={help.href}
          analyticsId="meeting-import-surface-help"
          analyticsCategory={IMPORTS_CATEGORY}
          className="gap-1 text-sm"
        >
          Setup instructions
          <Icon name="IconArrowUpRight" size={12} />
        </ExternalLink>
      )}
    </div>
  );
}

/**
 * What both forms receive. They import this type from here while this module imports them; as
 * theirs is a type-only import, no cycle is left at run time.
 */
export interface ImportFormProps extends MeetingImportProviderDetailsProps {
  readonly surface: MeetingImportSurface;
}

/**
 * Chooses the form by the surface's kind. A new kind needs a case here, and until it has one its
 * surface can be chosen but shows a notice in place of a form.
 */
function ImportForm(props: ImportFormProps) {
  switch (props.surface.kind) {
    case "api_key":
      return <ApiKeyImportForm {...props} />;
    case "file_upload":
      return <FileImportForm {...props} />;
    default:
      return <NoticeCard>This import method is not supported in the settings UI yet.</NoticeCard>;
  }
}
