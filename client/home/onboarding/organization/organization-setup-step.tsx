/*
 * Lets an admin give the organisation a logo, a name and a time zone, each saved through `setOrg`
 * as it changes, so the button to go on only navigates. Those with no part in the setup are
 * redirected, unless the address asks for the step by force. The field for the name and the
 * picture keep a little local state, for what isn't or can't be stored yet; everything else is
 * read from `org`. The preview beside the form shows that same mixture.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useEffect, useRef, useState } from "react";
import { useSession } from "@/client/core/session/session";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { FileDropzone } from "@/client/kit/files/file-dropzone";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";
import {
  type UserAndOrgSettings,
  useUserAndOrgSettings,
} from "@/client/things/setting/use-user-and-org-settings";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { clearChatPlatformAutoAdvanceSuppression } from "../chat-platform/auto-advance";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { getPathAfterOrganizationStep } from "../flow/step-paths";
import { useOnboardingRedirect } from "../flow/use-onboarding-redirect";
import { OrganizationSidebarPreview } from "./organization-sidebar-preview";

/**
 * Ties the label to its field, and serves as the field's analytics id as well.
 */
const NAME_ID = "onboarding-org-name";
const TIMEZONE_ID = "onboarding-org-timezone";

type OrgSettings = Pick<UserAndOrgSettings, "org" | "setOrg">;

/** Who founds an organisation says what it is called; all of it is saved as it is entered. */
export function OrganizationSetupStep() {
  const { forceOrgSetup }: { readonly forceOrgSetup?: boolean } = useSearch({ strict: false });
  // `forceOrgSetup` only stops the redirect. `shouldSkip` stays true for somebody who opened the
  // step again, and the time zone below relies on that.
  const { shouldSkip } = useOnboardingRedirect({ forceOrgSetup });
  const navigate = useNavigate();
  const { user } = useSession();
  const { org, setOrg } = useUserAndOrgSettings();
  const [name, setName] = useNameField({ org, setOrg });
  // Shown ahead of the stored logo; while it is empty, the preview falls back to `org.icon_file`.
  const [logoPreview, setLogoPreview] = useState<string | null>();
  // Left out for those who are sent on or came back by force, so that their browser doesn't set
  // the zone of an organisation already set up.
  useBrowserTimezone({ org, setOrg }, !shouldSkip);

  // Serves uploads and removal alike: an id stores the new picture, `null` takes it away.
  const saveLogo = async (icon_file_id: string | null) => {
    // A picture that couldn't be stored is shown no longer.
    if (!(await setOrg({ icon_file_id }))) setLogoPreview(undefined);
  };
  const goOn = () => {
    // Done before navigating, so that it already holds when the next step opens.
    clearChatPlatformAutoAdvanceSuppression();
    void navigate({ to: getPathAfterOrganizationStep() });
  };

  // The button follows the text in the field, not the stored name: clearing the field blocks the
  // way on although `org.name` still has its last value.
  return (
    <OnboardingStepLayout
      step={1}
      title="Set up your organization"
      subtitle="Add a logo, name, and timezone. You can change these later in settings."
      contentMaxWidth="max-w-188"
      onContinue={goOn}
      continueDisabled={name.trim() === ""}
    >
      <div className="grid grid-cols-1 gap-10 md:grid-cols-[minmax(0,1fr)_16rem] md:gap-14">
        <div className="grid content-start gap-6">
          <FileDropzone
            shape="square"
            fieldName="onboarding-org-logo"
            label="Logo"
            description="Drag and drop, or click to upload. 512×512px is recommended."
            noun="logo"
            altText="Organization logo"
            analyticsCategory="onboarding"
            remoteUrl={org.icon_file?.signed_url}
            localPreviewUrl={logoPreview}
            setLocalPreviewUrl={setLogoPreview}
            onUpload={saveLogo}
            onRemove={() => saveLogo(null)}
          />
          <div className="grid gap-2">
            <Label htmlFor={NAME_ID}>Organization name</Label>
            <Input
              id={NAME_ID}
              value={name}
              onChange={(event) => setName(event.target.value)}
              placeholder="Acme Inc."
              maxLength={MAX_NAME_LENGTH}
              autoComplete="organization"
              analyticsId={NAME_ID}
              analyticsCategory="onboarding"
            />
          </div>
          <div className="grid gap-2">
            <Label htmlFor={TIMEZONE_ID}>Default timezone</Label>
            <TimezoneSelect
              id={TIMEZONE_ID}
              width="full"
              value={org.default_timezone}
              onChange={(default_timezone) => void setOrg({ default_timezone })}
            />
          </div>
        </div>
        <OrganizationSidebarPreview name={name} logoUrl={logoPreview || org.icon_file?.signed_url} />
      </div>
      {user?.has_personal_email && <PersonalEmailNotice />}
    </OnboardingStepLayout>
  );
}

/** The name as it stands in the field. An organisation always has one: while the field is empty, the last one stays. */
function useNameField({ org, setOrg }: OrgSettings) {
  // Holds the field's text only while it is blank, and `null` otherwise, when the stored name is
  // what the field shows.
  const [blank, setBlank] = useState<string | null>(null);
  // Typing "  " keeps the two spaces here and sends nothing. Typing "N" next to it clears this
  // state and sends the text as it stands, untrimmed. From then on the field reads `org.name`, so
  // typing depends on `setOrg` changing `org` right away.
  const setName = (name: string) => {
    const isBlank = name.trim() === "";
    setBlank(isBlank ? name : null);
    if (!isBlank) void setOrg({ name });
  };
  // It has to be `??`: an emptied field is `""`, and with `||` the old name would spring back as
  // soon as the last letter is deleted.
  return [blank ?? org.name, setName] as const;
}

/** Offers the founder's own time zone once. */
function useBrowserTimezone({ org, setOrg }: OrgSettings, isFounder: boolean): void {
  // A ref, since nothing on the page depends on it and changing it needs no render.
  const isTried = useRef(false);
  // Without a dependency list this runs after every render, and the checks below decide whether
  // there is something to do.
  useEffect(() => {
    // Leaving here doesn't use up the one try.
    if (isTried.current || !isFounder || org.default_timezone) return;
    // Set before the request goes out, so that renders during the save don't send the zone again.
    // A failed save isn't repeated either while the step stays open.
    isTried.current = true;
    const timezone = Intl.DateTimeFormat().resolvedOptions().timeZone;
    if (timezone) void setOrg({ default_timezone: timezone });
  });
}

function PersonalEmailNotice() {
  return (
    <Alert variant="note" className="mt-10">
      <Icon name="IconPeopleGroup2" />
      <AlertTitle>Korvel works best with your team</AlertTitle>
      <AlertDescription>
        You're signing up with a personal email. Invite your teammates once you're set up, or sign in with
        your work email to bring Korvel to your company.
      </AlertDescription>
    </Alert>
  );
}
