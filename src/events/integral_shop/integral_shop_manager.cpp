/*
 * Holds the season's shop data and turns each fetched answer into the state that the shop's pages
 * read. The feed fetches the data again when it expires, and OnSeason then copies the counts out
 * of it before it raises the events that make the pages redraw. Mission progress goes to the
 * server through RefreshMission; a report that fails is kept in _lostReports and tried again by
 * the next OnSeason. The remaining methods derive dates, the point balance and the red marks from
 * the same data, or open the shop on a tab.
 */
#include "events/integral_shop/integral_shop_manager.h"

#include "app/clock.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "data/activity/activity.h"
#include "data/tokens/token_kinds.h"
#include "engine/base/enum_names.h"
#include "engine/base/log.h"
#include "engine/storage/settings.h"
#include "events/integral_shop/integral_shop_window.h"
#include "events/integral_shop/points_popups.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_util.h"
#include "garage/customs/timed_gear_controllers.h"
#include "garage/rewards/items/item_type.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(IntegralShopManager);
REFRESH_AFTER_SYNC(IntegralShop, App::RefreshIntegralMetadata);

namespace {

std::string SeenSeasonKey() { return "IntegralShopRedPoint" + App::Env().PublicGUID(); }

}  // namespace

void App::RefreshIntegralMetadata() {
  Log::Info("Refreshing Integral metadata");
  IntegralShopManager().RefreshMetadata();
}

// An answer without a lottery is ignored, and the previous data stays.
App::Feed<IntegralShopManager::ShopPtr>::Options IntegralShopManager::FeedOptions() {
  return {.request = [] { return App::GetMetagameHandlerClient().GetIntegralShopMetadata(); },
          .accepts = [](const ShopPtr& shop) { return !shop->lottery.rewardPool.empty(); },
          .expires = ExpiryOf};
}

DateTime IntegralShopManager::ExpiryOf(const ShopPtr& shop) {
  // Starts with the next midnight and moves to an earlier date if there is one. At 15:00 on the
  // 3rd, a lottery reset at 20:00 wins over midnight. A missing or unset date must not take part
  // in the comparison.
  DateTime expiry = IntegralStorePackResetTime();
  for (const auto& date :
       {shop->EndDate(), std::optional(shop->userIntegralStore.lotteryItems.resetTime)}) {
    if (date && date->IsSet()) expiry = std::min(expiry, *date);
  }
  return expiry;
}

void IntegralShopManager::OnCreated() { _shop.Changed.Bind(this, &IntegralShopManager::OnSeason); }

void IntegralShopManager::OnSeason() {
  Shop& shop = *_shop.Data();
  CurrentLucky = shop.userIntegralStore.luckTimes;
  const std::vector<int>& drawn = shop.userIntegralStore.lotteryItems.ids;
  // A list with more ids than the pool has entries does not fit this pool and counts as nothing
  // drawn.
  HistoryRewards = drawn.size() <= shop.lottery.rewardPool.size() ? drawn : std::vector<int>();
  // Remembers the pack's place in the server's list, which the token store uses as its second sort
  // key.
  for (int place = 0; StoreLimitNum & limit : shop.tokenStore.packs) limit.OrderIndex = place++;
  // Raised after the lucky count, the history and the order are set, because listeners read them
  // at once.
  IntegralMetadataRefreshed.Raise();
  RepeatLostReports();
  // The exchange clears the flag, so a login is reported once and not with every refresh.
  if (std::exchange(App::IsLoginForIntegralWarMission(), false))
    RefreshMission(MissionType::login, 1);
  // The lists of drones and trails depend on what the new season offers.
  if (auto* drones = App::Find<DroneDataController>()) drones->RefreshDatas();
  if (auto* trails = App::Find<TrailDataController>()) trails->RefreshDatas();
  IntegralStorePackRefresh.Raise();
  ReFreshAlerEvent.Raise();
}

bool IntegralShopManager::IsInActivityTime() const {
  if (!Metadata()) return false;
  const auto start = Metadata()->StartDate(), end = Metadata()->EndDate();
  const DateTime now = App::ServerTime();
  // Both ends are exclusive, and a season that lacks either date counts as closed.
  return start && end && *start < now && now < *end;
}

bool IntegralShopManager::IsIntegralPassEnable() const {
  return PassportManager::RunningPass(User::Activity::MilitaryMeritCategory_2) != nullptr;
}

// Date() drops the time of day, so 15:00 on the 3rd gives 0:00 on the 4th, in server time.
DateTime IntegralShopManager::IntegralStorePackResetTime() {
  return App::ServerTime().Date().AddDays(1);
}

std::optional<DateTime> IntegralShopManager::TokenExpireDate() const {
  const auto end = Metadata() ? Metadata()->EndDate() : std::nullopt;
  if (!end) return std::nullopt;
  // Points outlive the season: with an end on the 10th and a delay of 3 days, they are valid until
  // the 13th.
  return end->AddDays(Metadata()->tokenExpireDelayDay);
}

int IntegralShopManager::CurrentAmount() const {
  if (!Metadata()) return 0;
  // Expired points count as 0 even if the inventory still holds them. An unknown expiry does not
  // void them.
  if (const auto expiry = TokenExpireDate(); expiry && *expiry < App::ServerTime()) return 0;
  const User::Inventory& inventory = App::UserProfile().Inventory();
  int sum = 0;
  for (const auto& token : inventory.Items<IntegralTokenData::Item>())
    sum += inventory.GetAmount(*token);
  return sum;
}

const HandlerResponses::IntegralPassMission* IntegralShopManager::Missions() const {
  return Metadata() ? &Metadata()->userIntegralStore.passMission : nullptr;
}

DateTime IntegralShopManager::MissionResetTime() const {
  return Missions() ? Missions()->resetTime.AddDays(1) : DateTime();
}

// The type is matched by its name as text. The pointer leads into the season's data, so it must
// not be kept across an answer that replaces the missions.
const HandlerResponses::IntegralMission* IntegralShopManager::MissionOf(MissionType type) const {
  if (!Missions()) return nullptr;
  const auto& missions = Missions()->missions;
  const auto mission =
      std::ranges::find(missions, EnumName(type), &HandlerResponses::IntegralMission::type);
  return mission == missions.end() ? nullptr : &*mission;
}

void IntegralShopManager::RefreshMission(MissionType type, int amount) {
  const auto* mission = MissionOf(type);
  if (!mission || mission->isClaim || mission->currVal >= mission->target) return;
  // Progress is cut to what the mission still needs: at 8 of 10, an amount of 5 reports 2.
  const int progress = std::min(mission->target - mission->currVal, amount);
  // RepeatLostReports can pass zero or less when the server has already counted the progress.
  if (progress < 1) return;
  App::GetMetagameHandlerClient()
      .SynchronousMissionProgress(EnumName(type), progress)
      ->OnFinished(this, [=, this](const auto& report) {
        if (report.Exception()) return KeepLostReport(type, progress);
        const auto answer = report.Result();
        if (!answer || !Metadata()) return;
        // The server's answer replaces the missions as a whole; nothing is added up locally.
        _shop.Data()->userIntegralStore.passMission = *answer;
        IntegralMissionRefreshed.Raise();
        // Completing a mission may have added points to the pass.
        if (auto* passes = App::Find<PassportManager>())
          passes->Refresh(User::Activity::MilitaryMeritCategory_2);
      });
}

void IntegralShopManager::KeepLostReport(MissionType type, int progress) {
  const auto* mission = MissionOf(type);
  if (!mission) return;
  LostReport& lost = _lostReports[type];
  const LostReport fresh{App::UserProfile().PublicId(), Missions()->resetTime, mission->currVal};
  // A record of another player or an earlier mission day is started afresh. Otherwise the progress
  // adds up while the known value stays: at 3, failed reports of 1 and then 2 leave known 3 and
  // progress 3.
  if (lost.player != fresh.player || lost.day != fresh.day) lost = fresh;
  lost.progress += progress;
}

// Repeats reports that got no answer. If the new data shows that the server has counted a report,
// it is not repeated.
void IntegralShopManager::RepeatLostReports() {
  // The map is emptied before the loop, because a repeated report that fails again is written back
  // into it.
  for (const auto& [type, lost] : std::exchange(_lostReports, {})) {
    const auto* mission = MissionOf(type);
    // The growth since the loss is taken off. With 3 known and a progress of 4, a new value of 5
    // sends 4 - (5 - 3) = 2, and a value of 7 sends nothing.
    if (mission && lost.player == App::UserProfile().PublicId() &&
        lost.day == Missions()->resetTime)
      RefreshMission(type, lost.progress - (mission->currVal - lost.known));
  }
}

bool IntegralShopManager::CanClaimPass() const {
  return PassportUtil::Notification(
      PassportManager::RunningPass(User::Activity::MilitaryMeritCategory_2));
}

// The start date, kept as text, tells one season from another. Without metadata, the answer is
// true.
bool IntegralShopManager::IsFirstOpen() const {
  const std::string seen = Service<Settings>().GetString(SeenSeasonKey(), "");
  return seen.empty() || !Metadata() || seen != Metadata()->startDate;
}

void IntegralShopManager::SaveRedPoint() {
  if (Metadata()) Service<Settings>().SetString(SeenSeasonKey(), Metadata()->startDate);
}

// Stays false until SaveRedPoint has stored this season, so the two marks do not overlap. Points
// alone are not enough for the draw: the pool must have an entry left.
bool IntegralShopManager::HasReward() const {
  const bool canDraw = CanLottery(1) && ResetPoolCount() > 0;
  return !IsFirstOpen() && (canDraw || CanClaimPass() || CanFreeStore());
}

void IntegralShopManager::ShowIntegralWindow(Ref<GameScreen::Window> tab) {
  const auto shop = ui::Get<IntegralShopWindow>();
  // The tab is chosen before the screen is shown; ShowSourceOf does it the other way round and
  // selects its tab on the open screen.
  shop->SetCurrentWindow(tab);
  App::ScreenManager()->ShowScreen(Screens::IntegralShopScreen);
}

void IntegralShopManager::ShowSourceOf(UniqueId item) {
  // Looks for the id among paintings, drones and trails. The normal store is asked before the
  // token store, so it wins if both sell the item, and the lottery is where the search ends
  // without a further check.
  const auto sells = [item](const std::vector<Def<PackItemData>>& packs) {
    return std::ranges::any_of(
        std::initializer_list{ItemType::Painting, ItemType::Drone, ItemType::Trail},
        [&](ItemType type) { return IsAnyStoreRewardItem(packs, type, item); });
  };
  const auto shop = ui::Get<IntegralShopWindow>();
  App::ScreenManager()->ShowScreen(Screens::IntegralShopScreen);
  if (sells(GetAllStorePack()))
    shop->SelectTabShopOnClick();
  else if (sells(GetAllTokenStorePack()))
    shop->SelectTabTokenShopOnClick();
  else
    shop->SelectTabLotteryOnClick();
}

void IntegralShopManager::ShowGetTokensPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<IntegralTokenAcquisitionPopup>());
}
