import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgAuditLogRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/audit-log",
  staticData: { placeholder: "Audit log" },
  component: PlaceholderPage,
});
