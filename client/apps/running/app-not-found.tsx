import { useRouter } from "@tanstack/react-router";
import { canvasNotFound } from "@/client/core/api/access-error";

const NOT_FOUND = {
  data: canvasNotFound("app"),
  isNotFound: true,
  routeId: "/_authenticated-route/apps/$appId",
} as const;

/** The window's own screen for what isn't there, inside the page: an app that is shared meanwhile takes its place. */
export function AppNotFound() {
  const Screen = useRouter().options.defaultNotFoundComponent;
  return Screen && <Screen {...NOT_FOUND} />;
}
