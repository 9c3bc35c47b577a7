/*
 * Renders a starred badge with a tooltip that explains it; whether a connector is recommended is
 * for the caller to check, and `className` goes to the badge.
 */
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Marks what admins recommend to everyone. */
export function RecommendedConnectorMark({ className }: { readonly className?: string }) {
  return (
    <Tooltip content="Recommended by your organization">
      <Badge variant="outline" size="sm" className={className}>
        <Icon name="IconStar" filled />
        Recommended
      </Badge>
    </Tooltip>
  );
}
