/*
 * Fills a strip with cards for the ammunition that can be bought during a battle, and follows each
 * purchase to its end. Setup pairs every card with a pack, or with none if nothing is sold. A
 * request marks its offer as awaited, and Refresh locks the cards that are awaited or have no
 * pack. Confirmation, failure and time-out all end in Release, which clears the marks and
 * refreshes the strip. Until Setup has supplied the tank, Refresh does nothing.
 */
#include "match/respawn/score_screen_ammo_selector.h"

#include "app/session.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/world/component_class.h"
#include "match/hud/game_hud.h"
#include "profile/local_profile.h"
#include "ui/messages/quick_message_feedback.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleAmmoCard);
REGISTER_COMPONENT(ScoreScreenAmmoSelector);

namespace {

bool IsOfferedInBattle(const Def<AmmoData>& ammo) {
  const User::LocalProfile& player = App::UserProfile();
  // If nothing is equipped, this condition lets all ammunition through; otherwise it must be among
  // the equipped ones. Empty entries are skipped.
  const auto& equipped = player.EquippedAmmos();
  const auto isThis = [&](const auto& item) { return item && item->UniqueId() == IdOf(ammo); };
  return !ammo->Standard() && player.AmmoUnlocked(ammo) && ammo->Rarity() != "Vip" &&
         ammo->Acronym() != "Clan" && ammo->WeaponType() == AccessoryWeapon::Null &&
         (equipped.empty() || std::ranges::any_of(equipped, isThis));
}

// 0 if the pack holds none of this ammunition.
int ShellsIn(const PackItemData& pack, UniqueId ammoId) {
  int shells = 0;
  for (const auto& [ammo, amount] : TankNetwork::AmmoOf(pack)) {
    // Amounts are not added up: if the ammunition were listed with 10 and then 20, the result
    // would be 20.
    if (IdOf(ammo) == ammoId) shells = amount;
  }
  return shells;
}

}  // namespace

void BattleAmmoCard::Wire(Wiring& w) {
  // The base class wires its own part first; this only adds the buy button.
  AmmoCardItem::Wire(w);
  w.Click(_buyInGamePack, [this] { OnClick(true); });
}

void BattleAmmoCard::Lock() {
  if (_buyInGamePack) _buyInGamePack->SetInteractable(false);
}

Def<PackItemData> ScoreScreenAmmoSelector::GetAmmoData(UniqueId ammoId) {
  Def<PackItemData> found;
  for (const Def<PackItemData>& pack : Catalogue::Current().packs) {
    if (pack->Category() == PackCategory::Ammo && pack->InGamePurchase() && ShellsIn(*pack, ammoId))
      found = pack;
  }
  return found;
}

void ScoreScreenAmmoSelector::Setup(TankController& tank) {
  // Kept even if the next line returns, so that Refresh can still read the amounts.
  _controller = &tank;
  if (!App::UserProfile().UnlockedAmmoFilterVIP()) return;
  Utils::RemoveAllChildren(*_container);
  // Cleared together with the children, since the old offers refer to cards that have just been
  // removed.
  _listItem.clear();
  for (const Def<AmmoData>& ammo : Catalogue::Current().ammo) {
    if (!IsOfferedInBattle(ammo)) continue;
    const Def<PackItemData> pack = GetAmmoData(IdOf(ammo));
    BattleAmmoCard& card = Utils::InstantiateListItem(*_ammoCellTemplate, *_container);
    card.SetUp(ammo, tank.UserProfile()->GetAmmoAmount(ammo));
    // Without a pack the card gets a price and a size of 0, and Refresh locks it.
    card.SetUp(pack ? pack->BaseStoreInfo().GetCost(Currency::Hard) : 0,
               pack ? ShellsIn(*pack, IdOf(ammo)) : 0);
    card.OnSelected.Bind(this, &ScoreScreenAmmoSelector::OnPackPurchaseRequest);
    _listItem.push_back({&card, pack});
  }
  Refresh();
}

void ScoreScreenAmmoSelector::Refresh() {
  if (!_controller) return;
  for (const Offer& offer : _listItem) {
    // The card's own refresh enables the button again, so Lock has to come after it.
    offer.card->Refresh(_controller->UserProfile()->GetAmmoAmount(offer.card->Data()));
    if (!offer.pack || offer.awaited) offer.card->Lock();
  }
}

void ScoreScreenAmmoSelector::OnPackPurchaseRequest(const Def<AmmoData>& ammo) {
  const auto offer =
      std::ranges::find(_listItem, ammo, [](const Offer& each) { return each.card->Data(); });
  if (offer == _listItem.end() || !offer->pack) return;
  GameHud& hud = *GameHud::Find();
  // Compares with the price that Setup wrote on the card, while TryPurchasePack checks the pack's
  // own price again.
  if (App::UserProfile().HardCurrency() < offer->card->HardCurrencyAmmount())
    return hud.CurrencyAlertPopup();

  constexpr float kAnswerSeconds = 5;
  // Set before the request and taken back if it was not sent, so that only a request under way
  // keeps the card locked.
  offer->awaited = true;
  if (!hud.TryPurchasePack(offer->pack)) offer->awaited = false;
  Refresh();
  // The HUD runs this time-out, since the strip may be hidden before the answer comes.
  hud.Invoke("AmmoPurchase", kAnswerSeconds, [strip = Ref(this)] {
    // The strip may be gone when the time is up. Null releases every offer, not just the one that
    // started this timer.
    if (strip) strip->OnPackPurchaseFail(nullptr);
  });
}

// The pointer leads into _listItem, so it must not be kept across a Setup, which rebuilds the
// list.
ScoreScreenAmmoSelector::Offer* ScoreScreenAmmoSelector::OfferOf(const Def<PackItemData>& pack) {
  const auto offer = std::ranges::find(_listItem, pack, &Offer::pack);
  return offer == _listItem.end() ? nullptr : &*offer;
}

void ScoreScreenAmmoSelector::OnPackPurchaseConfirmation(const Def<PackItemData>& pack) {
  // The HUD confirms to two strips, and only one that is visible shows the message. The release
  // below happens in both.
  if (const Offer* offer = OfferOf(pack); offer && ActiveInHierarchy()) {
    _quickMessageFeedback->ShowMessage(fmt::format("x{}", offer->card->PackageBulletAmmount()),
                                       offer->card->Object());
  }
  Release(pack);
}

void ScoreScreenAmmoSelector::Release(const Def<PackItemData>& pack) {
  // A given pack frees its own offers and leaves the others waiting. With null the right side is
  // false for each offer, so all are freed.
  for (Offer& offer : _listItem) offer.awaited &= pack && offer.pack != pack;
  Refresh();
}
