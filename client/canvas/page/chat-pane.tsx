import type { ReactNode } from "react";
import { CollapsiblePane } from "./collapsible-pane";

export interface ChatPaneProps {
  readonly collapsed: boolean;
  /** What the chats have once the panel beside them stands still: while it moves they are covered, not laid out anew. */
  readonly width: number | undefined;
  readonly children?: ReactNode;
}

/** The left side of a canvas's page. */
export function ChatPane({ collapsed, width, children }: ChatPaneProps) {
  return (
    <CollapsiblePane collapsed={collapsed} disableTransition>
      <div className="flex min-h-0 flex-1 flex-col" style={{ width }}>
        {children}
      </div>
    </CollapsiblePane>
  );
}
