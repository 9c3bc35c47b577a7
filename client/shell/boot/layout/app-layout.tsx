import { Outlet } from "@tanstack/react-router";
import { FeaturesConfigLoader } from "@/client/core/features/features-config-loader";
import { SessionLoader } from "@/client/core/session/session-loader";

/** Stands around every page of the main window, signed in or not. */
export function AppLayout() {
  return (
    <>
      <SessionLoader isMainWindow />
      <FeaturesConfigLoader />
      <div className="flex h-full flex-col bg-sidebar">
        <Outlet />
      </div>
    </>
  );
}
