/*
 * Swaps between a skeleton and the real preview as the chat is scrolled, and loads the preview's
 * code through a dynamic import. Both the row and the preview itself have to be near before the
 * editor is mounted. The outer div stays in place through every swap, so the watcher keeps an
 * element whose position it can follow.
 */
import { use } from "react";
import { RowInViewContext } from "@/client/chat/panel/messages/list-context";
import { useCalmTurn } from "@/client/chat/panel/messages/use-calm-turn";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { DocumentHistoryPreviewProps } from "./document-history-preview";
import { PreviewSkeleton } from "./preview-skeleton";

/**
 * Made once for the module, so all previews share it.
 */
const preview = lateModule(() => import("./document-history-preview"));

/** A `DocumentHistoryPreview` that is there only while it is near what people see: each is an editor. */
export function LazyDocumentHistoryPreview(props: DocumentHistoryPreviewProps) {
  const isRowInView = use(RowInViewContext);
  const { containerRef, isNearViewport } = useNearViewport({ isWatched: isRowInView });
  const isNear = useCalmTurn(isRowInView && isNearViewport);
  return <div ref={containerRef}>{isNear ? <LatePreview {...props} /> : <PreviewOnItsWay />}</div>;
}

function LatePreview(props: DocumentHistoryPreviewProps) {
  const module = useLateModule(preview);
  return module ? <module.DocumentHistoryPreview {...props} /> : <PreviewOnItsWay />;
}

function PreviewOnItsWay() {
  return <PreviewSkeleton className="p-4" />;
}
