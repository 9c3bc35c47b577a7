/*
 * Checks the links, the feedback button, the scroll edges and the truncated text in a real
 * browser, with real pointer input and layout. Link tests go through `openLink`, which renders a
 * view and hands back its only link and a reader of the current address. What settles after a
 * render, a timer or a navigation is polled instead of read once.
 */
import { type ReactNode, useRef } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { openView } from "@/client/testing/open-view";
import { AppLink } from "./app-link";
import { BreadcrumbLink } from "./breadcrumb";
import { ExternalLink } from "./external-link";
import { FeedbackButton } from "./feedback-button";
import { LinkInterceptProvider } from "./link-intercept";
import { TruncatedText } from "./truncated-text";
import { useScrollEdges } from "./use-scroll-edges";

// One test below fakes the timers; restoring them here, even after a failure, keeps the fakes out
// of the tests that follow.
afterEach(() => {
  vi.useRealTimers();
});

async function openLink(view: ReactNode) {
  const { getByRole, address } = await openView(view);
  return { link: getByRole("link"), address };
}

test("a window can take over the clicks on in-app links, the middle button's too", async () => {
  const calls: string[] = [];
  const { link, address } = await openLink(
    <LinkInterceptProvider
      value={(event) => {
        calls.push(event.type);
        // Cancelling the event is what keeps the router from navigating, so the address stays at
        // "/".
        event.preventDefault();
      }}
    >
      <AppLink to="/home" onClick={() => calls.push("caller")}>
        Home
      </AppLink>
    </LinkInterceptProvider>,
  );
  await userEvent.click(link);
  await userEvent.click(link, { button: "middle" });
  await userEvent.click(link, { button: "right" });
  // The left click gives "caller" and then "click", since the link runs its own `onClick` before
  // the intercept. The middle button arrives as "auxclick" and skips `onClick`. The right button
  // raises an auxclick too, but the link passes on only the middle one, so there is no fourth
  // entry.
  expect(calls).toEqual(["caller", "click", "auxclick"]);
  expect(address()).toBe("/");
});

test("a link that isn't intercepted follows its route", async () => {
  const intercept = vi.fn();
  const { link, address } = await openLink(
    <LinkInterceptProvider value={intercept}>
      <AppLink to="/home" disableIntercept>
        Home
      </AppLink>
    </LinkInterceptProvider>,
  );
  await userEvent.click(link);
  await expect.poll(address).toBe("/home");
  expect(intercept).not.toHaveBeenCalled();
});

test("a step of the way leads to the page it names", async () => {
  // Without a `render` prop the crumb falls back to an `AppLink`, which takes the `to` given here.
  const { link, address } = await openLink(<BreadcrumbLink to="/agents">Automations</BreadcrumbLink>);
  await userEvent.click(link);
  await expect.poll(address).toBe("/agents");
});

test("an outside link without an address leads nowhere, and opens apart with one", async () => {
  const screen = await render(
    <>
      <ExternalLink href="">Nowhere</ExternalLink>
      <ExternalLink href="https://example.com">Site</ExternalLink>
    </>,
  );
  // Found by its words, because an `a` without `href` doesn't have the link role.
  expect(screen.getByText("Nowhere").element().hasAttribute("href")).toBe(false);
  expect(screen.getByText("Site").element()).toMatchObject({ target: "_blank", rel: "noopener noreferrer" });
});

test("however often it is clicked, a feedback button confirms for a moment after the first click", async () => {
  const onClick = vi.fn();
  const screen = await render(
    <FeedbackButton feedbackContent="Copied" onClick={onClick}>
      Copy
    </FeedbackButton>,
  );
  const button = screen.getByRole("button");
  const isConfirming = () => screen.getByText("Copied").element().ariaHidden === "false";
  // Has to come before the first click, as the button sets its timer after that click. Only the
  // two timeout functions are faked; other clocks run on.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  await userEvent.click(button);
  vi.advanceTimersByTime(1000);
  await userEvent.click(button);
  await userEvent.click(button);
  // Clicks two and three come at 1000 ms and set a state that is already true, so the effect
  // doesn't run again and the first timer goes on. The caller's `onClick` still runs on each of
  // the three.
  expect([isConfirming(), onClick.mock.calls.length]).toEqual([true, 3]);
  // 1000 + 500 reaches the button's 1500 ms, counted from the first click. Had the later clicks
  // restarted the timer, it would run until 2500.
  vi.advanceTimersByTime(500);
  await expect.poll(isConfirming).toBe(false);
});

/**
 * Prints the hook's two answers into an `output`, which has the status role, so that tests can
 * read them as text.
 */
function ScrollingBox({ height }: { readonly height: number }) {
  const box = useRef<HTMLDivElement>(null);
  const { isAtStart, isAtEnd } = useScrollEdges(box);
  return (
    <>
      <output>{[isAtStart && "start", isAtEnd && "end"].filter(Boolean).join(" and ")}</output>
      <div ref={box} data-testid="box" style={{ height: 100, overflow: "auto" }}>
        <div style={{ height }} />
      </div>
    </>
  );
}

test("a list knows where more of it lies", async () => {
  const screen = await render(<ScrollingBox height={300} />);
  const edges = screen.getByRole("status");
  const box = screen.getByTestId("box").element();
  await expect.element(edges).toHaveTextContent(/^start$/);
  // Content of 300 in a box of 100 scrolls by 200 at most. At 198 two pixels remain, which is
  // neither edge; at 199 one remains and counts as the end, just as 1 still counts as the start.
  for (const [position, expected] of [
    [198, /^$/],
    [199, /^end$/],
    [1, /^start$/],
  ] as const) {
    box.scrollTop = position;
    await expect.element(edges).toHaveTextContent(expected);
  }
  await screen.unmount();
  const short = await render(<ScrollingBox height={50} />);
  await expect.element(short.getByText("start and end")).toBeVisible();
  // The content outgrows the box without a scroll event or a change of the box's own size, and the
  // hook has to notice that as well.
  await short.rerender(<ScrollingBox height={150} />);
  await expect.element(short.getByText(/^start$/)).toBeVisible();
});

test("a text shows its whole in a tooltip once it is cut", async () => {
  const view = (width: number) => (
    <div style={{ width }}>
      <TruncatedText delay={0}>Questions before the beta opens</TruncatedText>
    </div>
  );
  const screen = await render(view(400));
  const text = () => screen.container.querySelector("span") as HTMLElement;
  const tooltip = () => document.querySelector("[data-slot=tooltip-content]")?.textContent;
  await userEvent.hover(text());
  // At 400 pixels the text fits, so hovering draws no tooltip content at all.
  expect(tooltip()).toBeUndefined();
  await userEvent.unhover(text());

  await screen.rerender(view(80));
  // Waits for the layout to really cut the text before the hovering starts.
  await expect.poll(() => text().scrollWidth > text().clientWidth).toBe(true);
  await expect
    .poll(async () => {
      // Leaving first makes every attempt a fresh entry; a hover that came too early would
      // otherwise leave the pointer resting there with nothing to open the tooltip.
      await userEvent.unhover(text());
      await userEvent.hover(text());
      return tooltip();
    })
    .toBe("Questions before the beta opens");
});
