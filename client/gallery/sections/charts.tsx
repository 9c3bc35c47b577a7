/*
 * Draws the stacked bar chart in its two input forms, then a Recharts area chart inside the shared
 * container. One form takes rows plus a list of series, the other takes the finished segments of a
 * single bar. The same months rows feed the bars and the areas, so a change to them shows in three
 * of the charts.
 */
import { Area, AreaChart, CartesianGrid, XAxis } from "recharts";
import { Specimen } from "@/client/gallery/specimen";
import { ChartContainer, ChartLegend, ChartTooltip } from "@/client/kit/drawing/chart-container";
import { ChartLegendContent } from "@/client/kit/drawing/chart-legend-content";
import { ChartTooltipContent } from "@/client/kit/drawing/chart-tooltip-content";
import { StackedBarChart } from "@/client/kit/drawing/stacked-bar-chart";

/**
 * The figures are computed from the month's position. March has index 2, so chats are 4200 + 2600
 * = 6800, automations 900 * 4 = 3600 and meetings 700. Automations start at 0 in January, which
 * tests an empty segment. The meetings array is read by index and needs one entry per month, or
 * the value is undefined.
 */
const months = ["Jan", "Feb", "Mar", "Apr", "May", "Jun"].map((month, index) => ({
  month,
  chats: 4200 + 1300 * index,
  automations: 900 * index * index,
  meetings: [800, 1200, 700, 1500, 1900, 1400][index],
}));

/**
 * Each key must name a numeric field of the months rows; the label is only what is displayed.
 */
const series = [
  { key: "chats", label: "Chats" },
  { key: "automations", label: "Automations" },
  { key: "meetings", label: "Meetings" },
];

/**
 * The values add up to 1400, so "Chats" with 620 takes about 44 percent of the bar. Only "Left"
 * brings its own color.
 */
const credits = [
  { label: "Chats", value: 620 },
  { label: "Automations", value: 240 },
  { label: "Meetings", value: 90 },
  { label: "Left", value: 450, color: "var(--color-accent-strong)" },
];

/**
 * In the area chart, the names "chats" and "meetings" tie three things together: the config keys,
 * the dataKey read from each row and the --color- variable used for stroke and fill. Rename them
 * in all places at once. Both areas share one stackId, so meetings lie on top of chats: in January
 * they span 4200 to 5000.
 */
function Charts() {
  return (
    <>
      <Specimen title="Series over categories" className="block">
        <StackedBarChart aria-label="Credits used" data={months} categoryKey="month" series={series} />
      </Specimen>
      <Specimen title="On their side" className="block">
        <StackedBarChart
          orientation="horizontal"
          data={months}
          categoryKey="month"
          series={series}
          barSize={16}
        />
      </Specimen>
      <Specimen title="Parts of a whole" className="gap-10">
        <StackedBarChart
          aria-label="Credits"
          orientation="horizontal"
          segments={credits}
          className="max-w-80"
        />
        <StackedBarChart aria-label="Credits" segments={credits} />
      </Specimen>
      <Specimen title="Other kinds of charts" className="block">
        <ChartContainer
          className="aspect-auto h-56 w-full"
          config={{
            chats: {
              label: "Chats",
              theme: { light: "var(--color-main-600)", dark: "var(--color-main-300)" },
            },
            meetings: { label: "Meetings", color: "var(--color-chart-2)" },
          }}
        >
          <AreaChart data={months} accessibilityLayer>
            <CartesianGrid vertical={false} />
            <XAxis dataKey="month" tickLine={false} axisLine={false} tickMargin={8} />
            <ChartTooltip content={<ChartTooltipContent indicator="line" />} />
            <ChartLegend content={<ChartLegendContent />} />
            {["chats", "meetings"].map((key) => (
              <Area
                key={key}
                dataKey={key}
                stackId="all"
                stroke={`var(--color-${key})`}
                fill={`var(--color-${key})`}
                fillOpacity={0.2}
              />
            ))}
          </AreaChart>
        </ChartContainer>
      </Specimen>
    </>
  );
}

export default { title: "Charts", view: Charts };
