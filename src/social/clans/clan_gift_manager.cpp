/*
 * Keeps the clan's gifts and shared chests in memory and tells listeners of changes through
 * CacheUpdated. A full load replaces the lists, pushes add or update single entries, and a sweep
 * in OnFrame drops what has expired. Claims pay into the profile first, then change the lists and
 * open the reveal. The feature flag ties this together: a load sets or clears it, and while it is
 * off neither the sweep nor the check for the end runs.
 */
#include "social/clans/clan_gift_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/push_events.h"
#include "app/services.h"
#include "app/session.h"
#include "core/types/convert_all.h"
#include "data/chests/chest_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/fields/mapping.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/reveal/currency_rewarded_view.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(ClanGiftManager);

namespace {

using GiftType = ClanGiftManager::GiftType;
using enum GiftSourceType::SourceType;

constexpr char kGiftClaim[] = "clan gift", kChestClaim[] = "clan shared chest";

// Built on first use and kept, so references to its entries stay valid. The first entry doubles as
// the fallback for ids that aren't listed, so its place matters.
const std::vector<GiftType>& SupportedGifts() {
  static const std::vector<GiftType> kTypes = {
      {"purchase", "clanGifts.purchase", "sprites/chests/silver", IAP, "clanGifts.aPack"},
      {"kills5", "clanGifts.kills", "sprites/chests/bronze", CLAN_WAR_KILLS, {}, 5},
      {"kills20", "clanGifts.manyKills", "sprites/chests/bronze", CLAN_WAR_KILLS, {}, 20}};
  return kTypes;
}

// A push may tell of something that a load has brought already.
void Replace(auto& list, auto entry) {
  // Entries are matched by their id: a known one is overwritten where it stands, a new one goes to
  // the end. A push that arrives twice therefore doesn't make a second entry.
  const auto known = std::ranges::find(list, entry.Id, &std::decay_t<decltype(entry)>::Id);
  known == list.end() ? list.push_back(std::move(entry)) : void(*known = std::move(entry));
}

}  // namespace

void ClanGiftManager::OnCreated() {
  App::ServerSyncDone().Bind(this, &ClanGiftManager::UpdateClanGiftsCache);
}

// Compares the dates itself instead of relying on the sweep, which runs at most once a second and
// may not have removed an expired entry yet.
bool ClanGiftManager::HasUnclaimedGiftOrChest() const {
  const DateTime now = App::ServerTime();
  return std::ranges::any_of(
             _gifts, [&](const auto& gift) { return !gift.IsClaimed && gift.ExpiresDate > now; }) ||
         std::ranges::any_of(_chests,
                             [&](const auto& chest) { return chest.ExpirationDate >= now; });
}

// Without an answer, or when the server has no gifts now, the event counts as over.
void ClanGiftManager::UpdateClanGiftsCache() {
  App::GetMetagameHandlerClient().GetClanGiftsData()->OnFinished(this, [this](auto& request) {
    const auto answer = request.ResultOr(nullptr);
    _isFeatureActive = answer != nullptr;
    if (answer) Keep(*answer);
  });
}

void ClanGiftManager::Keep(const HandlerResponses::ClanGiftResponse& answer) {
  _gifts = ConvertAll(answer.clanGiftData,
                      [this](const auto& gift) { return MapServerClanGiftToClientData(gift); });
  _chests = ConvertAll(answer.clanChestData,
                       [this](const auto& chest) { return MapServerClanChestToClientData(chest); });
  // Cleared first, so that an answer without a chest in progress doesn't leave the earlier one
  // standing.
  _currentChest.reset();
  if (answer.chestToBeOpened)
    _currentChest = MapServerClanChestToClientData(*answer.chestToBeOpened);
  _endDate = answer.endDate;
  CacheUpdated.Raise();
}

void ClanGiftManager::ProcessGiftPush(const Json& push) {
  const auto gift = FromJson<HandlerResponses::ClanGift>(push["data"]);
  // A push that can't be read changes nothing and raises no event.
  if (!gift) return;
  Replace(_gifts, MapServerClanGiftToClientData(*gift));
  CacheUpdated.Raise();
}

void ClanGiftManager::ProcessChestPush(const Json& push) {
  const auto chest = FromJson<HandlerResponses::SharedClanChest>(push["data"]);
  if (!chest) return;
  const CachedClanChestData data = MapServerClanChestToClientData(*chest);
  // A chest that still lacks keys, such as 30 of 100, becomes the one in progress. With 100 of 100
  // it goes into the list of chests that can be claimed.
  if (data.CurrentClanKeys < data.MaxClanKeys)
    _currentChest = data;
  else
    Replace(_chests, data);
  CacheUpdated.Raise();
}

void ClanGiftManager::OnFrame() {
  if (!_isFeatureActive) return;
  const DateTime now = App::ServerTime();
  // Limits the sweep to once a second, as the lists needn't be searched on each frame.
  if (now >= _nextSweep) {
    _nextSweep = now.AddSeconds(1);
    RemoveExpiredClanGifts();
    RemoveExpiredClanChests();
  }
  if (now < _endDate) return;
  // Cleared before the event is raised, so the next frame returns early and listeners hear of the
  // end once. The flag comes back when a later load brings an answer.
  _isFeatureActive = false;
  FeatureDisabled.Raise();
  // The next event may begin at once.
  Invoke("Refresh", 5, [this] { UpdateClanGiftsCache(); });
}

// Raises the event even if nothing matched, unlike the two sweeps below.
void ClanGiftManager::RemoveClanGifts(const std::function<bool(const CachedClanGiftData&)>& match) {
  std::erase_if(_gifts, match);
  CacheUpdated.Raise();
}

void ClanGiftManager::RemoveExpiredClanGifts() {
  const DateTime now = App::ServerTime();
  // The event depends on something having been removed; otherwise listeners would redraw with each
  // sweep.
  if (std::erase_if(_gifts, [&](const auto& gift) { return gift.ExpiresDate <= now; }) > 0)
    CacheUpdated.Raise();
}

void ClanGiftManager::RemoveExpiredClanChests() {
  const DateTime now = App::ServerTime();
  if (std::erase_if(_chests, [&](const auto& chest) { return chest.ExpirationDate <= now; }) > 0)
    CacheUpdated.Raise();
}

// Asks about gift claims alone; a shared chest is claimed under another name and doesn't count
// here.
bool ClanGiftManager::IsClaiming() const { return App::IsClaiming(kGiftClaim); }

// A gift fills the shared chest a little, so everything is loaded anew afterwards.
void ClanGiftManager::ClaimClanGift(UniqueId id) {
  using Answer = std::shared_ptr<HandlerResponses::ClaimedClanGift>;
  const auto pay = [this, id](const Answer& answer) {
    App::UserProfile().Reward(answer->deliveredRewards.chestRewards, {});
    // Searched by id when the answer comes, since the sweep or a new load may have removed the
    // gift in the meantime. The reward is paid in either case.
    const auto gift = std::ranges::find(_gifts, id, &CachedClanGiftData::Id);
    if (gift != _gifts.end()) gift->IsClaimed = true;
    CacheUpdated.Raise();
    Reveal(answer->deliveredRewards.chestRewards, nullptr);
    UpdateClanGiftsCache();
  };
  // The event is raised on success and on failure, so listeners learn that the claim is over even
  // if the gift is unchanged.
  App::Claim<Answer>(this,
                     {.id = kGiftClaim,
                      .request = [id] { return App::GetMetagameHandlerClient().ClaimClanGift(id); },
                      .pay = pay,
                      .reveal = [this](const Answer&) { CacheUpdated.Raise(); },
                      .failed = [this] { CacheUpdated.Raise(); }});
}

void ClanGiftManager::ClaimSharedChest(UniqueId id) {
  using Answer = std::shared_ptr<HandlerResponses::ClaimedClanChest>;
  const auto pay = [this, id](const Answer& answer) {
    App::UserProfile().Reward(answer->deliveredRewards.chestRewards, {});
    // A claimed chest leaves the list at once, whereas a claimed gift stays in it with a flag.
    std::erase_if(_chests, [&](const auto& chest) { return chest.Id == id; });
    CacheUpdated.Raise();
    Reveal(answer->deliveredRewards.chestRewards,
           App::Chests().Get(answer->deliveredRewards.chestRewards.chestId));
  };
  App::Claim<Answer>(
      this, {.id = kChestClaim,
             .request = [id] { return App::GetMetagameHandlerClient().ClaimClanChest(id); },
             .pay = pay,
             .failed = [this] { CacheUpdated.Raise(); }});
}

// Shows the contents that have been paid already, so returning early loses no reward. The
// inventory is asked for before the check and so even without a screen manager. With a null chest,
// as gifts pass, the chest is looked up by the id in the rewards.
void ClanGiftManager::Reveal(const HandlerResponses::ChestRewards& rewards,
                             const Def<ChestData>& chest) {
  ProfileHost::Current().GetInventory();
  if (!App::ScreenManager()) return;
  ui::Get<ChestOpeningView>()->ShowChestOpeningWithChestData(
      rewards, chest ? chest : App::Chests().Get(rewards.chestId));
}

// The profile takes the new value right after the call, without waiting for a result.
void ClanGiftManager::SetGifterShowName(bool shouldShowName) {
  App::GetMetagameHandlerClient().SetGifterShouldShowNameStatus(shouldShowName);
  App::UserProfile().SetIsIdentifiedGifter(shouldShowName);
}

// Never fails: an unknown id gives the first supported type, the purchase. Callers that must tell
// the two apart have to ask GiftIdIsSupported.
const GiftType& ClanGiftManager::TypeOf(std::string_view giftTypeId) const {
  const auto found = std::ranges::find(SupportedGifts(), giftTypeId, &GiftType::GiftId);
  return found == SupportedGifts().end() ? SupportedGifts().front() : *found;
}

bool ClanGiftManager::GiftIdIsSupported(std::string_view giftTypeId) const {
  return std::ranges::count(SupportedGifts(), giftTypeId, &GiftType::GiftId) > 0;
}

std::string ClanGiftManager::GetGiftTypeTitle(std::string_view giftTypeId) const {
  return TypeOf(giftTypeId).TitleKey.GetLocalized();
}

Asset<Sprite> ClanGiftManager::GetGiftTypeIcon(std::string_view giftTypeId) const {
  return Asset<Sprite>(TypeOf(giftTypeId).Icon);
}

// For "kills20" this gives the clan war kills, an empty name and the amount 20. A purchase has a
// localized name instead, and its amount is left at the default.
GiftSourceType ClanGiftManager::GetGiftSourceType(std::string_view giftTypeId) const {
  const GiftType& type = TypeOf(giftTypeId);
  return {type.SourceType, type.SourceNameKey ? type.SourceNameKey.GetLocalized() : "",
          type.SourceAmount};
}

// Just a missing name becomes the anonymous one; an empty string is returned as it is.
std::string ClanGiftManager::GetGifterName(const std::optional<std::string>& name) const {
  return name ? *name : _anonymousKey.GetLocalized();
}

std::string ClanGiftManager::GetGifterName(UniqueId publicId) const {
  const User::LocalProfile& player = App::UserProfile();
  // Names are looked up in the player's own clan, so an empty id, or a player without a clan,
  // leads straight to the anonymous name.
  if (!publicId.IsEmpty() && player.HasClan()) {
    if (publicId == player.PublicId() && player.IsIdentifiedGifter()) return player.Nickname();
    for (const PlayerClanMember& member : player.PlayerClan()->Clan->members)
      if (member.publicId == publicId) return member.name;
  }
  return _anonymousKey.GetLocalized();
}

// Titles and names are localized here and stored as text, so a cached gift keeps its language
// until it is mapped again. The values are given by position and have to follow the order of the
// target's fields.
CachedClanGiftData ClanGiftManager::MapServerClanGiftToClientData(
    const HandlerResponses::ClanGift& gift) const {
  return {gift.id,
          GetGiftTypeTitle(gift.giftTypeId),
          GetGiftSourceType(gift.giftTypeId),
          GetGifterName(gift.gifterName),
          gift.expiresAt,
          gift.claimed,
          GetGiftTypeIcon(gift.giftTypeId),
          gift.clanKeys};
}

CachedClanChestData ClanGiftManager::MapServerClanChestToClientData(
    const HandlerResponses::SharedClanChest& chest) const {
  return {chest.id, chest.currentClanKeys, chest.maxClanKeys, chest.expiresAt};
}

void ClanGiftManager::OnRewardAnimationFinish() {
  ui::Get<CurrencyRewardedView>()->TearDownScreen(true);
}
