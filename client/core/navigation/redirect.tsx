import { Navigate, type NavigateOptions, useNavigate, useRouter } from "@tanstack/react-router";
import { useEffect, useEffectEvent } from "react";

/**
 * Leads elsewhere. `Navigate` does so once: whoever comes back before the other page was there, by a link or the
 * browser's button, would stay here, where nothing is to be seen.
 */
export const Redirect = ((props: NavigateOptions) => {
  const router = useRouter();
  const navigate = useNavigate();
  const leadOn = useEffectEvent((arrivedAt: string) => {
    if (router.buildLocation(props).href !== arrivedAt) void navigate(props);
  });
  useEffect(() => router.subscribe("onResolved", ({ toLocation }) => leadOn(toLocation.href)), [router]);
  return <Navigate {...props} />;
}) as unknown as typeof Navigate;
