import { type NavigateOptions, type RegisteredRouter, useRouter } from "@tanstack/react-router";

/** Leads on, or stays and answers false where people have gone on with something else. */
export type NavigateFromHere = <To extends string | undefined>(
  target: NavigateOptions<RegisteredRouter, string, To>,
) => Promise<boolean>;

/**
 * For a button that leads to another page only once the service has answered. To be called when it is pressed: the
 * answer then leads nobody away who has gone to another page meanwhile, or writes somewhere else on this one.
 *
 *     const navigate = navigateFromHere();
 *     const { data } = await mutateAsync(...);
 *     await navigate({ to: "/m/$canvasId", params: { canvasId: data.id } });
 */
export function useNavigateFromHere(): () => NavigateFromHere {
  const router = useRouter();
  return () => {
    const { pathname } = router.latestLocation;
    const isWritingElsewhere = followWriting();
    return async (target) => {
      if (isWritingElsewhere() || router.latestLocation.pathname !== pathname) return false;
      await router.navigate(target);
      return true;
    };
  };
}

/** Answers what tells whether somebody has written outside the part that has the focus now. The first letter ends it. */
function followWriting(): () => boolean {
  const asker = document.activeElement?.closest("form, [role=dialog]") ?? document.activeElement;
  const end = new AbortController();
  const follow = ({ target }: Event) => {
    if (!(target instanceof Node && asker !== document.body && asker?.contains(target))) end.abort();
  };
  window.addEventListener("input", follow, { capture: true, signal: end.signal });
  return () => end.signal.aborted;
}
