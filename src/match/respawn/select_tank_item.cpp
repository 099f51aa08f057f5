/*
 * Shows one slot of the tank choice: a tank with its values, or what state an empty slot is in.
 * ShowSlot is the entry. It sets the index and the tank that the other methods read, clears what
 * the last slot left behind, fills the card and finally applies the round count through SetRound.
 * Clicks are only passed on as the events Chosen and ResetWanted, so the listener decides what
 * happens. A usable tank with a count other than 0 is masked and cannot be chosen.
 */
#include "match/respawn/select_tank_item.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "core/text/time_texts.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "garage/troop/slot_facts.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "match/respawn/tank_availability.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SelectTankItem);

using namespace ui::Theme;
using Factory = TankSlotBuildFactoryManager;

namespace {

// A bounty war lends its own tanks, which stand on the player's battle card.
const User::Profile& Troop() {
  const TankController* own = Session().LocalController();
  // Outside a bounty war, or as long as there is no own tank, the local profile is used.
  return own && Session().IsBountyWarMode() ? own->UserProfile()->Profile() : App::UserProfile();
}

}  // namespace

void SelectTankItem::Wire(Wiring& w) {
  w.OwnClick([this] { Chosen.Raise(*this); });
  w.Click(_resetButton, [this] { ResetWanted.Raise(*this); });
  w.StartsHidden(_emptyPanel, _notAvailablePanel, _dieMask, _selected, _flashAndHighlight,
                 _resetButton, _eightTierBG);
}

bool SelectTankItem::IsUsable() const {
  // In a bounty war any filled slot counts as usable; the usual rules of availability apply
  // elsewhere.
  return Session().IsBountyWarMode() ? _item != nullptr
                                     : !TankAvailability::TankCantUse(_item.get());
}

void SelectTankItem::ShowSlot(int index) {
  const auto& tanks = Troop().EquippedTanks();
  _tankIndex = index;
  // An index past the end hides the card, while an empty entry within the list stays visible. With
  // 5 entries, index 5 is hidden, and an empty entry 4 shows its state.
  _item = index < std::ssize(tanks) ? tanks[index] : nullptr;
  SetActive(index < std::ssize(tanks));
  // Ends the repeated countdown of a slot that was being unlocked, which would otherwise draw over
  // the new content.
  CancelAllInvokes();
  HideHighlight();
  OfferReset(std::nullopt);
  _unlockPanel->SetActive(_item != nullptr);
  _emptyPanel->SetActive(!_item);
  _item ? Setup(*_item) : SetupEmpty();
  _notAvailablePanel->SetActive(_item && !IsUsable());
  // Applies the old count again, because mask and button also depend on whether the new tank is
  // usable.
  SetRound(currentRoundCount);
}

void SelectTankItem::Setup(const TankItem& item) {
  constexpr int kLastPlainTier = 7;
  const TankData& data = *item.Data();
  // Looked up in the player's own inventory, where a lent tank may be missing; its points are then
  // shown as 0.
  const auto owned = App::UserProfile().Inventory().Find<TankItem>(item.UniqueId());
  _tankIcon->SetSprite(item.GarageTumbnail());
  _tankName->SetText(Session().IsBountyWarMode() ? _exclusiveTankKey.GetLocalized()
                                                 : ToUpper(item.Title()));
  _tankTier->SetText(_tierText.GetLocalized(item.Tier()));
  for (const Ref<Text>& label : {_tankName, _tankTier}) label->SetColor(IsUsable() ? kText : kRed);
  _powerValue->SetText(Format("{0:N0}", UIAttributes::CurrentTankPower(item.Mass(), item)));
  _localPointsAmount->SetText(Format("{0:N0}", owned ? owned->TechPoints() : 0));
  _premiumMainBg->SetColor(data.BgColor());
  _topBG->SetColor(Lerp(data.TopColor(), kInk, 0.5f));
  _premiumBG->SetColor(data.TierColor());
  // Marks tiers from 8 on, unless the tank requires premium: tier 7 has no such background, tier 8
  // has it.
  _eightTierBG->SetActive(!data.RequiresPremium() && item.Tier() > kLastPlainTier);
}

void SelectTankItem::SetupEmpty() {
  const TankSlotStatus status = Factory::GetTankSlotStatus(_tankIndex);
  _buildTimeText->SetActive(status == TankSlotStatus::Unlocking);
  switch (status) {
    case TankSlotStatus::Locked:
      return SetupLock();
    case TankSlotStatus::CanUnlock:
      return ShowState(Icon("gear"), _canBuildKey.GetLocalized(), kGreen);
    case TankSlotStatus::Unlocking:
      UpdateUnlockProgres();
      // Calls SetupEmpty again, not just the countdown, so the status is read anew each second.
      // Once it is no longer Unlocking, the card changes by itself and the repetition ends.
      Invoke("UpdateUnlockProgres", 1, [this] { SetupEmpty(); });
      return ShowState(Icon("clock"), _buildingKey.GetLocalized(), kText);
    case TankSlotStatus::CanClaim:
      return ShowState(Icon("check"), _buildCompletedKey.GetLocalized(), kGreen);
    case TankSlotStatus::Unlocked:
      return ShowState(Icon("tank"), _notEquipedKey.GetLocalized(), kFaint);
  }
}

void SelectTankItem::SetupLock() {
  const Def<RankData> rank = Factory::GetUnlockData(_tankIndex).rank;
  // A slot that no rank unlocks gets the plain lock.
  ShowState(rank ? rank->Sprite() : Icon("lock"), DescribeSlot(_tankIndex).text, kFaint);
}

void SelectTankItem::ShowState(Asset<Sprite> icon, std::string text, Color color) {
  _stateIcon->SetSprite(std::move(icon));
  _stateText->SetText(std::move(text));
  _stateText->SetColor(color);
}

void SelectTankItem::UpdateUnlockProgres() {
  // The record is used without a check, so this may run only for a slot that is being unlocked, as
  // in SetupEmpty.
  const HandlerResponses::BuildSolt& record = *Factory::GetRecord(_tankIndex);
  const TimeSpan left =
      record.buildOverTime ? *record.buildOverTime - App::ServerTime() : TimeSpan();
  // At least 1, so that the division below cannot be by zero.
  const double total = std::max(Factory::GetBuildTotalSeconds(record), 1.0);
  _buildTimeText->SetText(Utils::FormatTimeSpanTemp(left));
  // The colour follows the share that is done: with 60 of 240 seconds left, that is 0.75.
  _buildTimeText->SetColor(Factory::GetCountDownColor(1 - left.TotalSeconds() / total));
}

// For a usable tank, a round of 2 shows the mask with a 2, hides the tier and disables the button;
// 0 undoes all three. An unusable tank gets no mask, but its button stays disabled.
void SelectTankItem::SetRound(int round) {
  currentRoundCount = round;
  _dieMask->SetActive(IsUsable() && round != 0);
  _tankTier->SetActive(!_dieMask->ActiveSelf());  // The text of the mask is at the same place.
  _roundCount->SetText(std::to_string(round));
  GetComponent<Button>()->SetInteractable(IsUsable() && round == 0);
}

// Holds until the next SetRound, which sets the button anew.
void SelectTankItem::Lock() { GetComponent<Button>()->SetInteractable(false); }

void SelectTankItem::ToggleChanged(bool isOn) {
  _selected->SetActive(isOn);
  // Stops the previous scaling, so that quick changes of the selection do not work against each
  // other.
  KillTweens(*_card);
  TweenScale(*_card, Vector3(isOn ? 1.1f : 1), 0.15f);
}

// No price withdraws the offer; the old text may stay, as the button that carries it is hidden.
void SelectTankItem::OfferReset(std::optional<int> price) {
  _resetButton->SetActive(price.has_value());
  if (price) _resetPrice->SetText(std::to_string(*price));
}
