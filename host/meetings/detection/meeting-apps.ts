import type { MeetingApp } from "@/api/types";
import { env } from "@/shared/env/host-env";
import { builtInMeetingApps } from "@/shared/meetings/meeting-apps";

const BUILT_IN_APPS = builtInMeetingApps(env.KORVEL_WEB_BASE_URL);

/** Which applications count as holding a meeting when they use the microphone. The service may know others. */
export class MeetingAppRegistry {
  #apps: readonly MeetingApp[] = BUILT_IN_APPS;

  /** By its bundle identifier on macOS, by its program file on Windows. */
  getProcessInfo(processId: string): MeetingApp | undefined {
    const id = normalizeProcessId(processId);
    return this.#apps.find((app) =>
      [app.name, ...app.windows_name].some((name) => normalizeProcessId(name) === id),
    );
  }

  setProcessAllowList(apps: readonly MeetingApp[]): void {
    this.#apps = apps;
  }

  resetProcessAllowList(): void {
    this.#apps = BUILT_IN_APPS;
  }

  getProcessAllowList(): readonly MeetingApp[] {
    return this.#apps;
  }
}

/** "C:\Programs\Zoom.exe", "zoom.exe" and "ZOOM" are one. */
export function normalizeProcessId(processId: string): string {
  const name = processId.trim().toLowerCase().split(/[\\/]/).at(-1) ?? "";
  return name.replace(/\.exe$/, "");
}
