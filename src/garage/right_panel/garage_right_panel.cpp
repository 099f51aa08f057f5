/*
 * Builds the declared buttons of the garage's right panel, keeps them in order and passes the
 * panel's events on to them. A button reports a new priority or visibility through EventChange,
 * which leads to RefreshButtons; that places all buttons at once while the panel is inactive, and
 * one per frame while it is active. `_rows` finds the declared buttons by row, while `_buttons`
 * also holds the inserted ones and sets the order on screen. Callbacks may change `_buttons`, so
 * the loops that call out walk a copy and skip references that have become null.
 */
#include "garage/right_panel/garage_right_panel.h"

#include <algorithm>

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/store.h"
#include "commerce/vip/vip_level_info_window.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/world/component_class.h"
#include "events/event_state.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/customs/ui_model_controller.h"
#include "garage/home/garage_home.h"
#include "profile/local_profile.h"
#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GarageRightPanel);

namespace {

// The order decides which popup comes first among those of the same priority.
constexpr RightBarRow kRefreshOrder[] = {
    RightBarRow::Passport,     RightBarRow::PiggyBank,    RightBarRow::UnlimitedEnergy,
    RightBarRow::BattlePack,   RightBarRow::Offers,       RightBarRow::CrossAdvertisement,
    RightBarRow::VictoryGift,  RightBarRow::NewFirstPay,  RightBarRow::SocialFollow,
    RightBarRow::Gashapon,     RightBarRow::IntegralShop, RightBarRow::CumulativeRecharge,
    RightBarRow::Championship, RightBarRow::BountyWar,    RightBarRow::DailyLogin,
    RightBarRow::Last};

// Shows the button at `place`, and adds 1 to `place`; or hides the button. Returns whether the
// panel has changed.
bool PlaceBarButton(RightBarButton& button, int& place) {
  // `place` grows only for shown buttons. With A shown, B hidden and C shown, A gets 0 and C gets
  // 1. The comparison has to come before SetSiblingIndex, or a move would never be noticed.
  const bool shown = button.CanShow();
  const bool changes =
      button.ActiveSelf() != shown || (shown && button.Object().SiblingIndex() != place);
  if (shown) button.Object().SetSiblingIndex(place++);
  button.SetActive(shown);
  return changes;
}

}  // namespace

void GarageRightPanel::Wire(Wiring& w) {
  w.StartsHidden(_topAnim, _bottomAnim);
  w.On(_scrollRect->Scrolled, &GarageRightPanel::UpdateActivityEffectInView);
}

void GarageRightPanel::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid() || !App::ScreenManager()) return;
  UnlockCamera::CloseMeanwhile(*this);

  // The set is sorted by row and then by class name, which gives `_buttons` its first order. The
  // cast to a reference throws if a declared class is not a RightBarButton.
  for (const auto& [row, className] : DeclaredRightBarButtons()) {
    auto& button = dynamic_cast<RightBarButton&>(ui::Build(className, &_buttonsContent->Object()));
    _rows.emplace(row, &button);
    AddRightBarButton(button);
  }
  RefreshButtonsTemp();

  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TankPurchased.Bind(this, &GarageRightPanel::InitializeBar);
    profile.FirstPayTimeChanged.Bind(this, &GarageRightPanel::RefreshButtons);
  });
  App::ServerSyncDone().Bind(this, &GarageRightPanel::OnServerSyncDone);
  App::Store().BuyItemRefresh.Bind(&App::SpecialRemoteOfferManager(),
                                   &SpecialRemoteOfferManager::BuyRefreshRecharge);
  App::ScreenManager()->ShowScreenEvent.Bind(this, &GarageRightPanel::FollowVipTutorial);
  App::RefreshUserMilitaryRankOffers();
}

// The VIP window is built at its first use, so it is looked for whenever a screen is shown.
void GarageRightPanel::FollowVipTutorial() {
  if (auto window = ui::Find<VipLevelInfoWindow>())
    window->VIPTutorialFinished.Bind(this, &GarageRightPanel::InitializeBar);
}

void GarageRightPanel::Show() {
  if (auto* preview = App::Find<UIModelController>())
    preview->SetTrialSpriteBackgroundActive(false);
  Window::Show();
  if (!App::IsValid() || !App::ScreenManager()) return;

  // Refreshes the rows first, because Refresh may change which buttons show and in what order. It
  // can also start the gradual placing, which the next call stops and replaces.
  InitializeBar();
  RefreshButtonsTemp();  // The panel opens with its buttons in place.
  auto& fullLevelTanks = App::Get<FullLevelTankController>();
  fullLevelTanks.TryTriggerOffers();
  if (!fullLevelTanks.NewTankDisplay) ShowFristWindowAction.Raise();
  App::SpecialRemoteOfferManager().RefreshOffers();
  ShowPlayerAnnouncementPopup();
  _waitTime = 5;
  // A handler that changes its button raises EventChange, which can sort or shorten `_buttons`
  // during this loop. The copy keeps the iteration valid.
  for (const auto& button : std::vector(_buttons))
    if (button) button->OnPanelShown();
  ActiveSocialStoreTip();
}

void GarageRightPanel::Dismiss() {
  Window::Dismiss();
  for (const auto& button : std::vector(_buttons))
    if (button) button->OnPanelDismissed();
  StopShowEvent();
}

void GarageRightPanel::OnScreenHidden(GameScreen::UIScreen&) {
  // Hiding a screen that lies above some other screen than the home is not a return to the home.
  if (!App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) return;
  for (const auto& button : std::vector(_buttons))
    if (button) button->OnBackAtHome();
}

void GarageRightPanel::OnServerSyncDone() {
  // The events may be those of another player now. Their button fetches them again.
  App::SetNoviceRewardContent(nullptr);
  App::SetEventContent(nullptr);
  // The old contents are cleared before this loop, so no handler finds the previous events. The
  // full refresh follows, when every button has dealt with the sync.
  for (const auto& button : std::vector(_buttons))
    if (button) button->OnServerSyncDone();
  InitializeBar();
}

// The size is read again at each turn, because a step may lead to SortButtons, which drops dead
// entries and so shortens the list.
void GarageRightPanel::OnFrame() {
  // By index, because a step may reorder the list.
  for (size_t i = 0; i < _buttons.size(); ++i)
    if (_buttons[i]) _buttons[i]->Step();
  UpdateEventHint();
  Test();
}

RightBarButton* GarageRightPanel::ButtonOf(RightBarRow row) const {
  // A row can hold several buttons, as `Last` does, and then this returns just one of them.
  // RefreshButton reaches them all through `equal_range`.
  const auto found = _rows.find(row);
  return found == _rows.end() ? nullptr : found->second.Get();
}

void GarageRightPanel::InitializeBar() {
  // A row that is absent from kRefreshOrder would get no Refresh here. The buttons are arranged
  // only after the last row, when all have their new state.
  for (const RightBarRow row : kRefreshOrder) RefreshButton(row);
  RefreshButtons();
}

void GarageRightPanel::RefreshButton(RightBarRow row) {
  const auto [first, end] = _rows.equal_range(row);
  for (const auto& [_, button] : std::ranges::subrange(first, end))
    if (button) button->Refresh();
}

void GarageRightPanel::AddRightBarButton(RightBarButton& button) {
  button.EventChange.Bind(this, &GarageRightPanel::RefreshButtons);
  // A button that is handed over again keeps its one entry, so it is not placed twice in a pass.
  if (std::ranges::find(_buttons, &button, &Ref<RightBarButton>::Get) == _buttons.end())
    _buttons.push_back(&button);
}

void GarageRightPanel::InsertRightBarButton(RightBarButton* button) {
  if (!button) return;
  AddRightBarButton(*button);
  button->Object().SetParent(&_buttonsContent->Object());
  RefreshButtons();
}

void GarageRightPanel::RefreshButtons() {
  if (!ActiveInHierarchy()) return RefreshButtonsTemp();
  // An earlier pass may still be waiting between frames with its own `place`. Two passes at once
  // would move the same buttons against each other.
  Stop(_ordering);
  _ordering = Start(RefreshButtonsIE());
}

void GarageRightPanel::SortButtons() {
  // Dead references go first, because the sort reads the priority through each one. The sort is
  // stable: A, B, C with priorities 1, 0, 1 become B, A, C.
  std::erase_if(_buttons, [](const auto& button) { return !button; });
  std::ranges::stable_sort(_buttons, {}, [](const auto& button) { return button->Priority(); });
}

void GarageRightPanel::RefreshButtonsTemp() {
  // A gradual pass that is still running would go on with an outdated order after this one.
  Stop(_ordering);
  SortButtons();
  int place = 0;
  for (const auto& button : std::vector(_buttons))
    if (button) PlaceBarButton(*button, place);
}

Routine GarageRightPanel::RefreshButtonsIE() {
  SortButtons();
  // The pass lasts several frames, in which the list may be sorted or extended. The copy fixes its
  // order, and a change that calls RefreshButtons starts a new pass.
  const std::vector buttons = _buttons;
  int place = 0;
  for (const auto& button : buttons) {
    // Hidden buttons take a frame too, so ten buttons need ten frames. The null check comes after
    // the wait, since a button may be destroyed meanwhile.
    co_await NextFrame{};
    if (button && PlaceBarButton(*button, place)) IgnoreTapsForAMoment();
  }
}

// A tap that was meant for a button that has just moved away would open its neighbour.
void GarageRightPanel::IgnoreTapsForAMoment() {
  constexpr float kSeconds = 0.4f;
  Ref group = &_buttonsContent->Object().GetOrAddComponent<CanvasGroup>();
  group->SetInteractable(false);
  // A further change restarts the wait. Moves at 0 and 0.3 seconds keep taps off until 0.7;
  // without the cancel, the first call would allow them again at 0.4.
  CancelInvoke("TakeTaps");
  Invoke("TakeTaps", kSeconds, [group] { group->SetInteractable(true); });
}
