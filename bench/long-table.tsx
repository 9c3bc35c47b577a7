import "@/client/styles/global.css";
import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import { useState } from "react";
import { createRoot } from "react-dom/client";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DataTable, type DataTableProps } from "@/client/kit/table/data-table";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";

interface Item {
  readonly id: string;
  readonly title: string;
  readonly owner: string;
  readonly place: string;
}

const PAGE_SIZE = 50;
const items: readonly Item[] = Array.from({ length: 1000 }, (_, index) => ({
  id: `item-${index}`,
  title: `Item ${index + 1}`,
  owner: `Person ${(index * 7) % 60}`,
  place: `Folder ${(index * 3) % 25}`,
}));

const table: Omit<DataTableProps<Item>, "data"> = {
  columns: [
    { id: "title", header: "Title", size: 300, cell: ({ row }) => row.original.title },
    { id: "owner", header: "Owner", size: 200, cell: ({ row }) => row.original.owner },
    { id: "place", header: "Place", size: 200, cell: ({ row }) => row.original.place },
  ],
  getRowId: (item) => item.id,
  getRowLinkProps: () => ({ to: "/home" }),
  buildContextMenuContent: (item) => <ContextMenuItem>Rename {item.title}</ContextMenuItem>,
  bulkActions: [{ label: "Archive", onClick: () => {} }],
  enableColumnResizing: true,
};

function List() {
  const [count, setCount] = useState(PAGE_SIZE);
  return (
    <div id="list" style={{ height: "100vh", overflowY: "auto" }}>
      <button type="button" onClick={() => setCount(items.length - PAGE_SIZE)}>
        Nearly all
      </button>
      <button type="button" onClick={() => setCount(items.length)}>
        One page more
      </button>
      <DataTable {...table} data={items.slice(0, count)} />
    </div>
  );
}

const route = createRootRoute({ component: List, notFoundComponent: List });
const router = createRouter({ routeTree: route, history: createMemoryHistory() });
const container = document.getElementById("root");
if (container) {
  createRoot(container).render(
    <TooltipProvider>
      <RouterProvider router={router as never} />
    </TooltipProvider>,
  );
}
