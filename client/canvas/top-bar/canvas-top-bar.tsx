import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { CanvasShareMenuItems } from "@/client/canvas/document/canvas-share-menu-items";
import type { LayoutMode } from "@/client/canvas/page/layout-mode";
import { useTextFirst } from "@/client/canvas/page/use-text-first";
import { useSession } from "@/client/core/session/session";
import { useCanvasDocumentProvider } from "@/client/editor/collaboration/provider/use-collaboration-provider";
import { useCollaborationReady } from "@/client/editor/collaboration/provider/use-collaboration-ready";
import { Separator } from "@/client/kit/basics/separator";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { CanvasShareControl } from "@/client/library/item-menu/share/canvas-share-control";
import { LateWikiClaimReferencesButton } from "@/client/library/wiki/canvas/late-wiki-parts";
import { AttachedAutomationsBadge } from "@/client/things/automation/attached-automations-badge";
import { CalendarEventButton } from "./calendar-event/calendar-event-button";
import { CanvasLocation } from "./canvas-location";
import { CanvasMenuButton } from "./canvas-menu-button";
import { CanvasPeople } from "./canvas-people";
import { TopBarGroup } from "./top-bar-group";

interface CanvasTopBarProps {
  readonly canvas: Canvas;
  readonly isDeleted: boolean;
  readonly layoutMode: LayoutMode;
  /** Whether the window shows one side at a time. Another control then leads from one to the other. */
  readonly isNarrow: boolean;
  /** Brings the chats back into sight; nothing where there are none. */
  readonly onRestoreChat?: (() => void) | undefined;
  /** Opens the text's history; nothing while the text's own bar offers that. */
  readonly onToggleVersionHistory?: (() => void) | undefined;
  readonly onOpenTranscript: () => void;
  /** Opens the credits that the chat has used; nothing where there is no chat. */
  readonly onOpenChatUsage?: (() => void) | undefined;
  /** Stand before the menu and show what belongs to the canvas. */
  readonly actions?: ReactNode;
  /** The controls that show and hide the sides of the page. */
  readonly children?: ReactNode;
}

/** Runs over chat and panel: which canvas this is, who is here, and what can be done with it. */
export function CanvasTopBar({
  canvas,
  isDeleted,
  layoutMode,
  isNarrow,
  onRestoreChat,
  onToggleVersionHistory,
  onOpenTranscript,
  onOpenChatUsage,
  actions,
  children,
}: CanvasTopBarProps) {
  const { user } = useSession();
  const restoreChat = layoutMode === "canvas-expanded" ? onRestoreChat : undefined;
  return (
    // In a narrow window what can be done stands below the title.
    <PageHeader className="@container max-sm:flex-wrap">
      <CanvasLocation
        canvas={canvas}
        isDeleted={isDeleted}
        onRestoreChat={isNarrow ? undefined : restoreChat}
      />
      <TopBarGroup>
        {user && !isDeleted && (
          <CanvasPeople canvas={canvas} user={user} onOpenTranscript={onOpenTranscript} />
        )}
        {user && !isDeleted && <AttachedAutomationsBadge canvas={canvas} />}
        {user && !isDeleted && canvas.type === "detailed" && <WikiReferences canvasId={canvas.id} />}
        {canvas.calendar_event && <CalendarEventButton canvasId={canvas.id} event={canvas.calendar_event} />}
        {user && !isDeleted && canvas.type === "detailed" && (
          <>
            <CanvasShareControl canvas={canvas} collapseLabelOnNarrow />
            <Separator orientation="vertical" className="mx-1 h-5 @max-2xl:hidden" />
          </>
        )}
        {actions}
        {user && !isDeleted && (
          <CanvasMenuButton
            canvas={canvas}
            onRestoreChat={restoreChat}
            onToggleVersionHistory={onToggleVersionHistory}
            onOpenChatUsage={onOpenChatUsage}
          />
        )}
        {!user && <CanvasShareMenuItems canvas={canvas} type="topbar" showExport={false} />}
        {children}
      </TopBarGroup>
    </PageHeader>
  );
}

/** Nobody waits for them: the text comes first. */
function WikiReferences({ canvasId }: { readonly canvasId: string }) {
  const { ready } = useCollaborationReady({ collabProvider: useCanvasDocumentProvider(canvasId) });
  return useTextFirst(ready) && <LateWikiClaimReferencesButton canvasId={canvasId} />;
}
