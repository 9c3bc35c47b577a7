/*
 * Shows automation templates as a grid of clickable cards, with a blank one at the end.
 * TemplateGrid first settles what the query has to show: an error with a retry, a loading message,
 * or the cards. It fetches and filters nothing itself; the caller passes both the query and the
 * templates to show, and gets each choice back through a callback. Every card goes through
 * TemplateCard, which makes the whole card a button.
 */
import type { ReactNode } from "react";
import type { AutomationTemplate } from "@/api/types";
import type { useApiQuery } from "@/client/core/api/queries";
import { Card, CardFooter, CardGrid } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";

const MENTION_ONLY = "This automation runs when @korvel is mentioned";

interface TemplateGridProps {
  /**
   * Used for its state, its error and its retry; the cards come from templates, which may be fewer
   * than the query holds.
   */
  readonly query: ReturnType<typeof useApiQuery<"get", "/automation-templates">>;
  /** Those of the chosen category. */
  readonly templates: readonly AutomationTemplate[];
  readonly disabled: boolean;
  readonly onChoose: (template: AutomationTemplate) => void;
  readonly onChooseBlank: () => void;
}

export function TemplateGrid({ query, templates, disabled, onChoose, onChooseBlank }: TemplateGridProps) {
  // Data comes before errors: if a later refetch fails, the cards that were loaded stay, and the
  // error takes their place only when there is nothing to show.
  if (!query.data && query.isError) {
    return (
      <ErrorState
        title="Failed to load templates"
        error={query.error}
        onRetry={() => void query.refetch()}
        isRetrying={query.isFetching}
        analyticsCategory="templates-list"
      />
    );
  }
  // Neither data nor an error yet. The message fades in after a delay of 300 ms, so a quick answer
  // doesn't make it flash.
  if (!query.data) {
    return (
      <p
        role="status"
        className="flex items-center justify-center gap-2 py-12 text-secondary-foreground text-sm transition-opacity delay-300 starting:opacity-0"
      >
        <Spinner aria-label={undefined} />
        Loading templates...
      </p>
    );
  }
  // The blank card doesn't depend on templates, so an empty list still leaves a way to start.
  return (
    <CardGrid>
      {templates.map((template) => (
        <TemplateCard
          key={template.id}
          title={template.name}
          description={template.description}
          mark={!template.suggested_schedule && <MentionMark />}
          disabled={disabled}
          onClick={() => onChoose(template)}
        >
          {template.integrations.map(({ key, name, ...logos }) => (
            <span key={key} role="img" aria-label={name} className="flex">
              <ConnectionLogo connection={logos} className="size-4" />
            </span>
          ))}
        </TemplateCard>
      ))}
      <TemplateCard
        title="Blank template"
        description="Start from scratch"
        disabled={disabled}
        onClick={onChooseBlank}
        className="border-dashed"
      >
        <Icon name="IconPlusSmall" className="text-icon-stroke" />
      </TemplateCard>
    </CardGrid>
  );
}

interface TemplateCardProps {
  readonly title: string;
  readonly description: string;
  /**
   * May also be false, which React doesn't render: a template with a suggested schedule passes
   * that instead of a mark.
   */
  readonly mark?: ReactNode;
  readonly disabled: boolean;
  readonly className?: string;
  readonly onClick: () => void;
  /** Small pictures at its foot. */
  readonly children: ReactNode;
}

/**
 * Card takes a Button as the element to render, so click, focus and the disabled state belong to
 * the whole surface. The analytics id is built from the title, so renaming a template changes the
 * id that its clicks are reported under.
 */
function TemplateCard({
  title,
  description,
  mark,
  disabled,
  className,
  onClick,
  children,
}: TemplateCardProps) {
  return (
    <Card
      render={
        <Button
          variant="base"
          size="fitContent"
          disabled={disabled}
          analyticsId={`template-card-${analyticsName(title)}`}
          analyticsCategory="agents"
          onClick={onClick}
        />
      }
      className={cn("items-stretch justify-start gap-1 whitespace-normal p-4", className)}
    >
      <span className="flex items-center justify-between gap-2">
        <span className="truncate font-medium">{title}</span>
        {mark}
      </span>
      <span className="text-pretty text-secondary-foreground">{description}</span>
      <CardFooter>{children}</CardFooter>
    </Card>
  );
}

/**
 * The icon has no text of its own, so the same sentence serves as tooltip and as accessible name.
 */
function MentionMark() {
  return (
    <Tooltip content={MENTION_ONLY}>
      <span role="img" aria-label={MENTION_ONLY} className="flex shrink-0 text-icon-stroke">
        <Icon name="IconPlayCircle" />
      </span>
    </Tooltip>
  );
}

/**
 * Makes a label fit for an analytics id: "Blank template" becomes "blank-template". A run of
 * whitespace turns into one hyphen, while other characters, such as an ampersand, stay. The
 * category tabs use it too, so a change here alters ids in both places.
 */
export function analyticsName(label: string): string {
  return label.toLowerCase().replace(/\s+/g, "-");
}
