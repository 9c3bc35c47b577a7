import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { bootAuth } from "@/client/core/session/boot-auth";
import { initTheme } from "@/client/core/theme/theme";
import { AppRoot } from "./app-root";
import { mainRouter } from "./main-router";
import { renderErrorHandlers } from "./render-errors";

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

  createRoot(container, renderErrorHandlers).render(
    <StrictMode>
      <AppRoot />
    </StrictMode>,
  );
}
