/*
 * Puts the list of runs under a breadcrumb header, in an area that scrolls by itself while the
 * header stays in place.
 */
import { useRef } from "react";
import { AgentsBreadcrumb } from "@/client/automations/shared/agents-breadcrumb";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { BreadcrumbPage } from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { AgentRuns } from "./agent-runs";

/** What all automations did that a person can see, or those that the address names. */
export function RunsPage() {
  usePageTitle("Runs");
  // The list gets the ref object and not the element, because the element doesn't exist yet during
  // the first render. It has to stay on the div that scrolls.
  const scroller = useRef<HTMLDivElement>(null);
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader analyticsCategory="agent-runs">
        <AgentsBreadcrumb>
          <h1 className="flex min-w-0">
            <BreadcrumbPage>Runs</BreadcrumbPage>
          </h1>
        </AgentsBreadcrumb>
      </PageHeader>
      <div ref={scroller} className="@container min-h-0 flex-1 overflow-y-auto px-4.5 pb-10">
        <AgentRuns scrollRootRef={scroller} />
      </div>
    </div>
  );
}
