/*
 * Lets a person pick the model of a setting from a menu and reports what to store. The models come
 * from the caller or the organisation; settingChoices turns them and the setting into entries, a
 * selection and a mark for the default, and storedChoice turns a picked entry back into a value
 * for onChange. The stored value belongs to the caller, and only the menu's open state is kept
 * here. One display function serves trigger and menu, so a model carries the same badges in both.
 */
import { type ReactNode, useState } from "react";
import type { LlmModelOption } from "@/api/types";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import {
  Select,
  SelectContent,
  SelectItem,
  SelectSeparator,
  SelectTrigger,
  SelectValue,
} from "@/client/kit/forms/select";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { ModelLogo } from "./model-logo";
import { DEFAULT_ENTRY, type InheritedSetting, settingChoices, storedChoice } from "./setting-choices";
import { SettingModelDisplay } from "./setting-model-display";
import { useLlmModelOptions } from "./use-llm-model-options";

export interface UserFacingModelSelectProps {
  /** Of the control, for the label of its settings row. */
  readonly id?: string | undefined;
  /**
   * May name a replaced or archived model. A replaced one is shown as its successor, but the
   * stored value stays until somebody picks an entry.
   */
  readonly value: string | null;
  /** Null: no choice, so that the wider setting applies. */
  readonly onChange: (value: string | null) => void;
  readonly disabled?: boolean;
  /**
   * Shown only while the control is disabled.
   */
  readonly disabledTooltip?: string | undefined;
  /**
   * Starts the id of each reporting part: the prefix "agent" gives "agent-trigger",
   * "agent-item-default" and "agent-manage-models".
   */
  readonly analyticsPrefix: string;
  /** The nearest first. */
  readonly inheritsFrom?: readonly InheritedSetting[];
  /**
   * Where false, neither a default entry nor a default mark is made, even with
   * explicitDefaultOption, and picking the default model stores that model's own value.
   */
  readonly allowNoPreference?: boolean;
  /** Leaving the setting empty is an entry of its own. */
  readonly explicitDefaultOption?: boolean;
  /** In place of the organisation's models. */
  readonly options?: LlmModelOption[] | undefined;
  readonly triggerClassName?: string | undefined;
  /**
   * Even where true, the link is drawn only for organisation admins.
   */
  readonly showManageModelsLink?: boolean;
}

/** Chooses the model of a setting and says which one applies while it is empty. Draws nothing without models. */
export function UserFacingModelSelect({
  id,
  value,
  onChange,
  disabled = false,
  disabledTooltip,
  analyticsPrefix,
  inheritsFrom = [],
  allowNoPreference = true,
  explicitDefaultOption = false,
  options,
  triggerClassName,
  showManageModelsLink = true,
}: UserFacingModelSelectProps) {
  // Asked for even when the caller gives its own models, since the replacements of retired models
  // still come from here. The hooks also have to run before the early return below, because React
  // needs the same hooks on each render.
  const all = useLlmModelOptions();
  const isAdmin = useIsOrgAdmin();
  // Held here so that the link in the footer, which isn't an entry of the menu, can close it.
  const [isOpen, setIsOpen] = useState(false);

  const models = options ?? all.models;
  if (models.length === 0) return null;

  const setting = { value, inheritsFrom, allowNoPreference, explicitDefaultOption };
  // Only the list of models is exchanged. A stored value that isn't in the caller's list is still
  // looked up through the organisation's replacements.
  const choices = settingChoices({ ...all, models }, setting);
  // As there is at least one model here, selected is null only where there is a default entry, so
  // falling back to DEFAULT_ENTRY below matches an entry. An archived model can be selected
  // without being offered, which is why the trigger draws it separately.
  const { offered, selected, defaultEntry, marked } = choices;
  // The mark goes by value, so at most the model that applies by default gets the words, such as
  // "Organization default".
  const display = (option: LlmModelOption) => (
    <SettingModelDisplay
      option={option}
      defaultWords={option.value === marked?.value ? marked.words : undefined}
    />
  );
  const analytics = (name: string) => ({
    analyticsId: `${analyticsPrefix}-${name}`,
    analyticsCategory: "model-select",
  });

  return (
    <DisabledReason reason={disabled ? disabledTooltip : null}>
      <Select
        open={isOpen}
        onOpenChange={setIsOpen}
        value={selected?.value ?? DEFAULT_ENTRY}
        onValueChange={(entry) => {
          // Undefined means the entry can't be chosen, while null is a real choice that empties
          // the setting, so a plain truth test would lose it. With "balanced" marked as the
          // default, picking it calls onChange with null, and picking "swift" calls it with
          // "swift".
          const choice = storedChoice(choices, entry);
          if (choice !== undefined) onChange(choice);
        }}
        disabled={disabled}
      >
        <SelectTrigger id={id} {...analytics("trigger")} className={cn("max-w-full", triggerClassName)}>
          <SelectValue className="grid min-w-0">
            {defaultEntry && <Display isShown={!selected}>{defaultEntry}</Display>}
            {offered.map((option) => (
              <Display key={option.value} isShown={option === selected}>
                {display(option)}
              </Display>
            ))}
            {selected?.archived && <Display isShown>{display(selected)}</Display>}
          </SelectValue>
        </SelectTrigger>
        <SelectContent
          footer={
            showManageModelsLink &&
            isAdmin && (
              <div className="border-border border-t px-3 py-2">
                <AppLink
                  {...analytics("manage-models")}
                  to="/settings/org/models"
                  className="text-xs"
                  onClick={() => setIsOpen(false)}
                >
                  Manage models
                </AppLink>
              </div>
            )
          }
        >
          {defaultEntry && (
            <>
              <SelectItem {...analytics("item-default")} value={DEFAULT_ENTRY}>
                {defaultEntry}
              </SelectItem>
              <SelectSeparator />
            </>
          )}
          {offered.map((option) => (
            <SelectItem
              key={option.value}
              {...analytics(`item-${option.value}`)}
              value={option.value}
              disabled={option.enabled === false}
            >
              <ModelLogo option={option} />
              {display(option)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </DisabledReason>
  );
}

/** All displays lie in one place, so that the trigger is as wide as the widest and keeps its width. */
function Display({ isShown, children }: { readonly isShown: boolean; readonly children: ReactNode }) {
  // Each display takes the same grid cell. A hidden one is made invisible instead of being
  // removed, because it must go on taking up its width, and aria-hidden keeps screen readers from
  // reading all the models at once.
  return (
    <span
      aria-hidden={!isShown || undefined}
      className={`col-start-1 row-start-1 flex min-w-0 items-center gap-1.5 ${isShown ? "" : "invisible"}`}
    >
      {children}
    </span>
  );
}
