/*
 * Decides which settings exist for a person on a computer. A caller builds a context from
 * features, user and detected platform, and isSettingVisible tests an entry's rules against it.
 * The other predicates answer single questions about shortcuts, texts and network modes.
 */
import type { CurrentUser, NetworkMode, NotificationSubscriptions } from "@/api/types";
import { isDesktopApp, isMacUserAgent, isWindowsUserAgent } from "@/client/core/device/device";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

export type ClientPlatform = "mac" | "windows" | "other";

/** What decides whether a setting exists for this person on this computer. */
export interface SettingsVisibilityContext {
  readonly features: FeaturesConfig["features"];
  readonly user: CurrentUser | null | undefined;
  readonly platform: ClientPlatform;
  /**
   * Not filled in by buildSettingsVisibilityContext; rules that need it must treat undefined as
   * unknown.
   */
  readonly hasOrganizationDirectories?: boolean;
  readonly notificationSubscriptions?: NotificationSubscriptions | undefined;
}

export function getClientPlatform(): ClientPlatform {
  if (isMacUserAgent()) return "mac";
  return isWindowsUserAgent() ? "windows" : "other";
}

export function buildSettingsVisibilityContext(
  features: FeaturesConfig["features"],
  user: CurrentUser | null | undefined,
): SettingsVisibilityContext {
  return { features, user, platform: getClientPlatform() };
}

interface RuledSetting {
  readonly desktopOnly?: true;
  readonly isVisible?: (context: SettingsVisibilityContext) => boolean;
}

export function isSettingVisible(
  { desktopOnly, isVisible }: RuledSetting,
  context: SettingsVisibilityContext,
): boolean {
  // Both rules must hold. In a browser a desktopOnly entry fails before isVisible is called;
  // without isVisible, `?? true` lets the entry through.
  return (!desktopOnly || isDesktopApp()) && (isVisible?.(context) ?? true);
}

export function isQuickAskShortcutAvailable(
  platform: ClientPlatform,
  features: FeaturesConfig["features"],
): boolean {
  return platform !== "other" && features.global_ask_korvel_window === true;
}

export function isMeetingJoinShortcutAvailable(
  _platform: ClientPlatform,
  features: FeaturesConfig["features"],
): boolean {
  return features.meeting_join_shortcut === true;
}

export function isMissionControlLocatorAvailable(platform: ClientPlatform): boolean {
  return platform === "mac";
}

export function isNonBlankText(text: string | null | undefined): boolean {
  return Boolean(text?.trim());
}

export function networkModeAllowsAccess(mode: NetworkMode | null | undefined): boolean {
  return mode !== "block_all";
}

/**
 * True for any mode except "block_all" and "allow_all". Null and undefined pass both comparisons,
 * so an unset mode counts as having a list.
 */
export function networkModeHasAllowlist(mode: NetworkMode | null | undefined): boolean {
  return networkModeAllowsAccess(mode) && mode !== "allow_all";
}
