/*
 * Shows the last page with the desktop download, and completes onboarding as soon as it opens
 * rather than on a press. The link to `/home` therefore doesn't wait for that request. Where the
 * download is to be hidden, the title changes and the button is left out, but the link and the
 * completion stay.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { productLogoUrl } from "@/client/core/logos/logos";
import {
  shouldHideDesktopDownload,
  useDesktopAppDownload,
  useDesktopAppPromptDismissal,
} from "@/client/core/ui/desktop-offers";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useCompleteOnboarding } from "../flow/use-complete-onboarding";

/** Offers the desktop client to whoever is done with onboarding. */
export function DownloadStep() {
  const isDownloadHidden = shouldHideDesktopDownload();
  const title = isDownloadHidden ? "Continue to Korvel" : "Install the Korvel desktop app";
  usePageTitle(title);
  const { download } = useDesktopAppDownload();
  const { dismiss } = useDesktopAppPromptDismissal();
  useCompletionOnArrival();
  return (
    <div className="m-auto flex max-w-md flex-col items-center px-6 py-12 text-center">
      <img src={productLogoUrl} alt="Korvel desktop app" className="size-16" />
      <h1 className="mt-6 text-balance font-semibold text-2xl tracking-tight">{title}</h1>
      <div className="mt-8 flex flex-col items-center gap-4">
        {!isDownloadHidden && (
          <FeedbackButton
            feedbackContent="Downloading..."
            onClick={download}
            analyticsId="download-korvel-app"
            analyticsCategory="onboarding"
          >
            Download desktop app
          </FeedbackButton>
        )}
        <AppLink
          to="/home"
          disableIntercept
          onClick={dismiss}
          analyticsId="continue-to-app"
          analyticsCategory="onboarding"
        >
          Continue on web
        </AppLink>
      </div>
    </div>
  );
}

/**
 * Sends the completion once per mount. A failure shows a toast and is not tried again, because
 * `hasBegun` stays true.
 */
function useCompletionOnArrival(): void {
  const { completeOnboarding } = useCompleteOnboarding();
  // A ref outlives the second effect run of Strict Mode, which would otherwise send the request
  // twice.
  const hasBegun = useRef(false);
  const complete = useEffectEvent(() => {
    if (hasBegun.current) return;
    hasBegun.current = true;
    completeOnboarding().catch(showErrorToast);
  });
  // The empty list ties this to mounting; `complete` is an effect event and so doesn't belong in
  // it.
  useEffect(() => complete(), []);
}
