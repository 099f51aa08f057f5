/*
 * Shows the current battle pack as a card and lets the player pay to open it. Sync events lead to
 * Setup, which reads the pack from the manager, fills in the texts and picks one state; SetState
 * turns that state into colours and visible parts. Between events, OnFrame notices when a full
 * pack is no longer loaded. BattlePackStore owns a single card, made from its template once the
 * manager has loaded.
 */
#include "garage/battle_pack/battle_pack_list_item.h"

#include "app/menus/description_popups.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "data/chests/crates.h"
#include "data/gear/unlimited_energy_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "garage/battle_pack/battle_pack_window.h"
#include "garage/chests/chest_contents.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattlePackListItem);
REGISTER_COMPONENT(BattlePackStore);

void BattlePackListItem::Wire(Wiring& w) {
  w.Click(_mainButton, &BattlePackListItem::ConfirmOpenBattlePack);
  w.Click(_descriptionButton, &BattlePackListItem::OpenDescriptionPopup);
}

void BattlePackListItem::OnCreated() {
  App::ServerSyncDone().Bind(this, &BattlePackListItem::Setup);
  App::BattlePackManager().BattlePackSynced.Bind(this, &BattlePackListItem::Setup);
  App::BattlePackManager().BattlePackReloaded.Bind(this, &BattlePackListItem::Setup);
}

void BattlePackListItem::Setup() {
  const auto* pack = App::BattlePackManager().CurrentPack();
  if (!pack) return SetState(State::NotSynced);
  ShowPrizes();
  _levelText->SetText(_levelKey.GetLocalized(pack->Level));
  _sliderProgress->ShowShare(pack->FillPercentage(),
                             Format("{0:N0}/{1:N0}", pack->Points, pack->PointsToOpen()));
  // Filled in for any pack; SetState decides afterwards whether the button is visible.
  _mainButton->Show({.currency = Currency::Hard,
                     .amount = pack->CostToOpen(),
                     .caption = _openKey.GetLocalized()});
  // FullAt is read only for a full pack, and SetState hides the countdown in the other states.
  if (pack->IsFull())
    _expiresPanel->CountTo(*pack->FullAt + TimeSpan::FromSeconds(pack->Metadata->ExpirationTime()));
  // Fullness is tested first, so a full pack that can also be opened gets the full look.
  SetState(pack->IsFull()        ? State::FullLoad
           : pack->CanBeOpened() ? State::CanOpen
                                 : State::CantOpenYet);
}

// Needs a current pack, which Setup has checked before calling.
void BattlePackListItem::ShowPrizes() {
  const BattlePackManager::BattlePack& pack = *App::BattlePackManager().CurrentPack();
  const BattlePackData::BattlePackPrizes& prizes = pack.Metadata->Prizes();
  const Def<ChestData> chest = CrateOf(prizes);
  const auto energy = Catalogue::Current().unlimitedEnergyPacks.Get(prizes.unlimitedEnergy);
  // A pack without an energy prize counts as 0 hours, which hides its row below.
  const double hours = energy ? energy->Duration().TotalHours() : 0;
  _contents->Show(chest);
  // Hard currency grows with the fill: a prize of 25 at half fill shows 12. Visibility depends on
  // the whole prize, so an empty pack shows 0 instead of losing the row. The other prizes do not
  // scale.
  ShowChestRow(*_hardCurrencyText,
               Format("{0}", TruncateToInt(pack.FillPercentage() * prizes.hardCurrency)),
               prizes.hardCurrency > 0);
  ShowChestRow(*_techPointText, Format("{0}", prizes.techTreePoints), prizes.techTreePoints > 0);
  ShowChestRow(*_unlimitedEnergyText, Rewards::HoursText(hours), hours > 0);
}

void BattlePackListItem::SetState(State state) {
  _state = state;
  const bool full = state == State::FullLoad;
  _body->SetActive(IsActive());
  _face->SetColor(full                      ? _backgroundFull
                  : state == State::CanOpen ? _backgroundOpenable
                                            : _backgroundEmpty);
  // NotSynced and Expired show neither the main button nor the locked one.
  _mainButton->SetActive(full || state == State::CanOpen);
  _lockedButton->SetActive(state == State::CantOpenYet);
  _expiresPanel->SetActive(full);
  for (const Ref<SceneObject>& mark : {_packGlow, _fullPackBanner, _borderFull})
    mark->SetActive(full);
}

void BattlePackListItem::OnFrame() {
  // Leaving FullLoad makes this happen once; the card then stays expired until an event runs Setup
  // again.
  if (_state == State::FullLoad && !App::BattlePackManager().HasLoaded()) SetState(State::Expired);
}

void BattlePackListItem::ConfirmOpenBattlePack() {
  const auto* pack = App::BattlePackManager().CurrentPack();
  // The pack can change between the drawing of the button and the press, so its condition is
  // checked again.
  if (!pack || !pack->CanBeOpened()) return;
  ui::Sounds().PlayPopUpOpen();
  const int cost = pack->CostToOpen();
  // Checked before the question, so a player who cannot pay is sent to the shortage notice and
  // never asked to confirm.
  if (App::UserProfile().HardCurrency() < cost)
    return App::ShowShortage(Currency::Hard, cost, "BattlePackListItem");
  const std::string question =
      LocalizationKey("purchase.openNow")
          .GetLocalized(LocalizationKey("battlePack.title").GetLocalized());
  // Captures the id and not the pointer, since the manager may replace the pack before the player
  // answers. Comparing ids also keeps a confirmation for one pack from opening its successor.
  Store::ConfirmAnyAmount(question, cost, Currency::Hard, [id = pack->Id] {
    // The pack may have expired while the player was being asked.
    const auto* now = App::BattlePackManager().CurrentPack();
    if (now && now->Id == id) ui::Get<BattlePackWindow>()->OpenBattlePack();
  });
}

void BattlePackListItem::OpenDescriptionPopup() {
  App::OpenDescriptionPopup(App::DescriptionType::BattlePack);
}

void BattlePackStore::OnCreated() {
  App::ServerSyncDone().Bind(this, &BattlePackStore::OnSynced);
  App::BattlePackManager().BattlePackSynced.Bind(this, &BattlePackStore::OnSynced);
  // Covers a pack that was loaded before this object was created, for which no event may follow.
  OnSynced();
}

void BattlePackStore::OnSynced() {
  // Until the manager has loaded, no card is made; an existing card is left to its own handlers.
  if (App::BattlePackManager().HasLoaded()) Setup();
}

void BattlePackStore::Setup() {
  // Made at most once, and later syncs reuse the same card.
  if (!_entry) _entry = &Instantiate(*_template, &Object());
  _entry->SetActive(true);
  _entry->Setup();
}
