import type { ReactNode } from "react";
import type { Canvas } from "@/api/types";

interface Submission {
  readonly id: string;
}

/** What the Marketplace knows of an automation. */
export interface AgentTemplatePublication {
  /** What was submitted of it, newest first. */
  readonly history: readonly Submission[];
  readonly latestApproved?: Submission | undefined;
  /** The canvas of its listing. */
  readonly listingCanvasId?: string | undefined;
  readonly openPublishDialog: () => void;
  readonly openHistoryDialog: () => void;
  /** Both dialogs open only where these are drawn. */
  readonly publishDialog: ReactNode;
  readonly historyDialog: ReactNode;
}

/** There is no Marketplace that takes automations: no canvas can be published. */
export function canPublishAgentTemplate(_canvas: Canvas): boolean {
  return false;
}

const NOT_PUBLISHED: AgentTemplatePublication = {
  history: [],
  openPublishDialog: () => {},
  openHistoryDialog: () => {},
  publishDialog: null,
  historyDialog: null,
};

/** Asked only for canvases that can be published, of which there are none. */
export function useAgentTemplatePublication(
  _canvas: Canvas,
  _options?: { readonly enabled?: boolean },
): AgentTemplatePublication {
  return NOT_PUBLISHED;
}
