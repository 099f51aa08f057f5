// The clan's store, its cards and its chests.
#include "metagame/records/clans/clan_store.h"

#include "app/catalogue.h"
#include "app/requests/operations/optional_keys.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "metagame/records/clans/clan_gifts.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/game_data/clan_store.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace Metagame = HandlerResponses::Metagame;
using HandlerResponses::ClanShareRewardResult;
using HandlerResponses::ClanUserCardSetInfo;
using HandlerResponses::Clans::ClaimClanChestReward;
using HandlerResponses::Clans::ClanContributionList;
using HandlerResponses::Clans::ClanPackBox;
using HandlerResponses::Clans::ClanStore;
using HandlerResponses::Clans::ClanUserCard;
using HandlerResponses::Clans::PackBoxRewards;
using ClanCards = MetagameHandlerClient::ClanCards;

namespace {

// Passed to BuyClanItem's call as its handler, and works from the local profile instead of the
// answer. The stored clan score is turned into a price factor by the store catalogue, and the
// factor is reported when it is below 1: 0.9 sends an event, 1 sends nothing.
void ReportDiscount() {
  const User::LocalProfile& profile = App::UserProfile();
  // The order of the tests matters. HasClan comes first because the second test goes straight
  // through PlayerClan() and its Clan, and the store pointer is tested because the next line reads
  // the score through it.
  if (!profile.HasClan() || !profile.PlayerClan()->Clan->store) return;
  const float discount = App::Clan().Store().GetDiscount(profile.PlayerClan()->Clan->store->score);
  if (discount < 1) Analytics::LegionDiscountAnalytics(discount, "use");
}

}  // namespace

// The store is read from the `clanStore` member of the answer, so the name given here has to match
// the server's.
Reply<ClanStore> MetagameHandlerClient::GetClanStore(UniqueId clanId) {
  return Call<ClanStore>({.route = "metagame.clanHandler.getClanStore",
                          .keys = {{"clanId", clanId}},
                          .member = "clanStore"});
}

// Sends no clan id and no user key, since the configuration belongs to neither. Its record is
// Metagame::ClanStore, a different type from the Clans::ClanStore that GetClanStore returns; the
// namespace alias keeps the two apart.
Reply<Metagame::ClanStore> MetagameHandlerClient::GetClanStoreConfig() {
  return Call<Metagame::ClanStore>(
      {.route = "metagame.clanHandler.getClanStoreMetadata", .user = UserKey::None});
}

// `buyNum` is an optional key. An amount of 3 is passed to Given as 3, while 1, 0 or a negative
// amount becomes a null Json, so those amounts all make the same request as a single purchase.
TaskPtr<bool> MetagameHandlerClient::BuyClanItem(UniqueId itemId, int amount) {
  return CallOk(
      {.route = "metagame.clanHandler.buyClanItem",
       .keys = Given({{"itemId", itemId}, {"buyNum", amount > 1 ? Json(amount) : Json()}}),
       .turn = Turn::Queued},
      ReportDiscount);
}

// "Boxs" is spelled this way in both the route and the member name. Those strings are shared with
// the server, so correcting them on this side alone would ask for another route and look for
// another member.
Reply<std::vector<ClanPackBox>> MetagameHandlerClient::GetClanPackBoxs(UniqueId clanId) {
  return Call<std::vector<ClanPackBox>>({.route = "metagame.clanHandler.getPackBoxs",
                                         .keys = {{"clanId", clanId}},
                                         .member = "clanPackBoxs"});
}

// The box id is captured by value because the reader runs when the answer is handled, by which
// time this method's parameter may be gone.
Reply<PackBoxRewards> MetagameHandlerClient::ClaimClanPackBox(UniqueId boxId) {
  return CallAndRead<PackBoxRewards>(
      {.route = "metagame.clanHandler.claimPackBox", .keys = {{"id", boxId}}, .turn = Turn::Queued},
      [boxId](const Response& response) {
        // Reported before the record is read, so the event depends on the box id and not on what
        // the box held.
        Analytics::ClaimClanSharedGiftPackage(boxId);
        return response.ReadRecord<PackBoxRewards>();
      });
}

// Answers with the one card bought, under the singular `clanCard`; the list requests below read
// `clanCards`.
Reply<ClanUserCard> MetagameHandlerClient::BuyClanCard(UniqueId cardId) {
  return Call<ClanUserCard>({.route = "metagame.clanHandler.buyClanCard",
                             .keys = {{"cardId", cardId}},
                             .turn = Turn::Queued,
                             .member = "clanCard"});
}

// Has the same key, member and return type as GetClanUserCards. The compiler can't tell the two
// apart if they are swapped; the route decides which cards come back, and this one also sets a
// turn.
Reply<ClanCards> MetagameHandlerClient::GetAllClanCards(UniqueId clanId) {
  return Call<ClanCards>({.route = "metagame.clanHandler.getClanCards",
                          .keys = {{"clanId", clanId}},
                          .turn = Turn::QueuedFirst,
                          .member = "clanCards"});
}

Reply<ClanCards> MetagameHandlerClient::GetClanUserCards(UniqueId clanId) {
  return Call<ClanCards>({.route = "metagame.clanHandler.getClanUserCards",
                          .keys = {{"clanId", clanId}},
                          .member = "clanCards"});
}

// The list is written to JSON while the request is built, and an empty list is still sent. The
// answer has the same form as that of the two card getters, so a caller can treat it in the same
// way.
Reply<ClanCards> MetagameHandlerClient::SetClanUserCard(
    const std::vector<ClanUserCardSetInfo>& equips) {
  return Call<ClanCards>({.route = "metagame.clanHandler.setActiveCard",
                          .keys = {{"equips", WriteJson(equips)}},
                          .turn = Turn::QueuedFirst,
                          .member = "clanCards"});
}

Reply<ClanContributionList> MetagameHandlerClient::GetClanContributionRank(UniqueId clanId) {
  return Call<ClanContributionList>(
      {.route = "metagame.clanHandler.getContributionRank", .keys = {{"clanId", clanId}}});
}

// The level goes out as it was given, with no range check here.
Reply<ClaimClanChestReward> MetagameHandlerClient::ClaimClanChest(int level) {
  return Call<ClaimClanChestReward>(
      {.route = "metagame.clanHandler.claimClanChest", .keys = {{"chestLevel", level}}});
}

// The index comes from the caller but the clan id comes from the asker. It is read while the
// request is built, so it names the clan the player is in at the moment of the call.
Reply<ClanShareRewardResult> MetagameHandlerClient::GetClanDiscountChestData(int index) {
  return Call<ClanShareRewardResult>(
      {.route = "metagame.clanHandler.claimDiscountRewards",
       .keys = {{"chestIndex", index}, {"clanId", Asker().ClanId()}}});
}
