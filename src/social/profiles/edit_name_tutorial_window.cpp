/*
 * Runs the window in which the player changes his name and flag. Each edit checks the name and
 * stores the result in _warning, which holds back both renaming and buying. Refresh shows either
 * the OK button or the buy area, depending on the free renames left and on whether the name
 * differs from the current one. PressedOk leads to Rename, which sends the request, while
 * BuyRename only buys the right to rename and leaves the confirmation to another press of OK.
 */
#include "social/profiles/edit_name_tutorial_window.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/accounts.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "core/analytics/events/tutorial.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/profiles/flag_select_window.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/texts/name_faults.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EditNameTutorialWindow);

namespace {

// Show checks this step's date to decide on the advice, and a successful rename records it.
constexpr int kRenameStep = 2;

// "Rookie", or "Rookie48213", as the server calls new players.
bool IsFirstName(std::string_view name) {
  // The search starts behind the prefix: "Rookie" has nothing left and "Rookie48213" only digits,
  // so both match, while "Rookie7x" does not because of the x.
  constexpr std::string_view kFirstName = "Rookie";
  return name.starts_with(kFirstName) &&
         name.find_first_not_of("0123456789", kFirstName.size()) == name.npos;
}

}  // namespace

void EditNameTutorialWindow::Wire(Wiring& w) {
  w.Changed(_inputField, &EditNameTutorialWindow::InputFieldChanged);
  w.Click(_okButton, &EditNameTutorialWindow::PressedOk);
  w.Click(_flagButton, &EditNameTutorialWindow::ShowFlagSelectionWindow);
  w.Click(_randomButton, &EditNameTutorialWindow::RandomName);
  w.Click(_buyButton, &EditNameTutorialWindow::PressedBuyNicknameIap);
  w.On(_buyModeUiController->IsPointModeAciton, &EditNameTutorialWindow::Refresh);
  w.StartsHidden(_seal, _adviceBalloon, _buyArea);
}

void EditNameTutorialWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The binding covers later changes in the number of renames; the direct Refresh covers the
    // number the profile already has.
    profile.AvaiableNicknameChanged.Bind(this, &EditNameTutorialWindow::Refresh);
    Refresh();
  });
}

void EditNameTutorialWindow::Show() {
  Window::Show();
  const User::LocalProfile& player = App::UserProfile();
  SetFlag(player.CountryFlag());
  _inputField->SetText(player.Nickname());
  // Reset on each opening, so the question about the last free rename is asked once per visit and
  // not once for good.
  _showedNicknameChangePopUp = false;
  // Has to come after SetText: should that raise the change handler, its warning about the
  // unchanged name is wiped here.
  ShowWarning("");
  _adviceBalloon->SetActive(false);
  if (!App::GetTutorialsDate(TutorialType::Rename, kRenameStep)) ShowAdvice(_needToChangeName);
  _seal->SetActive(false);
  if (player.Rank()) {
    _rankImage->SetSprite(player.Rank()->Sprite());
    _rankTitleText->SetText(player.Rank()->Title());
  }
  Refresh();
}

// Sends the text through a throwaway profile, so that it takes the form in which a profile keeps a
// nickname. Comparing the raw text with player.Nickname() could report a difference that would not
// survive saving.
std::string EditNameTutorialWindow::EnteredName() const {
  User::Profile cut{UniqueId()};
  cut.SetNickname(_inputField->GetText());
  return cut.Nickname();
}

// Without a free rename, a changed name leads to the purchase of one.
void EditNameTutorialWindow::Refresh() {
  const User::LocalProfile& player = App::UserProfile();
  const int free = player.AvaiableNicknameChanges();
  // With no free rename, changing "Ann" to "Bob" swaps the OK button for the buy area, and typing
  // "Ann" again brings the button back. It must stay for an unchanged name, since OK also saves
  // the flag.
  const bool mustBuy = free <= 0 && EnteredName() != player.Nickname();
  _okButton->SetActive(!mustBuy);
  _buyArea->SetActive(mustBuy);
  _freeRenames->SetText(_freeKey.GetLocalized(free));
  const auto pack = Catalogue::Current().Find<PackItemData>(_nicknameChangeBuyable);
  if (!mustBuy || !pack) return;
  ui::PriceLook price = App::PriceLookOf(*pack->CreatePackItem());
  price.caption = _buyKey.GetLocalized();
  _buyButton->Show(price);
}

void EditNameTutorialWindow::InputFieldChanged() {
  // The starting name is tested first, so it gets its own message. WhyNotNamed receives the raw
  // text and can therefore judge what EnteredName might have altered.
  const LocalizationKey fault = IsFirstName(EnteredName())
                                    ? _needToChangeName
                                    : Utils::WhyNotNamed(_inputField->GetText(), _nameToShort);
  ShowWarning(fault ? fault.GetLocalized() : "");
  _adviceBalloon->SetActive(false);
  Refresh();
}

// Keeps the text as well as showing it, because the buttons test _warning before they act. The
// parameter is taken by value since callers pass _warning itself to repeat the message and its
// shake.
void EditNameTutorialWindow::ShowWarning(std::string text) {
  _warning = std::move(text);
  _messageWarning->SetText(_warning);
  _messageWarning->SetActive(!_warning.empty());
  if (!_warning.empty()) _adviceBalloon->SetActive(false);
  if (!_warning.empty() && _messageWarning->ActiveInHierarchy())
    ui::Animate(_messageWarning->Object(), "shake");
}

void EditNameTutorialWindow::RandomName() {
  Random& random = Random::Shared();
  const int stem = random.Range(0, static_cast<int>(_randomList.size()));
  // The number has five digits, which makes the name five characters longer than its stem. With an
  // empty list "Player" is the stem and the drawn index is not used.
  _inputField->SetText((_randomList.empty() ? "Player" : _randomList[stem]) +
                       std::to_string(random.Range(10'000, 99'999)));
}

void EditNameTutorialWindow::ShowFlagSelectionWindow() {
  ui::Sounds().PlayPopUpOpen();
  const auto window = ui::Get<FlagSelectWindow>();
  window->FlagSelected.Bind(this, &EditNameTutorialWindow::SetFlag);
  window->SetFlagData(_flagData);
  App::ScreenManager()->AppendWindow(window);
}

// Only holds the choice; PressedOk writes it to the profile. A null flag leaves the picture as it
// was.
void EditNameTutorialWindow::SetFlag(Def<FlagData> flag) {
  _flagData = std::move(flag);
  if (_flagData) _flag->SetSprite(_flagData->Sprite());
}

void EditNameTutorialWindow::PressedOk() {
  ui::Sounds().PlaySideBarButtons();
  User::LocalProfile& player = App::UserProfile();
  // The flag is saved before the name is looked at, so it is kept even if the name is unchanged or
  // faulty.
  if (_flagData != player.CountryFlag()) player.SetCountryFlag(_flagData);
  const std::string name = EnteredName();
  // Comes before the check for a warning, so a player who keeps his present name can leave even
  // when that name would be refused as a new one.
  if (name == player.Nickname()) return App::ScreenManager()->Close(this);
  if (!_warning.empty()) return ShowWarning(_warning);
  // The player is asked again before he uses his last free rename.
  if (player.AvaiableNicknameChanges() <= 1 && !std::exchange(_showedNicknameChangePopUp, true))
    return ShowAdvice(_adviceString);
  // With two or more free renames the first press gets here. With one, the first press shows the
  // advice and sets the flag, and the second gets here.
  Rename(name);
}

void EditNameTutorialWindow::ShowAdvice(const LocalizationKey& advice) {
  _adviceText->SetText(advice.GetLocalized());
  _adviceBalloon->SetActive(true);
}

void EditNameTutorialWindow::Rename(const std::string& name) {
  // Captures a copy of the name, because it runs after the answer, when the caller's string may be
  // gone. The profile takes the new name only at this point, not when the request is sent.
  const auto keep = [name](bool) {
    App::UserProfile().SetNickname(name);
    // The tutorial step is recorded once; later renames stop here.
    if (App::GetTutorialsDate(TutorialType::Rename, kRenameStep)) return;
    Analytics::FinishEditUserNewTutorial();
    App::RecordTutorialStepDateResponse(TutorialType::Rename, kRenameStep);
  };
  const bool started =
      App::Claim<bool>(this, {.id = "rename",
                              .button = _okButton,
                              .request = [name] { return App::UpdateUserName(name); },
                              .pay = keep,
                              .reveal = [this](bool) { App::ScreenManager()->Close(this); },
                              .failed =
                                  [this] {
                                    _seal->SetActive(false);
                                    // After a lost answer only the next connect tells whether the
                                    // name has changed.
                                    if (App::NameWasRefused())
                                      ShowWarning(_invalidName.GetLocalized());
                                  }});
  // If the claim did not start, the seal must not appear, as no callback of this call would take
  // it away again.
  if (!started) return;
  Analytics::FinishEditUserNewTutorial();
  _seal->SetActive(true);
}

void EditNameTutorialWindow::PressedBuyNicknameIap() {
  ui::Sounds().PlaySideBarButtons();
  // A faulty name is stopped before any money is spent, and the warning is shown again.
  _warning.empty() ? BuyRename() : ShowWarning(_warning);
}

void EditNameTutorialWindow::BuyRename() {
  const auto pack = Catalogue::Current().Find<PackItemData>(_nicknameChangeBuyable);
  if (!pack) return;
  _buyButton->SetInteractable(false);
  // Serves both endings of the purchase. The Refresh lets the OK button replace the buy area once
  // the profile has a free rename.
  const auto enable = [this](const OrderPtr&) {
    _buyButton->SetInteractable(true);
    Refresh();
  };
  const auto paid = [this, enable](const OrderPtr& order) {
    enable(order);
    // The player has just bought the rename, so he is not asked again. But he still has to confirm
    // the name.
    _showedNicknameChangePopUp = true;
    // The name may have been edited in the meantime; a standing warning then keeps its place and
    // the advice is left out.
    if (_warning.empty()) ShowAdvice(_boughtKey);
  };
  App::Purchase(this, {.item = pack->CreatePackItem(),
                       .ask = Ask::ByAmount,
                       .source = "EditNameWindow",
                       .paid = paid,
                       .failed = enable});
  // The button stays usable if the player says no.
  _buyButton->SetInteractable(true);
}
