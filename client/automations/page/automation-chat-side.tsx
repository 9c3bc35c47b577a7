import { useState } from "react";
import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";
import type { AutomationChatsProps } from "./automation-chats";

const CHAT_WIDTH_PX = 400;
/** Wider, lines of a chat would only move apart. */
const LARGEST_CHAT_WIDTH_PX = 760;
/** What the automation itself needs to be read. */
const ROOM_FOR_AUTOMATION_PX = 420;

/** A good part of the page's code, and nothing that the automation itself needs. */
const automationChats = lateModule(() => import("./automation-chats"));

interface AutomationChatSideProps extends AutomationChatsProps {
  /** Whether the chats' turn has come: what somebody came for is drawn first. */
  readonly isWanted: boolean;
  readonly isShown: boolean;
  /** Whether they take the whole page. */
  readonly isAlone: boolean;
}

/** The left side of an automation's page. Out of sight the chats keep what is being written in them. */
export function AutomationChatSide({ isWanted, isShown, isAlone, ...props }: AutomationChatSideProps) {
  const [wasWanted, setWasWanted] = useState(isWanted);
  if (isWanted && !wasWanted) setWasWanted(true);
  return (
    <ResizableSidebar
      side="right"
      storageKey="automation-chat-width"
      defaultWidth={CHAT_WIDTH_PX}
      maxWidth={LARGEST_CHAT_WIDTH_PX}
      remainingWidthCollapseThreshold={ROOM_FOR_AUTOMATION_PX}
      resizeHandleVariant="gradient"
      disableTransition
      unconstrained={isAlone}
      className={cn(
        "flex flex-col",
        isAlone ? "grow" : "grow-0 border-border border-r",
        !isShown && "hidden",
      )}
    >
      {wasWanted ? <LateChats {...props} /> : <ChatsToCome />}
    </ResizableSidebar>
  );
}

function LateChats(props: AutomationChatsProps) {
  const chats = useLateModule(automationChats);
  return chats ? <chats.AutomationChats {...props} /> : <ChatsToCome />;
}

/** Keeps the line under the chats' tabs. */
function ChatsToCome() {
  return <div className="h-11 shrink-0 border-border border-b" />;
}
