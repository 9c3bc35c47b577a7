/*
 * Creates an organisation's wiki and, separately, its home page. The wiki comes first, since the
 * page needs its id; until addHomePage has run, home_page_id stays null.
 */
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import type { CanvasRecord } from "../records/canvases";
import { organizations } from "../records/organizations";
import type { Person } from "../records/people";
import { ORGANIZATION_WIKI, type WikiRecord, wikis } from "../records/wikis";
import { addWikiPage } from "./add-wiki-page";

/** Makes the wiki of a person's organisation. */
export function addWiki({ store }: ServiceContext, { organization_id }: Person): WikiRecord {
  const name = organizations(store).get(organization_id)?.name;
  // An organisation that isn't found, or has no name, gets plain "Wiki".
  return wikis(store).put({
    id: createId("wiki"),
    organization_id,
    key: ORGANIZATION_WIKI,
    name: name ? `${name} wiki` : "Wiki",
    is_default: true,
    home_page_id: null,
    maintainer_id: null,
    researcher_id: null,
    sections: [],
  });
}

export function addHomePage(service: ServiceContext, person: Person, wiki: WikiRecord): CanvasRecord {
  const { store } = service;
  const name = organizations(store).get(wiki.organization_id)?.name;
  // The page and the wiki's pointer to it are written in one transaction, within which addWikiPage
  // opens its own.
  return store.transaction(() => {
    const home = addWikiPage(service, person, wiki, {
      title: name ? `How ${name} works` : "Home",
      icon: "🧭",
      entity_type: null,
    });
    // Patches the stored record only; the wiki passed in is not updated by this.
    wikis(store).patch(wiki.id, { home_page_id: home.id });
    return home;
  });
}
