/*
 * Draws the marks that restriction rows carry, each a badge with a tooltip to explain it. One
 * shared component joins the two, and the exported badges give it their variant, words and
 * explanation.
 */
import type { ReactNode } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { OverrideWarning } from "@/client/things/restriction/policy/override-warning";

interface ExplainedBadgeProps {
  readonly variant: "outline" | "warning";
  readonly explanation: ReactNode;
  readonly disabled: boolean;
  readonly children: ReactNode;
}

/** A mark on a row that says more to the pointer and to the keyboard. */
function ExplainedBadge({ variant, explanation, disabled, children }: ExplainedBadgeProps) {
  // A badge takes no focus by itself, so it gets a tab stop through which the keyboard can reach
  // the tooltip. When disabled it loses both, as the stop would lead to nothing.
  return (
    <Tooltip side="top" disabled={disabled} content={explanation} className="max-w-72">
      <Badge variant={variant} size="sm" tabIndex={disabled ? undefined : 0}>
        {children}
      </Badge>
    </Tooltip>
  );
}

interface OverrideWarningBadgeProps {
  readonly warning: OverrideWarning;
  readonly disabled: boolean;
}

/** Marks an override that doesn't do what it seems to. */
export function OverrideWarningBadge({ warning, disabled }: OverrideWarningBadgeProps) {
  // Title and content appear only in the tooltip, so a disabled badge shows no more than its icon
  // and label.
  const explanation = (
    <div className="flex flex-col gap-0.5">
      <p className="font-medium">{warning.tooltipTitle}</p>
      <p className="text-pretty text-secondary-foreground">{warning.tooltipContent}</p>
    </div>
  );
  return (
    <ExplainedBadge variant="warning" disabled={disabled} explanation={explanation}>
      <Icon name={warning.icon} />
      {warning.label}
    </ExplainedBadge>
  );
}

/**
 * Has the outline variant and not the warning one, since the restriction stays in force.
 */
export function NotConnectedBadge({ disabled }: { readonly disabled: boolean }) {
  return (
    <ExplainedBadge
      variant="outline"
      disabled={disabled}
      explanation="This app is not connected on your account. The restriction is still enforced for others and will be enforced for you when you connect it."
    >
      Not connected
    </ExplainedBadge>
  );
}
