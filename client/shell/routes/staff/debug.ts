import { createRoute } from "@tanstack/react-router";
import { staffRoute } from "@/client/shell/routes/layouts/staff";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const debugRoute = createRoute({
  getParentRoute: () => staffRoute,
  path: "/debug/",
  staticData: { placeholder: "Debug" },
  component: PlaceholderPage,
});
