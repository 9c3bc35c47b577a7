import { useRouter } from "@tanstack/react-router";

/** Menus leave out what would lead to a page that is still being built. */
export function useIsPageBuilt(path: "/agents/$agentId" | "/a/$workflowId" | "/settings/org/bots"): boolean {
  const { routesByPath } = useRouter();
  return routesByPath[path]?.options.staticData?.placeholder === undefined;
}
