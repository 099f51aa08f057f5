/*
 * Runs two popups: one trades a commander's fragments for common ones, the other leads to the
 * places where fragments or medals are earned. For a trade, Setup reads the amount held, Choose
 * keeps the chosen number in range and redraws, and Convert hands the request to the commander
 * manager. Success comes back through the manager's ConvertSuccessAction, which closes the popup
 * and shows the reward, while the returned task serves to enable the button again after a failure.
 * In the other popup the index of a source is its jumpType, so the sources, their text keys and
 * the home screen rows must keep the order of that enum.
 */
#include "garage/commanders/fragment_popups.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/passport/passport_manager.h"
#include "garage/commanders/commander_manager.h"
#include "garage/rewards/items/obtain_item_data.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ConvertCommanderFragmentPopup);
REGISTER_COMPONENT(GetCommanderFragmentAndMilitaryPop);

namespace {

void SourceToast(const char* key) {
  App::Get<GameEventsController>().PlainTextPrompt(LocalizationKey(key).GetLocalized());
}

// Returns the first common fragment of the catalogue, or an empty definition, which Choose tests
// before it draws the second card.
Def<TokenData> CommonFragment() {
  for (const Def<TokenData>& token : Catalogue::Current().tankTokenDatas) {
    const auto fragment = token.As<CommanderFragmentData>();
    if (fragment && fragment->FragmentType() == CommanderFragmentType::Common) return token;
  }
  return {};
}

}  // namespace

// ---- The conversion.

void ConvertCommanderFragmentPopup::Wire(Wiring& w) {
  // The buttons may ask for a number out of range, because Choose limits it.
  w.Click(_minusButton, [this] { Choose(_currAmount - 1); });
  w.Click(_plusButton, [this] { Choose(_currAmount + 1); });
  w.Click(_maxButton, [this] { Choose(_maxAmount); });
  w.Click(_convertButton, &ConvertCommanderFragmentPopup::Convert);
}

void ConvertCommanderFragmentPopup::OnCreated() {
  Window::OnCreated();
  // Both handlers are bound once, at creation, and can be called while the popup is closed, so
  // each of them checks Active() first.
  App::ServerSyncDone().Bind(this, &ConvertCommanderFragmentPopup::OnServerSyncDone);
  App::CommanderManager().ConvertSuccessAction.Bind(
      this, &ConvertCommanderFragmentPopup::OnConvertSuccess);
}

// Starts over: the choice goes back to 1, also after a server sync, and the button that Convert
// disabled works again.
void ConvertCommanderFragmentPopup::Setup(const Def<CommanderFragmentData>& fragment) {
  _item = fragment;
  _maxAmount = App::UserProfile().GetTokenDataAmount(IdOf(fragment));
  _convertButton->SetInteractable(true);
  Choose(1);
}

void ConvertCommanderFragmentPopup::Show() {
  Window::Show();
  // Reads the amount again at each showing. The copy keeps the argument from referring to the same
  // `_item` that Setup assigns.
  if (_item) Setup(Def<CommanderFragmentData>(_item));
}

void ConvertCommanderFragmentPopup::Choose(int amount) {
  // The lower limit is applied last, so it wins when nothing is held. With 5 held, 6 becomes 5 and
  // 0 becomes 1; with none held the result is still 1, and both step buttons are disabled.
  _currAmount = std::max(std::min(amount, _maxAmount), 1);
  _convertText->SetText(fmt::format("{}/{}", _currAmount, _maxAmount));
  _minusButton->SetInteractable(_currAmount > 1);
  _plusButton->SetInteractable(_currAmount < _maxAmount);
  const Def<TokenData> common = CommonFragment();
  _fragmentCard->Show({_item->Thumbnail(), _currAmount, ui::Rarity::Rare});
  if (common) _commonFragmentCard->Show({common->Thumbnail(), _currAmount, ui::Rarity::Epic});
}

void ConvertCommanderFragmentPopup::Convert() {
  // Choose never goes below 1, so the amount held is applied once more. With none held this gives
  // 0, and no request is sent.
  const int amount = std::min(_currAmount, _maxAmount);
  if (amount < 1) return Back();
  const auto exchange = App::CommanderManager().CommanderFragmentExchangeTask(IdOf(_item), amount);
  if (!exchange) return;
  _convertButton->SetInteractable(false);
  // After a success the button stays disabled, so a second tap can't start another exchange; the
  // next Setup enables it.
  exchange->OnFinished(this, [this](Framework::Task<bool>& ended) {
    if (!ended.ResultOr(false)) _convertButton->SetInteractable(true);
  });
}

void ConvertCommanderFragmentPopup::OnServerSyncDone() {
  if (!Active() || !_item) return;
  Setup(Def<CommanderFragmentData>(_item));
  // Tested after Setup, which has just read the new amount. With no fragments left there is
  // nothing to convert.
  if (_maxAmount < 1) App::ScreenManager()->Close(this);
}

void ConvertCommanderFragmentPopup::OnConvertSuccess(const Def<CommanderFragmentData>& common,
                                                     int amount) {
  if (!Active()) return;
  App::ScreenManager()->Close(this);
  const auto popup = ui::Get<ObtainItemPopupView>();
  // Drops what an earlier reward left in the popup, so that this one is shown alone. FinishAdd
  // follows once the list is filled.
  popup->ObtainData.Clear();
  popup->ObtainData.Add(ObtainCommanderTokenData(common, amount));
  popup->FinishAdd();
  SourceToast("commanders.converted");
}

// ---- Where to get more.

void GetCommanderFragmentAndMilitaryPop::Wire(Wiring& w) {
  // The index is captured by value, because the click comes long after the loop has ended.
  for (int i = 0; i < std::ssize(_sources); ++i)
    w.Click(_sources[i].button, [this, i] { Jump(static_cast<jumpType>(i)); });
}

void GetCommanderFragmentAndMilitaryPop::Setup(bool isFragment) {
  _isFragment = isFragment;
  // One text key for each jumpType, in the enum's order. A seventh source would need its own entry
  // here, or the loop below would read past the end.
  constexpr const char* kNames[] = {"bounty", "rebate", "points", "pass", "draw", "chests"};
  const std::string goods =
      LocalizationKey(isFragment ? "commanders.fragments" : "commanders.medals").GetLocalized();
  _title->SetText(LocalizationKey("commanders.getMore").GetLocalized(goods));
  for (int i = 0; i < std::ssize(_sources); ++i)
    _sources[i].text->SetText(
        LocalizationKey(fmt::format("commanders.source.{}", kNames[i])).GetLocalized(goods));
  // The store's chests hold medals only.
  _sources[static_cast<int>(jumpType::StoreChest)].button->SetActive(!isFragment);
}

void GetCommanderFragmentAndMilitaryPop::Show() {
  Window::Show();
  Setup(_isFragment);
  // Asks the server for the state of the battle pass, because it decides whether its button leads
  // anywhere.
  App::Get<PassportManager>().Refresh(User::Activity::MilitaryMeritCategory_1);
}

// Each event is opened through its button on the home screen. The button is shown only while the
// event runs.
void GetCommanderFragmentAndMilitaryPop::Jump(jumpType kind) {
  ui::Sounds().PlayPopUpOpen();
  // Handled first because the store has no row in the table below, which ends one entry before
  // StoreChest.
  if (kind == jumpType::StoreChest) {
    App::ScreenManager()->Close(this);
    ui::Get<StoreWindow>()->ShowChests();
    return App::ScreenManager()->ShowScreen(Screens::Store);
  }
  constexpr RightBarRow kRows[] = {RightBarRow::BountyWar, RightBarRow::CumulativeRecharge,
                                   RightBarRow::IntegralShop, RightBarRow::Passport,
                                   RightBarRow::Gashapon};
  // The kind is the index: Glory is 3 and so finds the Passport row.
  RightBarButton* entry = ui::Get<GarageRightPanel>()->ButtonOf(kRows[static_cast<int>(kind)]);
  Button* button = entry && entry->CanShow() ? entry->GetComponent<Button>() : nullptr;
  // The popup stays open here, so the player can pick another source.
  if (!button) return SourceToast("commanders.source.notOpen");
  App::ScreenManager()->Close(this);
  button->Clicked.Raise();
}
