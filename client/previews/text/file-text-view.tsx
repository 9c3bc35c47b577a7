/*
 * Stands between the text query and the views that draw a text, so that these needn't handle
 * waiting, failure or blank files themselves.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import type { FileRecord } from "@/api/types";
import { fileTextQueryOptions } from "../files/file-text";
import { PreviewErrorState, PreviewLoadingState, PreviewSurface } from "../header/preview-states";

interface FileTextViewProps {
  readonly file: FileRecord;
  /** Draws the text, which is never blank. */
  readonly children: (text: string) => ReactNode;
}

/** What is drawn of a file's text once it is there. */
export function FileTextView({ file, children }: FileTextViewProps) {
  const { data: text, isError, isFetching, refetch } = useQuery(fileTextQueryOptions(file));
  // Only a missing text leads here: one already loaded is kept when fetching again fails.
  if (text === undefined) {
    if (!isError) return <PreviewLoadingState />;
    return <PreviewErrorState onRetry={() => void refetch()} isRetrying={isFetching} />;
  }
  // Spaces and line breaks alone count as empty too, which is what lets the children rely on a
  // text with something in it.
  if (!text.trim()) {
    return (
      <PreviewSurface className="flex items-center justify-center p-6 text-muted-foreground text-sm">
        This file is empty.
      </PreviewSurface>
    );
  }
  return children(text);
}
