import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgSecretsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/secrets",
  staticData: { placeholder: "Secrets" },
  component: PlaceholderPage,
});
