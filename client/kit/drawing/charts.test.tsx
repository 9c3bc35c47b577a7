/*
 * Renders the charts in a real browser and checks what a reader gets from them: accessible names,
 * the place and text of the tooltip, how far a bar reaches, and the names and colours that tooltip
 * and legend take from the config. The drawing is loaded on demand, so the tests wait for drawn
 * text or shapes before they measure or hover.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ChartContainer } from "./chart-container";
import { ChartLegendContent } from "./chart-legend-content";
import { ChartTooltipContent } from "./chart-tooltip-content";
import { StackedBarChart } from "./stacked-bar-chart";

const days = [
  { day: "Mon", chats: 3, meetings: 1 },
  { day: "Tue", chats: 12_500, meetings: 0 },
];
const series = [
  { key: "chats", label: "Chats" },
  { key: "meetings", label: "Meetings" },
];

test("a chart says by its name what it shows, and nothing is drawn of nothing", async () => {
  const screen = await render(
    <>
      <StackedBarChart aria-label="Credits" data={days} categoryKey="day" series={series} />
      <StackedBarChart data={days.slice(0, 1)} categoryKey="day" series={series} orientation="horizontal" />
      <StackedBarChart aria-label="Empty" segments={[{ label: "None", value: 0 }]} />
    </>,
  );
  const charts = screen.getByRole("img");
  await expect.element(screen.getByRole("img", { name: "Credits: Chats, Meetings" })).toBeVisible();
  // The placeholder already has the same role and name, so it is this text that shows that the
  // chart library has loaded and drawn.
  await expect.element(screen.getByText("Tue")).toBeVisible();
  // The third chart has a total of 0 and renders nothing. The second has no label of its own, so
  // its series alone name it.
  expect(charts.elements().map((chart) => chart.getAttribute("aria-label"))).toEqual([
    "Credits: Chats, Meetings",
    "Chats, Meetings",
  ]);
});

test("the parts of a thin bar tell their share above the pointer, outside of the bar's own frame", async () => {
  const segments = [
    { label: "Used", value: 30 },
    { label: "Left", value: 70 },
  ];
  const screen = await render(
    <div style={{ padding: 100, width: 600 }}>
      <StackedBarChart orientation="horizontal" segments={segments} />
    </div>,
  );
  // Hovering has to wait for both parts, since the placeholder has no tooltip to show.
  await expect.poll(() => screen.container.querySelectorAll(".recharts-bar-rectangle").length).toBe(2);
  const bar = screen.getByRole("img");
  // The layer is a child of the body and not of the rendered container. It is looked up anew at
  // each call because it comes and goes with the chart.
  const layer = () => document.querySelector("[data-slot=stacked-bar-chart-tooltip-portal]");
  // The wrapper is 600 pixels wide, so Used, with 30 of 100, ends at 180 pixels at the latest and
  // x 300 lies on Left.
  await userEvent.hover(bar, { position: { x: 300, y: 16 } });
  await expect.poll(() => layer()?.textContent).toBe("Left70");
  const tooltip = layer()?.firstElementChild?.getBoundingClientRect();
  // The pointer is 16 pixels below the bar's top and the tooltip ends 12 pixels above the pointer,
  // which is 4 pixels below that top.
  expect(tooltip?.bottom).toBeCloseTo(bar.element().getBoundingClientRect().top + 16 - 12, 0);
  await screen.unmount();
  expect(layer()).toBeNull();
});

// The total is 1.6. An axis that went on to the next whole number, 2, would let the bar end at 80
// percent of the width.
test("a thin bar fills its frame, however small its parts are", async () => {
  const segments = [
    { label: "Used", value: 0.4 },
    { label: "Left", value: 1.2 },
  ];
  const screen = await render(
    <div style={{ width: 600 }}>
      <StackedBarChart orientation="horizontal" segments={segments} />
    </div>,
  );
  const endOf = (part: Element | undefined) => part?.getBoundingClientRect().right ?? 0;
  const parts = () => [...screen.container.querySelectorAll(".recharts-bar-rectangle path")];
  const frame = screen.getByRole("img").element();
  await expect.poll(() => endOf(frame) - endOf(parts().at(-1))).toBeLessThan(5);
});

test("tooltip and legend take names and colours from the chart around them", async () => {
  const item = { dataKey: "chats", name: "chats", value: 1234, color: "rgb(1, 2, 3)", graphicalItemId: "1" };
  const screen = await render(
    <ChartContainer config={{ chats: { label: "Chats", color: "red; }" } }}>
      <div>
        <ChartTooltipContent active payload={[item]} label="Mon" indicator="line" />
        <ChartLegendContent
          payload={[
            { ...item, value: "" },
            { value: "other", dataKey: "other" },
          ]}
        />
      </div>
    </ChartContainer>,
  );
  await expect.element(screen.getByText("Mon")).toBeVisible();
  // Both names come from the config, as the legend's item has an empty value. The item "other" has
  // no entry there and adds no text, yet it stays in the list.
  expect(screen.container.textContent).toBe("MonChats1,234Chats");
  expect(screen.getByRole("listitem").all()).toHaveLength(2);
  // A colour that would end the declaration is none.
  const frame = screen.container.querySelector<HTMLElement>("[data-slot=chart]");
  expect(frame?.style.getPropertyValue("--color-chats")).toBe("");
});
