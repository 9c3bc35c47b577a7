/*
 * Draws a markdown picture through the chat's own image view if it has an address.
 */
import type { ComponentProps } from "react";
import type { ExtraProps } from "react-markdown";
import { ChatImage } from "@/client/chat/activity/chat-image";

type ChatMarkdownImageProps = Omit<ComponentProps<"img">, "children"> & ExtraProps;

/** A picture inside a message's text. */
export function ChatMarkdownImage({ node: _, src, alt = "", ...props }: ChatMarkdownImageProps) {
  // Past this line `src` is a string with content; other pictures keep their alternative text.
  if (!src || typeof src !== "string") return <img {...props} alt={alt} />;
  return <ChatImage {...props} src={src} alt={alt} analyticsCategory="canvas-chat" />;
}
