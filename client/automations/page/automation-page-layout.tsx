import { useSetAtom } from "jotai";
import { useState } from "react";
import type { Chat } from "@/api/types";
import { CanvasVersionHistory } from "@/client/canvas/page/canvas-version-history";
import { DeletedCanvasNotice, useIsCanvasDeleted } from "@/client/canvas/page/deleted-canvas-notice";
import { ROOM_FOR_BOTH_PX } from "@/client/canvas/page/panel-width";
import { useLayoutWidth } from "@/client/canvas/page/use-layout-width";
import { useTextFirst } from "@/client/canvas/page/use-text-first";
import { chatWithWantedUsage } from "@/client/chat/panel/usage/wanted-usage";
import { useInitializeCanvas } from "@/client/chat/route/use-initialize-canvas";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { entityLabels } from "@/client/core/format/nouns";
import { useLiveCanvasProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { PageSideSwitch } from "@/client/kit/chrome/page-side-switch";
import { cn } from "@/client/kit/cn";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AutomationChatSide } from "./automation-chat-side";
import { AutomationSettings } from "./automation-settings";
import { AutomationTopBar } from "./top-bar/automation-top-bar";

/** What a narrow window shows one of. */
const SIDES = { automation: "Setup", chat: "Chat" };

interface AutomationPageLayoutProps extends MemoNavigationOptions {
  /** Without its text, which changes with every key. */
  readonly canvas: AutomationCanvas;
  readonly chats: readonly Chat[];
  readonly currentChat: Chat | null;
}

/** An automation: the chat in which it is talked over, and beside it all that it is. */
export function AutomationPageLayout({
  canvas: record,
  chats,
  currentChat,
  ...navigationData
}: AutomationPageLayoutProps) {
  const isDeleted = useIsCanvasDeleted(record.id);
  const canvas: AutomationCanvas = isDeleted ? { ...record, current_permission_level: "viewer" } : record;
  const provider = useLiveCanvasProvider(canvas.id, canvas.organization_id);
  const { ready: isTextThere } = useCollaborationReady({ collabProvider: provider });
  const mayChatsCome = useTextFirst(isTextThere);

  const [layoutWidth, layoutRef] = useLayoutWidth();
  const isNarrow = layoutWidth !== null && layoutWidth < ROOM_FOR_BOTH_PX;
  // Who described a task waits for what the assistant makes of it.
  const [narrowSide, setNarrowSide] = useState<keyof typeof SIDES>(
    navigationData.initialChatMessage ? "chat" : "automation",
  );
  const isSettingsShown = !isNarrow || isDeleted || narrowSide === "automation";
  const isChatShown = !isDeleted && (!isNarrow || narrowSide === "chat");
  const [isHistoryOpen, setIsHistoryOpen] = useState(false);

  const setChatWithWantedUsage = useSetAtom(chatWithWantedUsage);
  const openChatUsage = (chatId: string) => {
    setNarrowSide("chat");
    setChatWithWantedUsage(chatId);
  };

  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <InitializeChat {...navigationData} canvas={canvas} chat={currentChat} />
      {isDeleted && <DeletedCanvasNotice canvasId={canvas.id} noun={entityLabels.automation} />}
      <AutomationTopBar
        canvas={canvas}
        isDeleted={isDeleted}
        onToggleVersionHistory={() => setIsHistoryOpen((wasOpen) => !wasOpen)}
        onOpenChatUsage={currentChat ? () => openChatUsage(currentChat.id) : undefined}
      >
        {isNarrow && !isDeleted && (
          <PageSideSwitch
            aria-label="Part of the automation"
            sides={SIDES}
            side={narrowSide}
            onSideChange={setNarrowSide}
            analyticsCategory="automation-topbar"
          />
        )}
      </AutomationTopBar>
      <div ref={layoutRef} className="flex min-h-0 flex-1 overflow-hidden">
        {!isDeleted && (
          <AutomationChatSide
            canvas={canvas}
            chats={chats}
            chatId={currentChat?.id}
            isWanted={mayChatsCome}
            isShown={isChatShown}
            isAlone={isNarrow}
          />
        )}
        <div className={cn("min-w-0 flex-1 overflow-y-auto", !isSettingsShown && "hidden")}>
          <AutomationSettings canvas={canvas} />
        </div>
      </div>
      {!isDeleted && (
        <CanvasVersionHistory canvas={canvas} open={isHistoryOpen} onOpenChange={setIsHistoryOpen} />
      )}
    </div>
  );
}

/** Does what the view that opened the automation asked for, also before the chats are drawn. */
function InitializeChat(options: Parameters<typeof useInitializeCanvas>[0]): null {
  useInitializeCanvas(options);
  return null;
}
