import { customizeSectionRoutes } from "@/client/core/navigation/customize-sections";
import type { IconName } from "@/client/kit/icons/registry";

export interface CustomizeNavigationEntry {
  readonly key: keyof typeof customizeSectionRoutes;
  readonly to: (typeof customizeSectionRoutes)[keyof typeof customizeSectionRoutes]["to"];
  readonly icon: IconName;
  readonly label: string;
  /** Whose connections the page mends; how many there are to mend stands at its end. */
  readonly reauthorizationWarnings?: "user" | "organization";
}

/** The pages of the customize area, in the order of its sidebar. */
export const customizeNavigationEntries: readonly CustomizeNavigationEntry[] = [
  {
    key: "connectors",
    to: customizeSectionRoutes.connectors.to,
    icon: "IconPuzzlePiece",
    label: "Connectors",
    reauthorizationWarnings: "user",
  },
  {
    key: "channels",
    to: customizeSectionRoutes.channels.to,
    icon: "IconHash",
    label: "Channels",
    reauthorizationWarnings: "organization",
  },
  { key: "skills", to: customizeSectionRoutes.skills.to, icon: "IconBuildingBlocks", label: "Skills" },
];
