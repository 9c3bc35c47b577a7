/*
 * Top of the route tree: draws the app's layout and sets the context type for the routes below.
 */
import { createRootRouteWithContext } from "@tanstack/react-router";
import { AppLayout } from "@/client/shell/layout/app-layout";
import type { RouterContext } from "@/client/shell/routes/router-context";

export const rootRoute = createRootRouteWithContext<RouterContext>()({ component: AppLayout });
