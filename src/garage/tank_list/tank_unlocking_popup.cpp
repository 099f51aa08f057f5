/*
 * Shows what stands between the player and a locked item: a rank, and for a tank also medals, VIP
 * and activities, each with a button that leads on. `UnlockingInfo` hides what the last item left
 * behind, then switches on the conditions that apply to the new one. It also stores the rank and
 * the medals, which the button handlers read when they are tapped. Activities take the place of
 * the rank condition and change the title, so they are handled last.
 */
#include "garage/tank_list/tank_unlocking_popup.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/utils/scene_objects.h"
#include "data/competitions/tournament_data.h"
#include "data/missions/activity_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/tournament/tournament_list.h"
#include "events/victory_gift/step_gift_window.h"
#include "garage/collection/tank_shreds.h"
#include "garage/level_select/level_select_controller.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "social/ranks/rank_list_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TankUnlockingActivityItem);
REGISTER_COMPONENT(TankUnlockingCondition);
REGISTER_COMPONENT(TankUnlockingPopup);

void TankUnlockingActivityItem::Wire(Wiring& w) {
  w.Click(_button, &TankUnlockingActivityItem::OpenActivity);
}

void TankUnlockingActivityItem::Setup(const Def<ActivityData>& data) {
  _data = data;
  _icon->SetSprite(data->Sprite());
  _descriptionText->SetText(data->Description());
  const bool runs = data->InProgress();
  // The button and its caption follow the same flag, so an activity that is over shows the closing
  // text on a button that can't be pressed.
  _button->SetInteractable(runs);
  _buttonText->SetText((runs ? _openKey : _closeKey).GetLocalized());
}

// Goes to the boot screen first and queues the window on top of it with high priority. For an
// activity that is not a victory gift, a player for whom `isOldPaying` holds gets the boot screen
// alone.
void TankUnlockingActivityItem::OpenActivity() const {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.ShowScreen(&screens.BootScreen());
  if (_data->Type() == ActivityData::ActivityType::VictoryGift)
    screens.EnqueueScreen(Screens::VictoryGift, GameScreen::WindowPriority::High);
  else if (!App::isOldPaying())
    screens.EnqueueScreen(Screens::FirstPay, GameScreen::WindowPriority::High);
}

void TankUnlockingCondition::Wire(Wiring& w) {
  w.Click(_goButton, [this] { GoTapped.Raise(); });
}

// Switches the row on by itself, because `UnlockingInfo` hides the conditions first and then calls
// this for those that apply. The go button is there only while the condition is not met.
void TankUnlockingCondition::Show(Asset<Sprite> picture, const std::string& title, bool isMet) {
  SetActive(true);
  _picture->SetSprite(std::move(picture));
  _title->SetText(title);
  _accordWith->SetActive(isMet);
  _notAccordWith->SetActive(!isMet);
  _goButton->SetActive(!isMet);
}

void TankUnlockingPopup::Wire(Wiring& w) {
  if (_rankCondition) w.On(_rankCondition->GoTapped, &TankUnlockingPopup::ShowRankWindow);
  if (_vipCondition) w.On(_vipCondition->GoTapped, &TankUnlockingPopup::ShowPremiumPopup);
  for (size_t i = 0; i < _badges.size(); ++i) {
    if (!_badges[i]) continue;
    // Captures the slot and not the medal, because `_requiredMedals` is replaced for each item.
    // Slots beyond the medals of the item are hidden, so a tap finds its index within the list.
    w.On(_badges[i]->GoTapped, [this, i] {
      const Def<MedalData> medal = _requiredMedals.at(i);
      // A medal that is reset by league leads to the weekly leaderboard, and another one to its
      // tournament.
      medal->ResetByLeague() ? ShowTournamentPlayers() : ShowBadge(medal);
    });
  }
}

void TankUnlockingPopup::UnlockingInfo(const std::shared_ptr<IBuyable>& buyable) {
  // The member is emptied before the rows are destroyed, so it holds no destroyed row, and a
  // second call does not add its rows below the old ones.
  for (const auto& row : std::exchange(_tankUnlockingActivityItems, {})) row->Object().DestroyNow();
  const ClaimableList claimables = buyable->Claimables();
  // Only the first claimable decides about the rank. With no claimables the cast gets null and
  // gives null, so there is no rank condition. `locked` points into `claimables`, which therefore
  // has to outlive its last use below.
  const auto* locked =
      dynamic_cast<const IRankUnlockable*>(claimables.empty() ? nullptr : claimables.front().get());
  _currentLockedRank = locked ? locked->UnlockedRank() : nullptr;
  _titleText->SetText(_titleKey1.GetLocalized());
  _vipCondition->SetActive(false);
  for (const auto& badge : _badges) badge->SetActive(false);
  _rankCondition->SetActive(_currentLockedRank != nullptr);
  if (_currentLockedRank) {
    _rankCondition->Show(_currentLockedRank->Sprite(), _currentLockedRank->Title(),
                         App::UserProfile().IsRankUnlocked(locked));
  }

  const auto tank = std::dynamic_pointer_cast<TankItem>(buyable);
  _stage->SetActive(tank != nullptr);
  // For anything but a tank the work ends here: the badges and the VIP condition stay hidden, and
  // only a rank can be shown.
  if (!tank) return;
  const TankData& data = *tank->Data();
  _tankPicture->SetSprite(data.Thumbnail());
  const BuyableInfo price = tank->StoreInfo();
  const CurrencyValue coins = price.SoftCurrency();
  _price->SetActive(coins.HasValue());
  if (coins.HasValue()) _price->Show(Currency::Soft, coins.Value());
  _shredPrice->SetUp(price, price.Currency() == Currency::HardTankShred, {}, false);
  ShowBadges(data.MedalsRequirements());
  if (data.RequiresPremium()) {
    _vipCondition->Show(ui::Theme::Icon("crown"), LocalizationKey("unlocking.vip").GetLocalized(),
                        App::UserProfile().HasVip());
  }
  // Has to come after the rank and the title are set, because it overrides both when there are
  // activities.
  ShowActivities(data.ActivityRequirements());
}

void TankUnlockingPopup::ShowBadges(const std::vector<Def<MedalData>>& medals) {
  _requiredMedals = medals;
  // Bounded by the shorter list: two medals fill the first two of four badges, and with five
  // medals the fifth gets no badge.
  for (size_t i = 0; i < std::min(medals.size(), _badges.size()); ++i) {
    // Each medal is checked as a span of one, so that its badge tells about this medal alone and
    // not about the whole set.
    _badges[i]->Show(medals[i]->Sprite(), medals[i]->Title(),
                     App::UserProfile().HasMedalRequirements(std::span(&medals[i], 1)));
  }
}

void TankUnlockingPopup::ShowActivities(const std::vector<Def<ActivityData>>& activities) {
  // Without activities, the rank condition and the first title stay as `UnlockingInfo` has set
  // them.
  if (activities.empty()) return;
  _rankCondition->SetActive(false);
  _titleText->SetText(_titleKey2.GetLocalized());
  for (const Def<ActivityData>& activity : activities) {
    auto& row = Utils::InstantiateListItem(*_activityItemTemplate, *_content);
    row.Setup(activity);
    _tankUnlockingActivityItems.emplace_back(&row);
  }
}

void TankUnlockingPopup::ShowPremiumPopup() {
  App::ScreenManager()->Close(this);
  App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
}

void TankUnlockingPopup::ShowRankWindow() {
  App::ScreenManager()->Close(this);
  // The window is told which rank to jump to before it is shown. `_currentLockedRank` is set here,
  // as the button that leads here is visible only with a locked rank.
  ui::Get<RankListWindow>()->JumpData(_currentLockedRank);
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  ui::Sounds().PlayPopUpOpen();
}

// The level selection shows the tournament that brings the medal.
void TankUnlockingPopup::ShowBadge(const Def<MedalData>& medal) {
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->TournamentSelected();
  const auto& tournaments = App::Tournaments();
  // Matches by medal, and the position in `App::Tournaments()` serves as the button index, so both
  // have to keep the same order. If no tournament has the medal, no jump is made.
  for (int i = 0; i < tournaments.Count(); ++i) {
    if (tournaments[i]->Medal() == medal)
      ui::Get<LevelSelectController>()->tournamentList().JumpToBtnIndex(i);
  }
  ui::Sounds().PlayPopUpOpen();
}

void TankUnlockingPopup::ShowTournamentPlayers() {
  App::ShowLeaderboard(LeaderboardTabs::Weekly);
  ui::Sounds().PlayPopUpOpen();
}
