import type { IconName } from "@/client/kit/icons/registry";
import { buildSettingsSections } from "@/client/shell/settings-nav/settings-sections";
import { navigationRailBaseDestinations } from "@/client/shell/sidebar/rail/navigation-rail-destinations";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

export interface PageDescription {
  readonly icon: IconName;
  readonly label: string;
}

/** Pages that stand for more, or for less, than the area that their path names. The first that fits counts. */
const PAGES: readonly (PageDescription & { readonly path: RegExp })[] = [
  { path: /^\/m\//, icon: "IconNotepad", label: "Canvas" },
  { path: /^\/a\//, icon: "IconPlayCircle", label: "Automation" },
  { path: /^\/home/, icon: "IconHomeOpen", label: "Home" },
  { path: /^\/agents\/runs/, icon: "IconPlay", label: "Runs" },
  { path: /^\/folders\/./, icon: "IconFolder2", label: "Folder" },
  { path: /^\/folders/, icon: "IconFolder2", label: "Folders" },
  { path: /^\/users\//, icon: "IconPeopleCircle", label: "Profile" },
];

/** What stands for the page of a tab's path as long as nothing more is known of it. */
export function describePage(
  tabPath: string,
  features: FeaturesConfig["features"],
): PageDescription | undefined {
  const path = tabPath.replace(/\?.*/, "");
  if (path.startsWith("/settings")) return describeSettings(path, features);
  return PAGES.find((page) => page.path.test(path)) ?? describeArea(path);
}

/** As the settings' sidebar shows it, also for the pages below one that is listed there. */
function describeSettings(path: string, features: FeaturesConfig["features"]): PageDescription {
  const url = path.split("/").slice(2, 4).join("/");
  const pages = buildSettingsSections({ userEmail: undefined, userIsAdmin: false, features });
  const page = pages.flatMap(({ items }) => items).find((item) => item.url === url);
  return page ?? { icon: "IconSettingsGear2", label: "Settings" };
}

/** As the navigation shows it. */
function describeArea(path: string): PageDescription | undefined {
  const area = path.split("/")[1];
  const destination = navigationRailBaseDestinations.find(({ to }) => to.split("/")[1] === area);
  if (typeof destination?.icon !== "string") return undefined;
  return { icon: destination.icon, label: destination.label };
}
