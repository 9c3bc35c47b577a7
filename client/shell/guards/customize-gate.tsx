import { Outlet, useMatches } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useCustomizeAreaFlag } from "@/client/core/features/customize-area";
import {
  type CustomizePlace,
  type CustomizeSection,
  customizeSectionRoutes,
} from "@/client/core/navigation/customize-sections";
import { Redirect } from "@/client/core/navigation/redirect";

interface CustomizeGateProps {
  readonly section: CustomizeSection;
  readonly place: CustomizePlace;
  /** For the legacy page, what the address in the customize area says in its path. */
  readonly legacySearch?: Readonly<Record<string, string>> | undefined;
  readonly children: ReactNode;
}

/** Lets a section be reached in one of its two places only, and leads there from the other. */
export function CustomizeGate({ section, place, legacySearch, children }: CustomizeGateProps) {
  const hasCustomizeArea = useCustomizeAreaFlag();
  if (hasCustomizeArea === null) return null;
  const { to, legacyTo } = customizeSectionRoutes[section];
  if (hasCustomizeArea && place === "legacy") return <Redirect to={to} search={true} replace />;
  if (!hasCustomizeArea && place === "customize") {
    return <Redirect to={legacyTo} search={legacySearch ?? true} replace />;
  }
  return children;
}

/** Draws the page of the address, behind the gate if its route names one. */
export function GatedOutlet() {
  const match = useMatches({ select: (matches) => matches.at(-1) });
  const gate = match?.staticData.customizeGate;
  if (!gate) return <Outlet />;
  return (
    <CustomizeGate
      section={gate.section}
      place={gate.place}
      legacySearch={gate.legacySearch?.(match.params as Record<string, string>)}
    >
      <Outlet />
    </CustomizeGate>
  );
}
