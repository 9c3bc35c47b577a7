/*
 * Offers a demo meeting on the desktop until it has been completed or dismissed. A press creates a
 * canvas and navigates to it, with instructions to start recording and open the test call video.
 * The stored completion flag is shared with the video dialog, which sets it when the video ends,
 * so either way of finishing removes the banner.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { ASSETS } from "@/client/core/logos/logos";
import { TEST_CALL_COMPLETED_KEY } from "@/client/core/storage/keys";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";

/** Invites to see a meeting through before there is one. Only the desktop client hears meetings. */
export function DemoCallBanner() {
  const { features, config } = useFeaturesConfig();
  const [isCompleted, setIsCompleted] = useStorageState({
    key: TEST_CALL_COMPLETED_KEY,
    defaultValue: false,
  });
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  // This return has to stay below the hooks, which must run in the same order on each render. All
  // three conditions are needed to show the banner: the desktop app, the feature switched on, and
  // no stored completion.
  if (!isDesktopApp() || !features.onboarding_demo_call || isCompleted) return null;

  // Starting doesn't set the completion flag, so somebody who breaks the demo off can begin it
  // again from here. The title uses `||`, which makes an empty configured title fall back as well.
  const startDemo = () =>
    createCanvasAndNavigate({
      title: config.onboarding_demo_canvas_title || "Korvel Onboarding Demo",
      autoStartRecording: true,
      recordingStartedFromNotification: false,
      openTestCallModal: true,
    }).catch(() => {
      // The user has been told.
    });
  // The dismiss button is a sibling laid over the corner, not a child of the large button, so
  // dismissing doesn't start the demo too. `pr-10` leaves room for it.
  return (
    <div className="relative w-full">
      <Button
        variant="outline"
        size="fitContent"
        analyticsId="start-test-call"
        analyticsCategory="home"
        onClick={startDemo}
        className="w-full justify-start gap-3 whitespace-normal rounded-lg p-2 pr-10 text-left text-sm"
      >
        <img
          src={`${ASSETS}/logos/demo-meeting.svg`}
          alt="Demo banner"
          className="size-13 shrink-0 rounded-md"
        />
        <span className="min-w-0">
          <span className="block">Show me what happens when Korvel detects a meeting</span>
          <span className="block font-normal text-secondary-foreground">
            Try a 2 min demo meeting with Korvel to see how it can help you during, and after meetings
          </span>
        </span>
      </Button>
      <Tooltip content="Dismiss">
        <Button
          variant="ghost"
          size="iconXs"
          aria-label="Dismiss demo banner"
          analyticsId="dismiss-demo-banner"
          analyticsCategory="home"
          onClick={() => setIsCompleted(true)}
          className="absolute top-2 right-2"
        >
          <Icon name="IconCrossSmall" className="text-icon-stroke" />
        </Button>
      </Tooltip>
    </div>
  );
}
