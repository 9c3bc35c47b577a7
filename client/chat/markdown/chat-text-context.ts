import { createContext } from "react";
import type { ChatCitation } from "@/api/types";

/** What the elements of a message's text know of it. Finished parts of the text stay as they are when it changes. */
export interface ChatText {
  readonly citations?: readonly ChatCitation[] | undefined;
  readonly isStreaming: boolean;
}

export const ChatTextContext = createContext<ChatText>({ isStreaming: false });
