/*
 * Shows how people appear in the kit: as avatars, groups, pills and mentions, followed by access
 * badges, search states and progress rings. The people come from a query to the API, and a made-up
 * list stands in for as long as that has no data. Whichever list is used feeds the groups, the
 * pills and two of the mentions, while many of the single avatars have fixed names so that they
 * look the same for everyone.
 */
import { useState } from "react";
import type { User } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { Specimen } from "@/client/gallery/specimen";
import {
  AdminBadge,
  ComingSoonBadge,
  EarlyAccessBadge,
  ExperimentalBadge,
} from "@/client/kit/basics/access-badges";
import { Button } from "@/client/kit/buttons/button";
import { ProgressRing } from "@/client/kit/feedback/progress-ring";
import { Markdown } from "@/client/kit/markdown/markdown";
import type { AvatarSize } from "@/client/kit/people/avatar";
import { AvatarGroup } from "@/client/kit/people/avatar-group";
import { avatarGroupUser } from "@/client/kit/people/avatar-group-user";
import { PeopleSearchStatus } from "@/client/kit/people/people-search-status";
import { remarkMentions } from "@/client/kit/people/remark-mentions";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { UserMention } from "@/client/kit/people/user-mention";
import { UserPill } from "@/client/kit/people/user-pill";
import { userMentionToken } from "@/shared/mentions/mention-tokens";

const sizes: AvatarSize[] = ["sm", "md", "lg", "xl"];
/**
 * The name doubles as the id, and ids become React keys, so no name may occur twice. The part of
 * the address before the at sign is the first word in lower case: "Tom" gives "tom". That entry is
 * also the one with a single word, which shows what useTwoInitials does when there is no second
 * name.
 */
const strangers: User[] = ["Noor Haddad", "Ilse Maes", "Øystein Dahl", "Priya Raman", "Tom", "Ede Bakó"].map(
  (name) => ({ id: name, full_name: name, email: `${name.split(" ")[0]?.toLowerCase()}@example.com` }),
);

function Avatars() {
  const { data } = useApiQuery("get", "/users", { params: { query: { size: 12 } } });
  // Stands in while the query loads and after it has failed. An empty list from the API isn't
  // replaced: the groups then get no members, and `users[0]`, `users[1]` and `users[2]` are
  // undefined, which the code below has to bear.
  const users = data?.data ?? strangers;
  // `map` also passes the index and the whole array, so a second parameter added to
  // avatarGroupUser would receive the index.
  const members = users.map(avatarGroupUser);
  // One group gets two members but a totalCount of 10, so eight people are counted without being
  // passed. In the last group the index runs from 0 to 4, which gives the border colors
  // `--color-chart-1` to `--color-chart-5`, and index 3 marks the fourth member as a running
  // agent.
  return (
    <>
      <Specimen title="Avatars" note="Sign in on the start page for people with pictures.">
        {sizes.map((size) => (
          <UserAvatar key={size} size={size} fullName="Ana Ruiz" src={users[0]?.profile_picture_url} />
        ))}
        {sizes.map((size) => (
          <UserAvatar key={size} size={size} fullName="Ben Okafor" />
        ))}
        {strangers.map(({ id, full_name }) => (
          <UserAvatar key={id} size="xl" useTwoInitials fullName={full_name ?? ""} />
        ))}
        <UserAvatar size="xl" fullName="Ana Ruiz" isLoading />
        <UserAvatar size="xl" fullName="Lost picture" src="/no-such-picture.png" />
      </Specimen>
      <Specimen title="Groups" note="The number lists the others in a tooltip, in a popover or elsewhere.">
        {sizes.map((size) => (
          <AvatarGroup key={size} size={size} users={members.slice(0, 5)} />
        ))}
        <AvatarGroup users={members} overflowType="popover" />
        <AvatarGroup users={members.slice(0, 2)} totalCount={10} onOverflowClick={() => {}} />
        <AvatarGroup users={members.slice(0, 4)} interactive={false} />
        <AvatarGroup
          users={members.slice(0, 5).map((member, index) => ({
            ...member,
            borderColor: `var(--color-chart-${index + 1})`,
            isRunningAgent: index === 3,
            onClick: () => {},
          }))}
        />
      </Specimen>
      <Specimen title="Pills" note="Rest on one for the person's card.">
        {users.slice(0, 4).map((user) => (
          <UserPill key={user.id} user={user} />
        ))}
        <div className="flex w-24">
          <UserPill user={{ id: "long", full_name: "Wilhelmina van der Hoogenband" }} />
        </div>
      </Specimen>
      <Specimen title="Mentions" className="block max-w-prose text-document">
        <Markdown remarkPlugins={[remarkMentions]} components={{ mention: Mention } as object}>
          {`${mentionOf(users[1])} owns the invitation list, ${mentionOf(users[2])} the status page. ${userMentionToken("user", "user_gone", "Jo Reed")} left in **May**.`}
        </Markdown>
      </Specimen>
      <Specimen title="Access">
        <AdminBadge />
        <ComingSoonBadge tooltipContent="Planned for spring" />
        <EarlyAccessBadge />
        <ExperimentalBadge />
      </Specimen>
      <Specimen title="Searching people" className="items-start gap-8">
        <div className="w-56 rounded-lg bg-popover p-1 shadow-popover">
          <PeopleSearchStatus isLoading isEmpty />
        </div>
        <div className="w-56 rounded-lg bg-popover p-1 shadow-popover">
          <PeopleSearchStatus isLoading={false} isEmpty />
        </div>
      </Specimen>
      <Specimen title="Progress ring">
        <Rings />
      </Specimen>
    </>
  );
}

/**
 * Gives an empty string when there is no such user, as in a list of two, where `users[2]` is
 * missing; the sentence then merely lacks a name. A user without a full name still gets a token,
 * with an empty label.
 */
function mentionOf(user: User | undefined): string {
  return user ? userMentionToken("user", user.id, user.full_name ?? "") : "";
}

/**
 * Markdown renders this for elements called `mention`, the key under which it is registered above.
 * The attribute names must match those that remarkMentions sets. A missing target becomes an empty
 * id, while a missing label or token is passed on as undefined.
 */
function Mention(props: Record<string, string>) {
  return (
    <UserMention
      userId={props["data-mention-target"] ?? ""}
      fallbackLabel={props["data-mention-label"]}
      mentionToken={props["data-mention-token"]}
      analyticsCategory="gallery"
    />
  );
}

function Rings() {
  // Shared by the three rings, so that one click moves them together and their sizes can be
  // compared at the same value.
  const [progress, setProgress] = useState(0);
  // The button steps through 0, 20, 40, 60, 80 and 100; then 120 % 120 leads back to 0. With 100
  // as the divisor the full ring would never be seen.
  return (
    <>
      <ProgressRing progress={progress} size={12} strokeWidth={1.5} />
      <ProgressRing progress={progress} />
      <ProgressRing progress={progress} size={32} strokeWidth={3} aria-label="Done" />
      <Button size="sm" variant="outline" onClick={() => setProgress((progress + 20) % 120)}>
        {progress} %
      </Button>
    </>
  );
}

/**
 * Has no order, so it is listed after the numbered sections, by its title.
 */
export default { title: "Avatars and mentions", view: Avatars };
