/*
 * Lets the user fill in photo, names, role and description, with a live preview beside the form.
 * The user from the settings hook is the single source: fields show it, each change goes to
 * setUser with just the field that changed, and the preview draws the same object. Only the photo
 * has local state, for the picture shown before it is stored. Continue therefore has nothing to
 * save and merely navigates.
 */
import { useNavigate } from "@tanstack/react-router";
import { useState } from "react";
import { syncedAttributesOf } from "@/client/admin/people/members/list/synced-attributes";
import { isDesktopApp } from "@/client/core/device/device";
import { FileDropzone } from "@/client/kit/files/file-dropzone";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { MAX_DESCRIPTION_LENGTH } from "@/shared/text-length";
import { OnboardingStepLayout } from "../flow/onboarding-step-layout";
import { shouldSkipOrganizationSetup } from "../flow/organization-setup-skip";
import { getPathAfterProfileStep } from "../flow/step-paths";
import { NameField } from "./name-field";
import { ProfilePreviewCard } from "./profile-preview-card";
import { RoleQuestions } from "./questions/role-questions";
import { useBrowserTimezone } from "./use-browser-timezone";

const DESCRIPTION_ID = "onboarding-description";
/**
 * Ties the help text to the textarea through aria-describedby, so both places have to use it.
 */
const DESCRIPTION_HELP_ID = "onboarding-description-help";

/** Everybody says who they are; all of it is saved as it is entered. */
export function ProfileStep() {
  const navigate = useNavigate();
  // The inputs are controlled by user, so setUser has to change it right away, or typed letters
  // would not stay. Typing "Ana" into an empty first name calls it three times, with "A", "An" and
  // "Ana".
  const { user, setUser, org } = useUserAndOrgSettings();
  // Comes before the stored picture in the preview card; undefined or null lets the stored one
  // show.
  const [photoPreview, setPhotoPreview] = useState<string | null>();
  useBrowserTimezone({ user, setUser });
  // The name flag locks both name fields. The title flag only keeps a chosen role from being
  // written to the title; the answer to the question is still posted.
  const synced = syncedAttributesOf(user, user.organization);
  // Picks the button's label as well as the target, so the two can't disagree.
  const nextPath = getPathAfterProfileStep();
  // A founder is shown step 4 with no total passed to the layout. Anyone else is at step 1, out of
  // 3 in the desktop client and out of 2 in the browser.
  const isFounder = !shouldSkipOrganizationSetup(org, user);

  // Gets the file's id after an upload and null on removal. Unlike the other fields it waits for
  // setUser, whose falsy result means the save failed; dropping the preview then brings back the
  // stored picture. After a success the preview stays as it is.
  const savePhoto = async (avatar_file_id: string | null) => {
    // A picture that couldn't be stored is shown no longer.
    if (!(await setUser({ avatar_file_id }))) setPhotoPreview(undefined);
  };

  return (
    <OnboardingStepLayout
      {...(isFounder ? { step: 4 } : { step: 1, totalSteps: isDesktopApp() ? 3 : 2 })}
      title="Welcome to Korvel"
      subtitle="Set up your profile so teammates know who you are and Korvel can personalize your work."
      contentMaxWidth="max-w-188"
      onContinue={() => void navigate({ to: nextPath })}
      continueLabel={
        nextPath === "/onboarding/permissions" ? "Continue to permissions" : "Continue to connections"
      }
      continueAnalyticsId="onboarding-profile-continue"
    >
      <div className="grid grid-cols-1 gap-10 md:grid-cols-[minmax(0,1fr)_16rem] md:gap-14">
        <div className="grid content-start gap-6">
          <FileDropzone
            shape="circle"
            fieldName="onboarding-profile-avatar"
            label="Profile photo"
            description="Add a photo so teammates can recognize you."
            noun="profile photo"
            altText="User avatar"
            analyticsCategory="onboarding"
            remoteUrl={user.profile_picture_url}
            localPreviewUrl={photoPreview}
            setLocalPreviewUrl={setPhotoPreview}
            onUpload={savePhoto}
            onRemove={() => savePhoto(null)}
          />
          <div className="grid gap-x-3 gap-y-6 sm:grid-cols-2">
            <NameField
              id="onboarding-first-name"
              label="First name"
              autoComplete="given-name"
              value={user.first_name}
              onChange={(first_name) => void setUser({ first_name })}
              isLocked={synced.name}
            />
            <NameField
              id="onboarding-last-name"
              label="Last name"
              autoComplete="family-name"
              value={user.last_name}
              onChange={(last_name) => void setUser({ last_name })}
              isLocked={synced.name}
            />
          </div>
          <RoleQuestions onRoleChosen={(title) => !synced.title && void setUser({ title })} />
          <div>
            <Label htmlFor={DESCRIPTION_ID}>About you (optional)</Label>
            <p id={DESCRIPTION_HELP_ID} className="mt-0.5 text-secondary-foreground text-xs">
              A short note helps Korvel and your teammates understand what you work on.
            </p>
            <Textarea
              id={DESCRIPTION_ID}
              aria-describedby={DESCRIPTION_HELP_ID}
              rows={3}
              placeholder="I work on..."
              value={user.description ?? ""}
              maxLength={MAX_DESCRIPTION_LENGTH}
              onChange={(event) => void setUser({ description: event.target.value })}
              analyticsId={DESCRIPTION_ID}
              analyticsCategory="onboarding"
              className="mt-2 min-h-18"
            />
          </div>
        </div>
        <ProfilePreviewCard user={user} pictureUrl={photoPreview || user.profile_picture_url} />
      </div>
    </OnboardingStepLayout>
  );
}
