/*
 * Puts the trial desk's page together from its sections, each of which renders one part of the
 * service's present state. The desktop client is asked first, as it is the one thing awaited here,
 * and the rest is rendered from what the service holds at that moment. The same function serves
 * the first visit, the refresh and the answer to a form, so the script can take the main element
 * out of any of them.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../../context";
import { pageDocument } from "../../look/document";
import { askDesktop } from "../desktop-control";
import { answersSection } from "./answers-section";
import { calendarSection } from "./calendar-section";
import { desktopSection } from "./desktop-section";
import { flagsSection } from "./flags-section";
import { incomingSection } from "./incoming-section";
import { releasesSection } from "./releases-section";
import { samplesSection } from "./samples-section";
import { sentSection } from "./sent-section";
import { sessionsSection } from "./sessions-section";
import { TRIAL_DESK_SCRIPT, TRIAL_DESK_STYLES } from "./trial-desk-look";

/** Every switch of the trial desk. Each form posts to the page itself, which answers with the page anew. */
export async function trialDeskPage(service: ServiceContext): Promise<Response> {
  // Without an answer from a desktop client the page still comes, just without the desktop
  // section.
  const desktop = await askDesktop(service.store);
  // The script looks for exactly this main element in the page and in each answer, so the sections
  // have to stay inside it.
  return pageDocument({
    title: "Trial desk · Korvel",
    styles: TRIAL_DESK_STYLES,
    script: TRIAL_DESK_SCRIPT,
    body: html`
      <main class="desk">
        <header>
          <img src="/korvel-mark.svg" alt="" width="24" height="24" />
          <h1>Trial desk</h1>
          <a href="/">Open Korvel</a>
        </header>
        ${answersSection(service.trialDesk.read())} ${sessionsSection(service)}
        ${calendarSection(service)} ${incomingSection(service)} ${sentSection(service)} ${samplesSection(service)}
        ${releasesSection(service.trialDesk.read())}
        ${desktop ? desktopSection(desktop) : ""} ${flagsSection(service.trialDesk.read())}
      </main>
    `,
  });
}
