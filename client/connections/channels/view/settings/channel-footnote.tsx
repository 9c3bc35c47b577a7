import type { ReactNode } from "react";

/** The line under a channel's settings. */
export function ChannelFootnote({ children }: { readonly children: ReactNode }) {
  return <p className="text-pretty text-secondary-foreground text-xs">{children}</p>;
}
