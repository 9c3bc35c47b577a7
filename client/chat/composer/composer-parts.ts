import { createContext, type RefObject, use } from "react";
import type { ChatDraft } from "./chat-draft";

/** The draft and the input of a chat's composer, which its own views share. */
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
