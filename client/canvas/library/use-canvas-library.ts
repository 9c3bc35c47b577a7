import { useQuery } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { Canvas } from "@/api/types";
import { canShowPanelTab } from "@/client/canvas/page/canvas-view-state";
import { buildLibraryItems } from "@/client/canvas/tabs/library-items";
import type { PanelItem } from "@/client/canvas/tabs/panel-item";
import { canvasAttachmentsQueryOptions } from "@/client/core/queries/canvas-attachments";
import { isSpaceKey, type SpaceKey } from "@/client/things/connection/space-keys";

interface CanvasLibraryOptions {
  /** Whether the library may be loaded yet: the page's text comes first. */
  readonly isWanted: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly hasUnviewedCanvasContent: boolean;
  readonly isTranscriptRecordingActive: boolean;
  readonly spaceNames: ReadonlyMap<SpaceKey, string>;
}

/**
 * The items of a canvas's library. Attachments are there at once, files of the chats when the service has told of them.
 */
export function useCanvasLibrary(
  canvas: Canvas,
  { isWanted, isCurrentChatLoading, spaceNames, ...state }: CanvasLibraryOptions,
): readonly PanelItem[] {
  const { data: entries = null, refetch } = useQuery({
    ...canvasAttachmentsQueryOptions(canvas.id),
    enabled: isWanted && canvas.type === "detailed",
    select: ({ data }) => data,
  });

  const readAgain = useEffectEvent(() => {
    if (entries) void refetch();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: answers bring files, and others attach and remove some.
  useEffect(() => readAgain(), [canvas.attachments, isCurrentChatLoading]);

  const { space_key: key } = canvas;
  const space = key && isSpaceKey(key) ? { key, name: spaceNames.get(key) ?? "Space" } : undefined;
  return buildLibraryItems(canvas, entries, { ...state, ...(space && { space }) }).filter(({ id }) =>
    canShowPanelTab(canvas, id),
  );
}
