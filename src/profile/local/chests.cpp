/*
 * Hands out battle and tutorial chests and keeps track of which slot got a new one. A battle chest
 * is chosen by the running count of chests received, and that count moves on only when the slots
 * accept the prize. Opening the tutorial chest grants its contents straight to the profile, then
 * raises the event and reports it. New chests are found by comparing calls: a slot noted as empty
 * in one call and holding an unopened chest in a later one is new.
 */
#include "core/analytics/events/commerce/chests.h"

#include "core/analytics/events/tutorial.h"
#include "core/utils/numbers.h"
#include "data/chests/chest_rules.h"
#include "data/definition_host.h"
#include "data/gear/power_up_card_data.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "metagame/records/common/chest_rewards.h"
#include "profile/local/state.h"

namespace User {
namespace {

// The current public id is part of both keys, so marks stored under one id are not read under
// another.
std::string NewChestKey() { return "NewChests_" + DefinitionHost::Current().PublicGUID(); }
std::string SeenEmptyKey(int slot) {
  return fmt::format("Null_{}_{}", slot, DefinitionHost::Current().PublicGUID());
}

}  // namespace

UserChestSlots& LocalProfile::ChestSlots() const { return _state->chestSlots; }
int LocalProfile::ChestsReceived() const { return _state->chestsReceived; }
void LocalProfile::SetChestsReceived(int count) { _state->chestsReceived = count; }

Def<ChestData> LocalProfile::GetChest(int count) const { return BattleChest(Data(), count); }

ChestPrize LocalProfile::RewardBattleChest() {
  // Looks up the chest about to be given: with 4 received, this is chest 5.
  const int next = SaturatingAdd(ChestsReceived(), 1);
  const Def<ChestData> chest = GetChest(next);
  if (!chest) return {};
  const ChestPrize prize = ChestSlots().AddPrize(chest);
  // A refused prize leaves the count alone, so the next call offers the same chest again.
  if (prize.Succeeded()) SetChestsReceived(next);
  return prize;
}

ChestPrize LocalProfile::RewardTutorialChest() {
  return ChestSlots().AddPrize(IData::TutorialChest());
}

bool LocalProfile::TutorialChestOpening() const { return _state->tutorialChestOpening; }
void LocalProfile::SetTutorialChestOpening(bool opening) { _state->tutorialChestOpening = opening; }

void LocalProfile::TutorialChestOpenHandler(int timeElapsed) {
  ChestRewards rewards{.softCurrency = Data().TutorialChestSoftAmount(),
                       .hardCurrency = Data().TutorialChestHardAmount(),
                       .techTreePoints = Data().TutorialChestTechTreePoints()};
  for (const auto& [id, amount] : Data().TutorialCards()) {
    const Def<PowerUpCardData> card = IData::PowerUpCards().Get(id);
    if (card) rewards.cards[id] = amount;
    Grant(Inventory(), card, amount);
  }
  AddCurrencies(rewards.softCurrency, rewards.hardCurrency);
  AddEquippedTankTechPoints(rewards.techTreePoints);
  // Raised after the grants, so handlers that read the balances see the new amounts.
  ChestOpened.Raise(0, rewards);
  SetTutorialChestOpening(true);
  ProfileHost::Current().RecordTutorialChestOpened();
  Analytics::FinishClainChest();
  Analytics::TutorialPeriodClainChestSuccess();
  Analytics::OpenChest(IData::TutorialChest(), timeElapsed, rewards);
}

// Answers -1 until a new chest has been recorded.
int LocalProfile::ChestsNewIndex() const { return Service<Settings>().GetInt(NewChestKey(), -1); }

void LocalProfile::SetChestsNewIndex() {
  Settings& settings = Service<Settings>();
  for (int slot = 0; slot < ChestSlots().Count(); ++slot) {
    const std::string seenEmpty = SeenEmptyKey(slot);
    const auto& chest = ChestSlots()[slot];
    if (!chest) {
      // Only the presence of this key is ever tested, so its own name serves as the value.
      settings.SetString(seenEmpty, seenEmpty);
    } else if (!chest->OpenTime() && settings.HasKey(seenEmpty)) {
      // If slot 2 was noted as empty and now holds a chest without an open time, the note is
      // dropped and 2 is stored. When several slots have filled since the last call, the highest
      // one remains.
      settings.DeleteKey(seenEmpty);
      settings.SetInt(NewChestKey(), slot);
    }
  }
}

}  // namespace User
