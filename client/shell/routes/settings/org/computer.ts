/*
 * Registers the computer address, whose page is SandboxSettings; that code is kept with the
 * network restrictions, not under a computer folder.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgComputerRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/computer",
  component: lazyPage(
    () => import("@/client/admin/restrictions/network/sandbox-settings"),
    "SandboxSettings",
  ),
});
