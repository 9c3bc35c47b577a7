/*
 * Draws small versions of files: a picture, a frame of a video or the beginning of a text. Each
 * falls back to the file type mark when it has nothing to show. Pictures and videos remember a
 * failed load in local state, whereas a text relies on its query having no data while it loads or
 * after it failed.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import type { FileRecord } from "@/api/types";
import { FileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { fileTextQueryOptions } from "./file-text";
import { getLocalFileUrl } from "./stored-files";

/** More than a thumbnail has room for. */
const EXCERPT_BYTES = 3000;

interface ThumbnailProps {
  readonly file: FileRecord;
}

/** Stands for a file that can't be seen, or not yet. */
export function FileTypeMark({ file }: ThumbnailProps) {
  return (
    <span className="flex size-full items-center justify-center bg-elevation-2 text-icon-stroke">
      <FileTypeIcon contentType={file.content_type} filename={file.filename} size={24} />
    </span>
  );
}

/** A picture in a small copy. */
export function PictureThumbnail({ file }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false);
  // The medium copy is preferred to the full picture. With neither address there is nothing to
  // request, so the mark is shown straight away.
  const address = file.image_sizes?.medium ?? file.signed_url;
  if (!address || hasFailed) return <FileTypeMark file={file} />;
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

/** The first picture of a film. */
export function VideoThumbnail({ file }: ThumbnailProps) {
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) return <FileTypeMark file={file} />;
  // Preloading only metadata hints to the browser not to fetch the whole film, and the negative
  // tab index keeps it out of the keyboard's path.
  return (
    <video
      muted
      preload="metadata"
      src={getLocalFileUrl(file.id)}
      tabIndex={-1}
      onError={() => setHasFailed(true)}
      className="size-full object-cover"
    />
  );
}

/** How a text begins; no more of it is loaded. */
export function TextThumbnail({
  file,
  isMarkdown = false,
}: ThumbnailProps & { readonly isMarkdown?: boolean }) {
  // Asks for the range `bytes=0-2999`. The limit is part of the query key, so an excerpt is never
  // taken for the full text.
  const { data: text } = useQuery(fileTextQueryOptions(file, EXCERPT_BYTES));
  if (!text?.trim()) return <FileTypeMark file={file} />;
  // Markdown is laid out at 160% of the width and scaled by 0.625; 1.6 × 0.625 is 1, so it fills
  // the box exactly in smaller type.
  return (
    <div className="posthog-sensitive relative size-full overflow-hidden bg-card">
      {isMarkdown ? (
        <div className="prose prose-sm w-[160%] max-w-none origin-top-left scale-[0.625] p-6">
          <Markdown disallowedElements={["img"]}>{text}</Markdown>
        </div>
      ) : (
        <pre className="p-4 font-mono text-secondary-foreground text-xs/relaxed">{text}</pre>
      )}
      <div className="absolute inset-x-0 bottom-0 h-12 bg-linear-to-t from-card to-transparent" />
    </div>
  );
}
