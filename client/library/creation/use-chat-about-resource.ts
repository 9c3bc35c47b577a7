import type { NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import { prefixMessageParts } from "@/client/core/chat/prefix-message-parts";
import { type Resource, resourceMarkdownLink } from "@/client/core/links/resource-links";
import { env } from "@/shared/env/page-env";
import type { NewCanvasOptions } from "./use-create-canvas-and-navigate";
import { useStartChat } from "./use-start-chat";

/** Begins chats about a page of the client, each in a canvas of its own. They start with a link to it. */
export function useChatAboutResource(
  resource: Resource & { readonly label: string },
  options?: Pick<NewCanvasOptions, "permissions">,
) {
  const { start, isSubmitting } = useStartChat(options);
  return {
    /** Says whether the message was taken. */
    start: ({ messages, llmConfig, canvasSelection: target }: NewCanvasSubmission) => {
      const link = resourceMarkdownLink({ ...resource, webBaseUrl: env.KORVEL_WEB_BASE_URL });
      const linked = prefixMessageParts(messages, link);
      return start({
        llmConfig,
        messages: target ? [{ type: "canvas_annotation", target }, ...linked] : linked,
      });
    },
    isSubmitting,
  };
}
