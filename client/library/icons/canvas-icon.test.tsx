/*
 * Checks which of a canvas's fields decides its icon, and which texts come with it. Each table row
 * adds fields to a bare canvas and lists the texts expected; the last test renders the icon to
 * look at the image itself.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import type { Canvas } from "@/api/types";
import { getCanvasIcon } from "./canvas-icon";

const slack = { type: "slack_conversation", origin_label: "beta", origin_url: "https://chat.example/C1" };

// The first row expects no texts: a skill gets its kind's icon before the origin's label and url
// are read.
test.each<[string, Partial<Canvas>, object]>([
  ["its kind before where it comes from", { canvas_type: "skill", external_origins: [slack] }, {}],
  [
    "the outside place before the meeting",
    { external_origins: [slack], calendar_event: { id: "1", title: "Sync" } as Canvas["calendar_event"] },
    { subtitle: "beta", url: "https://chat.example/C1", originSystemName: "Slack" },
  ],
  [
    "an unknown place",
    { external_origins: [{ type: "carrier_pigeon" }] },
    { originSystemName: "external source" },
  ],
  [
    "the meeting",
    { external_origins: [], calendar_event: { id: "1", title: "Sync" } as Canvas["calendar_event"] },
    { subtitle: "Sync" },
  ],
])("a canvas shows %s", (_, record, expected) => {
  const { icon, ...texts } = getCanvasIcon({ id: "memo_1", title: "Plan", ...record });
  // The JSON round trip drops undefined keys, such as the unknown place's subtitle and url.
  expect(JSON.parse(JSON.stringify(texts))).toEqual(expected);
  expect(icon).toBeTruthy();
});

test("a picture that was uploaded comes before any other icon", async () => {
  const picture = "data:image/gif;base64,R0lGODlhAQABAAAAACw=";
  // The emoji and the wiki kind are both set, and both must lose to the picture.
  const { icon } = getCanvasIcon({ id: "1", title: "", icon: "🌱", icon_url: picture, canvas_type: "wiki" });
  const { container } = await render(icon);
  expect(container.querySelector("img")?.src).toBe(picture);
});
