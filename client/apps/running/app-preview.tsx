/*
 * Runs an app in a frame and notices when it has changed or gone out of reach. The frame reports
 * the token it was loaded with, the runtime state tells the present one, and a difference brings
 * up a banner that offers a reload. Each return to the window asks for the state again and retries
 * an address that had failed. A running app is never reloaded without its user's say, as that
 * would lose what they have typed.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { AppAdminBar } from "@/client/apps/settings/app-admin-bar";
import { appQueryClient } from "@/client/core/api/queries";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import { Button } from "@/client/kit/buttons/button";
import { HtmlPreviewFrame } from "@/client/previews/frame/html-preview-frame";
import { AppNotFound } from "./app-not-found";
import { resolveAppPreviewUrl } from "./app-preview-url";
import { isAppOutOfReach } from "./app-request-error";
import { useAppRuntimeState } from "./app-runtime-state";

/**
 * Must stay the first part of the query key below, or the defaults set here no longer reach it.
 */
const ADDRESS_PREFIX = "app-preview";
// Who opens an app again gets it as it is by then.
appQueryClient.setQueryDefaults([ADDRESS_PREFIX], { gcTime: 0 });

interface AppPreviewProps {
  readonly appId: string;
  readonly name?: string;
  /** Heads the app's own page: with its name, its place and its pin. */
  readonly showPinButton?: boolean;
}

/** A running app with its data, under the bar that says who may use it. */
export function AppPreview(props: AppPreviewProps) {
  // Keyed by the app, so that another one starts with no reloads, no token and no memory of having
  // been out of reach.
  return <AppView key={props.appId} {...props} />;
}

function AppView({ appId, name = "App", showPinButton = false }: AppPreviewProps) {
  const queryClient = useQueryClient();
  const state = useAppRuntimeState(appId);
  const isOutOfReach = useIsOutOfReach(state);
  const [reloads, setReloads] = useState(0);
  // The token of the app in the frame; null until it is displayed, and for an app that has none.
  const [shownToken, setShownToken] = useState<string | null>(null);
  // Goes from ["app-preview", "crm", 0] to ["app-preview", "crm", 1] on a reload, which makes the
  // address a new request instead of a kept answer.
  const queryKey = [ADDRESS_PREFIX, appId, reloads];

  useWindowFocus({
    onFocus: () => void lookAgain(),
  });
  const lookAgain = async () => {
    const { isSuccess } = await state.refetch();
    // An address that loaded well is left alone. Only one that failed is asked for again, and only
    // once the state could be read.
    if (!isSuccess || queryClient.getQueryState(queryKey)?.status !== "error") return;
    await queryClient.refetchQueries({ queryKey, exact: true });
  };

  // Comes after all the hooks, so the window's focus is still listened to and the app can return.
  if (isOutOfReach) return <AppNotFound />;
  // With "one" shown and "two" as the state this is true. A missing token on the shown side, or a
  // state not yet loaded, never counts as a change.
  const hasChanged = shownToken !== null && state.data !== undefined && state.data.token !== shownToken;
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <AppAdminBar appId={appId} appName={showPinButton ? barName(state) : undefined} />
      {hasChanged && (
        <ReloadBanner
          onReload={() => {
            // Takes the banner away at once. With the old token kept, it would stay until the new
            // frame reports its own.
            setShownToken(null);
            setReloads(reloads + 1);
          }}
        />
      )}
      <div className="relative min-h-0 flex-1">
        <HtmlPreviewFrame
          key={reloads}
          fileId={appId}
          fileName={name}
          fileContentType="text/html"
          annotationsAllowed={false}
          queryKey={queryKey}
          resolvePreviewUrl={(signal) => resolveAppPreviewUrl(appId, signal)}
          renderError={(error) => (isAppOutOfReach(error) ? <AppNotFound /> : null)}
          onPreviewDisplayed={({ runtimeToken }) => setShownToken(runtimeToken ?? null)}
        />
      </div>
    </div>
  );
}

type RuntimeState = ReturnType<typeof useAppRuntimeState>;

/** Stays so while the service is asked again, until it says otherwise. */
function useIsOutOfReach({ error, isSuccess }: RuntimeState): boolean {
  const [wasOutOfReach, setWasOutOfReach] = useState(false);
  const isOutOfReach = isAppOutOfReach(error) || (wasOutOfReach && !isSuccess);
  // Set while rendering, so React renders again at once with the new value; the comparison ends it
  // there. After a 404, a new request clears the error before it has an answer, and without this
  // memory the app's view would flash up in between.
  if (isOutOfReach !== wasOutOfReach) setWasOutOfReach(isOutOfReach);
  return isOutOfReach;
}

/** Empty while it loads: a name that changes at once would flicker. */
function barName({ data, isPending }: RuntimeState): string {
  // "App" is used only once loading has ended without a name.
  return data?.name ?? (isPending ? "" : "App");
}

function ReloadBanner({ onReload }: { readonly onReload: () => void }) {
  return (
    <div
      role="status"
      className="flex shrink-0 flex-wrap items-center justify-between gap-x-3 gap-y-1.5 border-border border-b bg-main-50 px-4.5 py-1.5 text-sm"
    >
      This app has changed. Reload when you have finished your current input.
      <Button
        variant="secondary"
        size="sm"
        analyticsId="app-preview-reload"
        analyticsCategory="app"
        onClick={onReload}
      >
        Reload app
      </Button>
    </div>
  );
}
