/*
 * Lays out one model option as a card: logo, name and badges in a row that may wrap, then whatever
 * else is known.
 */
import type { LlmModelOption } from "@/api/types";
import { formatContextWindow } from "./context-window";
import { ModelBadges } from "./model-badges";
import { ModelLogo } from "./model-logo";
import { ModelRatings } from "./model-ratings";

/** What there is to know about a model before choosing it. */
export function ModelDetailsCard({ option }: { readonly option: LlmModelOption }) {
  // A window of 0 comes back as null and its line is left out, while 200,000 reads "200K context
  // window". Description and ratings are dropped in the same way when they are missing.
  const contextWindow = formatContextWindow(option.context_window);
  return (
    <div className="flex flex-col gap-2 text-sm">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <ModelLogo option={option} />
        <span className="font-medium">{option.label}</span>
        <ModelBadges option={option} />
      </div>
      {option.description && <p className="text-secondary-foreground">{option.description}</p>}
      {contextWindow && <p className="text-muted-foreground text-xs">{contextWindow}</p>}
      {option.ratings && <ModelRatings ratings={option.ratings} className="mt-1" />}
    </div>
  );
}
