#pragma once

#include <optional>
#include <vector>

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/events/integral_mission_type.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/records/fwd.h"

class PackItem;
enum class ItemType;
namespace GameScreen {
class Window;
}

// The points war's season: the player's points, the lottery and the two stores that sell for them,
// and the missions of its pass. It books what is drawn and bought, whether or not the window is
// open. See docs/points_war.md.
class IntegralShopManager final : public Component {
 public:
  using Shop = HandlerResponses::IntegralShopMetadata;
  using ShopPtr = std::shared_ptr<Shop>;
  using MissionType = HandlerResponses::IntegralMissionType;
  using Store = HandlerResponses::IntegralStore;
  using StoreLimitNum = HandlerResponses::IntegralStoreLimit;

  // What a draw has brought. It has been booked already.
  struct Draw {
    std::vector<int> ids;  // The entries of the pool, in the order in which they were drawn.
    LocalAnnex rewards;
    std::vector<HandlerResponses::ChestRewards> chestRewards;
  };

  // By itself, the season is fetched again at midnight, when the lottery is refilled, and at its
  // end.
  void RefreshMetadata() { _shop.Refresh(); }
  // Null until it has been fetched.
  const Shop* Metadata() const { return _shop.Data().get(); }

  // A new season or new counts have come; the stores build their lists again.
  Event<> IntegralMetadataRefreshed, IntegralStorePackRefresh;
  Event<> IntegralMissionRefreshed;
  // For the red dots of the shop's tabs.
  Event<> ReFreshAlerEvent;

  // Whether the player may enter, and what is open now.
  bool UnlockCondition() const { return Metadata() && Metadata()->enable; }
  bool IsInActivityTime() const;
  bool CanShow() const { return UnlockCondition() && IsInActivityTime(); }
  bool IsIntegralPassEnable() const;
  bool IsStoreEnable() const { return IsOpen(NormalStore()); }
  bool IsTokenStoreEnable() const { return IsOpen(TokenStore()); }
  static DateTime IntegralStorePackResetTime();

  // The player's war points, and the date until which they are valid; none if the date is unknown.
  std::optional<DateTime> TokenExpireDate() const;
  int CurrentAmount() const;

  // The pass.
  const HandlerResponses::IntegralPassMission* Missions() const;
  DateTime MissionResetTime() const;
  // Reports progress to the server, unless the mission is complete. If the connection breaks before
  // the answer arrives, the report is repeated after the next connect.
  void RefreshMission(MissionType type, int amount);

  // The stores (integral_stores.cpp).
  const Store* NormalStore() const { return Metadata() ? &Metadata()->store : nullptr; }
  const Store* TokenStore() const { return Metadata() ? &Metadata()->tokenStore : nullptr; }
  std::vector<Def<PackItemData>> GetAllStorePack() const { return PacksOf(NormalStore()); }
  std::vector<Def<PackItemData>> GetAllTokenStorePack() const { return PacksOf(TokenStore()); }
  // The pack's record in this store, and the first one in either store; null without one.
  static const StoreLimitNum* LimitIn(const Store& store, UniqueId pack);
  const StoreLimitNum* LimitOf(UniqueId pack) const;
  // 0 without a limit.
  int PackLimitCount(UniqueId pack) const;
  int GetIntegralStorePackBuyCount(UniqueId pack) const;
  void AddDailyPackBuyCount(UniqueId pack);
  // Whether a free pack can still be taken.
  bool CanFreeStore() const;
  // Where an item can be had.
  static std::optional<ItemType> GetDataType(const IUniquelyIdentified* data);
  bool IsLotteryRewardItem(const IUniquelyIdentified* data) const;
  bool IsStoreRewardItem(const IUniquelyIdentified* data) const;
  bool IsTokenStoreRewardItem(const IUniquelyIdentified* data) const;
  static bool IsAnyStoreRewardItem(const std::vector<Def<PackItemData>>& packs, ItemType type,
                                   UniqueId id);

  // The lottery (integral_lottery.cpp).
  const HandlerResponses::IntegralLotteryConfig* Lottery() const {
    return Metadata() ? &Metadata()->lottery : nullptr;
  }
  // The id of the grand prize; 0 without one.
  int FinialRewardId() const;
  // How many entries are left to draw.
  int ResetPoolCount() const;
  bool IsDrawn(int id) const { return std::ranges::count(HistoryRewards, id) > 0; }
  bool CanLottery(int number) const;
  // Draws once or ten times. `IntegralShopFinishLottery` follows, with no ids after a failure.
  // False while another draw is under way.
  bool PlayIntegralLottery(int times);
  Event<const Draw&> IntegralShopFinishLottery;
  // Refills the pool for gems. `IntegralShopResetPool` follows a success.
  void IntegralShopResetTimes();
  Event<> IntegralShopResetPool;
  DateTime IntegralStoreLotteryResetTime() const;
  // What has been drawn since the pool was filled.
  std::vector<int> HistoryRewards;
  int CurrentLucky = 0;
  // A draw and its animation are in progress; the lottery's window sets it.
  bool IsRunning = false;
  bool IsSkipLotteryAni = false;

  // For the buttons that open the shop. They have a mark until the player has opened the shop in
  // this season.
  bool IsFirstOpen() const;
  void SaveRedPoint();
  bool HasReward() const;
  bool CanClaimPass() const;
  // Opens the shop, on its lottery or on one of its tabs.
  void ShowIntegralWindow(Ref<GameScreen::Window> tab = {});
  // Opens the shop on the tab that has this item.
  void ShowSourceOf(UniqueId item);
  // Tells how to get points.
  void ShowGetTokensPopup();

 private:
  // Progress of one mission whose reports got no answer, and what was known of it before.
  struct LostReport {
    UniqueId player;
    DateTime day;
    int known = 0, progress = 0;
  };

  void OnCreated() override;
  void OnSeason();
  static App::Feed<ShopPtr>::Options FeedOptions();
  static bool IsOpen(const Store* store);
  static std::vector<Def<PackItemData>> PacksOf(const Store* store);
  static DateTime ExpiryOf(const ShopPtr& shop);
  void Book(const Draw& draw, int times, int cost);
  const HandlerResponses::IntegralMission* MissionOf(MissionType type) const;
  void KeepLostReport(MissionType type, int progress);
  void RepeatLostReports();

  App::Feed<ShopPtr> _shop{FeedOptions()};
  OrderedMap<MissionType, LostReport> _lostReports;
};

namespace App {

inline ::IntegralShopManager& IntegralShopManager() { return Get<::IntegralShopManager>(); }
void RefreshIntegralMetadata();

}  // namespace App
