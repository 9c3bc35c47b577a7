import { createContext, use, useSyncExternalStore } from "react";
import type { AnnotationTarget } from "@/api/types";
import type {
  ChatMessageAnnotationAttachment,
  ComposerAttachment,
  FileAnnotationAttachment,
  TextRange,
} from "./composer-attachment";

export interface FileAnnotationInput {
  readonly fileId: string;
  readonly fileName: string;
  readonly fileContentType: string;
  readonly body: string;
  readonly target: AnnotationTarget;
  readonly screenshotFile?: File;
  readonly screenshotBlobUrl?: string | null;
}

export interface NewChatMessageAnnotation {
  readonly body: string;
  readonly textRange?: TextRange;
  readonly messageId: string;
  readonly selectedText: string;
  readonly selectedTextTruncated: boolean;
}

/** Which kinds of annotation views may offer. */
export interface AnnotationFlags {
  readonly fileAnnotationsEnabled: boolean;
  readonly chatMessageAnnotationsEnabled: boolean;
  readonly canvasAnnotationsEnabled: boolean;
}

export type AttachmentsUpdate =
  readonly ComposerAttachment[] | ((current: readonly ComposerAttachment[]) => readonly ComposerAttachment[]);

/** What waits in the composer to be sent, and the ways to change it. */
export interface ComposerAttachments extends AnnotationFlags {
  readonly attachments: readonly ComposerAttachment[];
  /** The newest list, also between two drawings. */
  readonly getAttachments: () => readonly ComposerAttachment[];
  readonly fileAnnotationAttachments: readonly FileAnnotationAttachment[];
  readonly chatMessageAnnotationAttachments: readonly ChatMessageAnnotationAttachment[];
  readonly setAttachments: (update: AttachmentsUpdate) => void;
  /** Lets go of what was there before. */
  readonly replaceAttachments: (attachments: readonly ComposerAttachment[]) => void;
  readonly clearAttachments: () => void;
  readonly clearAnnotationAttachments: () => void;
  readonly deleteAttachment: (attachment: ComposerAttachment) => void;
  readonly cancelUpload: (tempId: string) => void;
  readonly updateFileAnnotationAttachmentBody: (attachment: FileAnnotationAttachment, body: string) => void;
  readonly addFileAnnotationAttachment: (annotation: FileAnnotationInput) => void;
  readonly addChatMessageAnnotationAttachment: (annotation: NewChatMessageAnnotation) => void;
}

export interface ComposerAttachmentsSource {
  readonly get: () => ComposerAttachments;
  readonly subscribe: (listener: () => void) => () => void;
}

export const ComposerAttachmentsContext = createContext<ComposerAttachmentsSource | null>(null);

/** The attachments of the composer that the calling view belongs to. */
export function useComposerAttachments(): ComposerAttachments {
  const attachments = useOptionalComposerAttachments();
  if (!attachments) {
    throw new Error("useComposerAttachments must be used within ComposerAttachmentsProvider");
  }
  return attachments;
}

/**
 * The same, or nothing for views that also stand where no composer is. With `select` the view is drawn again only when
 * what it picked has changed: an upload reports its progress many times a second.
 */
export function useOptionalComposerAttachments(): ComposerAttachments | undefined;
export function useOptionalComposerAttachments<Part>(
  select: (attachments: ComposerAttachments) => Part,
): Part | undefined;
export function useOptionalComposerAttachments(
  select: (attachments: ComposerAttachments) => unknown = everything,
): unknown {
  const source = use(ComposerAttachmentsContext);
  return useSyncExternalStore(source?.subscribe ?? neverChanges, () =>
    source ? select(source.get()) : undefined,
  );
}

function everything(attachments: ComposerAttachments): unknown {
  return attachments;
}

function neverChanges(): () => void {
  return () => {};
}
