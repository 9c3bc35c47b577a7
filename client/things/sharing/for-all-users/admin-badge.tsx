import { Badge } from "@/client/kit/basics/badge";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Stands behind "Install for all users", which others don't see. */
export function AdminBadge() {
  return (
    <Tooltip content="Only admins can install skills for all users">
      <Badge variant="outline" size="xs" className="ml-auto">
        Admin
      </Badge>
    </Tooltip>
  );
}
