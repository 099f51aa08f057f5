/*
 * Holds what the VIP windows share: bonus texts, the day's boundary in the player's time zone, the
 * contents of the daily box, and the shortcuts to what members get. DailyChestOf turns a level
 * into its chest, from which VipBoxContents fills its tiles. IsNewLocalDaySince rests on
 * EndOfLocalDay and decides when daily gifts are due again. The shortcuts open other windows and,
 * where they can, point them at an item for members.
 */
#include "commerce/vip/vip_benefits.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/vip/vip_box_info_window.h"
#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/gear/drone_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_data.h"
#include "engine/world/component_class.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/troop_screens.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PremiumRewardsFill);
REGISTER_COMPONENT(VipBoxContents);
REGISTER_COMPONENT(VipShortcuts);

std::string VipBonusText(float multiplier) {
  return fmt::format("+{}%", RoundToInt((multiplier - 1) * 100));
}

Def<ChestData> DailyChestOf(const VipLevelData& level) {
  const auto& chests = level.DailyReward().chests;
  // Just the first chest named by the level counts; further ones are ignored.
  return chests.empty() ? nullptr : App::Chests().Get(UniqueId::ParseOrEmpty(chests.front()));
}

DateTime EndOfLocalDay(DateTime date) {
  const TimeSpan zone = TimeSpan::FromMinutes(App::UserProfile().LastLoginTimezoneOffset());
  // Shifts to local time, cuts to the date, adds a day and shifts back. With an offset of 120
  // minutes, Monday 23:00 becomes Tuesday 01:00 local; the next local midnight is Wednesday 00:00,
  // which is Tuesday 22:00 after the shift back.
  return (date + zone).Date().AddDays(1) - zone;
}

bool IsNewLocalDaySince(DateTime date) {
  // The comparison is strict, so at the very moment of midnight the old day still holds.
  return !date.IsSet() || App::ServerTime() > EndOfLocalDay(date);
}

void PremiumRewardsFill::Show(const Def<VipLevelData>& level) {
  _level = level;
  if (level) Fill(*level);
}

void PremiumRewardsFill::OnEnabled() {
  // A level given through Show takes precedence. The player's own level is not stored in _level,
  // so it is read afresh at each switching on and follows a rise in level.
  if (!_level && App::IsValid() && App::UserProfile().VipLevel())
    Fill(*App::UserProfile().VipLevel());
}

void PremiumRewardsFill::Fill(const VipLevelData& level) {
  _battleReward->SetText(VipBonusText(level.BattleRewardMultiplier()));
  _upgradeSpeed->SetText(VipBonusText(level.UpgradeSpeedMultiplier()));
  _chestSpeed->SetText(VipBonusText(level.ChestSpeedMultiplier()));
  _customTime->SetText(VipBonusText(level.CustomBonusTime()));
}

void VipBoxContents::Show(const VipLevelData& level, bool inFull) {
  const Def<ChestData> chest = DailyChestOf(level);
  // Both the number of tiles filled and the index of the next one. Amounts of zero or less take no
  // tile, so the row has no gaps. There are seven calls of add, and _tiles needs room for them.
  size_t used = 0;
  const auto add = [&](ItemType type, int least, int most = 0) {
    if (!chest || least <= 0) return;
    // The upper end is never below the lower: 100 with the default 0 gives 100 to 100, and 100
    // with 300 gives 100 to 300.
    ui::RewardLook look = Rewards::LookOf(RewardItemData({}, type, least, std::max(least, most)));
    if (look.text.empty()) look.text = Format("x{0:N0}", least);
    _tiles[used]->SetActive(true);
    _tiles[used++]->Show(look);
  };
  if (chest) {
    add(ItemType::HardCurrency, TruncateToInt(chest->HardReward().Min));
    add(ItemType::SoftCurrency, TruncateToInt(chest->SoftReward().Min),
        inFull ? TruncateToInt(chest->SoftReward().Max) : 0);
    add(ItemType::Technology_Public, level.DailyReward().techTreePoints);
    add(ItemType::Integral, inFull ? level.DailyReward().score : 0);
    // Common cards are what the guaranteed rarer ones leave: 10 cards with at least 2 rare and 1
    // legendary give 7.
    add(ItemType::NormalProps,
        chest->NCards() - chest->MinRareCards() - chest->MinLegendaryCards());
    add(ItemType::RareProps, chest->MinRareCards());
    add(ItemType::EpicProps, chest->MinLegendaryCards());
  }
  // Tiles left from a fuller box are switched off. Without a chest that is the whole row.
  for (; used < _tiles.size(); ++used) _tiles[used]->SetActive(false);
}

void VipShortcuts::Wire(Wiring& w) {
  w.Click(_box, [] { SeeVipChestReward(); });
  w.Click(_tanks, [] { GoToTankStoreWindow(); });
  w.Click(_drones, [] { GoToDroneStoreWindow(); });
}

void VipShortcuts::OnEnabled() { _drones->SetActive(DecorateWindow::IsAvailable()); }

void VipShortcuts::SeeVipChestReward() {
  App::ScreenManager()->AppendWindow(ui::Get<VipBoxInfoWindow>());
}

// The page opens at the first tank for members that the player lacks.
void VipShortcuts::GoToTankStoreWindow() {
  App::ShowTankStore();
  Def<TankData> shown;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (!tank->RequiresPremium()) continue;
    // Moves on while the player owns the candidate. With A, B and C for members and A owned, A
    // gives way to B, and C is passed over. If the player owns them all, the last one stays.
    if (!shown || App::UserProfile().HasTank(shown)) shown = tank;
  }
  if (shown) ui::Get<TankCollectionWindow>()->PointAt(*shown);
  ui::Sounds().PlayBottomBarButtons();
}

Def<DronePowerUpData> VipShortcuts::VipFreeDrone() {
  for (const Def<DronePowerUpData>& drone : Catalogue::Current().dronePowerUps) {
    if (drone->VIPFree()) return drone;
  }
  return nullptr;
}

void VipShortcuts::GoToDroneStoreWindow() {
  const User::LocalProfile& profile = App::UserProfile();
  // While drones are locked, the player gets a prompt naming the level that unlocks them, and no
  // screen opens.
  if (!profile.UnlockedDrone()) {
    return App::GameEventsController().PlainTextPrompt(
        App::CommonLocalizedTexts().DroneLockedTips.GetLocalized(profile.DroneUnlockdLevel()));
  }
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  const auto window = ui::Get<DecorateWindow>();
  window->ClickSlot(0);
  window->SelectDronesTab();
  if (const auto drone = VipFreeDrone()) window->SetCurSelect(drone->UniqueId());
  ui::Sounds().PlayBottomBarButtons();
}
