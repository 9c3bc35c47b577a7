import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { loadMessageEmojiPlugin } from "./message-emojis";
import { useMessageEmojiPlugin } from "./use-message-emoji-plugin";

afterEach(() => {
  vi.restoreAllMocks();
});

test.each([
  ["Hi :wave: and :+1::skin-tone-4:", "Hi 👋 and 👍🏽"],
  ["at 10:30: :wave", "at 10:30: :wave"],
  [":wave::skin-tone-7:", "👋:skin-tone-7:"],
  [":heart::skin-tone-2:", ":heart::skin-tone-2:"],
  [":no_such_name: :constructor:", ":no_such_name: :constructor:"],
  ["https://example.com/a:wave:b :wave:", "https://example.com/a:wave:b 👋"],
])("%s reads %s", async (text, expected) => {
  const transform = (await loadMessageEmojiPlugin())();
  const written = { type: "text", value: text };
  const code = { type: "inlineCode", value: ":wave:" };
  transform({ type: "root", children: [{ type: "paragraph", children: [written, code] }] });
  expect([written.value, code.value]).toEqual([expected, ":wave:"]);
});

function Probe({ text }: { readonly text: string }) {
  return <p>{useMessageEmojiPlugin(text) ? "with emoji" : "plain"}</p>;
}

test("only a shortcode loads the emoji, and a failed load is tried again by the next message", async () => {
  const fetching = vi.spyOn(globalThis, "fetch").mockResolvedValueOnce(new Response(null, { status: 503 }));
  const warning = vi.spyOn(console, "warn").mockImplementation(() => {});

  const first = await render(<Probe text="at 10:30" />);
  expect(fetching).not.toHaveBeenCalled();

  await first.rerender(<Probe text=":wave:" />);
  await vi.waitFor(() =>
    expect(warning).toHaveBeenCalledWith("Failed to load chat emoji", expect.anything()),
  );

  const second = await render(<Probe text=":wave:" />);
  await expect.element(second.getByText("with emoji")).toBeVisible();
  await first.rerender(<Probe text="Hi" />);
  await first.rerender(<Probe text=":wave:" />);
  await expect.element(first.getByText("with emoji").first()).toBeVisible();
  expect(fetching).toHaveBeenCalledTimes(2);
});
