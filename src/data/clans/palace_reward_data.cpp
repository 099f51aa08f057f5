/*
 * Works out whether the player may collect the reward of a mission group, and builds the item that
 * shows it. StateIn joins the host's claimed missions with the server's answer, which holds both
 * the player's own contribution and the state of the missions. SetTargetMissions needs the clan
 * rules in the catalogue first, as it looks the ids up there.
 */
#include "data/clans/palace_reward_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(Clan9PalaceRewardData);

std::optional<PassportUtil::RewardEntry> Clan9PalaceRewardData::GetRewardData(
    const LocalAnnex& reward) {
  const auto entries = PassportUtil::GetList(reward, true);
  return entries.empty() ? std::nullopt : std::optional(entries.front());
}

std::shared_ptr<Clan9PalaceRewardItem> Clan9PalaceRewardData::CreateItem() {
  return std::make_shared<Clan9PalaceRewardItem>(this);
}

std::shared_ptr<Clan9PalaceRewardItem> Clan9PalaceRewardData::CreateItem(
    const HandlerResponses::ClanMissions9Palace& result) {
  const auto item = CreateItem();
  item->State = StateIn(result);
  return item;
}

Clan9PalaceRewardData::RewardState Clan9PalaceRewardData::StateIn(
    const HandlerResponses::ClanMissions9Palace& result) const {
  const DefinitionHost& host = DefinitionHost::Current();
  const auto& players = result.contributions.playerInfos;
  const auto own =
      std::ranges::find(players, host.UserId(), &HandlerResponses::PalaceContribution::uid);
  // Claims are checked first, since a claimed group can also have all its missions done and would
  // otherwise show as CanCollet. Either source is enough; for a player without an entry the host
  // alone decides.
  if (host.MissionIsCliamed(UniqueId()) ||
      (own != players.end() && std::ranges::count(own->claimGroupIds, UniqueId()) > 0))
    return RewardState::HasCollet;

  // A mission that the answer does not list counts as not done. The type is written as ::UniqueId
  // because the inherited method UniqueId() hides it here.
  const auto isDone = [&](::UniqueId id) {
    return std::ranges::any_of(result.mission, [&](const auto& state) {
      return state.id == id && state.currVal >= state.target;
    });
  };
  // With no targets all_of is true, so such a group can be collected unless it has been claimed.
  return std::ranges::all_of(TargetMissions(), isDone) ? RewardState::CanCollet : RewardState::Lock;
}

void Clan9PalaceRewardData::SetReward(LocalAnnex reward) {
  using enum PassportUtil::PassportRewardItemType;
  // Taken before reward is moved away.
  const auto headline = GetRewardData(reward);
  _reward.Override(std::move(reward));
  if (!headline || !headline->item) return;
  // A headline of a kind outside this list leaves the former picture in place.
  for (const auto pictured : {TankToken, Chests, Patterns, Decals, Drone, Trail}) {
    if (headline->kind == pictured) _taskSprite = headline->Thumbnail();
  }
}

std::vector<UniqueId> Clan9PalaceRewardData::TargetMissions() const {
  std::vector<::UniqueId> ids;
  for (const auto& mission : _targetMissions) ids.push_back(IdOf(mission));
  return ids;
}

void Clan9PalaceRewardData::SetTargetMissions(const std::vector<::UniqueId>& ids) {
  const Def<ClanData>& rules = Catalogue::Current().clan;
  // Leaving before the clear keeps the earlier targets while there is nothing to look the ids up
  // in.
  if (!rules || rules->AllClanMission().empty()) return;
  _targetMissions.clear();
  // The targets keep the order of the ids, and an id given twice is added twice.
  for (const ::UniqueId id : ids) {
    if (auto mission = UniquelyIdentifiedExtensions::FirstOrDefault(rules->AllClanMission(), id))
      _targetMissions.push_back(std::move(mission));
  }
}
