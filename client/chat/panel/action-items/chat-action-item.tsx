import { use, useState } from "react";
import type { ActionItem, Canvas } from "@/api/types";
import { CardOnItsWay } from "@/client/action-items/list/card-on-its-way";
import { RowInViewContext } from "@/client/chat/panel/messages/list-context";
import { useCalmTurn } from "@/client/chat/panel/messages/use-calm-turn";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { ActionItemActionChip } from "./action-item-action-chip";
import { ActionItemChip } from "./action-item-chip";
import type { InlineActionItemEditorProps } from "./inline-action-item-editor";
import { StaleActionItemNotice } from "./stale-action-item-notice";

const card = lateModule(() => import("./inline-action-item-editor"));

interface ChatActionItemProps extends Omit<InlineActionItemEditorProps, "actionItem"> {
  readonly canvas: Canvas;
  /** The proposed change; nothing when the canvas no longer has it. */
  readonly actionItem: ActionItem | undefined;
  /** The same change comes again further down. */
  readonly isStale?: boolean;
}

/** A change that the assistant proposes: its card when it belongs to the talk, else one line that leads to it. */
export function ChatActionItem({
  canvas,
  actionItem,
  isStale = false,
  usePerItemRooms,
}: ChatActionItemProps) {
  const isInlineEnabled = useFeaturesConfig().features.inline_chat_change_proposals === true;
  if (!actionItem) return <ActionItemChip canvasId={canvas.id} actionItem={undefined} size="md" />;
  if (!isInlineEnabled || actionItem.display_location !== "chat") {
    return <ActionItemActionChip canvas={canvas} actionItem={actionItem} size="md" />;
  }
  if (isStale) return <StaleActionItemNotice actionItem={actionItem} />;
  return <LiveCard canvas={canvas} actionItem={actionItem} usePerItemRooms={usePerItemRooms} />;
}

/** Each card is an editor, so it is there only near what people see. Its place stays as high as it was. */
function LiveCard(props: InlineActionItemEditorProps) {
  const module = useLateModule(card);
  const isRowInView = use(RowInViewContext);
  const { containerRef, isNearViewport } = useNearViewport({ isWatched: isRowInView });
  const isDrawn = useCalmTurn(isRowInView && isNearViewport && module !== undefined);
  const [heightPx, setHeightPx] = useState<number>();
  const [watchHeight] = useState(() => (element: HTMLElement | null) => {
    if (!element) return undefined;
    const observer = new ResizeObserver(() => setHeightPx(element.offsetHeight));
    observer.observe(element);
    return () => observer.disconnect();
  });
  return (
    <div ref={containerRef} className="w-full">
      {module && isDrawn ? (
        <div ref={watchHeight}>
          <module.InlineActionItemEditor {...props} />
        </div>
      ) : (
        <CardOnItsWay actionItem={props.actionItem} heightPx={heightPx} />
      )}
    </div>
  );
}
