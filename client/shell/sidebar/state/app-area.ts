import type { CanvasType } from "@/api/types";
import { isSettingsPath } from "@/client/core/navigation/settings-area";

/** The part of the app that a page belongs to. It decides what stands beside the page. */
export type AppArea =
  | "settings"
  | "customize"
  | "apps"
  | "wiki"
  /** Each space page is an area of its own. */
  | `spaces/${string}`
  | "library"
  | "meetings"
  | "agents"
  | "skills"
  | "browse"
  | "home";

const CUSTOMIZE_PATH = /^\/customize(\/|$)/;
const CANVAS_PATH = /^\/m\/([^/]+)/;
const SPACE_PATH = /^\/spaces\/([^/]+)/;

/** Lists and start pages. What they lead to, a canvas or a single folder, belongs to home. */
const AREAS_BY_PATH: Readonly<Record<string, AppArea>> = {
  "/library": "library",
  "/meetings": "meetings",
  "/agents": "agents",
  "/agents/marketplace": "agents",
  "/agents/marketplace-reviews": "agents",
  "/agents/runs": "agents",
  "/skills": "skills",
  "/canvases": "browse",
  "/folders": "browse",
};

export function getAppArea(address: string, canvasType?: CanvasType): AppArea {
  const path = address.replace(/\/+$/, "");
  if (isSettingsPath(path)) return "settings";
  if (isCustomizePath(path)) return "customize";
  if (isAtOrBelow(path, "/apps")) return "apps";
  if (isAtOrBelow(path, "/wiki") || canvasType === "wiki") return "wiki";
  const space = SPACE_PATH.exec(path)?.[1];
  if (space) return `spaces/${space}`;
  return AREAS_BY_PATH[path] ?? "home";
}

export function isCustomizePath(path: string): boolean {
  return CUSTOMIZE_PATH.test(path);
}

/** The canvas whose page a path is, or a page below it. */
export function canvasIdOfPath(path: string): string | undefined {
  return CANVAS_PATH.exec(path)?.[1];
}

function isAtOrBelow(path: string, page: string): boolean {
  return path === page || path.startsWith(`${page}/`);
}
