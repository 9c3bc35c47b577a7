/*
 * Shows the demo video in a dialog and stops the recording when it is over. Whether it is open,
 * and for which canvas, comes from the shared test call state, which other code sets through
 * `openTestCallModal`. The end of the video runs `finish`, which stores the completion flag and
 * then closes; the button runs `close` alone, so the demo remains on offer.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { TEST_CALL_COMPLETED_KEY } from "@/client/core/storage/keys";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { useTestCall, useTestCallModal } from "@/client/core/ui/test-call-modal";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { VideoPlayer } from "./video-player";

const DEFAULT_VIDEO_ID = "korvel-demo";

/**
 * Plays the demo meeting while its canvas records it. Mounted once. It ends with the video or its button alone: a stray
 * press must not end the recording.
 */
export function TestCallModal() {
  const { isOpen, canvasId } = useTestCall();
  const { closeTestCallModal } = useTestCallModal();
  const { config } = useFeaturesConfig();
  // Without a canvas there is no recording to stop, so only the dialog closes. Otherwise the
  // desktop host is told to stop first.
  const close = () => {
    if (canvasId) {
      appBridge.send("stop-transcription", { shouldTriggerAgent: true, modeOverride: "thinking" });
    }
    closeTestCallModal();
  };
  const finish = () => {
    setStorageItem({ key: TEST_CALL_COMPLETED_KEY, value: true });
    close();
  };
  // `open` is controlled and no change handler is given, so Escape or a press outside has no
  // effect.
  return (
    <Dialog open={isOpen}>
      <DialogContent
        showCloseButton={false}
        className="w-[calc(100vw-4rem)] max-w-[min(56rem,142vh)] bg-black"
        innerClassName="overflow-hidden rounded-[inherit] p-0"
      >
        <DialogTitle className="sr-only">Test call video</DialogTitle>
        <div className="aspect-video">
          <VideoPlayer videoId={config.onboarding_demo_youtube_video_id || DEFAULT_VIDEO_ID} onEnd={finish} />
        </div>
        <Button
          variant="outline"
          size="iconSmRounded"
          aria-label="Close"
          analyticsId="close-test-call-video"
          analyticsCategory="test-call"
          onClick={close}
          className="absolute top-3 right-3"
        >
          <Icon name="IconCrossLarge" />
        </Button>
      </DialogContent>
    </Dialog>
  );
}
