#pragma once

#include "app/managers.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "metagame/records/clans/clan_gifts.h"
#include "platform/localization/localization_key.h"

class ChestData;

// What a member has done to cause a gift.
struct GiftSourceType {
  enum class SourceType { IAP, CLAN_WAR_KILLS };

  SourceType Type = SourceType::IAP;
  std::string GiftSourceName;  // For a purchase.
  int SourceAmount = 0;        // The number of destroyed tanks.
};

struct CachedClanGiftData {
  UniqueId Id;
  std::string Title;
  GiftSourceType SourceType;
  std::string GifterName;
  DateTime ExpiresDate;
  bool IsClaimed = false;
  Asset<Sprite> Icon;
  int ChestProgressAmount = 0;  // The keys for the shared chest.
};

struct CachedClanChestData {
  UniqueId Id;
  int CurrentClanKeys = 0, MaxClanKeys = 0;
  DateTime ExpirationDate;
};

// The gifts that members cause for the clan, and the chests that they fill together. It keeps what
// the server has told, drops what has expired, and books what is claimed.
class ClanGiftManager final : public Component {
 public:
  struct GiftType {
    std::string GiftId;  // As the server calls it.
    LocalizationKey TitleKey;
    std::string Icon;
    GiftSourceType::SourceType SourceType{};
    LocalizationKey SourceNameKey;
    int SourceAmount = 0;
  };

  // `CacheUpdated` is raised when gifts or chests have changed, and `FeatureDisabled` when the
  // event is over.
  Event<> CacheUpdated, FeatureDisabled;

  bool IsFeatureActive() const { return _isFeatureActive; }
  DateTime EndDate() const { return _endDate; }
  bool HasUnclaimedGiftOrChest() const;

  void UpdateClanGiftsCache();
  void ProcessGiftPush(const Json& push);
  void ProcessChestPush(const Json& push);
  std::vector<CachedClanGiftData> GetClanGiftsCachedData() const { return _gifts; }
  std::vector<CachedClanChestData> GetClaimableClanChestCachedData() const { return _chests; }
  // The chest that is still filling.
  const std::optional<CachedClanChestData>& GetCurrentClanChestCachedData() const {
    return _currentChest;
  }
  void RemoveClanGifts(const std::function<bool(const CachedClanGiftData&)>& match);
  void RemoveExpiredClanGifts();
  void RemoveExpiredClanChests();

  // One gift and one chest at a time. `CacheUpdated` follows every claim, also one that has failed.
  void ClaimClanGift(UniqueId id);
  void ClaimSharedChest(UniqueId id);
  bool IsClaiming() const;
  // Whether others learn who has caused the player's gifts.
  void SetGifterShowName(bool shouldShowName);
  // For a layout: closes the banner of a reward, with the stand behind it.
  void OnRewardAnimationFinish();

  bool GiftIdIsSupported(std::string_view giftTypeId) const;
  std::string GetGiftTypeTitle(std::string_view giftTypeId) const;
  Asset<Sprite> GetGiftTypeIcon(std::string_view giftTypeId) const;
  GiftSourceType GetGiftSourceType(std::string_view giftTypeId) const;
  std::string GetGifterName(const std::optional<std::string>& name) const;
  std::string GetGifterName(UniqueId publicId) const;
  CachedClanGiftData MapServerClanGiftToClientData(const HandlerResponses::ClanGift& gift) const;
  CachedClanChestData MapServerClanChestToClientData(
      const HandlerResponses::SharedClanChest& chest) const;

 private:
  void OnCreated() override;
  void OnFrame() override;
  // An unknown kind looks like the first one.
  const GiftType& TypeOf(std::string_view giftTypeId) const;
  void Keep(const HandlerResponses::ClanGiftResponse& answer);
  void Reveal(const HandlerResponses::ChestRewards& rewards, const Def<ChestData>& chest);

  bool _isFeatureActive = false;
  DateTime _endDate, _nextSweep;
  std::vector<CachedClanGiftData> _gifts;
  std::vector<CachedClanChestData> _chests;
  std::optional<CachedClanChestData> _currentChest;
  LocalizationKey _anonymousKey = "clanGifts.anonymous";
};

namespace App {

inline ::ClanGiftManager& ClanGiftManager() { return Get<::ClanGiftManager>(); }

}  // namespace App
