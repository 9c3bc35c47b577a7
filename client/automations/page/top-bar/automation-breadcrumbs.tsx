/*
 * Builds the trail in the top bar. A template reads Marketplace, then its name as the current
 * page; any other canvas reads Automations, then its name as a link to the page of its runs, then
 * Edit. Only the template's trail ends at the name, because this is the page the name stands for
 * there.
 */
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";

const ANALYTICS_CATEGORY = "automation-topbar";

/** The way to an automation's page: from the list over the page on which its runs are followed. */
export function AutomationBreadcrumbs({ canvas }: { readonly canvas: Canvas }) {
  // Made once, as both kinds of trail show it, one as plain text and one inside a link. An empty
  // title falls back to the placeholder just as a missing one does.
  const name = (
    <span className="flex min-w-0 items-center gap-1.5">
      <span className="flex shrink-0 text-icon-stroke">{getCanvasIcon(canvas, "sm").icon}</span>
      <span className="posthog-sensitive truncate">{canvas.title || "Untitled automation"}</span>
    </span>
  );
  const isTemplate = canvas.canvas_type === "agent_template";
  // In a narrow container the first crumb and the separator after it are hidden under the same
  // condition, so the trail never starts with a separator. The name may shrink and is cut off,
  // while the crumbs around it keep their width.
  return (
    <Breadcrumb className="min-w-0">
      <BreadcrumbList>
        <BreadcrumbItem className="shrink-0 @max-2xl:hidden">
          <BreadcrumbLink
            render={
              isTemplate ? (
                <AppLink
                  unstyled
                  to="/agents/marketplace"
                  analyticsId="automation-breadcrumb-marketplace"
                  analyticsCategory={ANALYTICS_CATEGORY}
                />
              ) : (
                <AppLink
                  unstyled
                  to="/agents"
                  analyticsId="automation-breadcrumb-agents"
                  analyticsCategory={ANALYTICS_CATEGORY}
                />
              )
            }
          >
            {isTemplate ? "Marketplace" : "Automations"}
          </BreadcrumbLink>
        </BreadcrumbItem>
        <BreadcrumbSeparator className="@max-2xl:hidden" />
        <BreadcrumbItem>
          {isTemplate ? (
            <BreadcrumbPage className="flex min-w-0">{name}</BreadcrumbPage>
          ) : (
            <BreadcrumbLink
              className="flex min-w-0"
              render={
                <AppLink
                  unstyled
                  to="/agents/$agentId"
                  params={{ agentId: canvas.id }}
                  analyticsId="automation-breadcrumb-agent"
                  analyticsCategory={ANALYTICS_CATEGORY}
                />
              }
            >
              {name}
            </BreadcrumbLink>
          )}
        </BreadcrumbItem>
        {!isTemplate && (
          <>
            <BreadcrumbSeparator />
            <BreadcrumbItem className="shrink-0">
              <BreadcrumbPage>Edit</BreadcrumbPage>
            </BreadcrumbItem>
          </>
        )}
      </BreadcrumbList>
    </Breadcrumb>
  );
}
