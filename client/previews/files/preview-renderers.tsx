/*
 * Maps kinds of files to the way they are drawn, as a table that is searched for the first entry
 * that accepts a file. Images, videos, markdown and plain text have separate light thumbnails,
 * while the other kinds hand the mode to their full view as a flag. Apart from PDF, which brings
 * its own late component, the full views come from module sources declared here and are drawn
 * through LatePreview.
 */
import type { ReactNode } from "react";
import type { FileRecord } from "@/api/types";
import { lateModule } from "@/client/kit/late-module";
import type { PreviewHeaderVariantName } from "../header/preview-header-context";
import { LatePdfPreview } from "../pdf/late-pdf-preview";
import { exceedsInlineLimit, type FileKind, fileKind } from "./file-kind";
import { LatePreview } from "./late-preview";
import type { PreviewMode, PreviewProps } from "./preview-props";
import { PictureThumbnail, TextThumbnail, VideoThumbnail } from "./small-previews";

/** Shows the files of one kind. */
export interface PreviewRenderer {
  /**
   * Called while a preview renders, so it has to decide synchronously from the record alone.
   */
  readonly matches: (file: FileRecord) => boolean;
  /** The look of the header above the preview. */
  readonly headerVariant?: PreviewHeaderVariantName;
  readonly render: (file: FileRecord, label: string, mode: PreviewMode) => ReactNode;
}

/**
 * These sources are made once for the module, so all previews of a kind share one. Each import is
 * wrapped in a function, which leaves the moment of loading to the late module.
 */
const image = lateModule(() => import("../media/image-preview"));
const video = lateModule(() => import("../media/video-preview"));
const wordDocument = lateModule(() => import("../text/word-document-preview"));
const spreadsheet = lateModule(() => import("../spreadsheet/spreadsheet-preview"));
const presentation = lateModule(() => import("../presentation/viewer/presentation-preview"));
const html = lateModule(() => import("../frame/html-file-preview"));
const markdown = lateModule(() => import("../text/markdown-preview"));
const text = lateModule(() => import("../text/text-file-preview"));

/** The first that takes a file shows it. */
export const previewRenderers: readonly PreviewRenderer[] = [
  {
    matches: isOf("image"),
    // The thumbnail branch doesn't mount LatePreview, so a small picture doesn't ask for the
    // viewer's module.
    render: (file, label, mode) =>
      mode === "thumbnail" ? (
        <PictureThumbnail file={file} />
      ) : (
        <LatePreview source={image}>
          {({ ImagePreview }) => <ImagePreview file={file} label={label} />}
        </LatePreview>
      ),
  },
  {
    matches: isOf("video"),
    render: (file, label, mode) =>
      mode === "thumbnail" ? (
        <VideoThumbnail file={file} />
      ) : (
        <LatePreview source={video}>
          {({ VideoPreview }) => <VideoPreview file={file} label={label} />}
        </LatePreview>
      ),
  },
  {
    matches: isOf("pdf"),
    headerVariant: "document",
    // The label goes unused here: the view gets the record's own filename through propsOf.
    render: (file, _, mode) => <LatePdfPreview {...propsOf(file, mode)} />,
  },
  {
    matches: isOf("word-document"),
    headerVariant: "document",
    render: (file, _, mode) => (
      <LatePreview source={wordDocument}>
        {({ WordDocumentPreview }) => <WordDocumentPreview {...propsOf(file, mode)} />}
      </LatePreview>
    ),
  },
  {
    matches: isOf("spreadsheet"),
    // One view serves both modes, so even a thumbnail needs the spreadsheet module.
    render: (file, _, mode) => (
      <LatePreview source={spreadsheet}>
        {({ SpreadsheetPreview }) => <SpreadsheetPreview {...propsOf(file, mode)} />}
      </LatePreview>
    ),
  },
  {
    matches: isOf("presentation"),
    render: (file, _, mode) => (
      <LatePreview source={presentation}>
        {({ PresentationPreview }) => <PresentationPreview {...propsOf(file, mode)} />}
      </LatePreview>
    ),
  },
  {
    matches: isOf("html"),
    render: (file, _, mode) => (
      <LatePreview source={html}>
        {({ HtmlFilePreview }) => <HtmlFilePreview {...propsOf(file, mode)} />}
      </LatePreview>
    ),
  },
  {
    matches: isOf("markdown"),
    render: (file, _, mode) =>
      mode === "thumbnail" ? (
        <TextThumbnail file={file} isMarkdown />
      ) : (
        <LatePreview source={markdown}>
          {({ MarkdownPreview }) => <MarkdownPreview file={file} />}
        </LatePreview>
      ),
  },
  {
    matches: isOf("text"),
    render: (file, _, mode) =>
      mode === "thumbnail" ? (
        <TextThumbnail file={file} />
      ) : (
        <LatePreview source={text}>{({ TextFilePreview }) => <TextFilePreview file={file} />}</LatePreview>
      ),
  },
];

/**
 * Reduces a record to what PreviewProps asks for. A missing content type becomes an empty string,
 * so views never have to handle null.
 */
function propsOf({ id, filename, content_type }: FileRecord, mode: PreviewMode): PreviewProps {
  return {
    fileId: id,
    fileName: filename,
    fileContentType: content_type ?? "",
    thumbnail: mode === "thumbnail",
  };
}

/**
 * A file above its limit is refused even if the kind fits. No kind is listed twice in the table,
 * so such a file isn't picked up by a later entry, and FilePreview ends up with its "too large"
 * message.
 */
function isOf(kind: FileKind): PreviewRenderer["matches"] {
  return (file) => fileKind(file) === kind && !exceedsInlineLimit(file);
}
