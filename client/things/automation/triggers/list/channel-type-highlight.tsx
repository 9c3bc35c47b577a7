import type { ReactNode } from "react";
import type { ExternalChannelType } from "@/api/types";
import { cn } from "@/client/kit/cn";

const MENTION = "bg-main-50 font-medium text-link";
const LOOKS: Readonly<Partial<Record<ExternalChannelType, string>>> = {
  slack_channel: MENTION,
  discord_channel: MENTION,
  github_repo: "bg-accent font-mono",
  linear_team: "bg-accent",
};

interface ChannelTypeHighlightProps {
  readonly type: ExternalChannelType;
  readonly children: ReactNode;
}

/** A name as the tool shows it in which it belongs. Draws a `span`. */
export function ChannelTypeHighlight({ type, children }: ChannelTypeHighlightProps) {
  const look = LOOKS[type];
  return <span className={cn(look && "rounded-sm px-1", look)}>{children}</span>;
}
