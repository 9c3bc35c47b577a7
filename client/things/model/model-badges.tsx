/*
 * Turns flags on a model option into ghost badges. Every flag is tested by itself, so several
 * badges can stand side by side. `enabled` is compared with false, so a model that leaves it out
 * isn't called disabled.
 */
import type { ReactNode } from "react";
import type { LlmModelOption } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";

export function ModelBadge({ children }: { readonly children: ReactNode }) {
  return (
    <Badge variant="ghost" size="xs" className="border-transparent text-secondary-foreground">
      {children}
    </Badge>
  );
}

/** What sets a model apart, in small badges. */
export function ModelBadges({ option }: { readonly option: LlmModelOption }) {
  return (
    <>
      {option.custom && <ModelBadge>Custom</ModelBadge>}
      {option.beta && <ModelBadge>Beta</ModelBadge>}
      {option.staff_only && <ModelBadge>Staff</ModelBadge>}
      {option.enabled === false && <ModelBadge>Disabled by admin</ModelBadge>}
    </>
  );
}
