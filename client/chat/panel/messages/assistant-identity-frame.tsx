import type { ReactNode } from "react";
import { productLogoUrl } from "@/client/core/logos/logos";
import { ChatMessageFrame } from "./chat-message-frame";

interface AssistantIdentityFrameProps {
  readonly showIdentity: boolean;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** The frame of what the assistant says and does. What follows its first row lines up with that row. */
export function AssistantIdentityFrame({ showIdentity, className, children }: AssistantIdentityFrameProps) {
  return (
    <ChatMessageFrame
      label="Korvel"
      mark={<img src={productLogoUrl} alt="" className="size-5 rounded-sm" />}
      showIdentity={showIdentity}
      className={className}
    >
      {children}
    </ChatMessageFrame>
  );
}
