import type { ReactNode } from "react";
import { badgeVariants } from "@/client/kit/buttons/badge-variants";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

export interface FieldValueChipProps {
  /** Names what the value is of. */
  readonly label: string;
  readonly text: string;
  readonly icon?: ReactNode;
  readonly isChanged: boolean;
  /** Whether this is the value as it is now, not the proposed one. */
  readonly isCurrent: boolean;
}

/** A short value on one side of a comparison. */
export function FieldValueChip({ label, text, icon, isChanged, isCurrent }: FieldValueChipProps) {
  return (
    <Tooltip content={label} side="top">
      <span
        className={cn(
          badgeVariants({ variant: "outline" }),
          "min-h-6 max-w-full shrink whitespace-normal font-normal wrap-anywhere",
          isChanged && "border-transparent",
          isChanged && (isCurrent ? "bg-removed text-removed-foreground" : "bg-added text-added-foreground"),
        )}
      >
        <span className="sr-only">{label}: </span>
        {icon}
        {text}
      </span>
    </Tooltip>
  );
}
