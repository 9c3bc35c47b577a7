import { useRef } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { useNamedCard } from "./use-named-card";

function Cards({ ids }: { readonly ids: readonly string[] }) {
  const place = useRef<HTMLDivElement>(null);
  useNamedCard(place);
  return (
    <div ref={place} style={{ paddingTop: "300vh", paddingBottom: "300vh" }}>
      {ids.map((id) => (
        <article key={id} id={`action-item-${id}`} aria-label={id} />
      ))}
    </div>
  );
}

/** Which the router itself doesn't go to: on a busy machine it would do so later than the card is drawn. */
const AT_SECOND = { address: "/#action-item-two", state: { __hashScrollIntoViewOptions: false } };

const topOfSecond = () => Math.round(page.getByLabelText("two").element().getBoundingClientRect().top);

test("a page opened at a card goes there once it is drawn", async () => {
  const { rerender } = await openView(<Cards ids={["one"]} />, AT_SECOND);
  await rerender(<Cards ids={["one", "two"]} />);
  await expect.poll(topOfSecond).toBe(0);
});

test("whoever has begun to read by then stays there", async () => {
  const { rerender } = await openView(<Cards ids={["one"]} />, AT_SECOND);
  await userEvent.keyboard("{Shift}");
  await rerender(<Cards ids={["one", "two"]} />);
  // The observer hears of a change before the next frame.
  await new Promise(requestAnimationFrame);
  expect(window.scrollY).toBe(0);
});
