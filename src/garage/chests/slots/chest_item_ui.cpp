/*
 * Shows one chest slot as a card and keeps it in step with the player's profile. `SetUp` assigns
 * the chest and starts loading its crate; `CurrentState` derives the state from the held record
 * and the crate, and `RefreshState` turns it into visible parts. `OnFrame` compares the two on
 * every frame, so changes in the profile reach the card without a call. Taps leave as
 * `EventOpenChest` or open the premium offer.
 */
#include "garage/chests/slots/chest_item_ui.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/assets/asset_manager.h"
#include "data/chests/crate_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/definition_host.h"
#include "engine/base/log.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChestItemUI);

namespace {

// In degrees, to either side of the end of the dial.
constexpr float kNeedleTremble = 2;

// Null both for a slot outside the list, such as the initial -1, and for an empty one.
const HeldChest* HeldIn(int slot) {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  return slot >= 0 && slot < slots.Count() ? slots[slot].get() : nullptr;
}

}  // namespace

void ChestItemUI::Wire(Wiring& w) {
  w.OwnClick(&ChestItemUI::OnTapped);
  w.StartsHidden(_missionTip, _emptyMissionTip, _burstLight);
}

void ChestItemUI::SetUp(const Def<ChestData>& chestItem, int slot) {
  _slot = slot;
  // Loading starts only when the chest changes, so repeated calls with the same one just refresh
  // the card.
  if (chestItem != std::exchange(_chestItem, chestItem)) {
    _getChestTask = nullptr;
    // The crate of a chest that has just been opened stays until its rewards have been shown.
    if (chestItem) RemoveCrate();
    if (chestItem && chestItem->CrateData()) {
      _getChestTask =
          AssetSystem::AssetManager::LoadBundlesTask(chestItem->CrateData()->AssetsToDownload());
      // The card may be enabled already, in which case the engine's own call has passed; if it is
      // hidden, that call will start the crate later.
      OnEnabled();
    }
  }
  RefreshState();
}

void ChestItemUI::OnEnabled() {
  // Needs a load task, no crate yet and a card that is visible in the hierarchy.
  if (_getChestTask && !_chest && ActiveInHierarchy()) Start("Crate", PlaceCrate());
}

// The order of the tests matters. A crate without a held chest is `Opened` even in the VIP slot,
// and a chest held there keeps its normal states when the player has no VIP. A chest without an
// open time has not begun to unlock.
ChestItemUI::ChestState ChestItemUI::CurrentState() const {
  const HeldChest* held = _chestItem ? HeldIn(_slot) : nullptr;
  if (!held && _chest) return ChestState::Opened;
  if (!held)
    return _slot == kVipSlot && !App::UserProfile().HasVip() ? ChestState::Premium
                                                             : ChestState::Empty;
  if (!held->OpenTime()) return ChestState::Normal;
  return held->Delivering() ? ChestState::Delivering : ChestState::WaitingForClaim;
}

void ChestItemUI::RefreshState() {
  using enum ChestState;
  _state = CurrentState();
  // The three excluded states are those without a held chest. `holds` therefore implies that
  // `_chestItem` is set, which the code below relies on.
  const bool holds = _state != Empty && _state != Premium && _state != Opened,
             ready = _state == WaitingForClaim;
  const bool tutorial = holds && _chestItem->Tutorial();
  if (holds) {
    chestName->SetText(_chestItem->Title());
    chestIcon->SetSprite(_chestItem->Thumbnail());
    _face->SetColor(ColorOfChest(_chestItem));
  } else {
    // The key joins slot and player id, so slot 2 of one player does not touch that of another.
    Service<Settings>().DeleteKey(
        fmt::format("{}_{}", _slot, DefinitionHost::Current().PublicGUID()));
  }
  _face->SetActive(holds);
  const bool opened = _state == Opened && !_openingChest;
  textBg->SetActive(holds || opened);
  textBg->SetColor(ready ? _readyColor : _waitingColor);
  _opened->SetActive(opened);
  chestName->SetActive(holds);
  // The picture stands in for a crate that is still being loaded.
  chestIcon->SetActive(holds && !_stand);
  _crate->SetActive(_stand != nullptr);
  // The animation is started or stopped only when readiness changes; otherwise each refresh would
  // start it again.
  if (ready != std::exchange(_shakes, ready))
    ready ? ui::Animate(*_crateStage, "wiggle") : ui::StopAnimating(*_crateStage);
  _sweepAwayThoroughly->SetActive(ready);
  _empty->SetActive(_state == Empty);
  _premium->SetActive(_state == Premium);
  _premiumChestBg->SetActive(holds && _slot == kVipSlot && App::UserProfile().HasVip());
  _unlock->SetActive(_state == Normal);
  _open->SetActive(ready);
  _timer->SetActive(_state == Delivering && !tutorial);
  _free->SetActive(_state == Delivering && tutorial);
  _unlocking->SetActive(_state == Delivering || ready);
  _possibleAction->SetActive(ready);
  RefreshTip();
  RefreshNewMark();

  SetNeedle(ready ? _arrowRange.Max : _arrowRange.Min);
  if (_state == Delivering) {
    // Remembered so that `OnFrame` can notice a new delivery time and start the countdown afresh.
    _countsTo = HeldIn(_slot)->DeliverTime();
    ui::StartCountdown(_timer, _countsTo,
                       {.ticked = [this](TimeSpan left) { ShowTimeLeft(left); }});
  }
  UpdateAlert.Raise();
  Log::Debug("<color=#00ff00>slot:{},chestTitle:{},chestState:{}</color>", _slot,
             _chestItem ? _chestItem->Title() : "chestItem=null", EnumName(_state));
}

void ChestItemUI::ShowTimeLeft(TimeSpan left) {
  // A countdown may tick once more after the state has moved on, and must not move the needle
  // then.
  if (_state != ChestState::Delivering) return;
  const double full = _chestItem->BaseStoreInfo().DeliveryTime().TotalSeconds();
  // The share of the time still left. With Min 120 and Max -120, 900 of 3600 seconds left give
  // 0.25 and put the needle at -60. A chest without a delivery time counts as finished.
  const float share = full > 0 ? Clamp01(static_cast<float>(left.TotalSeconds() / full)) : 0;
  SetNeedle(Lerp(_arrowRange.Max, _arrowRange.Min, share));
}

void ChestItemUI::SetNeedle(float degrees) {
  _arrow->Object().SetLocalEulerAngles({0, 0, degrees});
}

void ChestItemUI::OnFrame() {
  if (_slot < 0) return;
  // The crate of an opened chest is kept while the view shows its rewards, and cleared once that
  // view is closed or does not exist.
  if (_state == ChestState::Opened && !_openingChest) {
    const auto view = ui::Find<ChestOpeningView>();
    if (!view || !view->IsOpen()) ClearAway();
  }
  // Help from the clan shortens the unlocking.
  const bool sooner = _state == ChestState::Delivering && HeldIn(_slot) &&
                      HeldIn(_slot)->DeliverTime() != _countsTo;
  if (CurrentState() != _state || sooner) RefreshState();
  if (_state == ChestState::WaitingForClaim)
    SetNeedle(_arrowRange.Max + Random::Shared().Range(-kNeedleTremble, kNeedleTremble));
  // Depends on the other slots too, whose changes do not refresh this card, so it is set on every
  // frame.
  if (_state == ChestState::Normal)
    _possibleAction->SetActive(!App::UserProfile().ChestSlots().IsAnyChestDelivering());
}

void ChestItemUI::RefreshNewMark() {
  _normalhighlightll->SetActive(_state == ChestState::Normal &&
                                App::UserProfile().ChestsNewIndex() == _slot);
}

void ChestItemUI::DisableTip() { _normalHighlight->SetActive(false); }

void ChestItemUI::HoldTip(bool held) {
  _tipIsHeld = held;
  RefreshTip();
}

void ChestItemUI::RefreshTip() {
  // The state is tested first: `Normal` guarantees a chest, without which `_chestItem` could not
  // be read.
  _normalHighlight->SetActive(_state == ChestState::Normal && _chestItem->Tutorial() &&
                              !_tipIsHeld);
}

// Only the chosen hand is switched, so hiding one takes the same `hasChest` as showing it.
void ChestItemUI::ShowMissionTip(bool shown, bool hasChest) {
  (hasChest ? _missionTip : _emptyMissionTip)->SetActive(shown);
}

void ChestItemUI::OnTapped() {
  if (_state == ChestState::Empty)
    App::GameEventsController().PlainTextPrompt(LocalizationKey("chests.emptyHint").GetLocalized());
  // Both calls test the state themselves. A premium slot holds no chest, so at most one of them
  // acts.
  ShowPremiumPopup();
  ChestClicked();
}

void ChestItemUI::ChestClicked() {
  if (!_chestItem || !HeldIn(_slot)) return;
  // A chest that is unlocking or ready still raises the event, but with false, as does one that
  // must wait for another slot.
  EventOpenChest.Raise(_slot, _state == ChestState::Normal &&
                                  !App::UserProfile().ChestSlots().IsAnyChestDeliverInProgress());
}

void ChestItemUI::ShowPremiumPopup() {
  if (_state != ChestState::Premium) return;
  // The screen is opened before the offer on it is set up.
  App::ScreenManager()->AppendScreen(Screens::PremiumScreen);
  ui::Get<SubscriptionOfferPopUp>()->Init(SubscriptionOfferPopUp::PopUpType::Chests,
                                          "PowerUpsScreen");
}
