/*
 * Turns the server's mission names and states into typed missions and display items, and writes
 * the text shown for them. A state goes through CreateItem, which copies its numbers into a fresh
 * item; Description later takes the target from that item and the wording from the definition.
 */
#include "data/clans/palace_mission_data.h"

#include "core/definitions/definition_class.h"
#include "core/text/format.h"

REGISTER_DEFINITION(Clan9PalaceMissionData);

std::optional<Clan9PalaceMissionData::MissionType> Clan9PalaceMissionData::ChangeStrToType(
    std::string_view text) {
  using enum MissionType;
  static constexpr std::pair<std::string_view, MissionType> kNames[] = {
      {"usecard", UseCard},
      {"score", GetScore},
      {"ammo", CostAmmo},
      {"win", Win},
      {"partupgrade", PartUpgrade},
      {"killtank", KillTank},
      {"commanderupgrade", CommanderUpgrade},
      {"rank", Rank},
      {"finishbattle", FinishBattle}};
  // The match is exact and case-sensitive: "win" gives Win, while "WIN" gives no type.
  const auto* found =
      std::ranges::find(kNames, text, [](const auto& entry) { return entry.first; });
  return found == std::end(kNames) ? std::nullopt : std::optional(found->second);
}

std::shared_ptr<Clan9PalaceMissionItem> Clan9PalaceMissionData::CreateItem() {
  return std::make_shared<Clan9PalaceMissionItem>(this);
}

std::shared_ptr<Clan9PalaceMissionItem> Clan9PalaceMissionData::CreateItem(
    const HandlerResponses::PalaceMissionState& missionData) {
  const auto item = CreateItem();
  item->Current = missionData.currVal;
  item->Target = missionData.target;
  // A target of 0 would mean a division by zero, so progress is then left alone. 3 of 4 gives
  // 0.75; nothing is capped here, so 6 of 4 passes on 1.5.
  if (item->Target != 0) item->SetProgress(static_cast<float>(item->Current) / item->Target);
  return item;
}

void Clan9PalaceMissionData::SetMissionType(std::string_view text) {
  if (const auto type = ChangeStrToType(text)) SetType(*type);
}

std::string Clan9PalaceMissionItem::Description() const {
  const std::string target = Format("{0:N0}", Target);
  if (Data()->Type() != Clan9PalaceMissionData::MissionType::UseCard)
    return Data()->DescriptionWithParams({target});
  const std::vector<int>& tiers = Data()->ListParam();
  // The blanks keep the target in third place, where the text with tiers has it too.
  if (tiers.empty()) return Data()->DescriptionWithParams({"", "", target});
  // Only the ends of the list are shown: 3, 4, 5 gives 3 and 5, and a single tier appears twice.
  return Data()->DescriptionWithParams(
      {std::to_string(tiers.front()), std::to_string(tiers.back()), target});
}
