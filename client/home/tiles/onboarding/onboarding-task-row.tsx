/*
 * Renders one onboarding task as an accordion item, with its state in the header and a description
 * and link in the body. The row keeps no state of its own: `checked` comes with the task and
 * settles the icon, the strikethrough and whether the row opens. `TaskLink` then picks the
 * destination by task id and device.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { desktopDownloadUrl } from "@/client/core/ui/desktop-offers";
import { AccordionContent, AccordionItem, AccordionTrigger } from "@/client/kit/basics/accordion";
import { AppLink } from "@/client/kit/basics/app-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type OnboardingTask, onboardingTaskLinks } from "./onboarding-tasks";

/** One task. An open one tells what it is good for and leads there. */
export function OnboardingTaskRow({ task }: { readonly task: OnboardingTask }) {
  const { id, label, description, checked } = task;
  // A done task is disabled, so it can't be unfolded and its link stays out of reach. The chevron
  // goes with it, and the opacity classes keep the disabled row from fading.
  return (
    <AccordionItem value={id} disabled={checked} className="border-0">
      <AccordionTrigger
        size="sm"
        showChevron={!checked}
        className="w-full gap-2.5 rounded-none text-left hover:bg-muted disabled:opacity-100 aria-disabled:opacity-100"
      >
        <Icon
          name={checked ? "IconCircleCheck" : "IconDraft"}
          filled={checked}
          aria-label={checked ? "Done" : undefined}
          className={cn("shrink-0", checked ? "text-primary" : "text-icon-stroke")}
        />
        <span className={cn("min-w-0 flex-1 truncate", checked && "text-muted-foreground line-through")}>
          {label}
        </span>
      </AccordionTrigger>
      <AccordionContent className="flex flex-col items-start gap-2.5 pr-3 pb-3 pl-9.5 text-secondary-foreground">
        <p>{description}</p>
        <TaskLink task={task} />
      </AccordionContent>
    </AccordionItem>
  );
}

function TaskLink({ task: { id, ctaLabel } }: { readonly task: OnboardingTask }) {
  // Both links share this, so `transcribe` reports `home-onboarding-transcribe` whether it leads
  // to the download or to the meetings page.
  const look = {
    variant: "outline",
    size: "compact",
    analyticsId: `home-onboarding-${id}`,
    analyticsCategory: "home-onboarding",
  } as const;
  // Outside the desktop app this task can't be done, so its own `ctaLabel` and route give way to
  // the download.
  if (id === "transcribe" && !isDesktopApp()) {
    return (
      <ExternalLink {...look} href={desktopDownloadUrl}>
        Download app
      </ExternalLink>
    );
  }
  return (
    <AppLink {...look} {...onboardingTaskLinks[id]}>
      {ctaLabel}
    </AppLink>
  );
}
