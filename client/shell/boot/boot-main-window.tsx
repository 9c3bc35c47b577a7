import { QueryClientProvider } from "@tanstack/react-query";
import { RouterProvider } from "@tanstack/react-router";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { bootAuth } from "@/client/core/session/boot-auth";
import { initTheme } from "@/client/core/theme/theme";
import { mainRouter } from "./main-router";

/** Starts the page of the main window and of every popout tab window. */
export async function bootMainWindow(container: HTMLElement): Promise<void> {
  appBridge.logger.info("Mounting main window");
  initTheme();
  await bootAuth({ initCodeChallenge: true }).catch((error) =>
    appBridge.logger.warn("Boot-time auth setup failed", { error }),
  );

  const unsubscribe = mainRouter.subscribe("onRendered", () => {
    unsubscribe();
    appBridge.send("app-did-render-route");
  });

  createRoot(container).render(
    <StrictMode>
      <QueryClientProvider client={appQueryClient}>
        <RouterProvider router={mainRouter} />
      </QueryClientProvider>
    </StrictMode>,
  );
  // The host keeps the window hidden until it hears this.
  appBridge.send("app-did-boot");
}
