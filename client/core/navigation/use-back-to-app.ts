import { useNavigate } from "@tanstack/react-router";
import { locationBeforeSettings } from "./settings-area";

/** Leaves the settings for the page from which they were entered. */
export function useBackToApp(): () => void {
  const navigate = useNavigate();
  return () => void navigate({ href: locationBeforeSettings() ?? "/home" });
}
