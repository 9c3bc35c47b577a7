/*
 * Decides what the window may show: a notice when the feature is off, a notice when nobody is
 * signed in, or the chat window within its providers. Around the chat it also keeps two agreements
 * with the desktop host: links to the client's own pages are sent there instead of being followed,
 * and the host hears when an interaction of the composer begins or ends.
 */
import { useEffect } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { setComposerInteractionListener } from "@/client/core/ui/composer-interaction";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { type LinkInterceptHandler, LinkInterceptProvider } from "@/client/kit/basics/link-intercept";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { GlobalAskEmptyState } from "./global-ask-blocked";
import { GlobalAskProvider } from "./global-ask-provider";
import { GlobalAskWindow } from "./global-ask-window";
import { useHideOnEscape } from "./use-hide-on-escape";

/** Answers questions from anywhere on the desktop. What is larger than a chat opens in the main window. */
export function GlobalAskPage() {
  const { features } = useFeaturesConfig();
  const { user, isLoading } = useSession();
  usePageTitle("Ask Korvel");
  useHideOnEscape();
  // Only an explicit `true` opens the window; a flag that is absent counts as off. The hooks above
  // run before this return, so Escape works in the notices too.
  if (features.global_ask_korvel_window !== true) {
    return (
      <GlobalAskEmptyState
        icon="IconLock"
        title="Ask Korvel is not enabled"
        description="This desktop shortcut is not enabled for your organization yet."
      />
    );
  }
  // While the session loads, the window is already shown, with its composer disabled, so the
  // sign-in notice doesn't flash up first.
  if (!user && !isLoading) {
    return (
      <GlobalAskEmptyState
        icon="IconPeopleCircle"
        title="Sign in to ask Korvel"
        description="Open Korvel to finish signing in, then use the shortcut again."
      />
    );
  }
  return (
    <LinkInterceptProvider value={openInMainWindow}>
      <FeedbackDialogProvider>
        <Toaster />
        <AlertHost />
        <DialogHost />
        <InteractionActiveReporter />
        <TextLinks />
        <GlobalAskProvider>
          <GlobalAskWindow />
        </GlobalAskProvider>
      </FeedbackDialogProvider>
    </LinkInterceptProvider>
  );
}

/** The client's own pages have no place here. */
const openInMainWindow: LinkInterceptHandler = (event, link) => {
  // `TextLinks` listens on `window`, where `currentTarget` is no element, so it passes the link it
  // found. Other callers may leave it out.
  const element = link ?? (event.currentTarget as HTMLElement | null);
  const href = element?.getAttribute("href");
  // Other addresses keep their usual behaviour. `#/m/memo_2` is caught and goes to the host as
  // `/m/memo_2`, without the hash sign.
  if (!href?.startsWith("#/")) return;
  event.preventDefault();
  event.stopPropagation();
  appBridge.send("global-ask-window:navigate", { href: href.slice(1) });
};

/** Links of texts know no window that takes their clicks over: an address of the client would lead nowhere here. */
function TextLinks() {
  useEffect(() => {
    const follow = (event: MouseEvent) => {
      // The click may land on an element inside the link, hence `closest`.
      const link = event.target instanceof Element && event.target.closest<HTMLElement>("a[href^='#/']");
      if (link && !event.defaultPrevented) openInMainWindow(event, link);
    };
    window.addEventListener("click", follow);
    // A middle click fires `auxclick` rather than `click`, and would otherwise get past the
    // handler.
    window.addEventListener("auxclick", follow);
    return () => {
      window.removeEventListener("click", follow);
      window.removeEventListener("auxclick", follow);
    };
  }, []);
  return null;
}

/** The host doesn't hide the window while a file is chosen or a message is spoken. */
function InteractionActiveReporter() {
  useEffect(() => {
    const report = (isActive: boolean) =>
      appBridge.send("global-ask-window:set-interaction-active", { isActive });
    setComposerInteractionListener(report);
    return () => {
      setComposerInteractionListener(null);
      // Without this last report, an interaction cut off by unmounting would leave the host
      // believing that it still goes on.
      report(false);
    };
  }, []);
  return null;
}
