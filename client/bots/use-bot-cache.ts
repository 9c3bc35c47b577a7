import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import type { User } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { userByIdKey } from "@/client/core/queries/users";
import { botUsersQuery } from "./bot-users-query";

/** Shows a changed bot as it is now, where the list of bots was read already. */
export function useUpdateBotInCache(): (bot: User) => void {
  const queryClient = useQueryClient();
  return (bot) => {
    changeList(queryClient, (bots) => bots.map((each) => (each.id === bot.id ? bot : each)));
    queryClient.setQueryData<User | null>(userByIdKey(bot.id), (known) => known && bot);
  };
}

export function useRemoveBotFromCache(): (botId: string) => void {
  const queryClient = useQueryClient();
  return (botId) => changeList(queryClient, (bots) => bots.filter(({ id }) => id !== botId));
}

/** Automations that ran as a bot are off once it is gone. */
export function useReadAutomationsAgain(): () => void {
  const queryClient = useQueryClient();
  return () => void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
}

function changeList(queryClient: QueryClient, change: (bots: User[]) => User[]): void {
  queryClient.setQueryData(
    botUsersQuery().queryKey,
    (answer) => answer && { ...answer, data: change(answer.data) },
  );
}
