import { createContext, type RefObject, use } from "react";
import type { ChatDraft } from "./chat-draft";

/** What the composer's own views share. */
interface ComposerParts {
  readonly draft: ChatDraft;
  readonly inputRef: RefObject<HTMLDivElement | null>;
}

export const ComposerPartsContext = createContext<ComposerParts | null>(null);

export function useComposerParts(): ComposerParts {
  const parts = use(ComposerPartsContext);
  if (!parts) throw new Error("The composer must stand within ChatComposerProvider");
  return parts;
}
