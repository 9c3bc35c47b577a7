import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const foldersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/folders/",
  staticData: { placeholder: "Folders" },
  component: PlaceholderPage,
});
