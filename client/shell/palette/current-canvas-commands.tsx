import { skipToken, useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { copyCanvasShareLink, copyCanvasText } from "@/client/core/canvas/copy-canvas";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { showErrorToast, showInfoToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";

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
  return (
    <CommandGroup heading={canvas.title || "Untitled canvas"}>
      <CommandItem onSelect={() => copy(copyCanvasShareLink(canvas), "Link copied")}>
        <Icon name="IconChainLink4" />
        Copy share link
      </CommandItem>
      <CommandItem onSelect={() => copy(copyCanvasText(canvas), "Text copied")}>
        <Icon name="IconSquareBehindSquare2" />
        Copy {entityLabels.canvas} text
      </CommandItem>
    </CommandGroup>
  );
}
