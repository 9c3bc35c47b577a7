import { Navigate, type NavigateOptions, useNavigate, useRouter } from "@tanstack/react-router";
import { useEffect, useEffectEvent } from "react";

/**
 * Leads elsewhere. `Navigate` does so once: whoever comes back before the other page was there, by a link or the
 * browser's button, would stay here, where nothing is to be seen.
 */
export const Redirect = ((props: NavigateOptions) => {
  useLeadAgain(props);
  return <Navigate {...props} />;
}) as unknown as typeof Navigate;

/** The same from a page that shows something meanwhile. Without a target it stays. */
export function useRedirect(target: NavigateOptions | null): void {
  const navigate = useNavigate();
  const isLeading = target !== null;
  const lead = useEffectEvent(() => {
    if (target) void navigate(target);
  });
  useEffect(() => {
    if (isLeading) lead();
  }, [isLeading]);
  useLeadAgain(target);
}

function useLeadAgain(target: NavigateOptions | null): void {
  const router = useRouter();
  const navigate = useNavigate();
  const leadOn = useEffectEvent((arrivedAt: string) => {
    if (target && router.buildLocation(target).href !== arrivedAt) void navigate(target);
  });
  useEffect(() => router.subscribe("onResolved", ({ toLocation }) => leadOn(toLocation.href)), [router]);
}
