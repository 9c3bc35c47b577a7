import type { ReactNode } from "react";
import { Icon } from "@/client/kit/icons/icon";

/** Stands in a `ChatPromptCard` once what it asked for is done. */
export function PromptStatusChip({ children }: { readonly children: ReactNode }) {
  return (
    <div
      role="status"
      className="flex h-8 w-fit items-center gap-1.5 rounded-md border border-border px-3 font-medium text-sm"
    >
      {children}
      <Icon name="IconCircleCheck" filled className="shrink-0 text-success" />
    </div>
  );
}
