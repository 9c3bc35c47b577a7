/*
 * Lays out the permissions step: a heading, the permission rows in the desktop client, and a
 * footer with links back and onward. One result of the recording hook feeds both the title and the
 * rows, so a grant made in a row changes the heading as well. Neither link looks at what was
 * granted. In a plain browser the card of rows is left out and the rest stays.
 */
import { useSearch } from "@tanstack/react-router";
import { useRef } from "react";
import { isDesktopApp } from "@/client/core/device/device";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { AppLink } from "@/client/kit/basics/app-link";
import { CardList } from "@/client/kit/basics/card";
import { StickyFooter } from "@/client/kit/chrome/sticky-footer";
import { useRoomBelowToasts } from "@/client/kit/feedback/use-room-below-toasts";
import { useRecordingPermissions } from "@/client/things/recording/permissions/use-recording-permissions";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { StepHeading } from "../flow/step-heading";
import { getPathAfterPermissionsStep, STEP_PATHS } from "../flow/step-paths";
import { usePreloadedPages } from "../flow/use-preloaded-pages";
import { useBrowserTimezone } from "../profile/use-browser-timezone";
import { PermissionRows } from "./permission-rows";

/** Asks in the desktop client for what the notes of meetings need. Nobody has to allow anything. */
export function PermissionsStep() {
  // With strict off the search is read without naming a route, so its type is loose and the
  // annotation narrows it. A missing value sends Back to the profile.
  const { setupOrg }: { readonly setupOrg?: boolean } = useSearch({ strict: false });
  const { user, setUser } = useUserAndOrgSettings();
  // Called in the browser too, although only the desktop client draws the rows, because hooks
  // can't sit behind a condition.
  const recording = useRecordingPermissions();
  useBrowserTimezone({ user, setUser });
  usePreloadedPages(STEP_PATHS);
  // Shared by the footer and the toast hook; it holds null until the footer is mounted.
  const footer = useRef<HTMLDivElement>(null);
  useRoomBelowToasts(footer);

  // The empty object stands in while there are no permissions yet, so both names are undefined and
  // the neutral title shows.
  const { microphone, audioCapture } = recording.permissions ?? {};
  // Both are needed: a granted microphone with denied audio capture still gives "Turn
  // conversations into action".
  const title =
    microphone === "granted" && audioCapture === "granted"
      ? "Thanks for trusting us, your privacy is important to us"
      : "Turn conversations into action";

  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto px-6 pt-12">
      <div className="mx-auto flex w-full max-w-xl flex-1 flex-col">
        <header className="flex flex-col items-center text-center">
          <LogoMark className="size-8 text-primary" />
          <StepHeading title={title} />
          <p className="mt-2 text-balance text-secondary-foreground">
            Korvel uses audio to turn meetings into notes & actions.
            <br />
            You control when to transcribe, and your audio is never stored.
          </p>
        </header>
        {isDesktopApp() && (
          <CardList className="mt-10 mb-10 shrink-0">
            <PermissionRows {...recording} user={user} setUser={setUser} />
          </CardList>
        )}
        <StickyFooter ref={footer} className="flex shrink-0 items-center justify-between gap-3 pt-3 pb-4">
          <AppLink
            to={setupOrg ? "/onboarding/org/create" : "/onboarding/profile"}
            variant="outline"
            size="sm"
            disableIntercept
            analyticsId="onboarding-permissions-back"
            analyticsCategory="onboarding"
          >
            Back
          </AppLink>
          <AppLink
            to={getPathAfterPermissionsStep()}
            variant="primary"
            size="sm"
            disableIntercept
            analyticsId="onboarding-permissions-continue"
            analyticsCategory="onboarding"
          >
            Continue
          </AppLink>
        </StickyFooter>
      </div>
    </div>
  );
}
