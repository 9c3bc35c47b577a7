import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useParams, useRouter } from "@tanstack/react-router";
import { useEffect, useRef } from "react";
import { AgentRuns } from "@/client/automations/runs/agent-runs";
import { type BlueprintRun, isRunInProgress } from "@/client/automations/runs/run-status";
import { useNewestRuns } from "@/client/automations/runs/use-agent-runs";
import { AgentsBreadcrumb } from "@/client/automations/shared/agents-breadcrumb";
import { useIsCanvasDeleted } from "@/client/canvas/page/deleted-canvas-notice";
import { WatchLostAccess } from "@/client/canvas/page/watch-lost-access";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { CanvasCollaborationSync } from "@/client/editor/collaboration/sync/canvas-collaboration-sync";
import { BreadcrumbPage } from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { type AutomationCanvas, isAutomationCanvas } from "@/client/things/automation/automation-canvas";
import { AgentDetailChatInput } from "./agent-detail-chat-input";
import { AgentDetailHeader } from "./agent-detail-header";
import { AgentOverview } from "./agent-overview";

/** The page on which an automation is followed: how it does, what it did, and what can be done about it. */
export function AgentPage() {
  const { agentId = "" } = useParams({ strict: false });
  const { data } = useQuery({ ...canvasQueryOptions(agentId), staleTime: JUST_LOADED_MS });
  if (!data || !isAutomationCanvas(data.data)) return null;
  return (
    <>
      <CanvasCollaborationSync canvasId={agentId} />
      <WatchLostAccess canvas={data.data} />
      <WatchDeletion canvasId={agentId} />
      {/* What was typed or scrolled to on one automation's page has no business on the next. */}
      <AgentView key={agentId} canvas={data.data} />
    </>
  );
}

/** Of an automation that somebody deletes nothing is left to follow: its address says so. Draws nothing. */
function WatchDeletion({ canvasId }: { readonly canvasId: string }): null {
  const isDeleted = useIsCanvasDeleted(canvasId);
  const queryClient = useQueryClient();
  const router = useRouter();
  useEffect(() => {
    if (!isDeleted) return;
    queryClient.removeQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
    void router.invalidate();
  }, [isDeleted, canvasId, queryClient, router]);
  return null;
}

function AgentView({ canvas }: { readonly canvas: AutomationCanvas }) {
  const scroller = useRef<HTMLDivElement>(null);
  const { prompt_blueprint: blueprint } = canvas;
  const name = blueprint.name || `Untitled ${entityLabels.automation}`;
  usePageTitle(name);
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader analyticsCategory="agent-detail">
        <AgentsBreadcrumb>
          <BreadcrumbPage className="posthog-sensitive">{name}</BreadcrumbPage>
        </AgentsBreadcrumb>
      </PageHeader>
      <div ref={scroller} className="@container flex min-h-0 flex-1 flex-col overflow-y-auto">
        <div className="px-4.5 pb-10">
          <AgentDetailHeader canvas={canvas} blueprint={blueprint} />
          <NewestRuns canvas={canvas} />
          <AgentRuns agentId={canvas.id} scrollRootRef={scroller} />
        </div>
        <AgentDetailChatInput canvas={canvas} blueprint={blueprint} />
      </div>
    </div>
  );
}

function NewestRuns({ canvas }: { readonly canvas: AutomationCanvas }) {
  const runs = useNewestRuns(canvas.id);
  useRefreshAfterRuns(canvas, runs);
  return <AgentOverview canvas={canvas} blueprint={canvas.prompt_blueprint} runs={runs} />;
}

/** A run that begins moves the schedule on, and one that ends has cost something. */
function useRefreshAfterRuns({ id, prompt_blueprint }: AutomationCanvas, runs: readonly BlueprintRun[] = []) {
  const queryClient = useQueryClient();
  const state = runs.length > 0 ? `${runs[0]?.id} ${runs.filter(isRunInProgress).length}` : undefined;
  const lastState = useRef(state);
  useEffect(() => {
    if (lastState.current !== undefined && lastState.current !== state) {
      void queryClient.invalidateQueries({ queryKey: canvasQueryOptions(id).queryKey });
      void queryClient.invalidateQueries({
        queryKey: apiQueryKey("get", "/usage/by-blueprint/{blueprint_id}", {
          params: { path: { blueprint_id: prompt_blueprint.id } },
        }),
      });
    }
    lastState.current = state;
  }, [queryClient, id, prompt_blueprint.id, state]);
}
