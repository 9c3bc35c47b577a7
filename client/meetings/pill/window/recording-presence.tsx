import { useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { machineId } from "@/client/meetings/stop-request/machine-id";
import { isSentBy, parseStopRecordingMessage } from "@/client/meetings/stop-request/stop-recording-message";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

/** Lets others in the canvas see that it is being recorded here, and stop it. Draws nothing. */
export function RecordingPresence({ recording }: { readonly recording: RecordingData }) {
  const { recordingId, canvasId, organizationId, startTime, language } = recording;
  const { user } = useSession();
  // Whoever was invited from another organisation records in theirs.
  const canvas = useQuery({ ...canvasQueryOptions(canvasId), select: ({ data }) => data.organization_id });
  const provider = useLiveCanvasProvider(canvasId, canvas.data ?? (canvas.isError ? organizationId : null));

  useEffect(() => {
    if (!provider) return undefined;
    provider.retain();
    // By then the recording is no longer announced, for which the provider would stay.
    return () => queueMicrotask(() => provider.release());
  }, [provider]);

  useEffect(() => {
    if (!provider || !user) return undefined;
    const announce = (isRecordingSince: string | null, isRecordingWithLanguage: string | null) =>
      provider.propagateUserStateUpdate({ isRecordingSince, isRecordingWithLanguage }, user);
    announce(startTime, language);
    return () => announce(null, null);
  }, [provider, user, startTime, language]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request is meant for the recording that ran then.
  useEffect(() => {
    // Made before the first stop: what another window stores just then isn't known here yet.
    const ownId = machineId();
    return provider?.onBroadcastMessage((text) => {
      const request = parseStopRecordingMessage(text, canvasId);
      // The stops of this machine's own windows come back here.
      if (!request || isSentBy(ownId, text)) return;
      appBridge.send("collab-stop-recording-received", request);
    });
  }, [provider, canvasId, recordingId]);

  return null;
}
