import { useRouter } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { showInfoToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** Leads to the notes of a meeting as soon as the assistant has written them. */
export function MeetingNotesReadyToast() {
  const router = useRouter();
  useBridgeEvent("meeting-notes:show-toast", ({ canvasId, chatId }) => {
    const search = new URLSearchParams({ chatId });
    const open = () => void router.navigate({ href: `/m/${canvasId}?${search}` });
    showSuccessToast("Meeting notes are ready", {
      id: `meeting-notes:${chatId}`,
      duration: "LONG",
      action: { label: "Open", onClick: open },
    });
  });
  return null;
}

/** Says why this machine's recording has ended. One window is enough for that. */
export function CollaboratorStopToast() {
  useBridgeEvent("collab-stop-recording-received", ({ userName, isTakeover }) => {
    if (appBridge.popoutWindowId !== null) return;
    showInfoToast(
      isTakeover ? `${userName} records this meeting from now on` : `${userName} stopped your recording`,
      { duration: "LONG" },
    );
  });
  return null;
}
