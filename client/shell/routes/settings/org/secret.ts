/*
 * Registers a single secret's page below orgSecretsRoute, which makes the full address
 * /settings/org/secrets/$secretId.
 */
import { createRoute } from "@tanstack/react-router";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { orgSecretsRoute } from "./secrets";

export const orgSecretRoute = createRoute({
  getParentRoute: () => orgSecretsRoute,
  path: "$secretId",
  component: lazyPage(() => import("@/client/admin/secrets/secret-detail-page"), "SecretDetailPage"),
});
