/*
 * Builds the objects behind computer use and later connects them to pages and accounts. Creation
 * makes one access, one runtime and one overlay, and hands these same instances to the service and
 * to the helpers it creates on demand. Starting is a separate step that needs a finished host: it
 * registers the channels, then ties changes of access and of account to reconnecting and stopping.
 */
import { ComputerUseDriverRuntime } from "@/host/computer-use/driver/runtime/computer-use-driver-runtime";
import { DesktopAccess, type DesktopAccessOptions } from "@/host/computer-use/driver/settings/desktop-access";
import { DesktopPermissionRequests } from "@/host/computer-use/driver/settings/permission-requests";
import { registerComputerUseSettingsChannels } from "@/host/computer-use/driver/settings/settings-channels";
import { DesktopExecution } from "@/host/computer-use/execution/desktop-execution";
import { ComputerUseOverlayWindow } from "@/host/computer-use/overlay/computer-use-overlay-window";
import { registerComputerUseChannels } from "@/host/computer-use/service/computer-use-channels";
import {
  ComputerUseService,
  type ComputerUseServiceOptions,
} from "@/host/computer-use/service/computer-use-service";
import type { Platform } from "@/host/platform/platform";
import type { Host } from "./create-host";

export interface ComputerUseRoomsOptions
  extends DesktopAccessOptions,
    Pick<ComputerUseServiceOptions, "client" | "menuBarTray"> {
  readonly platform: Platform;
  readonly activeUserId: () => string | undefined;
}

/** What works the desktop for a chat, and what lets it. */
export function createComputerUseRooms(options: ComputerUseRoomsOptions) {
  const { platform, log } = options;
  const { clock, programs } = platform;
  const access = new DesktopAccess(options);
  const runtime = new ComputerUseDriverRuntime({
    // The import sits inside the callback, so creating the rooms doesn't load the driver module.
    // That happens when the runtime first calls this.
    loadDriver: async () => {
      const { programDriver } = await import("@/host/computer-use/driver/worker/program-driver");
      return programDriver({ programs, clock });
    },
    clock,
    log,
  });
  const overlay = new ComputerUseOverlayWindow(options);
  const service = new ComputerUseService({
    ...options,
    clock,
    runtime,
    access,
    overlay,
    // `control` comes from the service when it calls these factories. Everything else is shared,
    // so requests and executions work on the same access and runtime as the service.
    createPermissionRequests: (control) => new DesktopPermissionRequests({ access, runtime, control }),
    createExecution: (control) =>
      new DesktopExecution({ ...options, clock, runtime, access, overlay, control }),
  });
  return { access, runtime, service };
}

/** Lets pages ask for it, and ends the control together with the session of whoever gave it. */
export function startComputerUse(
  { bridge, accounts, parts, computerUse }: Pick<Host, "bridge" | "accounts" | "parts" | "computerUse">,
  userEventStream: { reconnect(): void },
): void {
  // Taken from `parts` and not from `computerUse`, so that a service given to `createHost` in its
  // place is the one that pages reach and that gets stopped.
  const { computerUseService } = parts;
  registerComputerUseChannels(bridge, computerUseService);
  registerComputerUseSettingsChannels(bridge, computerUse);
  // The service sends requests only to clients that it knows to take them.
  computerUse.access.addComputerUseChangeListener(() => userEventStream.reconnect());
  // Never rejects. The account change below discards the promise, and a rejection there would go
  // unhandled.
  const stop = async () => {
    try {
      await computerUseService.stop();
    } catch {
      // Said already: in the log, and wherever the control shows.
    }
  };
  // Sign-out is handed the promise itself, while a change of account starts the stop and moves on.
  accounts.onSignOut(stop);
  accounts.onActiveAccountChange(() => void stop());
}
