/** The parts of the client that stand in the customize area where that is switched on, and elsewhere where it isn't. */
export const customizeSectionRoutes = {
  connectors: { to: "/customize/connectors", legacyTo: "/settings/account/connections" },
  channels: { to: "/customize/channels", legacyTo: "/settings/org/channels" },
  skills: { to: "/customize/skills", legacyTo: "/skills" },
} as const;

export type CustomizeSection = keyof typeof customizeSectionRoutes;
export type CustomizePlace = "customize" | "legacy";
