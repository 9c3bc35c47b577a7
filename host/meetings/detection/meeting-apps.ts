import type { MeetingApp } from "@/api/types";
import { env } from "@/shared/env/host-env";

/** The web app serves the pictures. */
const LOGOS = `${env.KORVEL_WEB_BASE_URL}/assets/logos`;

const meetingApp = (
  name: string,
  display_name: string,
  windows_name: string[],
  logo: string,
): MeetingApp => ({ name, display_name, windows_name, logo_url: `${LOGOS}/${logo}` });

/** The applications that people hold meetings with, browsers included. */
const BUILT_IN_APPS: readonly MeetingApp[] = [
  meetingApp("com.google.Chrome", "Chrome", ["chrome.exe"], "google-chrome-logo.svg"),
  meetingApp("us.zoom.xos", "Zoom", ["zoom.exe", "zoom.us.exe"], "zoom-logo.svg"),
  meetingApp("com.tinyspeck.slackmacgap", "Slack", ["slack.exe"], "slack-logo.svg"),
  meetingApp("company.thebrowser.Browser", "Arc", ["arc.exe"], "arc-browser-logo.svg"),
  meetingApp("com.cisco.webexmeetingsapp", "Webex", ["webex.exe"], "webex-logo.jpg"),
  meetingApp(
    "com.microsoft.teams2",
    "Microsoft Teams",
    ["ms-teams.exe", "teams.exe", "msteams.exe"],
    "teams-logo.svg",
  ),
  meetingApp(
    "com.microsoft.edgemac",
    "Microsoft Edge",
    ["msedge.exe", "edge.exe"],
    "microsoft-edge-logo.svg",
  ),
  meetingApp("com.apple.Safari", "Safari", [], "safari-logo.svg"),
  meetingApp("net.whatsapp.WhatsApp", "WhatsApp", ["whatsapp.exe"], "whatsapp-logo.svg"),
  meetingApp("io.aircall.phone", "Aircall", ["aircall.exe"], "aircall-logo.svg"),
  meetingApp("com.apple.FaceTime", "FaceTime", [], "facetime-logo.svg"),
  meetingApp("app.tuple.app", "Tuple", ["tuple.exe"], "tuple-logo.png"),
  meetingApp("com.gather.GatherV2", "Gather", ["GatherV2.exe"], "gather-logo.png"),
  meetingApp("com.brave.Browser", "Brave", ["brave.exe"], "brave-logo.png"),
  meetingApp("company.thebrowser.dia", "Dia", ["dia.exe"], "dia-browser-logo.jpg"),
  meetingApp("com.mirror-browser", "Strawberry", ["strawberry.exe"], "strawberry-browser-logo.jpeg"),
  meetingApp("ai.perplexity.comet", "Comet", ["comet.exe"], "perplexity-comet-logo.jpeg"),
];

/** Which applications count as holding a meeting when they use the microphone. The service may know others. */
export class MeetingAppRegistry {
  #apps = BUILT_IN_APPS;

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
