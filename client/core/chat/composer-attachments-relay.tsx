import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { ComposerAttachmentsContext, type ComposerAttachmentsSource } from "./composer-attachments-context";

const TakeAttachmentsContext = createContext((_source: ComposerAttachmentsSource | null): void => {});

/** Lets what stands beside a chat add to its next message, as previews in a canvas's panel do. */
export function ComposerAttachmentsRelay({ children }: { readonly children: ReactNode }) {
  const [source, setSource] = useState<ComposerAttachmentsSource | null>(null);
  return (
    <TakeAttachmentsContext value={setSource}>
      <ComposerAttachmentsContext value={source}>{children}</ComposerAttachmentsContext>
    </TakeAttachmentsContext>
  );
}

/** Stands in the chat whose attachments are meant. */
export function RelayedComposerAttachments(): null {
  const take = use(TakeAttachmentsContext);
  const source = use(ComposerAttachmentsContext);
  useEffect(() => {
    take(source);
    return () => take(null);
  }, [take, source]);
  return null;
}
