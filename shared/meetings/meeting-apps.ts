/*
 * Holds a fixed table of programs and turns it into records of the API's type. Each call builds
 * the list anew in the table's order, and the only thing that varies between calls is the address
 * of the web app, which goes before each picture's path. A program without known files on Windows
 * has an empty list there, not a missing one.
 */
import type { MeetingApp } from "@/api/types";

/**
 * Programs for meetings by bundle identifier: the name that people know, the program files on Windows, and the picture.
 */
const APPS: readonly (readonly [name: string, displayName: string, windowsNames: string[], logo: string])[] =
  [
    ["com.google.Chrome", "Chrome", ["chrome.exe"], "google-chrome-logo.svg"],
    ["us.zoom.xos", "Zoom", ["zoom.exe", "zoom.us.exe"], "zoom-logo.svg"],
    ["com.tinyspeck.slackmacgap", "Slack", ["slack.exe"], "slack-logo.svg"],
    ["company.thebrowser.Browser", "Arc", ["arc.exe"], "arc-browser-logo.svg"],
    ["com.cisco.webexmeetingsapp", "Webex", ["webex.exe"], "webex-logo.jpg"],
    [
      "com.microsoft.teams2",
      "Microsoft Teams",
      ["ms-teams.exe", "teams.exe", "msteams.exe"],
      "teams-logo.svg",
    ],
    ["com.microsoft.edgemac", "Microsoft Edge", ["msedge.exe", "edge.exe"], "microsoft-edge-logo.svg"],
    ["com.apple.Safari", "Safari", [], "safari-logo.svg"],
    ["net.whatsapp.WhatsApp", "WhatsApp", ["whatsapp.exe"], "whatsapp-logo.svg"],
    ["io.aircall.phone", "Aircall", ["aircall.exe"], "aircall-logo.svg"],
    ["com.apple.FaceTime", "FaceTime", [], "facetime-logo.svg"],
    ["app.tuple.app", "Tuple", ["tuple.exe"], "tuple-logo.png"],
    ["com.gather.GatherV2", "Gather", ["GatherV2.exe"], "gather-logo.png"],
    ["com.brave.Browser", "Brave", ["brave.exe"], "brave-logo.png"],
    ["company.thebrowser.dia", "Dia", ["dia.exe"], "dia-browser-logo.jpg"],
    ["com.mirror-browser", "Strawberry", ["strawberry.exe"], "strawberry-browser-logo.jpeg"],
    ["ai.perplexity.comet", "Comet", ["comet.exe"], "perplexity-comet-logo.jpeg"],
  ];

/** The applications that people hold meetings with, browsers included. The web app serves their pictures. */
export function builtInMeetingApps(webAppUrl: string): MeetingApp[] {
  // The address is joined as plain text, so webAppUrl must not end in a slash: the row for Zoom
  // adds "/assets/logos/zoom-logo.svg" to it. The windows_name arrays are the table's own and not
  // copies, so changing one in a result would change later results as well.
  return APPS.map(([name, display_name, windows_name, logo]) => ({
    name,
    display_name,
    windows_name,
    logo_url: `${webAppUrl}/assets/logos/${logo}`,
  }));
}
