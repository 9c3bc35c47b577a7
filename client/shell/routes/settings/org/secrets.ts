/*
 * Registers the secrets page and is the parent of orgSecretRoute, so changing this path moves the
 * detail address too.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgSecretsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/secrets",
  component: lazyPage(() => import("@/client/admin/secrets/secrets-page"), "SecretsPage"),
});
