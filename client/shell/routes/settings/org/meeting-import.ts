import { createRoute } from "@tanstack/react-router";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { meetingImportsRoute } from "./meeting-imports";

export const meetingImportRoute = createRoute({
  getParentRoute: () => meetingImportsRoute,
  path: "$providerId",
  staticData: { placeholder: "Meeting import" },
  component: PlaceholderPage,
});
