import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { useOrgChannelContext } from "../org-channel-context";

interface ChannelSettingInfoProps {
  readonly label: string;
  readonly description: ReactNode;
  readonly children?: ReactNode;
}

/** Something to know about a channel that is connected, and what can be done with it. */
export function ChannelSettingInfo({ label, description, children }: ChannelSettingInfoProps) {
  const box = useChannelBoxClassName();
  return (
    <div className={cn("flex flex-col gap-1", box)}>
      <h3 className="font-medium text-sm">{label}</h3>
      <div className="text-pretty text-secondary-foreground text-xs">{description}</div>
      {children}
    </div>
  );
}

/** What stands among a channel's settings is a row of a list on the channel's page, and a box on its card. */
export function useChannelBoxClassName(isPlain = false): string {
  const { surface } = useOrgChannelContext();
  if (surface.kind === "page") return "py-4";
  return isPlain ? "border-b-0 py-1" : "rounded-lg border border-border bg-elevation-2 p-3 last:border-b";
}
