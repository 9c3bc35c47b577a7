/*
 * Recognizes that an open canvas is gone and offers its text for copying. The hook reads this from
 * the canvas's query, while the notice itself doesn't ask: whoever renders it decides that it is
 * due. When it appears, it has the lists that may still name the canvas fetched anew, and its
 * button takes the text from the live editor, not from the query.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { isNotFoundError } from "@/client/core/api/api-error";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** Whether somebody deleted a canvas that this window still shows. */
export function useIsCanvasDeleted(canvasId: string): boolean {
  const { data, error } = useQuery({
    ...canvasQueryOptions(canvasId),
    staleTime: JUST_LOADED_MS,
    // Reduces the data to whether there is some, so that a change in the canvas's fields alone
    // doesn't render the hook's users again.
    select: () => true,
  });
  // TanStack Query keeps earlier data when a refetch fails, so both hold together for a canvas
  // that was loaded and is not found since. One that never loaded has undefined data and gives
  // false.
  return data === true && isNotFoundError(error);
}

interface DeletedCanvasNoticeProps {
  readonly canvasId: string;
  /** The page's word for what was deleted, such as "automation". */
  readonly noun?: string;
}

/** Tells whoever has a canvas open that it was deleted, and lets them take its text along. */
export function DeletedCanvasNotice({ canvasId, noun = entityLabels.canvas }: DeletedCanvasNoticeProps) {
  const queryClient = useQueryClient();
  const [copy, isCopied] = useCopyToClipboard();
  useEffect(() => {
    const lists = [apiQueryKey("get", "/canvas/"), apiQueryKey("get", "/users/me/pinned-items")];
    // Marks the lists as stale, which refetches those in use. Nothing here waits for the result.
    for (const queryKey of lists) void queryClient.invalidateQueries({ queryKey });
  }, [queryClient]);

  const copyText = () => {
    // Looked up at the click, since the editor can change after rendering. With none registered,
    // nothing is copied.
    const editor = currentContentEditors.get(canvasId);
    if (editor) void copy(getEditorMarkdown(editor));
  };
  return (
    <div
      role="alert"
      className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2 border-border border-b bg-card px-4 py-2 text-sm"
    >
      <Icon name="IconTrashCan" className="shrink-0" />
      <p className="min-w-0 flex-1 basis-60">
        <strong className="font-medium">This {noun} was deleted.</strong>{" "}
        <span className="text-secondary-foreground">
          Its text is still here for now. Copy what you want to keep.
        </span>
      </p>
      <Button
        variant="outline"
        size="sm"
        analyticsId="copy-deleted-canvas"
        analyticsCategory="canvas"
        onClick={copyText}
      >
        {isCopied ? "Copied" : "Copy text"}
      </Button>
    </div>
  );
}
