/*
 * Shows one pop-up for several features, with texts, icon and button chosen from the feature's
 * record. `Setup` fills the widgets and stores two things for later: the caller's callback and a
 * pointer to the method that the button will run. `OnButton` then clears the tutorial's hints,
 * runs the callback and follows the pointer, in that order. The hand and its hint are a separate
 * layer, which `InitTutorial` turns on.
 */
#include "garage/unlocks/function_unlock_popup.h"

#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/activity/feature_records.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/modes/mode_select_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FunctionUnlockPopup);

namespace {

constexpr std::pair<TutorialType, const char*> kTutorialTips[] = {
    {TutorialType::Pattern, "unlock.patternTip"},
    {TutorialType::TeamModel, "unlock.teamTip"},
    {TutorialType::TechnicalLoading, "unlock.techTip"},
    {TutorialType::VIPTutorial, "unlock.vipTip"}};

// The store opens its tab for a certain tank, so nothing happens while no tank is equipped.
void GoToCustomsTab(CustomsStoreWindow::SellingCustom tab) {
  if (const auto& tank = App::UserProfile().EquippedTank())
    ui::Get<CustomsStoreWindow>()->GoToTab(tab, tank->Data());
}

}  // namespace

void FunctionUnlockPopup::Wire(Wiring& w) {
  w.Click(_button, &FunctionUnlockPopup::OnButton);
  // Both stay hidden until `InitTutorial` asks for them.
  w.StartsHidden(_tutorialHandTips, _tutorialTipsText);
}

void FunctionUnlockPopup::Setup(const User::FunctionUnlockLocalData* data,
                                std::function<void()> callback) {
  using enum User::FunctionUnlockLocalData::Type;
  // The null check must come first, because the search reads the record's type. Other features
  // leave before any widget is touched.
  if (!data || !std::ranges::count(std::array{TeamModel, Pattern, Tech, Decal, VIP}, data->type))
    return Close();
  const bool team = data->type == TeamModel, vip = data->type == VIP;
  const bool hasVip = App::UserProfile().HasVip();
  const auto text = [](const char* key) { return LocalizationKey(key).GetLocalized(); };

  (team ? _icon2Image : _icon1Image)->SetSprite(data->icon);
  // Team battles have an icon and a description of their own. Both variants are switched each
  // time, so a second `Setup` leaves nothing of the first in sight.
  _icon1Image->SetActive(!team);
  _icon2Image->SetActive(team);
  _functionText->SetActive(!team);
  _descriptionText->SetActive(!team);
  _teamDescriptionText->SetActive(team);
  _functionText->SetText(data->discriptionKey.GetLocalized());
  _teamDescriptionText->SetText(data->discription2Key.GetLocalized());
  // A player without VIP gets a fixed text in place of the one in the record.
  _descriptionText->SetText(vip && !hasVip ? text("unlock.withoutVip")
                                           : data->discription2Key.GetLocalized());
  // Read from top to bottom: a team record gives "newMode", other records except VIP give
  // "newFeature", and VIP depends on whether the player has it.
  _titleText->SetText(text(team     ? "unlock.newMode"
                           : !vip   ? "unlock.newFeature"
                           : hasVip ? "unlock.welcomeVip"
                                    : "unlock.becomeVip"));

  // Decals, and VIP for a player who has it already, are mere news, so the button gets the quieter
  // style and the "gotIt" label.
  const bool onlyTells = data->type == Decal || (vip && hasVip);
  ui::Theme::Apply(*_button,
                   onlyTells ? ui::Theme::ButtonStyle::Secondary : ui::Theme::ButtonStyle::Primary);
  _buttonText->SetText(text(onlyTells ? "unlock.gotIt" : "unlock.go"));
  // Replaces the callback of an earlier `Setup`, also with an empty one, so an old callback cannot
  // run for a new feature.
  _callback = std::move(callback);
  _action = team                 ? &FunctionUnlockPopup::GoToSelectModelWindow
            : data->type == Tech ? &FunctionUnlockPopup::GoToTechWindow
                                 : &FunctionUnlockPopup::Close;
}

void FunctionUnlockPopup::OnButton() {
  FinishedTutorial();
  // Runs a copy, because the callback may call `Setup`, which would replace `_callback` while it
  // is still running.
  if (const auto callback = _callback) callback();
  (this->*_action)();
}

void FunctionUnlockPopup::Close() { App::ScreenManager()->Close(this); }

void FunctionUnlockPopup::InitTutorial(TutorialType type) {
  _tutorialHandTips->SetActive(true);
  for (const auto& [tutorial, tip] : kTutorialTips) {
    // A tutorial that is not in the table gets the hand without a text.
    if (tutorial != type) continue;
    _tutorialTipsText->SetText(LocalizationKey(tip).GetLocalized());
    _tutorialTipsText->SetActive(true);
  }
}

void FunctionUnlockPopup::FinishedTutorial() {
  _tutorialHandTips->SetActive(false);
  _tutorialTipsText->SetActive(false);
}

void FunctionUnlockPopup::GoToSelectModelWindow() {
  App::ScreenManager()->ShowScreen(Screens::SelectionMode);
}

void FunctionUnlockPopup::GoToTechWindow() {
  GoToCustomsTab(CustomsStoreWindow::SellingCustom::TechTree);
}

void FunctionUnlockPopup::GoToPatternWindow() {
  GoToCustomsTab(CustomsStoreWindow::SellingCustom::Patterns);
}

void FunctionUnlockPopup::GoToVIPWindow() {
  const auto showClub = [] { App::ScreenManager()->ShowScreen(Screens::VipLevelInfoScreen); };
  const auto recording = App::RecordTutorialStepDateResponse(TutorialType::NotVIPTutorial, 1);
  if (!recording) return showClub();  // The step is recorded already.
  recording->OnFinished(this, [this, showClub](auto& request) {
    // The answer can come after the player has moved on, so the screen opens only if this pop-up
    // is still on top. A failed request counts as false and opens nothing.
    if (request.ResultOr(false) && App::ScreenManager()->IsOnTop(this)) showClub();
  });
}
