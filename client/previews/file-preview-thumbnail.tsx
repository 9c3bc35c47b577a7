/*
 * Picks a small rendering by the file's kind, once the box is near the viewport. Pictures load
 * directly, pages go to the page preview, and markdown and text share an excerpt loader that
 * fetches only the beginning. The type icon is the common fallback: before the box is near, while
 * text loads, when a picture fails and for kinds without a thumbnail.
 */
import { useQuery } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { FileRecord } from "@/api/types";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { fileTextQueryOptions } from "./file-text";
import { PagePreview } from "./page-preview";
import { previewKind } from "./preview-kind";

/** More than a thumbnail has room for. */
const EXCERPT_BYTES = 3000;

interface ThumbnailProps {
  readonly file: FileRecord;
}

/** A small look at a stored file that fills its box. Nothing is loaded before it comes near what people see. */
export function FilePreviewThumbnail({ file }: ThumbnailProps) {
  // The ref sits on the outer box, which is there in both states, so nearness can be measured
  // before any content exists.
  const { containerRef, isNearViewport } = useNearViewport();
  return (
    <div ref={containerRef} className="relative flex size-full overflow-hidden">
      {isNearViewport ? <Thumbnail file={file} /> : <TypeMark file={file} />}
    </div>
  );
}

function Thumbnail({ file }: ThumbnailProps) {
  switch (previewKind(file)) {
    case "picture":
      return <PictureThumbnail file={file} />;
    case "page":
      return <PagePreview file={file} label={file.filename} />;
    // The text is laid out at 160% of the box and scaled by 0.625, and 1.6 × 0.625 = 1, so it
    // fills the width exactly with smaller type. Images are disallowed, so an excerpt doesn't load
    // the pictures it refers to.
    case "markdown":
      return (
        <Excerpt file={file}>
          {(text) => (
            <div className="prose prose-sm w-[160%] max-w-none origin-top-left scale-[0.625] p-6">
              <Markdown disallowedElements={["img"]}>{text}</Markdown>
            </div>
          )}
        </Excerpt>
      );
    case "text":
      return (
        <Excerpt file={file}>
          {(text) => <pre className="p-4 font-mono text-secondary-foreground text-xs/relaxed">{text}</pre>}
        </Excerpt>
      );
    // Films end up here too, as does a file without a known kind.
    default:
      return <TypeMark file={file} />;
  }
}

function PictureThumbnail({ file }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false);
  // The full file is used only where no medium size exists.
  const address = file.image_sizes?.medium ?? file.signed_url;
  if (!address || hasFailed) return <TypeMark file={file} />;
  return (
    <img
      src={address}
      alt=""
      decoding="async"
      draggable={false}
      onError={() => setHasFailed(true)}
      className="size-full object-cover"
    />
  );
}

interface ExcerptProps extends ThumbnailProps {
  readonly children: (text: string) => ReactNode;
}

/** How a text begins; the icon of its kind until that is there. */
function Excerpt({ file, children }: ExcerptProps) {
  const { data: text } = useQuery(fileTextQueryOptions(file, EXCERPT_BYTES));
  // Covers loading, a failed request and a text of nothing but white space alike.
  if (!text?.trim()) return <TypeMark file={file} />;
  return (
    <>
      <div className="posthog-sensitive min-w-0 flex-1">{children(text)}</div>
      <div className="pointer-events-none absolute inset-x-0 bottom-0 h-12 bg-linear-to-t from-card to-transparent" />
    </>
  );
}

function TypeMark({ file }: ThumbnailProps) {
  return (
    <span className="flex flex-1 items-center justify-center bg-elevation-2 text-icon-stroke">
      <FileTypeIcon contentType={file.content_type} filename={file.filename} size={24} />
    </span>
  );
}
