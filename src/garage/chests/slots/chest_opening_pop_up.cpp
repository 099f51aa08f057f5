/*
 * Runs the popup for one chest slot, from the offer to start unlocking, through the countdown, to
 * the opening. Init has to come first: until it has taken the chest from the clicked slot,
 * _slotData is null and the frame update does nothing. After that, OnFrame polls the profile,
 * derives the mode from the slot's dates and redraws only when the mode or the shown second
 * changes. The arrows go through ChestsController, which calls Init again on the same popup.
 */
#include "garage/chests/slots/chest_opening_pop_up.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/tutorial.h"
#include "data/chests/chest_medals.h"
#include "data/chests/chest_rules.h"
#include "data/chests/user_chest_slots.h"
#include "data/definition_host.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/slots/chests_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/help/clan_help_perks_popup.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/widgets/motion/feedback.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChestOpeningPopUp);

namespace {

constexpr float kHighlightDelay = 0.6f, kDimmed = 0.4f;
constexpr TimeSpan kOneSecond = TimeSpan::FromSeconds(1),
                   kCountsAsNone = TimeSpan::FromSeconds(180);

// Divides by the speed instead of taking off a share: at a multiplier of 1.25, 3600 seconds become
// 2880, so a speed of +25% saves 20% of the time.
TimeSpan WithVipSpeed(TimeSpan duration) {
  return TimeSpan::FromSeconds(duration.TotalSeconds() /
                               UserLocalProfileData::ChestSpeedMultiplier());
}

}  // namespace

void ChestOpeningPopUp::Wire(Wiring& w) {
  w.Click(_startOpeningButton, &ChestOpeningPopUp::StartOpeningChest);
  w.Click(_openNowButton, &ChestOpeningPopUp::BuyChest);
  w.Click(_openButton, &ChestOpeningPopUp::ClaimChest);
  w.Click(_closeButton, &ChestOpeningPopUp::Back);
  w.Click(_isPremiumGoButton, &ChestOpeningPopUp::ShowStorePremiumSection);
  w.Click(_buttonRequestHelp, &ChestOpeningPopUp::RequestHelpForClan);
  w.Click(_leftArrow, &ChestOpeningPopUp::LeftArrow);
  w.Click(_rightArrow, &ChestOpeningPopUp::RightArrow);
  w.StartsHidden(_actionBlocker, _buttonHighlight, _buttonRequestHelp, _buttonRequestedHelp);
}

void ChestOpeningPopUp::OnCreated() {
  Window::OnCreated();
  // The button that asks for help is hidden at once, because the server refuses a second request.
  App::ClanHelpManager().ClanHelpChanged.Bind(this, &ChestOpeningPopUp::ShowClanHelp);
}

void ChestOpeningPopUp::Show() {
  Window::Show();
  if (!App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4))
    Analytics::FinishClickOpenChestActive();
}

void ChestOpeningPopUp::Dismiss() {
  // Held() returns null from here on, so a ClanHelpChanged event that still arrives changes
  // nothing.
  _slotData = nullptr;
  Window::Dismiss();
}

void ChestOpeningPopUp::Close() { App::ScreenManager()->Close(this); }

void ChestOpeningPopUp::Init(int slotClicked, bool startOpening, bool isTutorial) {
  User::LocalProfile& player = App::UserProfile();
  const UserChestSlots& slots = player.ChestSlots();
  if (slotClicked < 0 || slotClicked >= slots.Count() || !slots[slotClicked]) return Close();
  if (slotClicked == player.ChestsNewIndex())
    Service<Settings>().DeleteKey("NewChests_" + DefinitionHost::Current().PublicGUID());
  App::Get<ChestsController>().RefreshNewMarks();

  _slotClicked = slotClicked;
  _startOpening = startOpening;
  _isTutorial = isTutorial;
  _slotData = Catalogue::Current().chests.Get(slots[slotClicked]->ItemId());
  if (!_slotData) return Close();

  // For an ordinary chest, an empty guard replaces the one that an earlier tutorial chest may have
  // left, so the ban on dismissing does not carry over.
  _tutorialGuard =
      isTutorial ? App::ScreenManager()->ForbidDismiss(*this) : GameScreen::DismissGuard();
  _closeButton->SetInteractable(!isTutorial);
  _actionBlocker->SetActive(IsBusy());
  _buttonHighlight->SetActive(false);
  // Init can run again while the popup is open, and a highlight still pending from the last run
  // would light up for the wrong chest.
  CancelInvoke("Highlight");
  if (isTutorial)
    Invoke("Highlight", kHighlightDelay, [this] { _buttonHighlight->SetActive(true); });

  _title->SetText(_slotData->Title());
  _stage->SetColor(ColorOfChest(_slotData));
  _chestThumbnail->SetSprite(_slotData->Thumbnail());
  ui::Animate(_chestThumbnail->Object(), "pop");
  _contents->Show(_slotData);
  const bool hasMedals = ServiceMedalsIn(*_slotData) > 0;
  _medalPrizes->SetActive(hasMedals);
  _specialPrizesPanel->SetActive(!hasMedals && _slotData->HasChanceToGetSpecialPrize());
  _leftArrow->SetActive(!isTutorial && NeighbourSlot(-1) >= 0);
  _rightArrow->SetActive(!isTutorial && NeighbourSlot(1) >= 0);
  ShowMode();
}

// Looks the chest up afresh on each call, since the profile's slots can change while the popup is
// open. The pointer is borrowed from the slot, so do not keep it across frames. A negative index
// needs no test, because _slotData is set only after Init has checked the index.
const HeldChest* ChestOpeningPopUp::Held() const {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  if (!_slotData || _slotClicked >= slots.Count()) return nullptr;
  const HeldChest* held = slots[_slotClicked].get();
  return held && held->ItemId() == _slotData->UniqueId() ? held : nullptr;
}

TimeSpan ChestOpeningPopUp::ChestTierTime() const {
  return UnlockDuration(User::Profile::Data(), *_slotData, App::UserProfile().MaxTankTier());
}

// Held() must not be null here; Init and OnFrame check the slot before they lead to this call.
TimeSpan ChestOpeningPopUp::TimeLeft() const { return Held()->DeliverTime() - App::ServerTime(); }

// A waiting chest can be started as soon as the other one has finished.
ChestOpeningPopUp::Mode ChestOpeningPopUp::CurrentMode() const {
  // The start date decides first: with one, the chest is counting or ready. Without one, Counting
  // means that it waits behind another chest, and opening it at once for a price is still offered.
  if (Held()->OpenTime()) return Held()->Delivering() ? Mode::Counting : Mode::Ready;
  const bool free = !App::UserProfile().ChestSlots().IsAnyChestDeliverInProgress();
  return _startOpening || free ? Mode::Start : Mode::Counting;
}

void ChestOpeningPopUp::OnFrame() {
  if (!_slotData || IsBusy()) return;
  if (!Held()) {
    _slotData = nullptr;
    return Close();
  }
  if (CurrentMode() != _mode) ShowMode();
  // Seconds are rounded up: 12.3 shows as 13, and the next redraw comes when 12.0 is reached. This
  // spares the texts and the price a redraw in each frame.
  if (_mode == Mode::Counting && CeilToInt(TimeLeft().TotalSeconds()) != _shownSecond)
    ShowTimeLeft();
}

void ChestOpeningPopUp::ShowMode() {
  // _mode must be set first, as ShowDurations and ShowClanHelp read it.
  _mode = CurrentMode();
  const bool counting = _mode == Mode::Counting, started = Held()->OpenTime().has_value();
  _startOpeningButton->SetActive(_mode == Mode::Start);
  _openNowButton->SetActive(counting);
  _openButton->SetActive(_mode == Mode::Ready);
  _readyToOpenText->SetActive(_mode == Mode::Ready);
  _otherChestOpening->SetActive(counting && !started);
  _openTimeText->SetActive(counting && started);
  _timersPanel->SetActive(_mode != Mode::Ready);
  ShowDurations();
  ShowClanHelp();
  if (counting) ShowTimeLeft();
}

void ChestOpeningPopUp::ShowDurations() {
  const bool vip = App::UserProfile().HasVip();
  const float speed = UserLocalProfileData::ChestSpeedMultiplier();
  const TimeSpan full = ChestTierTime();
  _deliverTimeNoVip->SetText(Utils::SpecifiedTimeFormat(full));
  ShowChestRow(*_deliverTimeVip, Utils::SpecifiedTimeFormat(WithVipSpeed(full)), !_isTutorial);
  // Rounds because a float multiplier can lie just under its value: 1.15 gives about 14.99999,
  // which a bare cast would turn into 14.
  _vipChestSpeed->SetText(Format("+{0}%", static_cast<int>(std::nearbyint((speed - 1) * 100))));
  _noPremiumCanvasGroup->SetAlpha(vip && !_isTutorial ? kDimmed : 1);
  _isPremiumGoButton->SetActive(!vip && !_isTutorial && _mode != Mode::Ready);
}

void ChestOpeningPopUp::ShowTimeLeft() {
  const HeldChest& held = *Held();
  const TimeSpan left = TimeLeft(), leftNoVip = held.DeliverTimeNoVip() - App::ServerTime();
  _shownSecond = CeilToInt(left.TotalSeconds());
  // The price follows the server's delivery date, not the corrected time that may be shown below.
  _priceValue = _isTutorial ? 0 : App::Store().GetSkipDeliveryCost(left);
  _openNowButton->Show(
      {.currency = Currency::Hard, .amount = _priceValue, .caption = _openNowKey.GetLocalized()});

  TimeSpan shown = left;
  // Server time cancels out of the difference, which leaves the gap between the two delivery
  // dates. Example: started at 12:00, four hours in full, multiplier 1.6, so the end with VIP is
  // 14:30. At 13:00 the text gives an hour and a half, not three hours, and from 14:27 on it gives
  // zero.
  if (App::UserProfile().HasVip() && held.OpenTime() && leftNoVip - left <= kOneSecond) {
    // The player has VIP, but the server has not shortened the unlocking of this chest yet.
    shown = *held.OpenTime() + WithVipSpeed(ChestTierTime()) - App::ServerTime();
    if (shown <= kCountsAsNone) shown = TimeSpan::Zero();
  }
  _openingTime->SetText(Utils::SpecifiedTimeFormat(shown));
  ShowClanHelp();
}

void ChestOpeningPopUp::ShowClanHelp() {
  if (!Held()) return;
  const ClanHelpManager& helps = App::ClanHelpManager();
  const User::LocalProfile& player = App::UserProfile();
  const bool unlocking = _mode == Mode::Counting && Held()->OpenTime() && helps.IsFeatureEnabled();
  const auto* help = unlocking ? helps.GetPlayerHelpByChest(*Held()) : nullptr;
  // A player without a clan who may join one sees the button too; RequestHelpForClan then shows
  // the perks of clan help instead of sending a request.
  _buttonRequestHelp->SetActive(unlocking && !help && (player.HasClan() || player.CanJoinClan()));
  _buttonRequestedHelp->SetActive(help && player.HasClan());
  if (help) _buttonRequestedHelp->SetSubtitle(help->HelpsReceived(), help->HelpsMax());
}

void ChestOpeningPopUp::RequestHelpForClan() {
  if (!Held()) return;
  ui::Sounds().PlaySideBarButtons();
  if (!App::UserProfile().HasClan()) return App::ClanHelpManager().ShowHelpPerks();
  App::ClanHelpManager().RequestHelp(Held()->ItemId(), "chest");
}

// Skips empty slots and does not wrap round: with chests in slots 0 and 3, a step of 1 from 0
// finds 3, and from 3 it returns -1. The direction must be 1 or -1.
int ChestOpeningPopUp::NeighbourSlot(int direction) const {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  for (int slot = _slotClicked + direction; slot >= 0 && slot < slots.Count(); slot += direction) {
    if (slots[slot]) return slot;
  }
  return -1;
}

void ChestOpeningPopUp::MoveTo(int slot) {
  if (slot < 0 || !_slotData || IsBusy()) return;
  ui::Sounds().PlayScrollLists();
  App::Get<ChestsController>().ShowChestPopUp(slot);
}

void ChestOpeningPopUp::ClosePopupIfLastBox() {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  // A single chest that is already unlocking leaves nothing to start or claim, so it counts like
  // an empty row.
  if (slots.CountOccupied() == 0 || (slots.CountOccupied() == 1 && slots.IsAnyChestDelivering()))
    Close();
}

void ChestOpeningPopUp::ShowStorePremiumSection() {
  if (!_slotData || IsBusy()) return;
  Close();
  App::ScreenManager()->ShowScreen(Screens::Store);
  ui::Get<StoreWindow>()->ShowPremiumFromCoins();
}
