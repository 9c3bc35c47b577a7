/*
 * Gives the views below it one source for a message's attachments and for the operations that
 * change them. The data lives in an AttachmentStore, either the one handed in or one that the
 * provider makes for itself. createSource wraps that store: views subscribe to the store and read
 * a snapshot that joins its attachments, two filtered lists of annotations, the flags and the
 * operations. Canvas selections go into the same store.
 */
import { type ReactNode, useState } from "react";
import type {
  ChatMessageAnnotationAttachment,
  FileAnnotationAttachment,
} from "@/client/core/chat/composer-attachment";
import {
  type AnnotationFlags,
  type ComposerAttachments,
  ComposerAttachmentsContext,
  type ComposerAttachmentsSource,
} from "@/client/core/chat/composer-attachments-context";
import { useLastingEffect } from "@/client/core/ui/page-view";
import { addChatMessageAnnotation, addFileAnnotation } from "./add-annotations";
import { AttachmentStore } from "./attachment-store";
import { useCanvasSelection } from "./use-canvas-selection";

interface ComposerAttachmentsProviderProps extends Partial<AnnotationFlags> {
  readonly canvasId: string;
  /** Whose attachments these are, when they must outlive the provider or change places with others. */
  readonly store?: AttachmentStore;
  readonly onAnnotationAdded?: () => void;
  readonly children: ReactNode;
}

/** Holds what a message takes along until it is sent, for the composer and for the views in which it is picked. */
export function ComposerAttachmentsProvider({
  canvasId,
  store: givenStore,
  fileAnnotationsEnabled = false,
  chatMessageAnnotationsEnabled = false,
  canvasAnnotationsEnabled = false,
  onAnnotationAdded,
  children,
}: ComposerAttachmentsProviderProps) {
  const [ownStore] = useState(() => new AttachmentStore());
  // Clearing concerns the provider's own store only. A store that was handed in is left to its
  // owner, as it may have to outlive this provider.
  useLastingEffect(ownStore, () => ownStore.clear);
  const store = givenStore ?? ownStore;
  useCanvasSelection(canvasId, store, canvasAnnotationsEnabled);

  const flags = { fileAnnotationsEnabled, chatMessageAnnotationsEnabled, canvasAnnotationsEnabled };
  return (
    <ComposerAttachmentsContext value={createSource(store, flags, onAnnotationAdded)}>
      {children}
    </ComposerAttachmentsContext>
  );
}

/** The attachments and what changes them, as views read both: the same object until an attachment changes. */
function createSource(
  store: AttachmentStore,
  flags: AnnotationFlags,
  onAnnotationAdded: () => void = () => {},
): ComposerAttachmentsSource {
  // The store's methods are handed over detached from it, so they must work without being called
  // on the store.
  const operations = {
    ...flags,
    getAttachments: store.get,
    setAttachments: store.set,
    replaceAttachments: store.replace,
    clearAttachments: store.clear,
    clearAnnotationAttachments: store.clearAnnotations,
    deleteAttachment: store.delete,
    cancelUpload: store.cancelUpload,
    updateFileAnnotationAttachmentBody: store.updateAnnotationBody,
    // Here the callback is passed on, so addFileAnnotation decides when it is called; for a chat
    // message it is called right after adding.
    addFileAnnotationAttachment: (annotation) => addFileAnnotation(store, annotation, onAnnotationAdded),
    addChatMessageAnnotationAttachment: (annotation) => {
      addChatMessageAnnotation(store, annotation);
      onAnnotationAdded();
    },
  } satisfies Partial<ComposerAttachments>;

  // The last snapshot, kept for as long as the store returns the same array. A change must
  // therefore give the store a new array: one changed in place would go unnoticed, and views would
  // keep the old snapshot.
  let current: ComposerAttachments | undefined;
  const get = (): ComposerAttachments => {
    const attachments = store.get();
    if (current?.attachments === attachments) return current;
    const files = attachments.filter(isFileAnnotation);
    const messages = attachments.filter(isChatMessageAnnotation);
    current = {
      ...operations,
      attachments,
      fileAnnotationAttachments: keepSame(current?.fileAnnotationAttachments, files),
      chatMessageAnnotationAttachments: keepSame(current?.chatMessageAnnotationAttachments, messages),
    };
    return current;
  };
  return { get, subscribe: store.subscribe };
}

/**
 * Keeps the earlier list if its items are the same objects in the same order. When a plain file
 * joins one file annotation, filtering gives a new array of that one annotation; lengths 1 and 1
 * match, so views of annotations still get the old array. On the first read there is no earlier
 * list and the new one is taken.
 */
function keepSame<Item>(before: readonly Item[] | undefined, now: readonly Item[]): readonly Item[] {
  return before?.length === now.length && before.every((item, index) => item === now[index]) ? before : now;
}

function isFileAnnotation(attachment: { readonly type: string }): attachment is FileAnnotationAttachment {
  return attachment.type === "file_annotation";
}

function isChatMessageAnnotation(attachment: {
  readonly type: string;
}): attachment is ChatMessageAnnotationAttachment {
  return attachment.type === "chat_message_annotation";
}
