/*
 * Announces the current championship or bounty war in a tip popup and fills the window with the
 * rules. For the right panel, two functions look up their championship, hand it to Setup and
 * return the popup, or return an empty reference if there is none. Show then draws the dates, the
 * check box, the discount and the main prize. The check box is saved as soon as it is clicked, but
 * the gate that keeps the popup away is set only when the popup is disabled.
 */
#include "events/championship/popups/championship_tip_popup.h"

#include "app/services.h"
#include "app/shared/show_rules.h"
#include "core/analytics/events/competition.h"
#include "core/utils/prices.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/championship/championship_texts.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/right_panel/right_panel_popups.h"
#include "platform/localization/time_localization.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipTipPopup);
REGISTER_COMPONENT(ChampionshipRulesWindow);

namespace {

AnyRef FilledChampionshipTip() {
  const auto championship = App::ChampionshipManager().BaseChampionship();
  if (!championship) return {};
  const Ref<ChampionshipTipPopup> popup = ui::Get<ChampionshipTipPopup>();
  popup->Setup(championship);
  return popup;
}

AnyRef FilledBountyWarTip() {
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  if (!war) return {};
  // Fetched by its key, because the type alone leads to the championship's popup.
  const Ref<ChampionshipTipPopup> popup = BountyWarTipPopup.Get();
  popup->Setup(war);
  return popup;
}

RIGHT_PANEL_POPUP(ChampionshipTip, FilledChampionshipTip);
RIGHT_PANEL_POPUP(BountyWarTip, FilledBountyWarTip);

}  // namespace

void ChampionshipTipPopup::Wire(Wiring& w) {
  w.Changed(_toggle, &ChampionshipTipPopup::ClickToggle);
  w.Control("Go", &ChampionshipTipPopup::GoToChampionshipWindow);
  // ShowDiscount runs only for a bounty war, so these panels have to start hidden for a
  // championship.
  w.StartsHidden(_discountLabelPanel, _discountPanel);
}

// Championships and bounty wars have separate keys, so ticking the box for one leaves the other
// alone.
std::string ChampionshipTipPopup::SaveKey() const {
  return IsBountyWar() ? App::BountyWarTipSaveKey() : App::ChampionshtipTipSaveKey();
}

void ChampionshipTipPopup::Show() {
  Window::Show();
  // Setup may not have been called, and then there is nothing to draw.
  if (!_championship) return;
  _timeText->SetText(Utils::DayText(_championship->displayDate) + "～" +
                     Utils::DayText(_championship->removalDate));
  selectIsOn = Service<Settings>().GetInt(SaveKey()) != 0;
  // Set silently, because this only restores the saved state and is not a click to be stored
  // again.
  _toggle->SetIsOnSilently(selectIsOn);
  if (IsBountyWar()) {
    Analytics::SendTipPopThinkingLogEvent();
    ShowDiscount();
  } else {
    Analytics::ChampionshipBegainTipPopLogEvent();
  }
  const Def<TokenData> fragment = _championship->RewardCommanderFragment();
  // Layouts may lack the text or the image. Both are filled together, so if one is missing the
  // other is left as it is.
  if (!fragment || !_jackpotText || !_commanderImg) return;
  _jackpotText->SetText(fragment->Title());
  _commanderImg->SetSprite(fragment->Thumbnail());
}

// The factor multiplies the entry price: at 1 or more there is no discount and both panels are
// hidden, close to 0 the entry is free, and in between the percentage is shown.
void ChampionshipTipPopup::ShowDiscount() {
  const float factor = _championship->EntryDiscount();
  _discountLabelPanel->SetActive(factor < 1);
  _discountPanel->SetActive(factor < 1);
  if (factor >= 1) return;
  // Compares with a small tolerance instead of exact zero: 0.000001 counts as free, 0.01 still
  // shows a percentage.
  if (std::abs(factor) < 1e-5f) {
    _discountLabelText->SetText(_freeLabelKey.GetLocalized());
    return _discountText->SetText(_freeKey.GetLocalized());
  }
  const int percent = Utils::DiscountPercent(factor);
  _discountLabelText->SetText(_discountLabelKey.GetLocalized(percent));
  _discountText->SetText(_discountKey.GetLocalized(percent));
}

void ChampionshipTipPopup::ClickToggle(bool isOn) {
  // Kept in the field as well, because SetPopup reads it when the popup is disabled.
  selectIsOn = isOn;
  Service<Settings>().SetInt(SaveKey(), isOn);
  Log::Debug("<color=#ff0000>今日是否,不在提示:{}</color>", isOn);
}

void ChampionshipTipPopup::OnDisabled() {
  Window::OnDisabled();
  // Quitting the game disables the popup too, and the gate is then left untouched.
  if (!World::Current().IsQuitting()) SetPopup();
}

// With the check box on, the popup stays away until tomorrow.
void ChampionshipTipPopup::SetPopup() {
  if (!selectIsOn) return;
  const std::string gate(IsBountyWar() ? RightPanelPopups::kBountyWarGate
                                       : RightPanelPopups::kChampionshipGate);
  // The date is moved only while the gate still lets the popup through. The same gate name has to
  // be used for the check and for the new date.
  if (!App::IsEnable(
          gate, IsBountyWar() ? NextPopupLimit::BountyWar : NextPopupLimit::ChampionshipTipPop))
    return;
  App::SetDayDate(gate, 1);
  Log::Debug("<color=#ff0000>今日不在弹出</color>");
}

void ChampionshipTipPopup::GoToChampionshipWindow() {
  App::ScreenManager()->Close(this);
  // Closing doesn't clear the championship, so it can still decide where to go.
  if (IsBountyWar()) return BountyWarRegistrationWindow::Open();
  ui::Get<ModeSelectWindow>()->OpenChampionship();
}

// The rules are built anew each time the window is enabled. Both texts are filled, and the kind of
// championship decides which of them is visible.
void ChampionshipRulesWindow::OnEnabled() {
  Window::OnEnabled();
  const auto championship = App::ChampionshipManager().BaseChampionship();
  if (!championship || !_rulesText || !_battleRoyaleRulesText) return;
  _rulesText->SetText(ChampionshipTexts::Rules(*championship, false));
  _battleRoyaleRulesText->SetText(ChampionshipTexts::Rules(*championship, true));
  _rulesText->SetActive(!championship->IsLastManStanding());
  _battleRoyaleRulesText->SetActive(championship->IsLastManStanding());
}

void ChampionshipRulesWindow::Enqueue(std::function<void()> callback, float delay) {
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::High,
      [callback](auto&) {
        // Calling an empty std::function throws, so a caller may pass none. The lambda holds a
        // copy, because it runs after Enqueue has returned.
        if (callback) callback();
      },
      delay);
}

void ChampionshipRulesWindow::Dequeue() { App::ScreenManager()->DequeueWindow(this); }
void ChampionshipRulesWindow::OpenWindow() { App::ScreenManager()->AppendWindow(this); }
