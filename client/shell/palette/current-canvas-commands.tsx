/*
 * Offers commands for the canvas named by the current address: recording into it, copying its
 * share link and copying its text. The route gives the id, the query gives the canvas, and until
 * that has data no group is drawn. Each command closes the palette before it starts its work.
 */
import { skipToken, useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { canRecordInCanvas } from "@/client/core/canvas/canvas-type";
import { copyCanvasShareLink } from "@/client/core/canvas/copy-canvas";
import { isDesktopApp } from "@/client/core/device/device";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";
import { CommandEntries, command } from "./command-entries";

/** What can be done with the canvas that the window shows. */
export function CurrentCanvasCommands({ onClose }: { readonly onClose: () => void }) {
  // Not tied to one route, since the palette opens over any page. Where an address has both
  // parameters, canvasId wins.
  const canvasId = useParams({ strict: false, select: (params) => params.canvasId ?? params.workflowId });
  const options = canvasQueryOptions(canvasId ?? "");
  // Without an id, skipToken keeps the query from requesting anything. The infinite stale time
  // lets a canvas that is already cached serve as it is, without a request each time the palette
  // opens.
  const { data } = useQuery({
    ...options,
    queryFn: canvasId ? options.queryFn : skipToken,
    staleTime: Number.POSITIVE_INFINITY,
  });
  const { chatId } = useCurrentCanvas();
  const ongoingRecording = useOngoingRecording();
  const startRecording = useStartRecording();
  if (!data) return null;
  const canvas = data.data;
  // Recording needs the desktop app, a chat to record into, a canvas that allows it and no other
  // recording under way. If one of these is lacking, the entry is left out, not disabled.
  const canRecord = isDesktopApp() && chatId && canRecordInCanvas(canvas) && !ongoingRecording;

  const copyLink = () => {
    onClose();
    copyCanvasShareLink(canvas).then(
      () => showInfoToast("Link copied"),
      (error) => showErrorToast(error),
    );
  };
  const copyText = async () => {
    onClose();
    // The open document has it, also while the service is away.
    const { copyCanvasMarkdown } = await import("@/client/canvas/document/copy-canvas");
    await copyCanvasMarkdown(canvas);
  };
  const record = () => {
    onClose();
    void startRecording({ canvas, chatId });
  };
  const entries = [
    ...(canRecord ? [command("Record in canvas", "IconMicrophone", record)] : []),
    command("Copy share link", "IconChainLink4", copyLink),
    command(`Copy ${entityLabels.canvas} text`, "IconSquareBehindSquare2", () => void copyText()),
  ];
  return <CommandEntries heading={canvas.title || "Untitled canvas"} entries={entries} />;
}
