import type { ReactNode } from "react";
import { CollapsiblePane } from "./collapsible-pane";

export interface ChatPaneProps {
  readonly collapsed: boolean;
  /**
   * The chats' width beside the panel at rest: while the panel moves it covers them, so that they aren't laid out anew.
   */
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
