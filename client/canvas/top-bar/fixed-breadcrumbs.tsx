/*
 * Leads from the pages that list a kind of canvas to the canvas itself. A table maps each kind to
 * its links in reading order, and fixedBreadcrumbs draws them before the current item. It returns
 * null where the table has no entry, which lets the caller choose another form.
 */
import { Fragment, type ReactNode } from "react";
import type { CanvasType } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { BreadcrumbItem, BreadcrumbLink, BreadcrumbSeparator } from "@/client/kit/basics/breadcrumb";

/**
 * The label is split off when drawing and the rest is spread into AppLink, so a field added here
 * reaches the link as a prop.
 */
interface TrailLink {
  readonly to: "/meetings" | "/skills" | "/agents" | "/agents/runs" | "/wiki/{-$wikiKey}";
  readonly analyticsId: string;
  readonly label: string;
}

const AUTOMATIONS: TrailLink = {
  to: "/agents",
  analyticsId: "canvas-breadcrumb-automations",
  label: "Automations",
};
const RUNS: TrailLink = { to: "/agents/runs", analyticsId: "canvas-breadcrumb-runs", label: "Runs" };

/** The pages that list canvases of a kind. */
const TRAILS: Partial<Record<CanvasType, readonly TrailLink[]>> = {
  meeting: [{ to: "/meetings", analyticsId: "canvas-breadcrumb-meetings", label: "Meetings" }],
  skill: [{ to: "/skills", analyticsId: "canvas-breadcrumb-skills", label: "Skills" }],
  wiki: [{ to: "/wiki/{-$wikiKey}", analyticsId: "canvas-breadcrumb-wiki", label: "Wiki" }],
  workflow_run: [AUTOMATIONS, RUNS],
  korvel_coding_agent_run: [AUTOMATIONS, RUNS],
};

/** The way to a canvas that lies in no folder, from the page that lists its kind. Nothing for kinds without one. */
export function fixedBreadcrumbs(type: CanvasType | undefined, currentItem: ReactNode): ReactNode {
  // An undefined type gives an undefined trail, just like a kind that isn't in the table.
  const trail = type && TRAILS[type];
  if (!trail) return null;
  // In a narrow container the links and separators are hidden and the current item stays. A
  // workflow_run otherwise reads Automations, Runs, then the canvas.
  return (
    <>
      {trail.map(({ label, ...link }) => (
        <Fragment key={link.to}>
          <BreadcrumbItem className="shrink-0 @max-2xl:hidden">
            <BreadcrumbLink render={<AppLink unstyled {...link} analyticsCategory="canvas-topbar" />}>
              {label}
            </BreadcrumbLink>
          </BreadcrumbItem>
          <BreadcrumbSeparator className="@max-2xl:hidden" />
        </Fragment>
      ))}
      <BreadcrumbItem className="flex-1">{currentItem}</BreadcrumbItem>
    </>
  );
}
