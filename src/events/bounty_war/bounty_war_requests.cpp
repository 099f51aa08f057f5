// The requests that only a bounty war has: its suits, its loadout and its double battles. Each is
// answered with the whole loadout.
#include "app/menus/claim.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace {

struct Purchase {
  const char* kind;
  UniqueId first, second;
};

template <class Suit>
Def<Suit> Find(const std::vector<Def<Suit>>& suits, UniqueId id) {
  const auto found = std::ranges::find(suits, id, [](const auto& suit) { return IdOf(suit); });
  return found == suits.end() ? Def<Suit>() : *found;
}

void Pay(const BountyWarPricedSuitData& suit, const Purchase& bought) {
  User::LocalProfile& player = App::UserProfile();
  player.SetHardCurrency(player.HardCurrency() - suit.Price());
  Analytics::SendCurrencyConsumeThinkingLogEvent(bought.kind, suit.UniqueId(), bought.first,
                                                 suit.Price(), bought.second);
}

// The id is looked up in all four lists, and an id found in none of them costs nothing. front()
// reads a suit's first item, so no suit may be empty.
void PayForSuit(ChampionshipData& war, const BountyWarExtendData& store, UniqueId id) {
  if (const auto suit = Find(store.StoreAmmoDatas, id)) {
    const UniqueId ammo = IdOf(suit->Ammos().front().Ammo);
    // TakeLoadout has run before this, so the slots may already hold the ammo from the server's
    // answer. It must not be equipped twice.
    if (!std::ranges::count(war.Slots(HandlerResponses::BountyItemType::Ammo), ammo))
      war.EquipAmmo(ammo);
    Pay(*suit, {"ammo", ammo});
  }
  if (const auto suit = Find(store.StoreDecorateDatas, id)) {
    const auto& customs = suit->Customs();
    Pay(*suit, {"decorate", IdOf(customs.front().Custom),
                customs.size() > 1 ? IdOf(customs[1].Custom) : UniqueId()});
  }
  if (const auto suit = Find(store.StoreDroneDatas, id))
    Pay(*suit, {"drone", IdOf(suit->Drones().front().Drone)});
  if (const auto suit = Find(store.StorePowerUpCardDatas, id))
    Pay(*suit, {"card", IdOf(suit->PowerUpCards().front().Card)});
}

}  // namespace

// If several changes are under way, the earlier answers don't contain the later changes. So only
// the last answer replaces the loadout. The stock is always taken over, because only the server
// changes it.
void ChampionshipManager::TakeLoadout(
    UniqueId championshipId,
    const std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>& answer) {
  // The count goes down for a null answer too: each task that raised it must come here exactly
  // once, or the loadout would never be replaced. With two requests, answer A leaves the count at
  // 1 and only its stock is used. If the second request then fails, the count is 0 and the kept A
  // replaces the loadout.
  --_loadoutRequests;
  const ChampionshipPtr war = GetById(championshipId);
  if (answer) _loadoutAnswer = answer;
  if (!war || !_loadoutAnswer) return;
  if (_loadoutRequests == 0)
    war->SetBattleInfo(*std::exchange(_loadoutAnswer, nullptr));
  else if (answer && war->battleInfo)
    war->battleInfo->stock = answer->stock;
}

bool ChampionshipManager::BountyWarBuySuit(UniqueId championshipId, UniqueId suitId) {
  if (_buySuitTask.IsRunning()) return false;
  _boughtSuit = suitId;
  _buySuitTask = Start(BountyWarBuySuitTask(championshipId, suitId));
  return true;
}

UniqueId ChampionshipManager::SuitInPurchase() const {
  // The task is tested and not just the id, because a purchase that gets no lock ends without
  // clearing _boughtSuit.
  return _buySuitTask.IsRunning() ? _boughtSuit : UniqueId();
}

Routine ChampionshipManager::BountyWarBuySuitTask(UniqueId championshipId, UniqueId suitId) {
  // Remembered before the wait, because another player may be signed in when the answer comes, and
  // their balance must not be charged.
  const UniqueId player = App::UserProfile().PublicId();
  const auto lock = App::ClaimLock::Take(*this, "bounty war suit", nullptr, false);
  if (!lock) co_return;
  // Raised only once the lock is held, because the early return above never reaches TakeLoadout to
  // lower it again.
  ++_loadoutRequests;
  const auto request =
      co_await App::GetMetagameHandlerClient().BountyWarBuySuit(championshipId, suitId);
  const auto answer = request->ResultOr(nullptr);
  // The order matters: PayForSuit reads the slots of the new loadout, and _boughtSuit is cleared
  // before the events, so their listeners no longer see the suit as being bought.
  TakeLoadout(championshipId, answer);
  _boughtSuit = {};
  if (!answer) {
    lock->Fail([&] { BuySuitFailed.Raise(suitId); });
    lock->SettleLostAnswer();
    co_return;
  }
  const ChampionshipPtr war = GetById(championshipId);
  if (war && war->Extend() && App::UserProfile().PublicId() == player)
    PayForSuit(*war, *war->Extend(), suitId);
  BuySuitSuccess.Raise(suitId);
}

void ChampionshipManager::BountyWarEquipSuit(HandlerResponses::BountyItemType kind,
                                             UniqueId championshipId,
                                             const std::vector<UniqueId>& itemIds) {
  // The task takes its own copy of the ids, because the caller's vector may be gone while the
  // coroutine waits.
  Start(EquipSuitTask(kind, championshipId, itemIds));
}

// If the server refuses the change, the client keeps it until the next refresh.
Routine ChampionshipManager::EquipSuitTask(HandlerResponses::BountyItemType kind,
                                           UniqueId championshipId, std::vector<UniqueId> itemIds) {
  ++_loadoutRequests;
  const auto request =
      co_await App::GetMetagameHandlerClient().SetEquipSuitIds(kind, championshipId, itemIds);
  const auto answer = request->ResultOr(nullptr);
  TakeLoadout(championshipId, answer);
  if (answer) EquipSuitSuccess.Raise(kind);
}

void ChampionshipManager::BountyWarSetIsDouble(UniqueId championshipId, bool active) {
  Start(SetIsDoubleTask(championshipId, active));
}

Routine ChampionshipManager::SetIsDoubleTask(UniqueId championshipId, bool active) {
  // Sets the switch and gives back its former value, or false if there is no war or loadout. The
  // war is looked up at each call, because it may have changed during the request.
  const auto show = [this, championshipId](bool isDouble) {
    const ChampionshipPtr war = GetById(championshipId);
    return war && war->battleInfo && std::exchange(war->battleInfo->isDouble, isDouble);
  };
  // The change shows before the server answers. Going from off to on, before is false, so a failed
  // request turns it off again.
  const bool before = show(active);
  ++_loadoutRequests;
  const auto request = co_await App::GetMetagameHandlerClient().SetIsDouble(championshipId, active);
  const auto answer = request->ResultOr(nullptr);
  TakeLoadout(championshipId, answer);
  if (!answer) show(before);
  (answer ? SetIsDoubleSuccess : SetIsDoubleSuccessFailed).Raise();
}

// Returns the request itself. It neither raises _loadoutRequests nor calls TakeLoadout, so the
// answer is left to the caller.
TaskPtr<std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>>
ChampionshipManager::UpdateEquipTechIds(UniqueId championshipId,
                                        const std::vector<UniqueId>& techIds) {
  return App::GetMetagameHandlerClient().SetEquipSuitIds(HandlerResponses::BountyItemType::Tech,
                                                         championshipId, techIds);
}
