/*
 * Runs both ways of redirecting in a small router with two routes, whose second page is held back
 * by its loader. While that page is pending, the test goes back to the first address and expects
 * to be led on once more. Only then does it let the loader finish and look for the page itself.
 */
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  RouterProvider,
} from "@tanstack/react-router";
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { Redirect, useRedirect } from "./redirect";

function Waiting() {
  useRedirect({ to: "/home", replace: true });
  return "One moment";
}

test.each([
  ["a page that leads on", () => <Redirect to="/home" replace />],
  ["one that shows something meanwhile", Waiting],
])("whoever comes back to %s before the next one is there is led on again", async (_, component) => {
  let letHomeLoad = () => {};
  // The test settles this promise by hand, so the return to the start is certain to happen while
  // the next page is still loading.
  const isHomeLoaded = new Promise<void>((resolve) => {
    letHomeLoad = resolve;
  });
  const root = createRootRoute();
  const getParentRoute = () => root;
  const start = createRoute({
    getParentRoute,
    path: "/",
    component,
  });
  const home = createRoute({
    getParentRoute,
    path: "/home",
    loader: () => isHomeLoaded,
    component: () => "Good morning",
  });
  const history = createMemoryHistory({ initialEntries: ["/"] });
  const router = createRouter({ routeTree: root.addChildren([start, home]), history });
  const screen = await render(<RouterProvider router={router as never} />);
  await expect.poll(() => router.state.location.pathname).toBe("/home");

  // Stands for a link or the browser's button that leads back before the redirect has arrived.
  history.push("/");
  await expect.poll(() => router.state.location.pathname).toBe("/home");
  letHomeLoad();
  await expect.element(screen.getByText("Good morning")).toBeVisible();
});
