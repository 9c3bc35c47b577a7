import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const folderRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/folders/$folderId/",
  staticData: { placeholder: "Folder" },
  component: PlaceholderPage,
});
