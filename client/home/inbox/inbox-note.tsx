/*
 * Shows a short, centred line of muted text in the inbox.
 */
import type { ReactNode } from "react";

export function InboxNote({ children }: { readonly children: ReactNode }) {
  return <p className="px-2 py-6 text-center text-muted-foreground text-sm">{children}</p>;
}
