import { useSetAtom } from "jotai";
import { type ComponentProps, useRef } from "react";
import type { Canvas } from "@/api/types";
import {
  useCanvasActionItems,
  useVisibleActionItems,
} from "@/client/action-items/list/use-canvas-action-items";
import { CommentThreadsHost } from "@/client/canvas/comments/comment-threads-host";
import { CanvasTableOfContents } from "@/client/canvas/document/canvas-table-of-contents";
import { useEditAttemptDetection } from "@/client/canvas/document/use-edit-attempt-detection";
import { useLargePaste } from "@/client/canvas/document/use-large-paste";
import { viewOnlyPopoverCanvas } from "@/client/canvas/document/view-only-popover-canvas";
import { isDesktopApp } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import { FindInCanvasBar } from "@/client/editor/find/find-in-canvas-bar";
import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import {
  LateWikiClaimPopoverHost,
  LateWikiPageChatInput,
} from "@/client/library/wiki/canvas/late-wiki-parts";
import type { CanvasActionItems } from "./canvas-action-items";
import { CanvasDocument } from "./canvas-document";
import { CanvasDocumentScroller } from "./canvas-document-scroller";
import { useIsCanvasDeleted } from "./deleted-canvas-notice";

/** The cards of proposed changes, loaded when there are some: most canvases have none. */
const cards = lateModule(() => import("./canvas-action-items"));

/** A click anywhere below the text goes on writing it. The margin under the text is left over. */
const WHOLE_PAGE = isDesktopApp()
  ? "min-h-[calc(100dvh-11rem-var(--page-footer,0px)-var(--topbar-height))]"
  : "min-h-[calc(100dvh-11rem-var(--page-footer,0px))]";

interface CanvasTextProps {
  readonly canvas: Canvas;
  readonly canEdit: boolean;
  readonly autoFocus: boolean;
  /** Whether the text is in sight. */
  readonly isShown: boolean;
  readonly showTableOfContents: boolean;
  /** Whether something floats over the right edge, out of whose way the text moves. */
  readonly isCovered: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly onAddLibraryFiles: (files: readonly File[]) => Promise<unknown>;
}

/** A canvas's text with its outline. Who may only read it and types all the same is told how to get further. */
export function CanvasText({
  canvas,
  canEdit,
  autoFocus,
  isShown,
  showTableOfContents,
  isCovered,
  isCurrentChatLoading,
  onAddLibraryFiles,
}: CanvasTextProps) {
  const { user } = useSession();
  const isDeleted = useIsCanvasDeleted(canvas.id);
  const container = useRef<HTMLDivElement>(null);
  const openViewOnlyPopover = useSetAtom(viewOnlyPopoverCanvas);
  useEditAttemptDetection({
    container,
    enabled: !canEdit,
    onEditAttempt: () => openViewOnlyPopover(canvas.id),
  });
  const { actionItems, usePerItemRooms } = useCanvasActionItems(canvas, user);
  const shownItems = useVisibleActionItems(actionItems);
  const isWikiPage = canvas.canvas_type === "wiki";
  // Who came by the link alone has no part in what is said about the text.
  const hasChats = user !== null && canvas.type !== "shared" && !isDeleted;
  const hasFooter = isWikiPage && hasChats;
  const handleLargePaste = useLargePaste({ canvas, onAddLibraryFiles });
  return (
    <div
      ref={container}
      // The search bar floats over where the text begins.
      className="relative flex min-h-0 flex-1 flex-col has-[>[role=search]]:[--search-bar-inset:1.5rem]"
    >
      <CommentThreadsHost
        canvasId={canvas.id}
        canRead={hasChats}
        canEdit={canEdit}
        enabled={isShown}
        coveredClassName={isCovered ? "right-79" : undefined}
      >
        {(comment, isEdgeTaken) => (
          <>
            {showTableOfContents && !isEdgeTaken && (
              <CanvasTableOfContents canvasId={canvas.id} actionItems={shownItems} />
            )}
            <CanvasDocumentScroller
              canvasId={canvas.id}
              isShown={isShown}
              isCurrentChatLoading={isCurrentChatLoading}
              isCovered={isCovered}
              footer={hasFooter && <LateWikiPageChatInput wikiPage={canvas} />}
            >
              <CanvasDocument
                canvas={canvas}
                autoFocus={autoFocus}
                onPaste={handleLargePaste}
                onComment={comment}
                editorClassName={
                  shownItems.length > 0 ? undefined : cn(WHOLE_PAGE, hasFooter && "[--page-footer:9rem]")
                }
              />
              {shownItems.length > 0 && (
                <LateActionItems canvas={canvas} actionItems={shownItems} usePerItemRooms={usePerItemRooms} />
              )}
            </CanvasDocumentScroller>
          </>
        )}
      </CommentThreadsHost>
      {isWikiPage && <LateWikiClaimPopoverHost />}
      <FindInCanvasBar
        canvasId={canvas.id}
        enabled={isShown}
        className={isCovered ? "right-83" : undefined}
      />
    </div>
  );
}

function LateActionItems(props: ComponentProps<typeof CanvasActionItems>) {
  const late = useLateModule(cards);
  return late && <late.CanvasActionItems {...props} />;
}
