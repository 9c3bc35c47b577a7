/*
 * Draws the header, its scope and the pager in a real browser and reads the outcome from the page,
 * since what shows depends on layout as much as on React. `Host` stands for the usual arrangement,
 * and tests rerender it with other props to move one tree from state to state. The last two tests
 * do without it: one shows a portal under no header, the other counts the drawings of a measured
 * element.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ana, openView } from "@/client/testing/open-view";
import { PreviewHeader } from "./preview-header";
import { useFloatingHeaderInset } from "./preview-header-context";
import { PreviewHeaderPortal, PreviewHeaderScope, PreviewHeaderVariant } from "./preview-header-controls";
import { PreviewHeaderProvider } from "./preview-header-provider";
import { PreviewPager } from "./preview-pager";
import { useElementSize } from "./use-element-size";

/**
 * Looked up anew at each call, so the helpers built on it can be polled across rerenders.
 */
const bar = () => document.querySelector("[data-preview-header-bar]");
const variant = () => bar()?.getAttribute("data-preview-header-bar");
/**
 * The bar stays in the document while CSS hides it, so its presence proves nothing. Without a bar
 * this gives undefined, which fails both `toBe(true)` and `toBe(false)`.
 */
const isBarShown = () => bar()?.checkVisibility();

/**
 * An `output` has the role "status", by which the tests find the number.
 */
function Inset() {
  return <output>{useFloatingHeaderInset()}</output>;
}

interface HostProps {
  readonly active?: boolean;
  readonly floatingHeader?: boolean;
  readonly isDocumentShown?: boolean;
  readonly width?: number;
}

/**
 * `PreviewHeader` stands outside the scope and reads the provider's own value, while the document
 * inside gets what the scope lets through.
 */
function Host({ active = true, floatingHeader = true, isDocumentShown = true, width = 600 }: HostProps) {
  return (
    <div style={{ width, height: 300 }}>
      <PreviewHeaderProvider>
        <PreviewHeader />
        <PreviewHeaderScope active={active} floatingHeader={floatingHeader}>
          {isDocumentShown && (
            <>
              <PreviewHeaderVariant variant="document" />
              <PreviewPager index={0} count={3} unit="page" onPrevious={() => {}} onNext={onNext} />
              <Inset />
            </>
          )}
        </PreviewHeaderScope>
      </PreviewHeaderProvider>
    </div>
  );
}

/**
 * `Host` reads it when drawn, so it may be declared below. No test resets it: a second test that
 * clicks would upset `toHaveBeenCalledOnce`.
 */
const onNext = vi.fn();

test("a preview's controls stand in the header around it for as long as the preview is shown", async () => {
  const view = await openView(<Host />, { user: ana });
  await userEvent.click(page.getByRole("button", { name: "Next page" }));
  expect(onNext).toHaveBeenCalledOnce();
  await expect.element(page.getByRole("button", { name: "Previous page" })).toBeDisabled();
  await expect.element(page.getByText("1 of 3")).toBeVisible();
  expect(variant()).toBe("document");
  await expect.element(page.getByRole("status")).toHaveTextContent("48");

  // 200 pixels are below the pager's limit of 240, so its buttons get `display: none` and lose
  // their role. They still count for the bar's `has-[button]` rule, which keeps the number in
  // sight.
  await view.rerender(<Host width={200} />);
  await expect.element(page.getByRole("button", { name: "Next page" })).not.toBeInTheDocument();
  await expect.element(page.getByText("1 of 3")).toBeVisible();

  await view.rerender(<Host isDocumentShown={false} />);
  // Unmounting `PreviewHeaderVariant` runs its cleanup, which sets "frame" again.
  await expect.poll(variant).toBe("frame");
  expect(isBarShown()).toBe(false);
});

test("of several previews only the active one has the header, which floats only where it may", async () => {
  const view = await openView(<Host active={false} />, { user: ana });
  expect([variant(), isBarShown()]).toEqual(["frame", false]);
  await view.rerender(<Host floatingHeader={false} />);
  await expect.poll(isBarShown).toBe(true);
  expect(variant()).toBe("frame");
  // The start slot exists here, but the scope has turned "document" into "frame", which doesn't
  // float: the inset is 0, not 48.
  await expect.element(page.getByRole("status")).toHaveTextContent("0");
});

test("a preview under no header works without its controls", async () => {
  await openView(
    <PreviewHeaderPortal fallback={<p>Sheets</p>}>
      <button type="button">Zoom</button>
    </PreviewHeaderPortal>,
    { user: ana },
  );
  await expect.element(page.getByText("Sheets")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Zoom" })).not.toBeInTheDocument();
});

/**
 * One entry for each drawing, with undefined until the first measurement.
 */
const widths: (number | undefined)[] = [];

function Measured() {
  const { ref, size } = useElementSize();
  widths.push(size?.width);
  return <div ref={ref} data-measured="" style={{ width: 100, height: 10 }} />;
}

test("the owner of a measured element is drawn once for all changes of a frame", async () => {
  await openView(<Measured />, { user: ana });
  await expect.poll(() => widths.at(-1)).toBe(100);
  const drawings = widths.length;
  const element = document.querySelector<HTMLElement>("[data-measured]");
  // All three widths are set in one go, before the browser lays out again, so a single drawing
  // with 170 has to follow.
  for (const width of [150, 160, 170]) element?.style.setProperty("width", `${width}px`);
  await expect.poll(() => widths.slice(drawings)).toEqual([170]);
});
