import { createRoute } from "@tanstack/react-router";
import { administrationRoute } from "@/client/shell/routes/layouts/administration";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const adminExportsRoute = createRoute({
  getParentRoute: () => administrationRoute,
  path: "/settings/admin/exports",
  staticData: { placeholder: "Data exports" },
  component: PlaceholderPage,
});
