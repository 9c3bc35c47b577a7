import { customizeSectionRoutes } from "@/client/core/navigation/customize-sections";
import type { IconName } from "@/client/kit/icons/registry";

export interface CustomizeNavigationEntry {
  readonly key: keyof typeof customizeSectionRoutes;
  readonly to: (typeof customizeSectionRoutes)[keyof typeof customizeSectionRoutes]["to"];
  readonly icon: IconName;
  readonly label: string;
}

/** The pages of the customize area, in the order of its sidebar. */
export const customizeNavigationEntries: readonly CustomizeNavigationEntry[] = [
  {
    key: "connectors",
    to: customizeSectionRoutes.connectors.to,
    icon: "IconPuzzlePiece",
    label: "Connectors",
  },
  { key: "channels", to: customizeSectionRoutes.channels.to, icon: "IconHash", label: "Channels" },
  { key: "skills", to: customizeSectionRoutes.skills.to, icon: "IconBuildingBlocks", label: "Skills" },
];
