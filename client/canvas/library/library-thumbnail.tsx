/*
 * Draws the inside of a library item's thumbnail from a preview that was chosen elsewhere: the
 * plain icon, a picture, or the beginning of a document. The icon is also what a picture falls
 * back on while it loads or after it fails. The parts are positioned absolutely, so the element
 * around them has to be positioned and give the size.
 */
import { type ReactNode, useState } from "react";
import { cn } from "@/client/kit/cn";
import { Markdown } from "@/client/kit/markdown/markdown";
import type { LibraryPreview } from "./library-preview";

interface LibraryThumbnailProps {
  readonly preview: LibraryPreview;
  readonly icon: ReactNode;
}

/** A small look at an item, or its icon. */
export function LibraryThumbnail({ preview, icon }: LibraryThumbnailProps) {
  // There is no default: a new kind of preview needs its own case, or nothing is returned for it.
  switch (preview.kind) {
    case "icon":
      return <CentredIcon>{icon}</CentredIcon>;
    case "image":
      // Another picture begins anew.
      return <LibraryImageThumbnail key={preview.src} src={preview.src} icon={icon} />;
    case "document":
      // The text is laid out at twice the width and scaled to half from its top left corner, so it
      // fills the box with small print. Pictures in the Markdown are left out, and the strip at
      // the bottom fades the text where it is cut off.
      return (
        <div className="absolute inset-x-4 top-4 bottom-0 overflow-hidden rounded-t-md border border-border border-b-0 bg-background">
          <div className="posthog-sensitive prose prose-sm w-[200%] max-w-none origin-top-left scale-50 p-5">
            <Markdown disallowedElements={["img"]}>{preview.excerpt}</Markdown>
          </div>
          <div className="absolute inset-x-0 bottom-0 h-8 bg-linear-to-t from-background to-transparent" />
        </div>
      );
  }
}

function CentredIcon({ children }: { readonly children: ReactNode }) {
  return (
    <div className="absolute inset-0 flex items-center justify-center text-icon-stroke [&>*]:size-6">
      {children}
    </div>
  );
}

interface LibraryImageThumbnailProps {
  readonly src: string;
  readonly icon: ReactNode;
}

/** A picture, with its icon until it is there, and when it can't be had. */
export function LibraryImageThumbnail({ src, icon }: LibraryImageThumbnailProps) {
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  /** A picture that the browser still has may be there before anybody listens. */
  const noticeLoaded = (image: HTMLImageElement | null) => {
    // The browser also calls a broken picture complete, but its natural width is 0, so both are
    // checked. React passes null when the element goes away.
    if (image?.complete && image.naturalWidth > 0) setState("loaded");
  };
  // While loading, the picture is invisible but keeps its box over the icon, so lazy loading can
  // still tell where it is. After a failure it is removed and the icon stays.
  return (
    <>
      {state !== "loaded" && <CentredIcon>{icon}</CentredIcon>}
      {state !== "failed" && (
        <img
          ref={noticeLoaded}
          src={src}
          alt=""
          loading="lazy"
          decoding="async"
          draggable={false}
          onLoad={() => setState("loaded")}
          onError={() => setState("failed")}
          className={cn("absolute inset-0 size-full object-cover", state !== "loaded" && "invisible")}
        />
      )}
    </>
  );
}
