import "@/client/styles/global.css";
import { QueryClientProvider } from "@tanstack/react-query";
import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import { useRef } from "react";
import { createRoot } from "react-dom/client";
import { agentRunColumns } from "@/client/agents/runs/agent-run-columns";
import { AgentRuns } from "@/client/agents/runs/agent-runs";
import { appQueryClient } from "@/client/core/api/queries";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";

// Counts the rows that are drawn, and tells it in the page's title.
let drawn = 0;
for (const column of agentRunColumns.slice(0, 1)) {
  const { cell } = column;
  if (typeof cell !== "function") continue;
  column.cell = (context) => {
    document.title = String(++drawn);
    return cell(context);
  };
}

function List() {
  const scroller = useRef<HTMLDivElement>(null);
  return (
    <div ref={scroller} id="list" style={{ height: "100vh", overflowY: "auto" }}>
      <button type="button" id="again" onClick={() => void appQueryClient.refetchQueries()}>
        Ask again
      </button>
      <AgentRuns agentId="memo_1" scrollRootRef={scroller} />
    </div>
  );
}

const route = createRootRoute({ component: List, notFoundComponent: List });
const router = createRouter({ routeTree: route, history: createMemoryHistory() });
const container = document.getElementById("root");
if (container) {
  createRoot(container).render(
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider>
        <RouterProvider router={router as never} />
      </TooltipProvider>
    </QueryClientProvider>,
  );
}
