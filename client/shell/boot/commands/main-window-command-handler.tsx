/*
 * Listens for events from the desktop host and turns them into navigation or new canvases. Three
 * hooks register the listeners by subject; those that make a canvas share one create function,
 * passed down from the component. Nearly everything happens inside the listeners. Only a link into
 * another account goes through React state, because answering it takes a component of its own.
 */
import { useRouter } from "@tanstack/react-router";
import { useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { useSession } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import type { AccountLink } from "@/client/shell/accounts/account-link-follower";
import { windowTabs } from "@/client/shell/boot/window-tabs";
import { redactAddress } from "@/shared/address/redact-address";
import type { CanvasTarget } from "@/shared/bridge/channels";

/**
 * One handle serves both places: the deeplink listener loads the module through it, and
 * LateAccountLink renders from it.
 */
const accountLinkFollower = lateModule(() => import("@/client/shell/accounts/account-link-follower"));

/** Does in the main window what its user asked for outside the page: in menus, by links and on notifications. */
export function MainWindowCommandHandler() {
  const create = useCreation();
  useCreationCommands(create);
  useMeetingCommands(create);
  const accountLink = useNavigationCommands();
  return accountLink && <LateAccountLink link={accountLink} />;
}

function LateAccountLink({ link }: { readonly link: AccountLink }) {
  const module = useLateModule(accountLinkFollower);
  return module ? <module.AccountLinkFollower link={link} /> : null;
}

type Create = ReturnType<typeof useCreation>;

/**
 * A failed creation resolves to undefined instead of rejecting. Callers can therefore drop the
 * promise, and their own error toasts don't repeat what the user has seen.
 */
function useCreation() {
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  return (...options: Parameters<typeof createCanvasAndNavigate>) =>
    createCanvasAndNavigate(...options).catch(() => {
      // The user has been told.
    });
}

function useCreationCommands(create: Create): void {
  useBridgeEvent("new-memo", () => create({ autoStartRecording: false, initialLayoutMode: "split" }));
  useBridgeEvent("new-chat", () =>
    create({ canvasType: "chat", autoStartRecording: false, focusChatInput: true }),
  );
  useBridgeEvent("new-memo-with-recording", () => create({ autoStartRecording: true }));
}

function useMeetingCommands(create: Create): void {
  const router = useRouter();
  const userId = useSession().user?.id;
  // Imported on demand, so the code for meeting notes isn't fetched until a recording is started.
  const loadNotes = () => import("./meeting-notes-options");

  // Without a canvas, the remaining fields of the event become the creation options, which ties
  // the new canvas to that calendar event.
  useBridgeEvent("open-calendar-event", ({ canvasId, ...event }) => {
    if (canvasId) void router.navigate({ to: "/m/$canvasId", params: { canvasId } });
    else void create({ ...event, autoStartRecording: false });
  });
  useBridgeEvent("open-meetings-event-settings", ({ calendarEventId, eventStartAt }) => {
    const search = new URLSearchParams({ created_at: eventStartAt, configureEventId: calendarEventId });
    void router.navigate({ href: `/meetings?${search}` });
  });
  // The options come first in the object, so the fields of the notification override them. Its
  // language does so only if it has one: null falls back to the event's preference.
  useBridgeEvent("start-recording-from-notification", (start) => {
    const take = async () => {
      const { meetingNotesOptions } = await loadNotes();
      const options = await meetingNotesOptions(start.calendarEvent, userId);
      await create({
        ...options,
        forceStartRecording: start.forceStartRecording,
        recordingTriggerProcess: start.triggerProcess,
        recordingStartedFromNotification: true,
        transcriptionLanguage: start.transcriptionLanguage ?? options.transcriptionLanguage,
      });
    };
    take().catch(showErrorToast);
  });
  useBridgeEvent("start-recording-from-join-shortcut", ({ calendarEvent }) => {
    // The meeting is opened before the options are awaited, so that joining doesn't wait for the
    // folder to be looked up.
    const join = async () => {
      const { meetingNotesOptions, openMeeting } = await loadNotes();
      openMeeting(calendarEvent);
      await create(await meetingNotesOptions(calendarEvent, userId));
    };
    join().catch(showErrorToast);
  });
}

/** Answers the latest link that leads into another account. */
function useNavigationCommands(): AccountLink | null {
  const router = useRouter();
  const [accountLink, setAccountLink] = useState<AccountLink | null>(null);
  // A function, because listeners run long after the render and need the address of that moment.
  const path = () => router.state.location.pathname;

  useBridgeEvent("new-tab", () => {
    // Loaded with the window, except in a browser, which has tabs of its own.
    windowTabs
      .load()
      .then(({ store }) => router.navigate({ href: store.openNewTab().path }))
      .catch(showErrorToast);
  });
  useBridgeEvent("new-agent", () => void router.navigate({ href: "/agents?create=true" }));
  // The options are filed under the canvas id, and a null chatId leaves the query empty.
  useBridgeEvent("navigate-to-canvas", (target) => {
    const { canvasId, chatId } = target;
    void router.navigate({
      to: "/m/$canvasId",
      params: { canvasId },
      search: chatId ? { chatId } : {},
      state: { memoNavigationData: { [canvasId]: canvasPageOptions(target) } },
    });
  });
  // A link with a userId is only stored here, as a new object each time, so that following the
  // same link twice still causes a render. Any other link navigates at once.
  useBridgeEvent("app-deeplink", ({ route, userId }) => {
    appBridge.logger.info(`Navigating from deeplink: ${redactAddress(route)}`);
    // Its code is there first: without a connection the window would change accounts when nobody expects it any more.
    if (userId) accountLinkFollower.load().then(() => setAccountLink({ route, userId }), showErrorToast);
    else void router.navigate({ href: route, state: { isOutsideLink: true } });
  });
  useBridgeEvent("open-settings", () => {
    if (!path().startsWith("/settings")) void router.navigate({ to: "/settings/account/profile" });
  });
  useBridgeEvent("open-dev-settings", () => {
    void router.navigate({ to: path() === "/debug" ? "/" : "/debug" });
  });
  return accountLink;
}

/**
 * A prompt such as "Sum up" becomes a list with one text part. A missing or empty one leaves
 * initialChatMessage out entirely.
 */
function canvasPageOptions({ focusChatInput, initialPrompt }: CanvasTarget): MemoNavigationOptions {
  if (!initialPrompt) return { focusChatInput };
  return { focusChatInput, initialChatMessage: [{ type: "text", text: initialPrompt }] };
}
