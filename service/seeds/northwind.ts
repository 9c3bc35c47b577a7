/*
 * Creates the Northwind organization with its people and two bots, and exports its id for other
 * seeds to refer to. Ids and addresses are not listed but derived from the names through
 * plainName, so renaming somebody changes the id by which other records find them. Defaults come
 * first, then the values from the tables, and last the exceptions for single people.
 */
import type { ServiceContext } from "../context";
import { newOrganization, organizations } from "../records/organizations";
import { newPerson, type Person, people } from "../records/people";

export const NORTHWIND = "org_northwind";

const ONBOARDED = "2026-09-14T08:30:00.000Z";

/** First and last name, title, place. The first ones stand on the login page. */
const TEAM = [
  ["Ana", "Ruiz", "Head of Product", "Europe/Madrid"],
  ["Ben", "Okafor", "Engineer, Platform", "Europe/London"],
  ["Mila", "Novak", "Designer", "Europe/Prague"],
  ["Tomás", "Ferreira", "Customer Success", "Europe/Lisbon"],
  ["Ingrid", "Solheim", "Operations", "Europe/Oslo"],
  ["Jonas", "Weber", "Engineer, Editor", "Europe/Berlin"],
  ["Priya", "Raman", "Engineer, Sync", "Asia/Kolkata"],
  ["Noah", "Adler", "Finance", "Europe/Vienna"],
  ["Leïla", "Benali", "Researcher", "Europe/Paris"],
  ["Sofia", "Lindqvist", "People", "Europe/Stockholm"],
  ["Daniel", "Mbeki", "Sales", "Africa/Johannesburg"],
  ["Hana", "Sato", "Designer", "Asia/Tokyo"],
  ["Marek", "Zieliński", "Engineer, Desktop", "Europe/Warsaw"],
  ["Olivia", "Grant", "Writer", "Europe/Dublin"],
  ["Rafael", "Costa", "Support", "America/Sao_Paulo"],
  ["Emma", "van Dijk", "Engineer, Search", "Europe/Amsterdam"],
  ["Yusuf", "Demir", "Security", "Europe/Istanbul"],
  ["Chloé", "Martin", "Marketing", "Europe/Paris"],
  ["Ethan", "Brooks", "Sales", "America/New_York"],
  ["Grace", "Kim", "Data Analyst", "Asia/Seoul"],
  ["Luca", "Bianchi", "Engineer, Meetings", "Europe/Rome"],
  ["Amara", "Diallo", "Partnerships", "Africa/Dakar"],
  ["Viktor", "Horváth", "Engineer, Infrastructure", "Europe/Budapest"],
  ["Zoe", "Papadakis", "Customer Success", "Europe/Athens"],
  ["Samuel", "Osei", "Support", "Africa/Accra"],
  ["Freya", "Jensen", "Product Manager", "Europe/Copenhagen"],
  ["Mateo", "García", "Engineer, Agents", "America/Mexico_City"],
  ["Nadia", "Haddad", "Legal", "Asia/Beirut"],
  ["Oskar", "Nieminen", "Engineer, Mobile", "Europe/Helsinki"],
  ["Ruth", "Cohen", "Researcher", "Asia/Jerusalem"],
  ["Liam", "O'Connor", "Sales", "Europe/Dublin"],
  ["Mei", "Chen", "Product Manager", "Asia/Singapore"],
  ["Andrei", "Popescu", "Engineer, Platform", "Europe/Bucharest"],
  ["Clara", "Hoffmann", "Workplace", "Europe/Berlin"],
  ["Isaac", "Mensah", "Data Engineer", "Europe/London"],
  ["Aisha", "Khan", "Recruiting", "Asia/Karachi"],
  ["Peter", "Novotný", "Engineer, Quality", "Europe/Prague"],
  ["Julia", "Santos", "Marketing", "America/Sao_Paulo"],
] as const;

/**
 * Exceptions to the common values, keyed by the derived id: "Tomás" is found as user_tomas. A key
 * that matches nobody has no effect and raises no error, so it has to change together with the
 * first name in TEAM.
 */
const DIFFERENT: Record<string, Partial<Person>> = {
  user_ana: {
    role: "admin",
    has_desktop_client: true,
    default_transcription_language: "en",
    description: "I plan what we build next and keep the launch on track. Short answers, please.",
  },
  user_ben: { instructions: "Use British spelling. Show code before you explain it." },
  user_ingrid: { role: "admin", directory_managed: true },
  user_tomas: { onboarding_completed_at: null },
  user_peter: { status: "disabled" },
};

const BOTS = [
  ["Release Notes", "Writes up what shipped each week"],
  ["Triage", "Sorts new issues and asks for what is missing"],
] as const;

/** A company of some forty people: everybody's first workspace. */
export function seedNorthwind({ store }: ServiceContext): void {
  store.transaction(() => {
    organizations(store).put({
      ...newOrganization(NORTHWIND, "Northwind"),
      default_transcription_language: "multi",
      default_timezone: "Europe/Berlin",
      onboarding_completed_at: ONBOARDED,
      scim_synced_attributes: { name: true, title: true },
    });
    for (const [firstName, lastName, title, timezone] of TEAM) {
      const handle = plainName(firstName);
      const id = `user_${handle}`;
      // The exceptions are spread last on purpose. Tomás first receives the common onboarding time
      // and then null in its place. For people without an exception the lookup gives undefined,
      // which spreads to nothing.
      people(store).put({
        ...newPerson(id, NORTHWIND),
        email: `${handle}.${plainName(lastName)}@northwind.example`,
        first_name: firstName,
        last_name: lastName,
        title,
        timezone,
        onboarding_completed_at: ONBOARDED,
        ...DIFFERENT[id],
      });
    }
    for (const [name, description] of BOTS) {
      // "Release Notes" becomes releasenotes, and the prefix in user_bot_releasenotes keeps bots
      // apart from people's ids.
      const handle = plainName(name);
      people(store).put({
        ...newPerson(`user_bot_${handle}`, NORTHWIND),
        type: "bot",
        email: `bot-${handle}@northwind.example`,
        first_name: name,
        description,
        onboarding_completed_at: ONBOARDED,
      });
    }
  });
}

/** "O'Connor" as it stands in an address. */
export function plainName(name: string): string {
  // NFD splits an accented letter into its base letter and a mark, and the filter then drops the
  // mark along with spaces and apostrophes: "Zieliński" gives zielinski. Without the first step
  // the whole letter would be lost. Letters that have no such split, like "ø", do vanish.
  return name
    .normalize("NFD")
    .replace(/[^a-zA-Z]/g, "")
    .toLowerCase();
}
