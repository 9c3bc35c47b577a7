/*
 * Shows the access that an app gives to its data as a group of radio buttons, and saves another
 * choice for owners of the store. The store is read first, and its answer decides whether the
 * store's bindings are read too. The binding found there supplies the id that a save needs, so
 * without it the group stays disabled. A choice that opens the data to more people passes through
 * a confirmation before it is sent.
 */
import { useId } from "react";
import type { AppDataAccess } from "@/api/types";
import { dataAccessOption, dataAccessOptions } from "@/client/apps/settings/model/data-access";
import { useApiQuery } from "@/client/core/api/queries";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { RadioGroup, RadioOption } from "@/client/kit/forms/radio-group";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { useSaveDataAccess } from "./settings-changes";
import { SettingsSection } from "./settings-section";

interface AppDataAccessSectionProps {
  readonly appId: string;
  readonly storeId: string;
  readonly access: AppDataAccess | undefined;
}

/** Sets what people who open an app may do with its data. The store's owners decide that. */
export function AppDataAccessSection({ appId, storeId, access }: AppDataAccessSectionProps) {
  const titleId = useId();
  const organization = useOrganizationName();
  const { showConfirmAlert } = useAlert();
  const params = { path: { store_id: storeId } };
  const { data: storeAnswer, isError } = useApiQuery("get", "/data_stores/{store_id}", { params });
  const store = storeAnswer?.data;
  const isStoreOwner = store?.your_level === "owner";
  // Waits for the store's answer and is sent for its owners alone; for anyone else the query stays
  // disabled.
  const bindings = useApiQuery(
    "get",
    "/data_stores/{store_id}/bindings",
    { params },
    { enabled: isStoreOwner },
  );
  // Holds false for those who don't own the store, and undefined while the list is loading or
  // lacks this app. Both disable the radio buttons.
  const binding = isStoreOwner && bindings.data?.data.find(({ app_id }) => app_id === appId);
  const save = useSaveDataAccess({ appId, storeId });
  // The group shows the access passed in and keeps no choice of its own, so a cancelled question
  // leaves the old option checked.
  const current = dataAccessOption(access).value;

  const choose = async (next: AppDataAccess) => {
    if (!binding || next === current) return;
    // Going back to "inherit" skips the question. The other two options ask each time, even when
    // "read_write" is lowered to "read".
    const isConfirmed =
      next === "inherit" ||
      (await showConfirmAlert("Share data with everyone who opens this app?", {
        description: `Everyone in ${organization} with the app link can ${
          next === "read" ? "read" : "read and change their own rows in"
        } ${store.name} through this app, even without data store access. Row visibility settings still apply.`,
        confirmLabel: "Share data",
      }));
    if (!isConfirmed) return;
    save.mutate({
      params: { path: { store_id: storeId, binding_id: binding.id } },
      body: { access: next },
    });
  };
  // A disabled query doesn't count as loading, so this turns true for a non-owner as soon as the
  // store has answered. For an owner it stays false while the bindings load, which keeps the hint
  // from flashing up.
  const isFixed = store !== undefined && !binding && !bindings.isLoading;
  return (
    <SettingsSection
      titleId={titleId}
      title="App users"
      description={
        <>
          What people who open this app can do with its data.
          {isError && " You don't have access to the data store this app uses."}
          {isFixed && " Only data store owners can change this."}
        </>
      }
    >
      <RadioGroup
        aria-labelledby={titleId}
        value={current}
        onValueChange={(next: AppDataAccess) => void choose(next)}
        disabled={!binding}
      >
        {dataAccessOptions.map(({ value, label, description }) => (
          <RadioOption key={value} value={value} label={label} description={description} />
        ))}
      </RadioGroup>
    </SettingsSection>
  );
}
