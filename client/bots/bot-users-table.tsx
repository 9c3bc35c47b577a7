/*
 * Lays out the bots as rows with name, title, description and a menu of actions. It keeps no
 * state: the menu's choices go up through the two callbacks together with the row's bot, and the
 * parent opens the dialogs. Rows keep the order of the array and are keyed by the bot's id, so a
 * refreshed list updates them in place.
 */
import type { User } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { BotActionsMenu } from "./bot-actions-menu";
import { botDisplayName } from "./bot-display-name";

interface BotUsersTableProps {
  readonly bots: readonly User[];
  /**
   * Only passed on to each row's menu; the table itself looks the same for members.
   */
  readonly isAdmin: boolean;
  readonly onEdit: (bot: User) => void;
  readonly onManageConnectors: (bot: User) => void;
}

/**
 * The layout is fixed, so long text is cut off instead of widening a column. With Tailwind's
 * default spacing the table is at least 35rem wide and name, title and actions take 14, 9 and 3,
 * which leaves the description 9rem or more. A missing title shows as a dash, and so does a
 * missing or empty description.
 */
export function BotUsersTable({ bots, isAdmin, onEdit, onManageConnectors }: BotUsersTableProps) {
  return (
    <Table className="min-w-140 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="w-56 pl-4">Name</TableHead>
          <TableHead className="w-36">Title</TableHead>
          <TableHead>Description</TableHead>
          <TableHead className="w-12 pr-4">
            <span className="sr-only">Actions</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {bots.map((bot) => (
          <TableRow key={bot.id}>
            <TableCell className="h-11 py-0 pl-4">
              <BotName bot={bot} />
            </TableCell>
            <TableCell className="truncate py-0">{bot.title ?? "—"}</TableCell>
            <TableCell className="truncate py-0 text-secondary-foreground">
              {bot.description || "—"}
            </TableCell>
            <TableCell className="py-0 pr-4 text-right">
              <BotActionsMenu
                bot={bot}
                isAdmin={isAdmin}
                onEdit={() => onEdit(bot)}
                onManageConnectors={() => onManageConnectors(bot)}
              />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The avatar has an empty `alt` because the link beside it already says the name; screen readers
 * would otherwise read it twice. The id serves as the key for the fallback colour, so a new name
 * doesn't change that key.
 */
function BotName({ bot }: { readonly bot: User }) {
  const name = botDisplayName(bot);
  return (
    <span className="flex min-w-0 items-center gap-2">
      <UserAvatar
        size="md"
        src={bot.profile_picture_url ?? undefined}
        fullName={name}
        alt=""
        fallbackColorKey={bot.id}
      />
      <AppLink
        unstyled
        to="/users/$userId"
        params={{ userId: bot.id }}
        data-tab-title={name}
        analyticsId="bot-profile-link"
        analyticsCategory="org-bots"
        className="truncate font-medium underline-offset-2 hover:underline"
      >
        {name}
      </AppLink>
      {bot.status === "disabled" && (
        <Badge variant="destructive" size="sm">
          Disabled
        </Badge>
      )}
    </span>
  );
}
