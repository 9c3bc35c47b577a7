import type { ComponentProps } from "react";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { Badge } from "./badge";

interface AccessBadgeProps {
  readonly tooltipContent?: string | undefined;
}

const adminTexts = {
  view: {
    admin: "You can view this page because you're an admin.",
    other: "Only admins can view this page.",
  },
  edit: {
    admin: "You can make changes on this page because you're an admin.",
    other: "Only admins can make changes on this page.",
  },
} as const;

interface AdminBadgeProps extends AccessBadgeProps {
  /** What only admins may do here. */
  readonly access?: keyof typeof adminTexts;
}

/** Marks what is meant for admins, and tells people on which side they are. */
export function AdminBadge({ access = "edit", tooltipContent }: AdminBadgeProps) {
  const role = useIsOrgAdmin() ? "admin" : "other";
  return (
    <Tooltip content={tooltipContent ?? adminTexts[access][role]}>
      <Badge variant="secondary" size="sm">
        Admin
      </Badge>
    </Tooltip>
  );
}

/** Marks what can't be used yet. */
export function ComingSoonBadge({ tooltipContent }: AccessBadgeProps) {
  return (
    <Tooltip content={tooltipContent}>
      <Badge variant="ghost" size="sm" rounded="full" className="shrink-0">
        Coming soon
      </Badge>
    </Tooltip>
  );
}

/** Marks what some people may use before the others. */
export function EarlyAccessBadge({ children = "Early access", ...props }: ComponentProps<typeof Badge>) {
  return (
    <Badge variant="ghost" size="sm" {...props}>
      {children}
    </Badge>
  );
}

/** Marks what is still being developed. */
export function ExperimentalBadge({
  tooltipContent = "This is a new feature under active development — details may still change.",
}: AccessBadgeProps) {
  return (
    <Tooltip content={tooltipContent}>
      <Badge
        size="sm"
        className="border-warning/40 bg-warning-subtle text-warning-subtle-foreground dark:border-transparent dark:bg-warning/20"
      >
        Experimental
      </Badge>
    </Tooltip>
  );
}
