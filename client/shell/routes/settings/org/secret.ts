import { createRoute } from "@tanstack/react-router";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { orgSecretsRoute } from "./secrets";

export const orgSecretRoute = createRoute({
  getParentRoute: () => orgSecretsRoute,
  path: "$secretId",
  staticData: { placeholder: "Secret" },
  component: PlaceholderPage,
});
