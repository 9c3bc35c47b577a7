import type { ComponentProps } from "react";
import type { WikiClaimStatus } from "@/api/types";
import { cn } from "@/client/kit/cn";

interface WikiClaimTextProps extends Omit<ComponentProps<"span">, "children"> {
  readonly status: WikiClaimStatus;
  readonly text: string;
}

/** What a claim says; of a contested one, that it is. Draws a `span`. */
export function WikiClaimText({ status, text, className, ...props }: WikiClaimTextProps) {
  const isContested = status === "contested";
  return (
    <span {...props} className={cn(className, isContested && "text-muted-foreground line-through")}>
      {isContested && <span className="sr-only">Contested: </span>}
      {text}
    </span>
  );
}
