import type { ServiceContext } from "../context";
import { groups, newGroup } from "../records/groups";
import { NORTHWIND } from "./northwind";

const GROUPS = [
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
] as const;

export function seedGroups({ store }: ServiceContext): void {
  for (const { members, ...group } of GROUPS) {
    groups(store).put({
      ...newGroup(group.id, NORTHWIND, group.name),
      ...group,
      member_ids: members.split(" ").map((handle) => `user_${handle}`),
    });
  }
}
