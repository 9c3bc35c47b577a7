import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { ORGANIZATION_WIKI, type WikiRecord, wikis } from "../records/wikis";
import { addWikiPage } from "./add-wiki-page";

/** Makes an organisation's first wiki, and answers its home page. */
export function addWiki(
  service: ServiceContext,
  person: Person,
  { name, maintainer_id }: Pick<WikiRecord, "name" | "maintainer_id">,
): CanvasRecord {
  const { store } = service;
  return store.transaction(() => {
    const wiki = wikis(store).put({
      id: createId("wiki"),
      organization_id: person.organization_id,
      key: ORGANIZATION_WIKI,
      name: name ? `${name} wiki` : "Wiki",
      is_default: true,
      home_page_id: null,
      maintainer_id,
      researcher_id: null,
      sections: [],
    });
    const home = addWikiPage(service, person, wiki, {
      title: name ? `How ${name} works` : "Home",
      icon: "🧭",
      entity_type: null,
    });
    wikis(store).patch(wiki.id, { home_page_id: home.id });
    return home;
  });
}
