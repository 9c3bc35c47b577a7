import { useEffect, useEffectEvent } from "react";
import type { ActionItem, AutomationTriggerWrite, BlueprintChannelWrite, CurrentUser } from "@/api/types";

interface ChannelsAndTriggers {
  readonly channels: readonly BlueprintChannelWrite[];
  readonly triggers: readonly AutomationTriggerWrite[];
}

/** What happens in one window that rooms without knowledge of each other care about. */
export interface AppEvents {
  /** The service has refused this window's session, or another tab has ended it. */
  "sign-out": undefined;
  /** The service answers again, after requests had failed for want of it. */
  "service-returned": undefined;
  /** Somebody, perhaps the person in another window, has changed what the session says of its user. */
  "user-changed": undefined;
  /** The session has taken over such changes. */
  "user-refreshed": { readonly before: CurrentUser; readonly after: CurrentUser };
  /** What somebody was writing when they left is where it was. */
  "words-returned": undefined;
  /** The service no longer speaks with this version. */
  "force-upgrade": undefined;
  "web-update-simulation": {
    readonly availableVersion: string | null;
    readonly isReleaseCandidate: boolean;
  };
  "view-action-item-diff": ActionItem["action"];
  "chat-with-action-item": ActionItem;
  "open-agent-trigger-dialog": {
    readonly value: ChannelsAndTriggers;
    readonly onChange: (value: ChannelsAndTriggers) => void;
    readonly canvasId: string;
  };
  "canvas-write-started": { readonly id: string; readonly canvasId: string; readonly chatId: string };
  "canvas-action-item-upserted": {
    readonly id: string;
    readonly canvasId: string;
    readonly chatId: string;
    readonly actionItemId: string;
  };
}

type AppEventName = keyof AppEvents;
type Handler<Name extends AppEventName> = (payload: AppEvents[Name]) => void;
type Payload<Name extends AppEventName> = AppEvents[Name] extends undefined ? [] : [payload: AppEvents[Name]];

const handlers = new Map<AppEventName, Set<Handler<never>>>();

/** The window's one event bus. */
export const appEvents = {
  /** Gives the function that ends the subscription. */
  on<Name extends AppEventName>(name: Name, handler: Handler<Name>): () => void {
    const subscribed = handlers.get(name) ?? new Set();
    handlers.set(name, subscribed.add(handler));
    return () => appEvents.off(name, handler);
  },

  off<Name extends AppEventName>(name: Name, handler: Handler<Name>): void {
    handlers.get(name)?.delete(handler);
  },

  emit<Name extends AppEventName>(name: Name, ...[payload]: Payload<Name>): void {
    // A copy: a handler may end its own subscription.
    for (const handler of [...(handlers.get(name) ?? [])]) {
      (handler as Handler<Name>)(payload as AppEvents[Name]);
    }
  },
};

/** Calls the newest handler for as long as the view lives. */
export function useAppEvent<Name extends AppEventName>(name: Name, handler: Handler<Name>): void {
  const onEvent = useEffectEvent(handler);
  useEffect(() => appEvents.on(name, (payload) => onEvent(payload)), [name]);
}
