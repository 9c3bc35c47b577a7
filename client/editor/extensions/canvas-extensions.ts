/*
 * Puts together the Tiptap extensions from which a canvas editor is built. The options take three
 * ways into the list: the two switches go on to the base set, the markdown engine and the upload
 * function are configured into extensions that are there in any case, and the suggestion fetcher
 * decides whether its extension is there at all. No state is kept between calls, and each call
 * returns a new array.
 */
import type { Extensions } from "@tiptap/core";
import { blockHandle } from "@/client/editor/blocks/handle/block-handle";
import { imageBlocks } from "@/client/editor/blocks/images/image-blocks";
import { imageContextMenu } from "@/client/editor/blocks/images/image-context-menu";
import type { SuggestionFetcher } from "@/client/editor/canvas-editor/server-suggestions";
import { markdownClipboard } from "@/client/editor/clipboard/markdown-clipboard";
import { resourcePillView } from "@/client/editor/clipboard/pills/pill-node";
import { resourcePillMenu } from "@/client/editor/clipboard/pills/resource-pill-menu-extension";
import { commentHighlights } from "@/client/editor/comments/comment-highlights";
import { restoreDocument } from "@/client/editor/diff/restore-document";
import { snapshotDiff } from "@/client/editor/diff/snapshot-diff";
import { findInCanvas } from "@/client/editor/find/find-in-canvas";
import { frontmatterBlock } from "@/client/editor/frontmatter/frontmatter-block";
import { imageUpload } from "@/client/editor/images/image-upload";
import type { UploadImage } from "@/client/editor/images/upload-image-file";
import { uploadPlaceholder } from "@/client/editor/images/upload-placeholder";
import { canvasIdLinkify } from "@/client/editor/links/canvas-id-linkify";
import { canvasLink } from "@/client/editor/links/canvas-link";
import { canvasLinkPreview } from "@/client/editor/links/canvas-link-preview";
import { entityMentionCommand } from "@/client/editor/mentions/entity-mention-command";
import { mentionLinkConverter } from "@/client/editor/mentions/mention-link-converter";
import { audienceMentionView, userMentionView } from "@/client/editor/mentions/mention-views";
import { inlineSuggestion } from "@/client/editor/suggestions/inline-suggestion";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";
import { markdownLayer } from "@/shared/document/markdown/markdown-layer";
import { frontmatterField } from "@/shared/document/schema/frontmatter";
import { type BaseExtensionsOptions, createBaseExtensions } from "./base-extensions";
import { blurOnEscape } from "./blur-on-escape";
import { longDocument } from "./long-document";
import { skipIdleCommands } from "./skip-idle-commands";
import { tabInText } from "./tab-in-text";

/**
 * Everything may be left out: the list then has the legacy engine, undo, no header cells, no
 * suggestions and no upload function. An editor that adds Tiptap's Collaboration sets
 * disableUndoRedo, because that extension brings an undo history of its own.
 */
export interface CanvasEditorExtensionsOptions
  extends Pick<BaseExtensionsOptions, "disableUndoRedo" | "allowTableHeaderCells"> {
  /**
   * Goes to markdownLayer alone. Starting content that is prepared for one engine needs the same
   * engine named here.
   */
  readonly markdownEngine?: MarkdownEngine;
  /** Continues what is written. Without it nothing is suggested. */
  readonly suggestionFetcher?: SuggestionFetcher | undefined;
  /** Without it no pictures can be dropped or pasted. */
  readonly uploadImage?: UploadImage | undefined;
}

/**
 * The editor of a canvas's text. Every node that a canvas can hold is in it, whatever is switched on: a shared
 * document loses what one of its editors doesn't know.
 */
export function createCanvasEditorExtensions({
  markdownEngine = "legacy",
  disableUndoRedo = false,
  allowTableHeaderCells = false,
  suggestionFetcher,
  uploadImage,
}: CanvasEditorExtensionsOptions = {}): Extensions {
  // An extension that brings a node or mark can't be made conditional in the way inlineSuggestion
  // is: the schema has to stay equal to canvasSchema. The base set is told to leave out its link,
  // as canvasLink is added here. Tiptap sorts by priority before it goes by place in the list, so
  // blurOnEscape, with priority 1, gets Escape after extensions of the default 100 wherever it
  // stands.
  return [
    frontmatterBlock,
    frontmatterField,
    ...createBaseExtensions({ disableLink: true, disableUndoRedo, allowTableHeaderCells }),
    imageBlocks,
    imageContextMenu,
    uploadPlaceholder,
    imageUpload.configure({ uploadFile: uploadImage ?? null }),
    canvasLink,
    canvasIdLinkify,
    canvasLinkPreview,
    markdownLayer.configure({ engine: markdownEngine }),
    markdownClipboard,
    resourcePillView,
    resourcePillMenu,
    userMentionView,
    audienceMentionView,
    entityMentionCommand,
    mentionLinkConverter,
    commentHighlights,
    snapshotDiff,
    restoreDocument,
    findInCanvas,
    ...(suggestionFetcher ? [inlineSuggestion.configure({ fetchSuggestion: suggestionFetcher })] : []),
    blockHandle,
    longDocument,
    tabInText,
    blurOnEscape,
    skipIdleCommands,
  ];
}
