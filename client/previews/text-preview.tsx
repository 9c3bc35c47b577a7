/*
 * Loads a file's text through the query options that FileTextView also uses, then draws it for
 * reading only. Until there is text it shows the wait or the failure, and afterwards a note for a
 * blank text, formatted markdown or one preformatted block.
 */
import { useQuery } from "@tanstack/react-query";
import type { FileRecord } from "@/api/types";
import { Markdown } from "@/client/kit/markdown/markdown";
import { fileTextQueryOptions } from "./files/file-text";
import { LoadFailed, Waiting } from "./preview-states";

/** A longer text would take too long to be set. */
const MAX_FORMATTED_LENGTH = 200_000;

interface TextPreviewProps {
  readonly file: FileRecord;
  readonly isMarkdown: boolean;
}

/** A text as it is stored; markdown as it is meant. */
export function TextPreview({ file, isMarkdown }: TextPreviewProps) {
  const { data: text, error, refetch, isFetching } = useQuery(fileTextQueryOptions(file));
  // Asked before the error, so a text that was loaded once stays on screen even if a later fetch
  // fails.
  if (text === undefined) {
    if (!error) return <Waiting />;
    return <LoadFailed error={error} onRetry={() => void refetch()} isRetrying={isFetching} />;
  }
  if (!text.trim()) {
    return (
      <p className="flex flex-1 items-center justify-center p-6 text-muted-foreground text-sm">
        This file is empty.
      </p>
    );
  }
  // A markdown text of 200,000 characters is still formatted; one of 200,001 falls back to the
  // preformatted block.
  const isFormatted = isMarkdown && text.length <= MAX_FORMATTED_LENGTH;
  return (
    <div className="posthog-sensitive min-h-0 flex-1 overflow-y-auto">
      {isFormatted ? (
        <article className="prose mx-auto max-w-[46rem] px-7 py-8 sm:px-12">
          <Markdown>{text}</Markdown>
        </article>
      ) : (
        <pre className="whitespace-pre-wrap p-4.5 font-mono text-sm leading-relaxed wrap-anywhere">
          {text}
        </pre>
      )}
    </div>
  );
}
