import type { AccessLevel } from "@/api/types";
import type { IconName } from "@/client/kit/icons/registry";
import { accessLevelLabel, actionCountLabel, isAccessDenied, isLevelAccess } from "./access-levels";

export interface OverrideWarning {
  readonly label: string;
  readonly icon: IconName;
  readonly tooltipTitle: string;
  readonly tooltipContent: string;
}

interface ComparedAccess {
  /** What the restrictions of the organisation and its groups leave to whoever invokes the automation. */
  readonly userAccess: AccessLevel;
  /** The automation's own override. */
  readonly agentAccess: AccessLevel;
  /** The schema's names of levels. */
  readonly accessLabels: ReadonlyMap<string, string>;
  /** Nobody where the automation runs as the viewer. */
  readonly invokerDisplayName?: string | null;
  readonly tooltipTitle?: string;
  readonly isDenied?: (access: AccessLevel) => boolean;
}

/** Tells that an automation's override opens what stays closed to whoever invokes it. */
export function getOverrideNoEffectWarning({
  userAccess,
  agentAccess,
  accessLabels,
  invokerDisplayName,
  tooltipTitle = "This override has no effect",
  isDenied = isAccessDenied,
}: ComparedAccess): OverrideWarning | undefined {
  if (!isDenied(userAccess) || isDenied(agentAccess)) return undefined;
  const labelOf = (access: AccessLevel) =>
    isLevelAccess(access) ? (accessLabels.get(access) ?? accessLevelLabel(access)) : actionCountLabel(access);
  const [userLabel, agentLabel] = [labelOf(userAccess), labelOf(agentAccess)];
  return {
    label: "Blocked",
    icon: "IconTriangleExclamation",
    tooltipTitle,
    tooltipContent: invokerDisplayName
      ? `${invokerDisplayName} already has ${userLabel}. Automation restrictions can only tighten access, so ${agentLabel} here has no effect.`
      : `Your organization's restrictions already set this to ${userLabel}. Automation restrictions can only tighten access, so ${agentLabel} here has no effect for you.`,
  };
}
