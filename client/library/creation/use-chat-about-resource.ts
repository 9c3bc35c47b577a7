import { useRef, useState } from "react";
import type { NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import { prefixMessageParts } from "@/client/core/chat/prefix-message-parts";
import { type Resource, resourceMarkdownLink } from "@/client/core/links/resource-links";
import { env } from "@/shared/env/page-env";
import { useCreateCanvasAndNavigate } from "./use-create-canvas-and-navigate";

/** Begins chats about a page of the client, each in a canvas of its own. They start with a link to it. */
export function useChatAboutResource(resource: Resource & { readonly label: string }) {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isSubmitting, setIsSubmitting] = useState(false);
  const isOnItsWay = useRef(false);

  /** Says whether the message was taken. */
  const start = async ({ messages, llmConfig }: NewCanvasSubmission): Promise<boolean> => {
    if (isOnItsWay.current) return false;
    isOnItsWay.current = true;
    setIsSubmitting(true);
    const link = resourceMarkdownLink({ ...resource, webBaseUrl: env.KORVEL_WEB_BASE_URL });
    try {
      await createCanvasAndNavigate({
        canvasType: "chat",
        chatMode: "read_write",
        focusChatInput: true,
        llmConfig,
        initialChatMessage: prefixMessageParts(messages, link),
      });
      return true;
    } catch {
      // The user has been told of the failure.
      return false;
    } finally {
      isOnItsWay.current = false;
      setIsSubmitting(false);
    }
  };
  return { start, isSubmitting };
}
