/*
 * Browser tests that render the popover host beside two marked links and steer it with the events
 * `wikiClaimPopoverOpen` and `wikiClaimHoverEnd`, with no editor in between. `openPage` renders
 * the page and returns `tell`, which opens the card for a link, along with the spies that hear
 * what the card asks for. The tests cover when a card opened by hover closes, how edits are handed
 * back, what a reader without edit rights gets, and how the card follows its link while the page
 * scrolls.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import {
  tellOfWikiClaim,
  type WikiClaimPopoverOpenDetail,
  wikiClaimHoverEnd,
  wikiClaimPopoverOpen,
} from "@/client/editor/links/wiki-claim-events";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { WikiClaimPopoverHost } from "./wiki-claim-popover-host";

/**
 * Locators look the element up each time they are used, so these can be shared by the tests and
 * may point at a card that isn't open yet.
 */
const card = page.getByRole("dialog");
const note = page.getByRole("textbox", { name: "Note on this claim" });

/** A text with two links, and what its editor says of the one that is pointed at. */
async function openPage() {
  fakeService();
  await openView(
    <div data-testid="scroller" style={{ height: 300, overflow: "auto" }}>
      <p style={{ height: 4000 }}>
        <span data-wiki-claim="a">First</span> <span data-wiki-claim="b">Second</span>
      </p>
      <WikiClaimPopoverHost />
    </div>,
    { user: {} },
  );
  const onUpdateClaim = vi.fn();
  const onShowInPanel = vi.fn();
  // `more` is spread last, so a test overrides just what it is about, such as `mode` or `canEdit`.
  // Both claims carry the same note and differ in slug and text.
  const tell = (slug: "a" | "b", more: Partial<WikiClaimPopoverOpenDetail> = {}) => {
    const anchorEl = page.getByText(slug === "a" ? "First" : "Second").element();
    if (!(anchorEl instanceof HTMLElement)) throw new Error("The link is an element of the page");
    tellOfWikiClaim(wikiClaimPopoverOpen, {
      slug,
      anchorEl,
      mode: "click",
      pointerX: 20,
      claim: { slug, text: `It says ${slug}`, status: "supported", note: "As of May" },
      claimNumber: 4,
      canEdit: true,
      currentCanvasId: "memo_1",
      onShowInPanel,
      onUpdateClaim,
      ...more,
    });
  };
  return { tell, onUpdateClaim, onShowInPanel };
}

test("a card that the pointer opened stays while the pointer is in it, or somebody writes there", async () => {
  const { tell } = await openPage();
  tell("a", { mode: "hover" });
  await expect.element(card).toHaveTextContent("#4It says a");
  // The pointer must be in the card before the link's hover ends, otherwise that end would close
  // it.
  await card.hover();
  tellOfWikiClaim(wikiClaimHoverEnd, { slug: "a" });
  await note.click();
  await page.getByTestId("scroller").hover({ position: { x: 5, y: 280 } });
  // By now the pointer is at the bottom of the scroller, so it is the focus in the note that keeps
  // the card open.
  await userEvent.keyboard(" again");
  await expect.element(note).toHaveValue("As of May again");
  // Enter leaves the field first. Escape pressed in a changed note would take back the words and
  // leave the card open.
  await userEvent.keyboard("{Enter}{Escape}");
  await expect.element(card).not.toBeInTheDocument();

  tell("a", { mode: "hover" });
  await expect.element(card).toBeVisible();
  tellOfWikiClaim(wikiClaimHoverEnd, { slug: "b" });
  tellOfWikiClaim(wikiClaimHoverEnd, { slug: "a" });
  await expect.element(card).not.toBeInTheDocument();
});

test("what is changed in the card shows there at once; a cleared note goes", async () => {
  const { tell, onUpdateClaim } = await openPage();
  tell("a");
  await page.getByRole("button", { name: "Contest claim" }).click();
  expect(onUpdateClaim).toHaveBeenLastCalledWith({ status: "contested" });
  await expect.element(page.getByRole("button", { name: "Restore claim" })).toBeVisible();
  await note.fill("");
  // A press on another link leaves the card to that link.
  await page.getByText("Second").click();
  // The field was never left before the press on the other link, so that press is what saves. An
  // emptied note is handed over as null, not as an empty string.
  expect(onUpdateClaim).toHaveBeenLastCalledWith({ note: null });
  await expect.element(card).toHaveTextContent("It says a");
  tell("b");
  await expect.element(card).toHaveTextContent("It says b");
  await expect.element(note).toHaveValue("As of May");
});

test("who may only read sees the note, and no more is offered", async () => {
  const { tell, onShowInPanel } = await openPage();
  tell("a", { canEdit: false });
  await expect.element(card).toHaveTextContent("As of May");
  await expect.element(card).toHaveTextContent("No cited sources");
  await expect.element(note).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Contest claim" })).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Go to this claim in the claims list" }).click();
  expect(onShowInPanel).toHaveBeenCalledOnce();
  await expect.element(card).not.toBeInTheDocument();
});

test("the card follows its link, until that is out of the window", async () => {
  const { tell } = await openPage();
  tell("a");
  await expect.element(card).toBeVisible();
  // Whole pixels, so that fractions from the layout don't break the comparison.
  const distance = () =>
    Math.round(
      card.element().getBoundingClientRect().top -
        page.getByText("First").element().getBoundingClientRect().top,
    );
  const scroller = page.getByTestId("scroller").element();
  // The card slides in.
  await expect.poll(() => card.element().getAnimations().length).toBe(0);
  // Measured only after the animations have ended; a value taken midway would never be met again.
  const before = distance();
  // Link and card should both move up by 6: with tops at 20 and 44 the distance is 24, and at 14
  // and 38 it still is.
  scroller.scrollTop = 6;
  await expect.poll(distance).toBe(before);
  scroller.scrollTop = 3000;
  await expect.element(card).not.toBeInTheDocument();
});
