/*
 * Loads one file of a built-in skill and picks the way to show it. Loading and failure are settled
 * first; after that the content decides. Null content gives a card with type and size, a name
 * ending in ".md" goes to the document view, and other text is printed as it stands.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { formatBytes } from "@/client/core/format/format-bytes";
import { Card } from "@/client/kit/basics/card";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { BuiltinSkillMarkdownView } from "./builtin-skill-markdown-view";

const FILE_STALE_MS = 300_000;

interface BuiltinSkillFileViewProps {
  readonly skillDir: string;
  readonly filePath: string;
}

/** One file of a skill that comes with Korvel, as far as it can be shown. */
export function BuiltinSkillFileView({ skillDir, filePath }: BuiltinSkillFileViewProps) {
  const { data, error, isFetching, isLoading, refetch } = useApiQuery(
    "get",
    "/skills/builtin/{skill_dir}/files/{file_path}",
    { params: { path: { skill_dir: skillDir, file_path: filePath } } },
    { staleTime: FILE_STALE_MS },
  );
  if (isLoading) return <Spinner className="m-auto" />;
  const file = data?.data;
  // Past the spinner, a missing file is treated as a failure whether or not an error came with it,
  // and the retry repeats the same query.
  if (!file) {
    return (
      <ErrorState
        title={`Failed to load ${filePath}`}
        error={error}
        onRetry={() => void refetch()}
        isRetrying={isFetching}
        analyticsCategory="skills"
        className="m-auto"
      />
    );
  }
  const { content, content_type, size } = file;
  // The test is for null and not for falsiness: an empty file has "" as content and still goes on
  // to the text views below.
  if (content === null) {
    return (
      <Card className="m-auto max-w-full flex-row items-start gap-3">
        <FileTypeIcon contentType={content_type} filename={filePath} size={20} className="text-icon-stroke" />
        <div className="min-w-0 text-secondary-foreground">
          <p className="truncate font-medium text-foreground">{filePath}</p>
          <p>
            {content_type} · {formatBytes(size)}
          </p>
          <p className="mt-2">No preview available for this file type.</p>
        </div>
      </Card>
    );
  }
  // The ending is matched with its case, so "README.MD" is shown as plain text while "guide.md" is
  // rendered.
  if (!filePath.endsWith(".md")) {
    return (
      // biome-ignore lint/a11y/noNoninteractiveTabindex: long lines are scrolled by the keyboard too.
      <pre tabIndex={0} className="overflow-x-auto font-mono text-xs leading-5">
        {content}
      </pre>
    );
  }
  // The key gives each file a view of its own, so the editor and the link addresses gathered for
  // one file are not carried over to the next.
  return (
    <BuiltinSkillMarkdownView
      key={`${skillDir}/${filePath}`}
      skillDir={skillDir}
      filePath={filePath}
      content={content}
    />
  );
}
