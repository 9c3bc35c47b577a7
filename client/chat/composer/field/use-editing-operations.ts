import type { RefObject } from "react";
import { serializeComposerContent } from "./composer-content";
import { insertMentionToken, insertResourceLink, removeTriggerText } from "./trigger-text";

/** The changes that the composer's menu makes to the text of an input. */
export function useEditingOperations(editorRef: RefObject<HTMLElement | null>) {
  // Without it the view compiler leaves out a hook that calls no other, and every key would draw the menu anew.
  "use memo";
  return {
    editorRef,
    serializeEditor: () => (editorRef.current ? serializeComposerContent(editorRef.current) : ""),
    insertMentionToken,
    insertResourceLink,
    removeTriggerText,
  };
}
