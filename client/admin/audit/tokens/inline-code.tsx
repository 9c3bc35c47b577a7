import type { ReactNode } from "react";

/** What is typed as it stands, inside a sentence. */
export function InlineCode({ children }: { readonly children: ReactNode }) {
  return (
    <code className="rounded border border-border bg-accent px-1 py-px font-mono text-xs wrap-anywhere">
      {children}
    </code>
  );
}
