import { useAtom } from "jotai";
import { useEffect } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { isDesktopApp } from "@/client/core/device/device";
import { JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { perSession } from "@/client/core/session/per-session";
import { useSession } from "@/client/core/session/session";
import { shouldHideDesktopDownload } from "@/client/core/ui/desktop-offers";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { Accordion } from "@/client/kit/basics/accordion";
import { OnboardingCompleteCard } from "./onboarding-complete-card";
import { OnboardingTaskRow } from "./onboarding-task-row";
import { onboardingTasks } from "./onboarding-tasks";

/** Who had finished before never sees the list; who finishes it here is congratulated. */
const wasShownAtom = perSession(false);

/** What makes Korvel useful to a person and their organisation, with what they have done of it. */
export function OnboardingChecklist() {
  const { user } = useSession();
  const [wasShown, setWasShown] = useAtom(wasShownAtom);
  const [isDismissed, setIsDismissed] = useStorageState({
    key: "home-onboarding-card-dismissed",
    defaultValue: false,
  });
  const status = useApiQuery(
    "get",
    "/onboarding/status",
    {},
    { enabled: !isDismissed, staleTime: JUST_LOADED_MS },
  );

  const tasks = onboardingTasks(status.data?.data, user?.organization);
  // Phones can't record a meeting.
  const isRecordable = isDesktopApp() || !shouldHideDesktopDownload();
  const shownTasks = tasks.filter(({ id }) => id !== "transcribe" || isRecordable);
  const isComplete = tasks.every(({ checked }) => checked);
  const isOpen = shownTasks.some(({ checked }) => !checked);
  // Until the service has told what is done, nobody is asked to do it again.
  const isShown = !isDismissed && status.data !== undefined && (isComplete ? wasShown : isOpen);
  useEffect(() => {
    if (isShown) setWasShown(true);
  }, [isShown, setWasShown]);

  if (!isShown) return null;
  if (isComplete) return <OnboardingCompleteCard onHide={() => setIsDismissed(true)} />;
  return (
    <section
      aria-labelledby="onboarding-checklist"
      className="w-full rounded-lg border border-border bg-elevation-1 pt-2.5 pb-1.5"
    >
      <h2 id="onboarding-checklist" className="px-3 pb-1 font-medium text-sm">
        Let's get you set up
      </h2>
      <Accordion>
        {shownTasks.map((task) => (
          <OnboardingTaskRow key={task.id} task={task} />
        ))}
      </Accordion>
    </section>
  );
}
