/*
 * Builds the view of the main window: app-wide shortcuts, shared providers and, innermost, the
 * router that shows the page. The providers lie outside the router, so what they hold outlives a
 * change of page and pages can reach all of them. The user and the features are read at the top
 * and go down two ways, to the sidebar layout and into the router's context.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { RouterProvider } from "@tanstack/react-router";
import { useEffect } from "react";
import { appQueryClient } from "@/client/core/api/queries";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { ChangelogDialogProvider } from "@/client/shell/changelog/changelog-dialog-provider";
import { CommandDialogProvider } from "@/client/shell/palette/command-dialog-provider";
import { AppSidebarLayoutProvider } from "@/client/shell/sidebar/state/app-sidebar-layout-provider";
import { blurActiveEditableField } from "./blur-active-editable-field";
import { AppRootHosts } from "./hosts/app-root-hosts";
import { mainRouter } from "./main-router";

/** The main window's view: what all its pages share, and the page of its address. */
export function AppRoot() {
  const { user } = useSession();
  const { features } = useFeaturesConfig();
  // Only the first binding is given a handler; the two for saving go without one.
  useKeyboardShortcuts([
    getShortcutBinding("blurActiveEditable", blurActiveEditableField),
    // All is saved already: the browser would only offer to save its page.
    getShortcutBinding("preventSaveMac"),
    getShortcutBinding("preventSaveOther"),
  ]);

  // The empty list ties this to mounting, and an effect runs after React has put the first frame
  // into the document.
  useEffect(() => {
    // The host keeps the window hidden until it hears this.
    appBridge.send("app-did-boot");
  }, []);

  // The sidebar provider takes mainRouter as a prop because it stands outside RouterProvider,
  // where router hooks have no context. AppRootHosts is the InnerWrap and so renders within that
  // context.
  return (
    <QueryClientProvider client={appQueryClient}>
      <TooltipProvider>
        <AppSidebarLayoutProvider
          router={mainRouter}
          navigationRailEnabled={user !== null && features.navigation_rail === true}
          className="flex-col"
        >
          <CommandDialogProvider>
            <FeedbackDialogProvider>
              <ChangelogDialogProvider>
                <RouterProvider router={mainRouter} context={{ user, features }} InnerWrap={AppRootHosts} />
              </ChangelogDialogProvider>
            </FeedbackDialogProvider>
          </CommandDialogProvider>
        </AppSidebarLayoutProvider>
      </TooltipProvider>
    </QueryClientProvider>
  );
}
