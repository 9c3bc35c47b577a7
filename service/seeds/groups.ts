/*
 * Stores two batches of groups for Northwind. Each entry pairs a few group fields with a string of
 * short names, and sowGroups turns that pair into a full record with a list of user ids. The two
 * exported functions differ only in the batch they pass on. The seeding run knows them as separate
 * topics, so a store that already holds the first batch still receives the second. The people
 * behind the user ids are neither looked up nor created here.
 */
import type { ServiceContext } from "../context";
import { groups, newGroup } from "../records/groups";
import { NORTHWIND } from "./northwind";

/**
 * Fields left out of an entry keep what newGroup gives them, because sowGroups lays the entry over
 * that default record. What an entry does set goes into the record under the same name, except
 * members, which is translated first.
 */
interface SownGroup {
  readonly id: string;
  readonly name: string;
  readonly icon?: string;
  readonly description?: string;
  readonly source?: "scim";
  /** By their first names. */
  readonly members: string;
}

/**
 * An entry added here doesn't reach a store where the topic "groups" is already marked as sown.
 * Groups meant for such stores need a topic of their own, as MORE_GROUPS has.
 */
const GROUPS: readonly SownGroup[] = [
  {
    id: "group_product",
    name: "Product",
    icon: "IconLightbulb",
    description: "Decides what comes next",
    members: "ana freya mei mila hana",
  },
  {
    id: "group_engineering",
    name: "Engineering",
    icon: "🛠️",
    description: "Builds and runs Northwind",
    members: "ben jonas priya marek emma luca viktor mateo oskar andrei isaac peter",
  },
  {
    id: "group_go_to_market",
    name: "Go to market",
    members: "daniel ethan liam chloe julia amara tomas zoe",
  },
  {
    id: "group_everyone_berlin",
    name: "Berlin office",
    icon: "🏢",
    source: "scim",
    members: "jonas clara",
  },
];

/** With the four above, more than two pages of a list. */
const MORE_GROUPS: readonly SownGroup[] = [
  {
    id: "group_design",
    name: "Design",
    icon: "🎨",
    description: "How Northwind looks, reads and feels",
    members: "mila hana olivia",
  },
  { id: "group_research", name: "Research", icon: "IconSearch", members: "leila ruth" },
  {
    id: "group_data",
    name: "Data",
    icon: "📊",
    description: "Numbers that others decide by",
    members: "grace isaac",
  },
  {
    id: "group_customer_support",
    name: "Customer support",
    icon: "💬",
    description: "Answers within four hours, on weekdays and weekends",
    members: "rafael samuel tomas zoe",
  },
  { id: "group_marketing", name: "Marketing", icon: "IconMegaphone", members: "chloe julia olivia" },
  { id: "group_sales", name: "Sales", members: "daniel ethan liam" },
  { id: "group_finance", name: "Finance", icon: "💶", members: "noah" },
  {
    id: "group_people_and_culture",
    name: "People and culture",
    icon: "IconHeart",
    description: "Hiring, onboarding and everything after",
    members: "sofia aisha clara",
  },
  {
    id: "group_security_response",
    name: "Security response",
    icon: "IconShield",
    members: "yusuf viktor ben",
  },
  {
    id: "group_release_crew",
    name: "Release crew",
    icon: "🚀",
    description: "Ships on Tuesdays",
    members: "marek emma oskar freya",
  },
  { id: "group_launch", name: "Launch", icon: "IconRocket", members: "ana freya chloe ben hana daniel" },
  { id: "group_on_call", name: "On call", icon: "📟", members: "viktor priya luca" },
  { id: "group_leadership", name: "Leadership", members: "ana ingrid noah sofia" },
  {
    id: "group_board_papers",
    name: "Board papers",
    description: "Writes the quarterly report",
    members: "ana noah",
  },
  { id: "group_accessibility", name: "Accessibility", icon: "♿", members: "hana jonas mila" },
  { id: "group_translators", name: "Translators", icon: "🌍", members: "chloe mateo julia priya tomas" },
  { id: "group_partners", name: "Partnerships", members: "amara nadia" },
  {
    id: "group_book_club",
    name: "Book club",
    icon: "📚",
    members: "olivia ruth leila mei grace emma clara noah",
  },
  { id: "group_summer_party", name: "Summer party 2027", icon: "☀️", members: "" },
];

export function seedGroups(service: ServiceContext): void {
  sowGroups(service, GROUPS);
}

export function seedMoreGroups(service: ServiceContext): void {
  sowGroups(service, MORE_GROUPS);
}

function sowGroups({ store }: ServiceContext, sown: readonly SownGroup[]): void {
  store.transaction(() => {
    // Taking members out of the entry keeps the raw string of names from landing in the record
    // with the other fields.
    for (const { members, ...group } of sown) {
      // Later parts win: defaults first, then the entry, then the ids. "jonas clara" becomes
      // user_jonas and user_clara. An empty string splits into one empty piece, which
      // filter(Boolean) drops, so Summer party 2027 gets an empty list and not a member called
      // "user_".
      groups(store).put({
        ...newGroup(group.id, NORTHWIND, group.name),
        ...group,
        member_ids: members
          .split(" ")
          .filter(Boolean)
          .map((handle) => `user_${handle}`),
      });
    }
  });
}
