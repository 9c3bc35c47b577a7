/*
 * Creates the company Halden with Ana's second account and 2,000 generated people. Names, titles
 * and addresses follow from a running index and not from chance, so user_halden_2 is the same
 * person in each new store. Other seeds rely on that when they name these people by id. Company
 * and people are written in one transaction.
 */
import type { ServiceContext } from "../context";
import { newOrganization, organizations } from "../records/organizations";
import { newPerson, people } from "../records/people";
import { plainName } from "./northwind";

export const HALDEN = "org_halden";

const ONBOARDED = "2026-03-02T09:00:00.000Z";
/**
 * Must stay at or below 61 first names times 53 last names, 3,233 pairs; beyond that, names and
 * the addresses made from them would start to repeat.
 */
const SIZE = 2000;

/**
 * The space at the end of each part matters: without it the last name of one line and the first of
 * the next would merge into one. Inserting a name shifts the ones behind it, and with them who
 * stands behind an id.
 */
const FIRST_NAMES = (
  "Aaron Ada Alan Alba Alexis Alice Amir Anders Anja Anton Arlo Astrid Aya Bela Bianca Bruno Carla Cecilia Cyrus " +
  "Dalia Dario Diana Edda Eli Elias Elsa Emil Enzo Erik Esther Eva Felix Fiona Georg Gita Hannah Harald Hugo Ida " +
  "Igor Iris Ivan Jana Joel Jorge Kai Karin Kofi Lars Lea Lena Leo Lila Lou Magnus Maja Malik Mara Maxim Mina Mona"
).split(" ");
const LAST_NAMES = (
  "Aalto Abbas Albrecht Alvarez Bakker Barros Becker Berg Bose Carlsen Castro Cruz Dahl Danso Egger Eriksen Farah " +
  "Fischer Flores Gallo Gupta Haas Hansen Ibarra Ito Jansen Kaya Keller Kovač Kumar Lange Laurent Lopez Lund Maier " +
  "Marin Meyer Moreau Nagy Nielsen Noor Olsen Pereira Petrov Quist Rahman Reyes Rossi Sari Silva Sousa Tanaka Vega"
).split(" ");
const TITLES = [
  "Dispatcher",
  "Driver",
  "Warehouse lead",
  "Planner",
  "Account manager",
  "Customs clerk",
  "Mechanic",
];

/** A company large enough for long lists. Ana Ruiz of Northwind has an account here too. */
export function seedHalden({ store }: ServiceContext): void {
  store.transaction(() => {
    organizations(store).put({
      ...newOrganization(HALDEN, "Halden Freight"),
      default_transcription_language: "en",
      default_timezone: "Europe/Oslo",
      onboarding_completed_at: ONBOARDED,
    });
    // Ana's account here is a record of its own with its own id. It carries her Northwind address,
    // so an address doesn't tell which company an account belongs to; organization_id does.
    people(store).put({
      ...newPerson("user_ana_halden", HALDEN),
      email: "ana.ruiz@northwind.example",
      first_name: "Ana",
      last_name: "Ruiz",
      title: "Adviser",
      timezone: "Europe/Madrid",
      onboarding_completed_at: ONBOARDED,
    });
    // The id is one ahead of the index. Index 0 is Aaron Aalto, user_halden_1 and the only admin
    // of the loop; index 1 takes last name 7 and is Ada Berg, user_halden_2. The step of 7 keeps
    // neighbours in the list from having neighbouring last names.
    for (let index = 0; index < SIZE; index++) {
      const firstName = FIRST_NAMES[index % FIRST_NAMES.length] ?? "";
      // The two lengths share no factor, so no name comes twice.
      const lastName = LAST_NAMES[(index * 7) % LAST_NAMES.length] ?? "";
      people(store).put({
        ...newPerson(`user_halden_${index + 1}`, HALDEN),
        email: `${plainName(firstName)}.${plainName(lastName)}@halden.example`,
        first_name: firstName,
        last_name: lastName,
        title: TITLES[index % TITLES.length] ?? null,
        timezone: "Europe/Oslo",
        role: index === 0 ? "admin" : "member",
        onboarding_completed_at: ONBOARDED,
      });
    }
  });
}
