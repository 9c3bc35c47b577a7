import { QueryClientProvider } from "@tanstack/react-query";
import { createMemoryHistory, createRootRoute, createRouter, RouterProvider } from "@tanstack/react-router";
import { appQueryClient } from "@/client/core/api/queries";
import { FeaturesConfigLoader } from "@/client/core/features/features-config-loader";
import { SessionLoader } from "@/client/core/session/session-loader";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { EditorTooltipHost } from "@/client/kit/tooltips/editor-tooltip-host";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { Gallery } from "./gallery";

// Links of the kit need a router. Theirs lives in memory, so that following one leaves the gallery where it is.
const route = createRootRoute({ component: GalleryPage, notFoundComponent: () => null });
const router = createRouter({ routeTree: route, history: createMemoryHistory() });

/** The gallery with what a window's root gives every control. */
export function GalleryRoot() {
  return (
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider>
        <FeedbackDialogProvider>
          <RouterProvider router={router as never} />
        </FeedbackDialogProvider>
        <AlertHost />
        <DialogHost />
        <Toaster />
        <EditorTooltipHost />
      </TooltipProvider>
    </QueryClientProvider>
  );
}

/** Some controls show what belongs to the signed-in person. */
function GalleryPage() {
  return (
    <>
      <SessionLoader isMainWindow={false} />
      <FeaturesConfigLoader />
      <Gallery />
    </>
  );
}
