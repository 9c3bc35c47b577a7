import { skipToken, useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { copyCanvasShareLink, copyCanvasText } from "@/client/core/canvas/copy-canvas";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { CommandEntries, command } from "./command-entries";

/** What can be done with the canvas that the window shows. */
export function CurrentCanvasCommands({ onClose }: { readonly onClose: () => void }) {
  const canvasId = useParams({ strict: false, select: (params) => params.canvasId ?? params.workflowId });
  const options = canvasQueryOptions(canvasId ?? "");
  const { data } = useQuery({
    ...options,
    queryFn: canvasId ? options.queryFn : skipToken,
    staleTime: Number.POSITIVE_INFINITY,
  });
  if (!data) return null;
  const canvas = data.data;

  const copy = (copying: Promise<void>, confirmation: string) => {
    onClose();
    copying.then(
      () => showInfoToast(confirmation),
      (error) => showErrorToast(error),
    );
  };
  const entries = [
    command("Copy share link", "IconChainLink4", () => copy(copyCanvasShareLink(canvas), "Link copied")),
    command(`Copy ${entityLabels.canvas} text`, "IconSquareBehindSquare2", () =>
      copy(copyCanvasText(canvas), "Text copied"),
    ),
  ];
  return <CommandEntries heading={canvas.title || "Untitled canvas"} entries={entries} />;
}
