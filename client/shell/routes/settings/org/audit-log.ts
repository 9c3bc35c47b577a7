/*
 * Registers the audit log page under the authenticated route. The rules for its search parameters
 * are in validateAuditLogSearch, so a new filter starts there.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateAuditLogSearch } from "@/client/shell/routes/search/validate-audit-log-search";

export const orgAuditLogRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/audit-log",
  validateSearch: validateAuditLogSearch,
  component: lazyPage(() => import("@/client/admin/audit/audit-log-page"), "AuditLogPage"),
});
