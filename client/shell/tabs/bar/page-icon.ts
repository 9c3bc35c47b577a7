import type { IconName } from "@/client/kit/icons/registry";
import { buildSettingsSections } from "@/client/shell/settings-nav/settings-sections";
import { navigationRailBaseDestinations } from "@/client/shell/sidebar/rail/navigation-rail-destinations";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

/** Pages that stand for more than the area that their path names. The first that fits counts. */
const PAGES: readonly (readonly [path: RegExp, icon: IconName])[] = [
  [/^\/a\//, "IconPlayCircle"],
  [/^\/home/, "IconHomeOpen"],
  [/^\/agents\/runs/, "IconPlay"],
  [/^\/folders/, "IconFolder2"],
  [/^\/users\//, "IconPeopleCircle"],
];

/** What stands for a page without a record of its own. */
export function getPageIcon(path: string, features: FeaturesConfig["features"]): IconName {
  if (path.startsWith("/settings")) return settingsIcon(path, features) ?? "IconSettingsGear2";
  const page = PAGES.find(([pattern]) => pattern.test(path));
  return page?.[1] ?? areaIcon(path) ?? "IconNotepad";
}

/** As the settings' sidebar shows it, also for the pages below one that is listed there. */
function settingsIcon(path: string, features: FeaturesConfig["features"]): IconName | undefined {
  const url = path.split("/").slice(2, 4).join("/");
  return buildSettingsSections({ userEmail: undefined, userIsAdmin: false, features })
    .flatMap(({ items }) => items)
    .find((item) => item.url === url)?.icon;
}

/** As the navigation shows it. */
function areaIcon(path: string): IconName | undefined {
  const area = path.split("/")[1];
  const destination = navigationRailBaseDestinations.find(({ to }) => to.split("/")[1] === area);
  return typeof destination?.icon === "string" ? destination.icon : undefined;
}
