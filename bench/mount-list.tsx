/*
 * Mounts one list component with the query client, tooltips and router around it, and counts row
 * draws by wrapping the first column's cell function. The wrapping has to come before the render,
 * since it changes the column object that the caller passed in.
 */
import "@/client/styles/global.css";
import { QueryClientProvider } from "@tanstack/react-query";
import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import type { RowData } from "@tanstack/react-table";
import type { ComponentType } from "react";
import { createRoot } from "react-dom/client";
import { appQueryClient } from "@/client/core/api/queries";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";

declare global {
  interface Window {
    drawnRows: number;
  }
}

/**
 * Shows a list alone, with a button that has it ask the service again. The window's `drawnRows` counts how often a row was
 * drawn, by the cells of its first column.
 */
export function mountList<Data extends RowData>(
  columns: readonly DataTableColumn<Data>[],
  List: ComponentType,
): void {
  window.drawnRows = 0;
  // One column is enough, as each row draws its first cell once; with no columns nothing is
  // wrapped. A cell that isn't a function stays as it is, and the count then remains 0.
  for (const column of columns.slice(0, 1)) {
    const { cell } = column;
    if (typeof cell !== "function") continue;
    // Calls the function taken out above, not `column.cell`, which by then is this wrapper and
    // would call itself without end.
    column.cell = (context) => {
      window.drawnRows++;
      return cell(context);
    };
  }

  const Page = () => (
    <div id="list" style={{ height: "100vh", display: "flex", flexDirection: "column" }}>
      <button type="button" id="again" onClick={() => void appQueryClient.refetchQueries()}>
        Ask again
      </button>
      <List />
    </div>
  );
  // The same page serves as the not-found page, so the list shows whatever path the router holds.
  const route = createRootRoute({ component: Page, notFoundComponent: Page });
  const router = createRouter({ routeTree: route, history: createMemoryHistory() });
  const container = document.getElementById("root");
  if (!container) return;
  createRoot(container).render(
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider>
        <RouterProvider router={router as never} />
      </TooltipProvider>
    </QueryClientProvider>,
  );
}
