// The game's client of the metagame server. Every server operation is declared here and defined in
// app/requests/operations/; docs/metagame.md tells how to add one. Most are a single statement:
//
//   Reply<TeamBattleParty::TeamLobby> MetagameHandlerClient::GetTeams(int tier) {
//     return Call<TeamBattleParty::TeamLobby>({.route = "metagame.teamHandler.getTeams",
//                                              .keys = {{"tier", tier}},
//                                              .turn = Turn::Queued,
//                                              .raises = true});
//   }
//
// A request goes through these steps, and gets as far as it can before the call returns:
//   1. The body is built from the access token, the user's id and the request's keys. The task
//      faults if no user is signed in.
//   2. A queued request waits for the profile lock, so queued requests are sent one at a time. Only
//      what each connect fetches is sent several at a time (request_queue.h).
//   3. The request is sent, and sent again after 10 seconds while it has retries left.
//   4. No answer, or a "code" of 400 or more, is a failure. A request with `raises` then raises
//      `ProfileUpdateFailed`. The task does not fault: its result is null, false or 0.
//   5. After a success the result is read and applied. A malformed answer faults the task.
//   6. The lock is released, and only then does the task finish.
#pragma once

#include "core/definitions/def.h"
#include "core/tasks/lock.h"
#include "core/types/currency.h"
#include "metagame/link/network_state.h"
#include "metagame/records/fwd.h"
#include "metagame/session/connection_result.h"
#include "metagame/session/operation_types.h"
#include "metagame/session/request.h"
#include "metagame/session/request_task.h"
#include "metagame/session/user.h"

class AppEnvironment;
class BuyablePackItem;
class IapId;
class PowerUpCardData;
class StoreOrder;
enum class TutorialType;
struct AsyncRoomResponse;
struct ClanArguments;
struct MetagameRoomInfo;
struct OfferStreakData;
struct TeamMetadata;
struct TowerOfFortuneData;
namespace Ads {
class PlacementData;
}
namespace MetagameLink::Client {
class LinkClient;
}
namespace HandlerResponses {
enum class BountyItemType;
struct IntegralWarServerData;
struct MetagameFile;
}  // namespace HandlerResponses
namespace TeamBattleParty {
struct Party;
struct StateData;
struct TeamLobby;
}  // namespace TeamBattleParty

// The task of an operation whose result is a record. The result is null if the request failed.
template <class Record>
using Reply = TaskPtr<std::shared_ptr<Record>>;

class MetagameHandlerClient final : public Component {
 public:
  using IUser = MetagameUser;
  using Request = MetagameRequest;
  using Response = MetagameResponse;
  using UrResponseCode = ::UrResponseCode;
  using AbuseReason = ::AbuseReason;
  using AsyncRoomResponse = ::AsyncRoomResponse;
  using RoomInfo = MetagameRoomInfo;
  using ClanArguments = ::ClanArguments;
  using Ids = std::vector<UniqueId>;

  // Raised when the connection is lost, but not by `Disconnect`. The data is null unless the server
  // kicked the player.
  Event<DisconnectReason, const Json&> EventServerDisconnected;
  Event<const std::string&, const Json&> EventPushReceived;
  // Raised with the route of a failed request after which the profile may differ from the server's.
  // The application then reconnects.
  Event<const std::string&> ProfileUpdateFailed;
  Event<const std::string&> PointBuySuccedd;
  // Raised by `Disconnect`, with the reason, so that the chat disconnects too.
  Event<const std::string&> ChatMustDisconnect;

  // The connection (connection.cpp).
  TaskPtr<ConnectionResult> Connect(const AppEnvironment& env);
  void Disconnect();
  bool IsConnected() const { return _connected; }
  // True while a connect, a request or the download of the game data is running.
  bool AwaitsServer() const { return _tasksUnderWay > 0; }
  // How many of those have ended, well or badly.
  int TasksEnded() const { return _tasksEnded; }
  // How many requests were given up on a living line. The server may have carried them out.
  int LostAnswers() const { return _lostAnswers; }
  void RegisterForPush(const std::string& route);
  void ConsumePushes();

  // Addresses and the time, from the server's answer to the handshake.
  const ::ChatHostInfo& ChatHostInfo() const { return _chatHostInfo; }
  std::string MetagameServerHttpUrl() const;
  std::string BuildMetagameServerHttpUrl(std::string_view path) const;
  std::string BuildCaptchaHttpUrl() const;
  DateTime ServerTime() const;
  DateTime ToServerTime(DateTime deviceTime) const;
  DateTime FromServerTime(DateTime serverTime) const;

  // Null before the first connect. Each connect puts a `NullUser` here until `SetUser` is called.
  IUser* User() const { return _user.get(); }
  void SetUser(std::shared_ptr<IUser> user) { _user = std::move(user); }

  // Hides the access token and the private id in a text that is about to be logged.
  std::string WithoutSecrets(std::string text) const;

  // Request bodies (envelope.cpp). Those with a user id throw `ObjectDisposedError` without a user.
  Json CreateMessage() const;
  Json CreateUserIdMessage(std::string_view key) const { return CreateUserIdMessage(false, key); }
  Json CreateUserIdMessage(bool usePublicId, std::string_view key) const;
  Json CreateUserIdChampionshipMessage(UniqueId championshipId) const;

  // The ways to send a request (envelope.cpp). They differ in how the answer becomes the result.

  // The result is a record, which is passed to `apply` before the task finishes. It is null after a
  // failure, or if the request's `member` is null in the answer.
  template <class Record>
  Reply<Record> Call(Request request, std::function<void(Record&)> apply = {});
  // `read` makes the record from a successful answer. The result is null after a failure.
  template <class Record>
  Reply<Record> CallAndRead(Request request,
                            std::function<std::shared_ptr<Record>(const Response&)> read);
  // The result is a plain value, or its type's default after a failure. `CallFor<Json>` gives the
  // raw answer.
  template <class T>
  TaskPtr<T> CallFor(Request request);
  // The result tells whether the request succeeded. `apply` runs only after a success.
  TaskPtr<bool> CallOk(Request request, std::function<void()> apply = {});
  TaskPtr<bool> CallOk(Request request, std::function<void(const Response&)> apply);
  // Reports a change that the profile has already made. The request is queued, and a failure raises
  // `ProfileUpdateFailed`.
  TaskPtr<bool> ReportChange(std::string route, Json::Object keys,
                             std::function<void()> apply = {});
  // `conclude` makes the result, after a failure as well as after a success.
  template <class T>
  TaskPtr<T> CallWith(Request request, std::function<T(const Response&)> conclude);

  // Fetches the game data (game_data/fetch.cpp). The result is empty if this build already has the
  // server's version.
  TaskPtr<HandlerResponses::MetagameFile> GetMetagameInfo(const AppEnvironment& env);

  // The operations. Each group names its file in app/requests/operations/. Unless a comment says
  // otherwise, an operation changes nothing on the client, and the caller applies the result.

  // Players (player/users.cpp). `CreateUser` faults on any failure, and `GetUserProfile` faults
  // when no answer comes. `GetUserProfile` also sets the server's clock.
  TaskPtr<UniqueId> CreateUser();
  Reply<HandlerResponses::UserProfile> GetUserProfile(UniqueId userId);
  Reply<HandlerResponses::UserProfile> GetPublicUserProfile(UniqueId publicId);

  // The account (player/account.cpp). Adding or removing a link throws when no user is signed in,
  // and its task faults when no answer comes.
  TaskPtr<bool> SetUserNickname(std::string_view name);
  TaskPtr<bool> SetUserFlag(UniqueId flagId);
  TaskPtr<Json> GetPlayerStoredData();
  TaskPtr<bool> SetExtendRecord(std::string_view category, Json::Array content);
  TaskPtr<bool> SetExtendRecordToNewMission(std::string_view category, Json content);
  TaskPtr<UrResponseCode> LinkFacebookAccount(std::string_view id, std::string_view token);
  TaskPtr<UrResponseCode> RemoveFacebookAccount(std::string_view id, std::string_view token);
  Reply<HandlerResponses::AccountLinkData> GetUserWithFacebookId(std::string_view id,
                                                                 std::string_view token);
  TaskPtr<UrResponseCode> LinkAppleAccount(std::string_view id, std::string_view token);
  TaskPtr<UrResponseCode> RemoveAppleAccount(std::string_view id, std::string_view token);
  Reply<HandlerResponses::AccountLinkData> GetUserWithAppleId(std::string_view id,
                                                              std::string_view token);
  TaskPtr<UrResponseCode> LinkGameCenterAccount(std::string_view id, std::string_view token);
  TaskPtr<UrResponseCode> RemoveGameCenterAccount(std::string_view id, std::string_view token);
  Reply<HandlerResponses::AccountLinkData> GetUserWithGameCenterId(std::string_view id,
                                                                   std::string_view token);
  TaskPtr<UrResponseCode> LinkGooglePlayAccount(std::string_view id, std::string_view token);
  TaskPtr<UrResponseCode> RemoveGooglePlayAccount(std::string_view id, std::string_view token);
  Reply<HandlerResponses::AccountLinkData> GetUserWithGooglePlayId(std::string_view id,
                                                                   std::string_view token);

  // Purchases (store/purchases.cpp). The caller takes the price from the profile before the call.
  Reply<HandlerResponses::Order> BuyTank(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyDecal(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyPattern(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyDrone(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyTrail(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyTechUpgrade(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyCommanderUpstar(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyCommanderUpgrade(UniqueId id, Currency currency);
  // `tokenId` names the discount card to use up, or is empty.
  Reply<HandlerResponses::Order> BuyTankUpgrade(UniqueId id, Currency currency, UniqueId tokenId);
  // `fullPricePackId` is only set for a discounted pack that is given away.
  Reply<HandlerResponses::Order> BuyPack(UniqueId id, Currency currency, UniqueId fullPricePackId,
                                         std::shared_ptr<BuyablePackItem> pack, int count = 1);
  // `ackData` must be an object with at least a "type".
  TaskPtr<bool> Acknowledge(const Json& ackData);
  TaskPtr<bool> SendPurchaseInfoToServer(UniqueId playerId, UniqueId buyableId,
                                         const IapId& product);
  TaskPtr<bool> WillRestorePurchases();
  // Sets the profile's `HasVipFreeTrial`.
  TaskPtr<bool> GetIsNotSubscriptionOrder();
  Reply<HandlerResponses::PowerupShop> GetPowerupShop();
  TaskPtr<bool> BuyPowerup(UniqueId powerupId);

  // Claims (store/claims.cpp). Nothing is sent if the order still has no id when the lock is
  // granted. A success uses up the chosen card and counts for the missions.
  TaskPtr<bool> ClaimOrder(std::shared_ptr<StoreOrder> order, DateTime claimedAt,
                           std::function<void(StoreOrder&)> beginClaim = {});
  TaskPtr<bool> ClaimOrderForPartItem(UniqueId tokenId, std::shared_ptr<StoreOrder> order);
  static void StoreItemForMission(const StoreOrder& order);

  // Rewards (store/rewards.cpp). The profile keeps what an answer says about the free item for a
  // video, the VIP chest's date, hiding the VIP level and following the game.
  Reply<HandlerResponses::StoreFreeItem> GetStoreFreeItem();
  TaskPtr<bool> ClaimStoreFreeItem();
  Reply<HandlerResponses::StoreAdsFreeItem> ClaimStoreAdsFreeItem();
  TaskPtr<bool> QuellarnRewardState(std::string_view url);
  Reply<HandlerResponses::HcRewardCouponInfo> ClaimHcRewardCoupon(UniqueId rewardId);
  Reply<HandlerResponses::VipLoginPoints> GetVipLoginPoints(int timeZone);
  Reply<HandlerResponses::Metagame::VipChestRewardsContent> GetVipChestClaim(int timeZone);
  TaskPtr<bool> VipPublicInformation(bool hide);
  TaskPtr<bool> WatchedAd(const Ads::PlacementData& placement, DateTime watchedAt, UniqueId ammoId);
  TaskPtr<bool> GiveReviewChest();
  TaskPtr<bool> GiveFackBookChest();
  TaskPtr<bool> UpdateConcernFbRewardEndDate();
  TaskPtr<bool> RefilEnergy();

  // Equipment (player/equipment.cpp). Gear is named by the id of the owned piece. A list has one id
  // for each slot, and the empty id for an empty slot.
  TaskPtr<bool> EquipTank(UniqueId tankId, int index, const Ids& tanks);
  TaskPtr<bool> BuildDeck(const std::vector<Def<PowerUpCardData>>& deck);
  TaskPtr<bool> EquipPattern(UniqueId id, const Ids& patterns);
  TaskPtr<bool> EquipDecal(UniqueId id, const Ids& decals);
  TaskPtr<bool> EquipDrone(UniqueId id, const Ids& drones);
  TaskPtr<bool> EquipTrail(const Ids& trails);
  TaskPtr<bool> EquipAmmo(UniqueId ammoId, const Ids& ammos);
  TaskPtr<bool> SelectTechUpgrade(UniqueId upgradeId);
  TaskPtr<bool> DeselectTechUpgrade(UniqueId tankId);
  TaskPtr<bool> ConvertTechPoints(UniqueId tankId, int amount);
  // These two store the slot's new state in the profile.
  Reply<HandlerResponses::BuildSolt> TankEquipSlotBuildActive(std::string_view type, int slot);
  Reply<HandlerResponses::BuildFactoryReward> ClaimTankEquipSlotBuildReward(std::string_view type,
                                                                            int slot,
                                                                            bool buyUnlock);
  static void UpdateBuildFactory(HandlerResponses::BuildSolt& slot);

  // The consumable inventory (player/inventory.cpp). The operations with a bool result update the
  // profile. A consumed entry stays listed until the next `GetInventory`.
  TaskPtr<bool> GetInventory();
  TaskPtr<bool> ConsumeInventoryItem(UniqueId entryId, UniqueId itemId);
  Reply<HandlerResponses::UserDrone> GiveFreeDrone();
  TaskPtr<bool> FixedTankGiveReward();

  // Reports (player/reports.cpp).
  TaskPtr<bool> ReportAbuse(UniqueId offenderPublicId, std::optional<AbuseReason> reason = {},
                            Json metadata = {});
  TaskPtr<HandlerResponses::BotDetectorCaptchaAnswer> ClearBotFlag(std::string_view answer);
  Reply<HandlerResponses::UserBattleHistory> GetBattleHistory(UniqueId publicId);
  // `result` is what the battle's `CreatePlayerJson` makes.
  TaskPtr<bool> OfflineMatchEnd(Json result);

  // The tutorial (player/tutorials.cpp). A flag is set in the profile before it is reported.
#define TUTORIAL_FLAG(Name, key, Report, route) TaskPtr<bool> Report();
#include "metagame/session/tutorial_flags.def"
  TaskPtr<bool> FinishTutorial();
  TaskPtr<bool> FinishChestsTutorial();
  TaskPtr<bool> UpdateLevelClanTutorialDone();
  // Adds the step to the profile after a success. Nothing is sent if the profile already has the
  // step when the lock is granted.
  TaskPtr<bool> RecordTutorialStepDate(TutorialType tutorial, int step);
  TaskPtr<bool> FinishAllTutorialStepDate(std::string_view category, const std::vector<int>& steps);
  TaskPtr<bool> ResetTutorialStep(std::string_view category);

  // Searching for a battle (battles/matchmaking.cpp). The room itself arrives later, in a push.
  TaskPtr<AsyncRoomResponse> FindMatch(UniqueId modeId, UniqueId mapId);
  TaskPtr<AsyncRoomResponse> FindPartyMatch(UniqueId partyId, UniqueId clanId);
  TaskPtr<AsyncRoomResponse> FindTeamMatch(UniqueId teamId);
  TaskPtr<AsyncRoomResponse> FindTournamentMatch(UniqueId tournamentId);
  TaskPtr<AsyncRoomResponse> FindChampionshipMatch(UniqueId championshipId);
  TaskPtr<AsyncRoomResponse> FindBountyWarMatch(UniqueId championshipId);
  // The result lists the hosts of each region.
  Reply<TextMap<std::vector<std::string>>> GetRoomServerIps();
  // Every search sends this region, unless it is empty.
  std::string ChosenRegion;

  // Friendly parties (battles/parties.cpp). The empty map id stands for any map.
  TaskPtr<HandlerResponses::CreateFriendlyBattle> CreateFriendlyBattleParty(UniqueId clanId,
                                                                            UniqueId modeId,
                                                                            UniqueId mapId);
  TaskPtr<HandlerResponses::JoinFriendlyBattle> JoinFriendlyBattleParty(UniqueId partyId,
                                                                        UniqueId clanId);
  TaskPtr<bool> LeaveFriendlyBattleParty(UniqueId partyId, UniqueId clanId);
  TaskPtr<bool> ReadyOnFriendlyBattleParty(UniqueId partyId);
  TaskPtr<bool> NotReadyOnFriendlyBattleParty(UniqueId partyId);
  TaskPtr<bool> UpdateEquippedPowerUps(UniqueId partyId);
  TaskPtr<bool> UpdatePartyMap(UniqueId partyId, UniqueId modeId, UniqueId mapId);
  Reply<FriendlyBattleParty::Parties> GetPartiesForClan(UniqueId clanId);

  // Teams (battles/teams.cpp).
  TaskPtr<bool> JoinTeamLobby();
  TaskPtr<bool> LeaveTeamLobby();
  Reply<TeamBattleParty::TeamLobby> GetTeams(int tier);
  Reply<TeamBattleParty::TeamLobby> GetTeamForTeamIds(const Ids& teamIds);
  Reply<TeamBattleParty::Party> CreateTeam(UniqueId modeId, std::string_view name, int tier);
  // Gives the team that the player is in.
  Reply<TeamBattleParty::Party> GetTeam();
  Reply<TeamBattleParty::Party> UpdateTeamNameTier(UniqueId teamId, UniqueId modeId,
                                                   std::string_view name, int tier);
  // When the player can't join, these three still succeed, and the result tells the reason.
  Reply<TeamBattleParty::StateData> JoinTeam(UniqueId teamId);
  Reply<TeamBattleParty::StateData> JoinInviteTeam(UniqueId teamId);
  Reply<TeamBattleParty::StateData> FastJoinTeam(int tier);
  TaskPtr<bool> LeaveTeam(UniqueId teamId);
  TaskPtr<bool> KickTeam(UniqueId teamId, UniqueId kickUid);
  TaskPtr<bool> UpdateStateTeam(UniqueId teamId, int ready);
  TaskPtr<bool> UpdateEquippedTanks(UniqueId teamId);
  // Passes `content` on to the team. It holds an "automatch" or a "preparetipmessage" record.
  TaskPtr<bool> NoticeReady(UniqueId teamId, Json content);
  // Gives the settings of team battles, including their opening hours.
  Reply<TeamMetadata> GetTeamTime();
  Reply<HandlerResponses::TeamRankings> GetTeamWeekRanks(int start, int end);
  Reply<HandlerResponses::UserInRank> GetUserPositionAndScoreInTeamRanking();
  // The result is the number of tokens that the server took.
  TaskPtr<int> ExchangeToken(UniqueId tokenId, int amount);

  // Tournaments (battles/tournaments.cpp).
  Reply<HandlerResponses::UserTournaments> GetTournaments(UniqueId publicId);
  Reply<HandlerResponses::UserTournament> EnterTournament(UniqueId publicId, UniqueId tournamentId);
  Reply<HandlerResponses::TournamentChestRewards> CollectTournamentRewards(UniqueId publicId,
                                                                           UniqueId tournamentId);

  // Championships and the bounty war (battles/championships.cpp).
  Reply<HandlerResponses::ActiveChampionships> GetActiveChampionships();
  Reply<HandlerResponses::ChampionshipEntry> SignUpPlayerInChampionship(UniqueId championshipId);
  Reply<std::vector<HandlerResponses::ChampionshipEntry>> GetPlayerChampionshipEntry();
  Reply<HandlerResponses::ChampionshipClaimResult> ClaimChampionshipRewards(
      UniqueId championshipId);
  TaskPtr<bool> JoinChampionship();
  TaskPtr<bool> LeaveChampionship();
  Reply<HandlerResponses::ChampionshipExtendBattleInfo> BountyWarBuySuit(UniqueId championshipId,
                                                                         UniqueId suitId);
  Reply<HandlerResponses::ChampionshipExtendBattleInfo> SetEquipSuitIds(
      HandlerResponses::BountyItemType type, UniqueId championshipId, const Ids& suitIds);
  Reply<HandlerResponses::ChampionshipExtendBattleInfo> SetIsDouble(UniqueId championshipId,
                                                                    bool isDouble);
  // These three are for development: they make the server start a championship.
  TaskPtr<bool> ActivateQAChampionshipBattleRoyale(int roundDuration, int intervalDuration);
  TaskPtr<bool> ActivateQAChampionshipFreeForAll(int roundDuration, int intervalDuration);
  TaskPtr<bool> ActivateQAChampionshipBountyWar(int roundDuration, int intervalDuration);

  // The commanders' campaigns (battles/pve.cpp).
  Reply<HandlerResponses::Pve::PveConfig> GetPveConfigTask();
  Reply<HandlerResponses::Pve::PveInfo> GetPveInfoTask(UniqueId commanderId);
  // The entry "times" of the result is the new number of attempts.
  Reply<TextMap<int>> BuyPveTimes(UniqueId commanderId);
  // The result tells for each tier, by its number as a text, whether its chest is claimed.
  Reply<TextMap<bool>> ClaimTierChest(UniqueId commanderId, int tier);
  // For development. A `tier` or `star` below 1 is not sent.
  Reply<HandlerResponses::Pve::PveInfo> CompleteAllStagesPlease(UniqueId commanderId, int tier,
                                                                int star);

  // Commanders (player/commanders.cpp).
  Reply<std::vector<HandlerResponses::Metagame::CommanderRoleResult>> GetUserCommander();
  TaskPtr<bool> UnLockCommander();
  Reply<HandlerResponses::Metagame::TankCommanders> SetCommanderGoToWar(UniqueId commanderId,
                                                                        UniqueId tankId);
  Reply<HandlerResponses::Metagame::TankCommanders> GetCommanderGoToWarDetail();
  Reply<HandlerResponses::Metagame::CommanderFragmentExchangeResult> CommanderFragmentExchange(
      UniqueId tokenId, int amount);
  Reply<HandlerResponses::Metagame::ExperienceCardDataResult> UseExperienceCard(UniqueId tokenId);
  // For development.
  TaskPtr<bool> SetCommanderStarAndLevel(UniqueId roleId, int star, int level);

  // Clans and their members (clans/clans.cpp).
  Reply<HandlerResponses::Clans::CreatedClan> CreateClan(const ClanArguments& arguments);
  TaskPtr<bool> UpdateClan(const ClanArguments& arguments);
  Reply<HandlerResponses::Clans::UserClan> GetUserClans();
  Reply<HandlerResponses::Clans::Clan> GetClan(UniqueId clanId);
  Reply<HandlerResponses::Clans::SearchedClans> SearchClan(std::string_view term);
  Reply<HandlerResponses::Clans::SuggestedClans> GetSuggestedClans(int start, int amount);
  Reply<HandlerResponses::Clans::SuggestedClans> GetRecruitClans();
  TaskPtr<bool> ApplyForMembership(UniqueId clanId, bool recruit);
  TaskPtr<bool> InviteForMembership(UniqueId clanId, UniqueId inviteeId);
  TaskPtr<bool> ApproveOrDenyMembershipApplication(UniqueId clanId, UniqueId applicantId,
                                                   bool approve);
  TaskPtr<bool> ApproveOrDenyMembershipInvitation(UniqueId clanId, bool approve);
  TaskPtr<bool> PromoteOrDemoteMember(UniqueId clanId, UniqueId playerId, bool promote);
  TaskPtr<bool> KickMember(UniqueId clanId, UniqueId playerId);
  TaskPtr<bool> LeaveClan(UniqueId clanId);

  // Help and gifts within a clan (clans/clan_help.cpp).
  Reply<HandlerResponses::GetAllHelpsResponse> GetClanHelps();
  // `itemType` is "chest", "upgrade" or "techUpgrade".
  Reply<HandlerResponses::ClanHelpRequest> RequestClanHelp(UniqueId itemId,
                                                           std::string_view itemType);
  Reply<HandlerResponses::ClanHelp> SendHelpToRequest(UniqueId helpId);
  Reply<HandlerResponses::HelpAllResponse> HelpAllRequest();
  // Also gives null when there are no gifts.
  Reply<HandlerResponses::ClanGiftResponse> GetClanGiftsData();
  Reply<HandlerResponses::ClaimedClanGift> ClaimClanGift(UniqueId giftId);
  Reply<HandlerResponses::ClaimedClanChest> ClaimClanChest(UniqueId sharedChestId);
  // These two are for development.
  TaskPtr<bool> CreateClanGiftCheat(std::string_view type, int value);
  TaskPtr<bool> CreateClanChestCheat();
  // Chooses whether the player's gifts show the player's name.
  TaskPtr<bool> SetGifterShouldShowNameStatus(bool shouldShowName);

  // The clan's store (clans/clan_store.cpp).
  using ClanCards = std::vector<HandlerResponses::Clans::ClanUserCard>;
  Reply<HandlerResponses::Clans::ClanStore> GetClanStore(UniqueId clanId);
  Reply<HandlerResponses::Metagame::ClanStore> GetClanStoreConfig();
  TaskPtr<bool> BuyClanItem(UniqueId itemId, int amount);
  Reply<std::vector<HandlerResponses::Clans::ClanPackBox>> GetClanPackBoxs(UniqueId clanId);
  // `boxId` is the id of the box itself, not of its definition.
  Reply<HandlerResponses::Clans::PackBoxRewards> ClaimClanPackBox(UniqueId boxId);
  Reply<HandlerResponses::Clans::ClanUserCard> BuyClanCard(UniqueId cardId);
  Reply<ClanCards> GetAllClanCards(UniqueId clanId);
  Reply<ClanCards> GetClanUserCards(UniqueId clanId);
  Reply<ClanCards> SetClanUserCard(
      const std::vector<HandlerResponses::ClanUserCardSetInfo>& equips);
  Reply<HandlerResponses::Clans::ClanContributionList> GetClanContributionRank(UniqueId clanId);
  Reply<HandlerResponses::Clans::ClaimClanChestReward> ClaimClanChest(int level);
  // Despite its name, it claims the chest.
  Reply<HandlerResponses::ClanShareRewardResult> GetClanDiscountChestData(int index);

  // The clan war (clans/clan_war.cpp). `GetCurrentClanWar` also gives null while there is no war.
  Reply<HandlerResponses::Clans::ClanWarResult> GetCurrentClanWar(UniqueId clanId);
  Reply<HandlerResponses::Clans::SetClanWarParticipation> SetClanWarParticipation(UniqueId clanId,
                                                                                  bool participate);
  Reply<HandlerResponses::Clans::SetClanWarParticipation> SetSyncBattleParticipation(
      UniqueId clanId, bool participate);
  Reply<HandlerResponses::Clans::ClanWarRewardsSummary> GetClanWarRewards();
  Reply<HandlerResponses::Clans::ClanWarRewards> ClaimClanWarRewards();
  Reply<HandlerResponses::Clans::ClanWarContributions> GetClanWarContributions(UniqueId clanId);
  Reply<HandlerResponses::Clans::ClanWarResults> GetLastClanWarsResults(UniqueId clanId);

  // The clan's missions (clans/clan_missions.cpp).
  Reply<HandlerResponses::FullClanMission> AskForClanMission();
  Reply<HandlerResponses::ClanMissions> CollectClanMissionReward();
  Reply<HandlerResponses::ClanContribution> GetClanMissionContributions();
  TaskPtr<int> GetClanMissionIndex();
  // Sends nothing and gives null for a player without a clan.
  Reply<HandlerResponses::ClanMissions9PalaceResult> AskForClan9PalaceMission();
  // Adds progress to missions, and reports those that are finished to analytics.
  Reply<HandlerResponses::ClanMissions9PalaceResult> SetClan9PalaceMissionProcess(
      const std::vector<HandlerResponses::ClanMission9PalaceSetMission>& progress);
  // Despite their names, the three operations that end in `Reward` claim it.
  Reply<HandlerResponses::ChestRewardsTemp> GetClan9PalaceMissionReward(UniqueId rewardId);
  Reply<HandlerResponses::ClanMissionRewadIds> GetClanMIssionClaimedRewardIds();
  Reply<HandlerResponses::ClanShareRewardResult> GetClan9PalaceShareReward();
  Reply<HandlerResponses::ChestRewards> GetClan9PalaceRankReward();

  // The player's missions (events/missions.cpp). Time zones are in minutes.
  Reply<HandlerResponses::Missions> AskForMissions(double timeZone);
  // Also hands the new missions to `MissionsManager`.
  Reply<HandlerResponses::NewMissionsData> AskForNewMissions(double timeZone);
  Reply<HandlerResponses::DailyMissions> CollectDailyMissionReward(UniqueId missionId);
  // Merges the answer into the missions that `MissionsManager` holds.
  TaskPtr<bool> UpdateNewMission(const std::vector<HandlerResponses::UpdateMissions>& updates);
  Reply<HandlerResponses::ClaimNewMissionsData> ClaimNewMission(
      const std::vector<HandlerResponses::ClaimMissions>& claims);
  // Sends nothing and returns no task. `GetMainMissionTask` does fetch the main mission.
  Reply<HandlerResponses::MainMissionResult> GetMainMission() { return nullptr; }
  // These three hand the main mission to `MissionsManager`, and the claim its rewards too.
  Reply<HandlerResponses::MainMissionResult> GetMainMissionTask();
  Reply<HandlerResponses::MainMissionResult> UpdateMainMission(UniqueId missionId, int progress);
  Reply<HandlerResponses::MainMissionResult> ClaimMainMission(UniqueId missionId);

  // The battle pass (events/battle_pass.cpp). A pass record in an answer is stored in the profile.
  Reply<HandlerResponses::MilitaryMerit> GetMilitaryMerit(int category);
  Reply<HandlerResponses::MilitaryMeritResult> ClaimMilitaryMerit(int category, int target,
                                                                  std::string_view rewardType);
  // Buys the score that is missing up to `target`. The caller takes the price from the profile.
  Reply<HandlerResponses::MilitaryMerit> ConvertMilitaryMerit(int category, int target);
  Reply<HandlerResponses::MilitaryMerit> OffsetMilitaryMerit(int category, int days);
  Reply<HandlerResponses::MilitaryMerit> UpadteMilitaryMerit(int category, int score);

  // Special offers (store/special_offers.cpp).
  // These seven list all ammunition of a running offer under `ammos`, and none under `ammo`.
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveUpgradeDiscountOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveUpgradeSpeedDiscountsOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveTankDiscountsOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveCumulativeRechargeOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveVIPPackOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetRegressionActivities();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveTankOffers();
  // The others give the offers as the server sent them.
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveSpecialOfferOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveOfferGiftOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveOfferGiftTankOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveRechargeRebateHardOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveRechargeRebateSoftOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveRechargeRebateAmmoOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveRechargeRebateChestOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveRechargeRebateTankShredOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveStorePackOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveGiftOffers();
  Reply<HandlerResponses::SpecialRemoteOffers> GetActiveAllUpgradeDiscountOffers();

  // Other offers (store/offers.cpp).
  Reply<HandlerResponses::RemoteOffers> GetActiveRemoteOffers();
  TaskPtr<bool> SawRemoteOffer(UniqueId offerId);
  Reply<std::vector<OfferStreakData>> GetActiveOfferStreakEvents();
  Reply<HandlerResponses::OfferStreakFinalPrize> CollectOfferStreakFinalPrize(
      const OfferStreakData& streak);
  Reply<HandlerResponses::ChestRewardsContent> ClaimOfferReward(UniqueId stateId);
  Reply<HandlerResponses::Clans::OfferRewards> ClaimAccumulativeActivityReward(UniqueId stateId,
                                                                               float target);
  // Also replaces the profile's `AccRecharge`.
  Reply<HandlerResponses::UserProfile> GetAccumulativeActivity();
  Reply<HandlerResponses::UserOffers> GetUserOffers(int tankTier);
  Reply<HandlerResponses::UserOffers> GetUserMilitaryRankOffers();
  Reply<HandlerResponses::DailyDealOffers> GetDailyDealOffers();
  Reply<HandlerResponses::UserOffer> GetUserWaraidOffers(bool getInfo);
  TaskPtr<bool> SawUserOfferPopup(UniqueId packId);

  // First purchase and piggy bank (store/purchase_rewards.cpp).
  Reply<HandlerResponses::UserFirstPackRecharge> ActiveNewFirstPay();
  // Claims today's reward for the first purchase.
  Reply<HandlerResponses::Metagame::FirstPayRewards> GetFirstPayResponse();
  TaskPtr<bool> ViewPurchaseReward();
  Reply<HandlerResponses::PiggyBank> GetPiggyBank();
  // `finished` is called however the request ends.
  TaskPtr<bool> ChestPiggyFull(int amount, std::function<void()> finished = {});

  // Timed events (events/timed_events.cpp).
  // Stores its result in `App`, even the null of a failure.
  Reply<HandlerResponses::Metagame::EventContent> GetEvents();
  Reply<HandlerResponses::Metagame::EventResult> ClaimEventReward(UniqueId eventId);
  Reply<HandlerResponses::Metagame::Activity> GetActiveTime();
  // Stores its result in `App`, even the null of a failure. A negative id only refreshes it.
  Reply<HandlerResponses::NoviceRewardContent> ClaimNoviceReward(int id);
  // If the server agrees, one loss in the profile's statistics becomes a win.
  TaskPtr<bool> AddNoviceRewardTotalBattles();
  Reply<HandlerResponses::IntegralWarServerData> GetIntegralWarPlayerDataTask(UniqueId modeId);
  Reply<HandlerResponses::IntegralWarServerData> BuyIntegralWarBattleCountTask(UniqueId modeId);

  // The lucky wheel (events/lucky_wheel.cpp).
  Reply<HandlerResponses::GashaponMetadata> GetGashaponMetadata();
  // `type` is "only" for one draw and "any" for ten. A draw counts for the missions.
  Reply<HandlerResponses::GashaponResult> GetGashapon(std::string_view type);
  Reply<HandlerResponses::GashaponResult> GashaponClaimChest(int target);
  TaskPtr<bool> JoinGashaponBroadcast();
  TaskPtr<bool> LeaveGashaponBroadcast();

  // The tower of fortune (events/tower.cpp).
  // Also gives null while the player's level is too low.
  Reply<HandlerResponses::TowerOfFortuneMetadata> GetTowerOfFortuneMetadata();
  Reply<HandlerResponses::TowerOfFortune> StartTowerOfFortune();
  Reply<HandlerResponses::TowerOfFortunePlayResponse> PlayTowerOfFortune(
      const TowerOfFortuneData& run);
  Reply<HandlerResponses::TowerOfFortune> ContinueTowerOfFortune(const TowerOfFortuneData& run,
                                                                 bool paidWithAds);
  Reply<HandlerResponses::TowerOfFortune> FinishTowerOfFortune(const TowerOfFortuneData& run);

  // The points store (events/points_store.cpp).
  Reply<HandlerResponses::IntegralShopMetadata> GetIntegralShopMetadata();
  Reply<HandlerResponses::IntegralShopResult> GetIntegralShopLottery(int times);
  // Buys a reset of the lottery.
  Reply<HandlerResponses::IntegralShopRestResult> GetIntegralShopRestTimes();
  Reply<HandlerResponses::IntegralPassMission> SynchronousMissionProgress(std::string_view type,
                                                                          int amount);

  // Mail (player/mail.cpp). A success updates the lists in social/mail/mail.h.
  Reply<HandlerResponses::Email::UserEmails> GetUserEmails();
  Reply<HandlerResponses::Email::UserEmails> GetNoticeEmails();
  Reply<Json> MarkUserEmailsAsRead(const Ids& emailIds, bool hasAnnex);
  Reply<Json> MarkUserEmailAsRead(UniqueId emailId, bool hasAnnex);
  Reply<HandlerResponses::ChestRewardsContent> ReceiveEmailReward(const Ids& emailIds);
  TaskPtr<bool> DelEmails(const Ids& emailIds);
  // The two inbox operations store nothing.
  Reply<std::vector<HandlerResponses::InboxMessageResponse>> GetInboxes();
  // The result is the date of the claim, or none after a failure.
  TaskPtr<std::optional<DateTime>> ClaimInboxRewards(UniqueId inboxId);

  // Chests and the battle pack (store/chests.cpp).
  Reply<HandlerResponses::ChestSlots> GetChestSlots();
  Reply<HandlerResponses::UserChestSlot> StartOpeningChest(int slot);
  Reply<HandlerResponses::ChestRewards> OpenChest(int slot);
  Reply<HandlerResponses::ChestRewards> OpenChestEarlier(int slot, int cost);
  Reply<HandlerResponses::BattlePack> GetBattlePack();
  Reply<HandlerResponses::BattlePackRewards> OpenBattlePack();

  // Check-ins and Christmas (events/check_in.cpp). The two operations that take a time zone also
  // store their result in `App`.
  Reply<HandlerResponses::CheckInEvent> GetCheckInRewards();
  Reply<HandlerResponses::Clans::ClanWarRewards> ClaimCheckInRewards();
  Reply<HandlerResponses::Metagame::CheckInResult> GetCheckinInfo(double timeZone,
                                                                  bool claimTodayReward);
  Reply<HandlerResponses::Metagame::DailyCheckInResult> GetDailyCheckinResponse(
      int timeZone, int fillCheckinIndex, bool claimTodayReward);
  Reply<HandlerResponses::Metagame::ChestRewards> GetDailyCheckinBigRewardResponse();
  Reply<HandlerResponses::XmasEvent> GetXmasEvent();
  Reply<HandlerResponses::XmasEventBigReward> CollectXmasBigReward();
  Reply<HandlerResponses::Clans::ClanWarRewards> ClaimXmasRewards();

  // Rankings (battles/rankings.cpp).
  Reply<HandlerResponses::Leaderboards> GetBestPlayers(int start, int end);
  Reply<HandlerResponses::Leaderboards> GetBestPlayersLocale(UniqueId flagId, int start, int end);
  Reply<HandlerResponses::Leaderboards> GetPlayerLeague(std::string_view subLeague, int start,
                                                        int end);
  Reply<HandlerResponses::Leaderboards> GetWeeklyTournament(int start, int end, int week);
  Reply<HandlerResponses::UserInRank> GetPlayerInBestPlayers();
  // Faults if the player has no country flag.
  Reply<HandlerResponses::UserInRank> GetPlayerInBestPlayersByLocale();
  Reply<HandlerResponses::UserInRank> GetPlayerInLeague(std::string_view subLeague);
  Reply<HandlerResponses::UserInRank> GetPlayerInWeeklyTournament(int week);
  Reply<HandlerResponses::PlayerInfosInRank> GetPlayersInfosRanking(const Ids& publicIds);
  Reply<HandlerResponses::LegionInfos> GetTopLegions(int count);
  Reply<HandlerResponses::LegionInfoInRank> GetPlayerLegionInBestLegions(UniqueId clanId);
  Reply<HandlerResponses::LegionsExtraInfos> GetLegionsInfosRanking(const Ids& clanIds);
  Reply<HandlerResponses::ClanRankings> GetClanRankings(UniqueId clanId);

 private:
  using NetWorkState = MetagameLink::Client::NetWorkState;

  struct Purchase;

  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnDestroyed() override;

  RoutineOf<ConnectionResult> ConnectTask(AppEnvironment env);
  RoutineOf<std::optional<ConnectorConnectionResult>> Knock(AppEnvironment env, std::string host);
  void BeginSession(ConnectorConnectionResult answer);
  void ReportDisconnection();
  void CountUntilFinished(Framework::Task<>& task);

  TaskPtr<> StartExchange(Request request, std::function<void(const Response&)> conclude);
  Routine Exchange(Request request, std::function<void(const Response&)> conclude);
  // The user to read a body's keys from. Without a user this is a `NullUser`, and building the body
  // then fails.
  const IUser& Asker() const;
  Json CreateBody(UserKey user, Json::Object keys) const;
  bool Succeeded(const Json& answer) const;

  Reply<HandlerResponses::Order> BuyItem(Purchase purchase);
  void AfterPurchase(const Purchase& purchase);
  TaskPtr<AsyncRoomResponse> FindRoom(Request request);
  TaskPtr<bool> ChangeStateOnParty(UniqueId partyId, bool ready);

  RoutineOf<HandlerResponses::MetagameFile> GetMetagameInfoTask(AppEnvironment env);

  std::shared_ptr<MetagameLink::Client::LinkClient> _client;
  NetWorkState _currentState = NetWorkState::CLOSED;
  Json _currentStateData;
  std::weak_ptr<Framework::Task<>> _connecting;
  bool _connected = false;
  int _tasksUnderWay = 0, _tasksEnded = 0, _lostAnswers = 0;
  std::vector<std::pair<std::string, Json>> _pushes;

  std::shared_ptr<IUser> _user;
  Framework::Lock _profileLock;
  std::weak_ptr<Framework::Lock::Task> _fetchesTurn;  // What a connect fetches shares it.
  std::string _signInId, _accessToken, _serverMetagameHash;
  NetworkAddress _httpAddress;
  ::ChatHostInfo _chatHostInfo;
};

template <class T>
TaskPtr<T> MetagameHandlerClient::CallWith(Request request,
                                           std::function<T(const Response&)> conclude) {
  auto task = Framework::MakeTask<RequestTask<T>>();
  task->Follow(StartExchange(std::move(request),
                             [task, conclude = std::move(conclude)](const Response& response) {
                               task->value = conclude(response);
                             }));
  return task;
}

template <class T>
TaskPtr<T> MetagameHandlerClient::CallFor(Request request) {
  auto conclude = [member = request.member](const Response& response) {
    return response.succeeded ? response.Read<T>(member) : T{};
  };
  return CallWith<T>(std::move(request), std::move(conclude));
}

template <class Record>
Reply<Record> MetagameHandlerClient::Call(Request request, std::function<void(Record&)> apply) {
  using Result = std::shared_ptr<Record>;
  auto conclude = [member = request.member, apply = std::move(apply)](const Response& response) {
    Result record = response.succeeded ? response.Read<Result>(member) : nullptr;
    if (record && apply) apply(*record);
    return record;
  };
  return CallWith<Result>(std::move(request), std::move(conclude));
}

template <class Record>
Reply<Record> MetagameHandlerClient::CallAndRead(
    Request request, std::function<std::shared_ptr<Record>(const Response&)> read) {
  auto conclude = [read = std::move(read)](const Response& response) {
    return response.succeeded ? read(response) : nullptr;
  };
  return CallWith<std::shared_ptr<Record>>(std::move(request), std::move(conclude));
}
