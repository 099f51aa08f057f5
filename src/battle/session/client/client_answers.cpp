// A room's answers to the player's requests, and the message that ends the match. The room has
// recorded all purchases and uses already, and the local profile follows it.
#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_body.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/new_mission_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

using namespace TankNetwork;

namespace {

// Takes one of these cards out of the local inventory. If that was the last one, the slot is
// emptied too, so that it doesn't go on offering a card the player no longer has: with two cards
// the slot stays as it is, with one it is cleared.
void SpendOwnCard(const PowerUpCardData& card, int slot) {
  User::LocalProfile& player = *User::LocalProfile::Current();
  const auto item = player.Inventory().Find<PowerUpCardItem>(card.UniqueId());
  player.Inventory().TryRemove(item, 1);
  if (player.Inventory().GetAmount(item) < 1) player.SetPowerUpCardSlot(nullptr, slot, false);
}

// An item that had to be created here is not in the inventory yet, so the caller must hand it to
// `Set` or `Add`. `ammo` must not be null, since it is dereferenced when nothing is held.
std::shared_ptr<AmmoItem> OwnAmmo(User::Inventory& inventory, const Def<AmmoData>& ammo) {
  const auto held = inventory.Find<AmmoItem>(IdOf(ammo));
  return held ? held : ammo->CreateItem();
}

// `card` tells what the player has brought and fired, as this client knows it. He may have got more
// shells after the room had read his profile, and he keeps those.
void SettleAmmunition(const BattleStats& stats, const BattleProfile& card) {
  User::Inventory& inventory = User::LocalProfile::Current()->Inventory();
  for (const auto& [id, used] : stats.consumedAmmo) {
    const Def<AmmoData> ammo = TankNetworkManager::Ammo().Get(id);
    // The room counts locked shells as 0, but the player still owns them.
    const bool stayedHome = used.original == 0 && used.purchased == 0;
    // An id that the catalogue doesn't know gives a null definition, and standard shells are not
    // settled at all.
    if (!ammo || ammo->Standard() || stayedHome) continue;
    const auto own = OwnAmmo(inventory, ammo);
    // What the inventory holds beyond the battle profile was got in the meantime. With 25 in the
    // inventory, 20 on the card and a final count of 12 from the room, 5 were got and 12 + 5 = 17
    // are kept. If the inventory holds fewer than the card, the difference counts as 0 and takes
    // nothing away.
    const int got = std::max(inventory.GetAmount(own) - card.GetAmmoAmount(ammo), 0);
    inventory.Set(own, std::max(used.Final(), 0) + got);
  }
}

}  // namespace

// A refusal leaves `tank` null, so no card is consumed and only the HUD is told. The same happens
// if the profile yields no card for the slot.
void TankNetworkManager::OnPowerUpActivation(const PowerUpActivationResponse& answer) {
  TankController* tank = answer.activated ? LocalController() : nullptr;
  if (const auto card = tank ? tank->UserProfile()->ConsumeCard(answer.slot) : nullptr) {
    BattleHost::Current().UpDateNewMissionProgress(NewMissionType::NEWUSEPROP, card->Tier());
    // A card that the bounty war stock has paid for must not be taken from the player's own
    // inventory as well.
    if (!SpendBountyWarStock(IdOf(card))) SpendOwnCard(*card, answer.slot);
    tank->UseCard(card);
    tank->UserProfile()->Stats().AddCard(IdOf(card), answer.slot);
  }
  // This runs for refusals too, since the HUD has to learn of either outcome.
  Hud().ConfirmPowerUpActivation(answer.slot, answer.activated, answer.time);
}

// An id that isn't in the catalogue ends as a failure as well, so the HUD's failure method can get
// a null pack.
void TankNetworkManager::OnPackPurchased(const PackPurchaseResponse& answer) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(answer.packId);
  if (!answer.purchased || !pack) return Hud().OnPackPurchaseFail(pack);
  DeliverLocalPack(*pack);
  Hud().OnPackPurchaseConfirmation(pack);
}

// The pack goes to the battle profile and to the local inventory. `SettleAmmunition` later
// compares the shells of these two, so a change to one side alone would shift its result. Without
// a tank only the inventory is filled.
void TankNetworkManager::DeliverLocalPack(const PackItemData& pack) {
  if (const TankController* tank = LocalController()) tank->UserProfile()->Claim(pack);
  User::Inventory& inventory = User::LocalProfile::Current()->Inventory();
  for (const auto& [ammo, amount] : AmmoOf(pack)) {
    if (amount > 0) inventory.Add(OwnAmmo(inventory, ammo), amount);
  }
}

void TankNetworkManager::OnRevenge(const RevengeResponse& answer) {
  const TankController* tank = LocalController();
  if (!answer.purchased || !tank) return Hud().OnRevengePurchaseFail();
  // The answer carries the new count itself, not an increase, so it replaces the old one.
  tank->UserProfile()->SetRevengeCount(answer.revengeCount);
  Hud().OnRevengePurchaseConfirmation(answer.revengeCost);
  // The shield's definition may be null. The text is then empty, as it is for a shield without a
  // description, and no accolade is shown.
  const Def<PowerUpCardData>& shield = Catalogue::Current().revengeShieldData;
  if (const std::string effect = shield ? shield->UseEffectDescription() : ""; !effect.empty())
    Hud().ShowAccolade(KillAccolades::UseProps, 0, effect, 0);
}

void TankNetworkManager::OnChangeEquippedTank(const ChangeEquippedTankEvent& event) {
  TankController* who = TankControllerFromId(event.whoId);
  if (!who) return;
  // The index must change before the visual is loaded, because the load below asks `Tank()` for
  // the data of the tank now equipped.
  who->ChangeEquippedTankByIndex(event.index);
  if (who->IsLocalPlayer()) who->InitNormalSubWeaponAmmo();
  Start(LoadTankVisual(who->Position(), who, who->Tank()->Data()));
  Hud().OnUpdateEnergyBar(*who);
  Hud().OnUpdateSubWeaponInfo(*who);
  if (const auto* body = dynamic_cast<TankBody*>(&who->TankVisual()))
    body->Customs().ReShowPatterEffectLight(true);
}

void TankNetworkManager::OnBattleFinished(const MatchResult& result) {
  if (!GameRules()) return;
  const Ranking scores(result.finalScores.begin(), result.finalScores.end());
  if (auto* status = World::Current().FindFirst<GameStatus>()) status->UpdateScores(scores);
  if (const TankController* tank = LocalController()) {
    // This has to come before `SetStats`, while the profile still holds this client's own view of
    // the battle. A bounty war leaves the player's own shells alone.
    if (!IsBountyWarMode()) SettleAmmunition(result.stats, *tank->UserProfile());
    tank->UserProfile()->SetStats(result.stats);
  }
  // The end of the match is announced even if the player has no tank at that moment.
  NotifyTimeout(false, result.teamA, result.teamB, scores, result.randomSeed);
}
