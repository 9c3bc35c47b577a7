/*
 * Lists the credits of a usage breakdown, one row for each model and then one for each additional
 * use. UsageRows passes every row its colour, and a model's row can open to the executions behind
 * it. Names and logos are resolved from the model options, and amounts go through formatCredits.
 * Keys and colours follow the same rules as the bar's segments, so a row's dot matches its part of
 * the bar.
 */
import type { ReactNode } from "react";
import type {
  AdditionalUsage,
  ExecutionUsage,
  LlmModelOptions,
  ModelUsage,
  UsageBreakdown,
} from "@/api/types";
import { Accordion, AccordionContent, AccordionItem, AccordionTrigger } from "@/client/kit/basics/accordion";
import { cn } from "@/client/kit/cn";
import { chartSeriesColor } from "@/client/kit/drawing/stacked-bar-data";
import { Icon } from "@/client/kit/icons/icon";
import { ModelLogo } from "@/client/things/model/model-logo";
import { executionLabel, formatCredits } from "./usage-formats";
import { modelDisplayName, resolveUsageModel } from "./usage-models";
import { additionalKey, modelKey } from "./usage-segments";

/** Beside the chevron of rows that open, the others keep its place free. */
const ROW_CLASSES = "flex w-full min-w-0 items-center gap-2 py-1 text-xs";
const PLAIN_ROW_CLASSES = "pr-5";

interface UsageRowsProps {
  readonly usage: UsageBreakdown;
  readonly options: LlmModelOptions;
}

/** A row for each model and each other kind of use, also for what cost nothing. */
export function UsageRows({ usage: { models, additional_usage }, options }: UsageRowsProps) {
  // Colours go by place in the unfiltered lists, as in usageSegments: with two models, the first
  // additional use gets chartSeriesColor(2). Sorting or filtering the rows here alone would part
  // the dots from the bar.
  return (
    <>
      <Accordion multiple className="pt-1">
        {models.map((usage, index) => (
          <ModelUsageRow
            key={modelKey(usage)}
            usage={usage}
            color={chartSeriesColor(index)}
            options={options}
          />
        ))}
      </Accordion>
      {additional_usage.length > 0 && (
        <>
          <h3 className="pt-2 pb-0.5 text-muted-foreground text-xxs uppercase tracking-wide">
            Additional usage
          </h3>
          <ul>
            {additional_usage.map((usage, index) => (
              <AdditionalUsageRow
                key={additionalKey(usage)}
                usage={usage}
                color={chartSeriesColor(models.length + index)}
              />
            ))}
          </ul>
        </>
      )}
    </>
  );
}

interface ModelUsageRowProps {
  readonly usage: ModelUsage;
  readonly color: string;
  readonly options: LlmModelOptions;
}

/** The credits that a model has cost. Where it is known, the row opens to the chats in which it worked. */
function ModelUsageRow({ usage, color, options }: ModelUsageRowProps) {
  // A model without a list of executions is treated like one with an empty list: its row doesn't
  // open.
  const { credits, executions = [] } = usage;
  // Built once for both branches, so that a row looks the same whether or not it opens.
  const content = (
    <>
      <ColorDot color={color} />
      <ModelUsageLabel id={usage.model} options={options} />
      <Credits>{credits}</Credits>
    </>
  );
  // The model's key also tells the accordion which row is open, so it must differ between rows.
  // Executions of one chat are told apart by agent: "one:code_review", "one:planner", and "one:"
  // where there is no agent.
  return (
    <AccordionItem value={modelKey(usage)} className="border-b-0">
      {executions.length > 0 ? (
        <>
          <AccordionTrigger
            variant="ghost"
            size="fitContent"
            className={cn(ROW_CLASSES, "justify-start font-normal")}
          >
            {content}
          </AccordionTrigger>
          <AccordionContent className="pb-1 pl-4">
            <ul>
              {executions.map((execution) => (
                <ExecutionUsageRow
                  key={`${execution.chat_id}:${execution.agent ?? ""}`}
                  execution={execution}
                />
              ))}
            </ul>
          </AccordionContent>
        </>
      ) : (
        <div className={cn(ROW_CLASSES, PLAIN_ROW_CLASSES)}>{content}</div>
      )}
    </AccordionItem>
  );
}

/**
 * The label can contain an execution's title, so the class that marks it as sensitive has to stay
 * on the element that shows it.
 */
function ExecutionUsageRow({ execution }: { readonly execution: ExecutionUsage }) {
  return (
    <li className={cn(ROW_CLASSES, PLAIN_ROW_CLASSES, "text-secondary-foreground")}>
      <span className="posthog-sensitive truncate">{executionLabel(execution)}</span>
      <Credits>{execution.credits}</Credits>
    </li>
  );
}

/** The credits that something other than a language model has cost. */
function AdditionalUsageRow({ usage, color }: { readonly usage: AdditionalUsage; readonly color: string }) {
  // Every type other than video_gen gets the microphone, so a new type needs its own case here to
  // look different.
  const { type, label, credits } = usage;
  return (
    <li className={cn(ROW_CLASSES, PLAIN_ROW_CLASSES)}>
      <ColorDot color={color} />
      <Icon
        name={type === "video_gen" ? "IconVideo" : "IconMicrophone"}
        size={14}
        className="shrink-0 text-secondary-foreground"
      />
      <span className="truncate">{label}</span>
      <Credits>{credits}</Credits>
    </li>
  );
}

interface ModelUsageLabelProps {
  readonly id: string | null;
  readonly options: LlmModelOptions;
}

/**
 * Logo and name are looked up by the same rule, so a replaced model shows both the logo and the
 * label of its successor.
 */
function ModelUsageLabel({ id, options }: ModelUsageLabelProps) {
  return (
    <>
      <ModelUsageLogo id={id} options={options} />
      <span className="truncate">{modelDisplayName(options, id)}</span>
    </>
  );
}

function ModelUsageLogo({ id, options }: ModelUsageLabelProps) {
  // Null where no option fits the id, and the icon then stands beside a name made from the id.
  const option = resolveUsageModel(options, id);
  if (option) return <ModelLogo option={option} />;
  return <Icon name="IconAiTokens" size={14} className="shrink-0 text-muted-foreground" />;
}

/**
 * The colour is known only at run time, hence the inline style. Without forced-color-adjust-none,
 * a forced colour scheme would override it and the dot would no longer point to a part of the bar.
 */
function ColorDot({ color }: { readonly color: string }) {
  return (
    <span
      className="forced-color-adjust-none size-2 shrink-0 rounded-full"
      style={{ backgroundColor: color }}
    />
  );
}

/**
 * Takes numbers and numeric text alike: 7 gives "7 credits" and "2.5" gives "2.5 credits", while
 * text that is no number gives a dash. The automatic margin pushes the amount to the row's end.
 */
function Credits({ children: credits }: { readonly children: ReactNode }) {
  return <span className="ml-auto shrink-0 tabular-nums">{formatCredits(credits)} credits</span>;
}
