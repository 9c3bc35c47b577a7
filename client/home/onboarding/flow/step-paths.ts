import { isDesktopApp } from "@/client/core/device/device";

/** Every step that somebody may come to, from one of the others. */
export const STEP_PATHS = [
  "/onboarding/org/create",
  "/onboarding/chat-platform",
  "/onboarding/slack-channels",
  "/onboarding/teams-setup",
  "/onboarding/profile",
  "/onboarding/permissions",
  "/onboarding/connect",
  "/onboarding/invite-coworkers",
  "/onboarding/ready",
] as const;

/** Where those begin who join an organisation that somebody else set up. */
export function getOrganizationSetupSkipPath() {
  return "/onboarding/profile" as const;
}

export function getPathAfterOrganizationStep() {
  return "/onboarding/chat-platform" as const;
}

export function getPathAfterChatPlatformStage() {
  return "/onboarding/profile" as const;
}

/** Only the desktop client needs permissions of the system. */
export function getPathAfterProfileStep() {
  return isDesktopApp() ? "/onboarding/permissions" : "/onboarding/connect";
}

export function getPathAfterPermissionsStep() {
  return "/onboarding/connect" as const;
}

export function getPathBeforeConnectStep() {
  return isDesktopApp() ? "/onboarding/permissions" : "/onboarding/profile";
}
