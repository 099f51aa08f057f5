// The game's one client of the metagame server. Nearly every operation is one row:
//
//   Reply<TeamLobby> MetagameHandlerClient::GetTeams(int tier) {
//     return Call<TeamLobby>({.route = "metagame.teamHandler.getTeams", .keys = {{"tier", tier}},
//                             .turn = Turn::Queued, .raises = true});
//   }
//
// A request goes through these steps; the first three happen inside the call:
//   1. The envelope: the access token and the user's id. Without a user the task is faulted.
//   2. A queued request draws its ticket for the profile lock, and waits for its turn.
//   3. It is sent; again after 10 seconds while retries are left.
//   4. No answer, or a "code" from 400 up, is a failure: `ProfileUpdateFailed` if the row says so.
//   5. The result is read and applied. A malformed answer faults the task.
//   6. The turn is given up, and only then does the task finish.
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
namespace Ads {
class PlacementData;
}
namespace MetagameLink::Client {
class LinkClient;
}
namespace HandlerResponses {
struct MetagameFile;
}

// The task of an operation that answers with a record: null when the request failed.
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
  using ClanArguments = ::ClanArguments;
  using Ids = std::vector<UniqueId>;

  // A connection was lost; not raised for `Disconnect`. The data is null but for a kick.
  Event<DisconnectReason, const Json&> EventServerDisconnected;
  Event<const std::string&, const Json&> EventPushReceived;
  // With the route of a request that was to change or load the profile.
  Event<const std::string&> ProfileUpdateFailed;
  Event<const std::string&> PointBuySuccedd;
  // `Disconnect` takes the chat down too; the text is the reason to give it.
  Event<const std::string&> ChatMustDisconnect;

  // The connection (connection.cpp).
  TaskPtr<ConnectionResult> Connect(const AppEnvironment& env);
  void Disconnect();
  bool IsConnected() const { return _connected; }
  // A connect, a request or the fetch of the game data is under way.
  bool AwaitsServer() const { return _tasksUnderWay > 0; }
  void RegisterForPush(const std::string& route);
  void ConsumePushes();

  // What the handshake told.
  const ::ChatHostInfo& ChatHostInfo() const { return _chatHostInfo; }
  std::string MetagameServerHttpUrl() const;
  std::string BuildMetagameServerHttpUrl(std::string_view path) const;
  std::string BuildCaptchaHttpUrl() const;
  DateTime ServerTime() const;
  DateTime ToServerTime(DateTime deviceTime) const;
  DateTime FromServerTime(DateTime serverTime) const;

  // Null before the first connect, and a null user from each connect until the owner sets the
  // profile.
  IUser* User() const { return _user.get(); }
  void SetUser(std::shared_ptr<IUser> user) { _user = std::move(user); }

  // For the log: the text without the access token and the private id.
  std::string WithoutSecrets(std::string text) const;

  // Bodies (envelope.cpp). Those with an id raise an object-disposed error when there is no user.
  Json CreateMessage() const;
  Json CreateUserIdMessage(std::string_view key) const { return CreateUserIdMessage(false, key); }
  Json CreateUserIdMessage(bool usePublicId, std::string_view key) const;
  Json CreateUserIdChampionshipMessage(UniqueId championshipId) const;

  // The result is a record, which `apply` sees first; null after a failure, or for a null member.
  template <class Record>
  Reply<Record> Call(Request request, std::function<void(Record&)> apply = {});
  // The result is a value, or its type's default after a failure. `CallFor<Json>` is the raw
  // answer.
  template <class T>
  TaskPtr<T> CallFor(Request request);
  // The result is whether it succeeded.
  TaskPtr<bool> CallOk(Request request, std::function<void()> apply = {});
  TaskPtr<bool> CallOk(Request request, std::function<void(const Response&)> apply);
  // The row of a change that the profile has made already: it is queued, and a failure raises.
  TaskPtr<bool> ReportChange(std::string route, Json::Object keys,
                             std::function<void()> apply = {});
  // `conclude` makes the result, of a failure too.
  template <class T>
  TaskPtr<T> CallWith(Request request, std::function<T(const Response&)> conclude);

  // The game data (game_data/fetch.cpp): nothing when the server's is the one that this build has.
  TaskPtr<HandlerResponses::MetagameFile> GetMetagameInfo(const AppEnvironment& env);

  // The operations. Their bodies are in app/requests/operations/.

  // Players (users.cpp). Without an answer the first two are faulted, and so is a refused creation.
  TaskPtr<UniqueId> CreateUser();
  Reply<HandlerResponses::UserProfile> GetUserProfile(UniqueId userId);
  Reply<HandlerResponses::UserProfile> GetPublicUserProfile(UniqueId publicId);

  // The account (account.cpp). Changing a link without a user raises at the call; without an answer
  // its task is faulted.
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

  // Purchases (purchases.cpp). The profile pays before the call, and the caller applies the result.
  Reply<HandlerResponses::Order> BuyTank(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyDecal(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyPattern(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyDrone(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyTrail(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyTechUpgrade(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyCommanderUpstar(UniqueId id, Currency currency);
  Reply<HandlerResponses::Order> BuyCommanderUpgrade(UniqueId id, Currency currency);
  // `tokenId` is the discount card, or empty.
  Reply<HandlerResponses::Order> BuyTankUpgrade(UniqueId id, Currency currency, UniqueId tokenId);
  // `fullPricePackId` is empty but for a discounted pack that is given away.
  Reply<HandlerResponses::Order> BuyPack(UniqueId id, Currency currency, UniqueId fullPricePackId,
                                         std::shared_ptr<BuyablePackItem> pack);
  // An object with at least a "type".
  TaskPtr<bool> Acknowledge(const Json& ackData);
  TaskPtr<bool> SendPurchaseInfoToServer(UniqueId playerId, UniqueId buyableId,
                                         const IapId& product);
  TaskPtr<bool> WillRestorePurchases();
  TaskPtr<bool> GetIsNotSubscriptionOrder();
  Reply<HandlerResponses::PowerupShop> GetPowerupShop();
  TaskPtr<bool> BuyPowerup(UniqueId powerupId);

  // Claims (claims.cpp). Nothing is sent for an order that has no id when its turn comes.
  TaskPtr<bool> ClaimOrder(std::shared_ptr<StoreOrder> order, DateTime claimedAt,
                           std::function<void(StoreOrder&)> beginClaim = {});
  TaskPtr<bool> ClaimOrderForPartItem(UniqueId tokenId, std::shared_ptr<StoreOrder> order);
  static void StoreItemForMission(const StoreOrder& order);

  // Rewards (rewards.cpp).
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

  // Equipment (equipment.cpp). Gear goes by the piece's id; the lists are slot by slot, with the
  // empty id for an empty one.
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
  Reply<HandlerResponses::BuildSolt> TankEquipSlotBuildActive(std::string_view type, int slot);
  Reply<HandlerResponses::BuildFactoryReward> ClaimTankEquipSlotBuildReward(std::string_view type,
                                                                            int slot,
                                                                            bool buyUnlock);
  static void UpdateBuildFactory(HandlerResponses::BuildSolt& slot);

  // The consumable inventory (inventory.cpp). A consumed entry stays listed until the next refresh.
  TaskPtr<bool> GetInventory();
  TaskPtr<bool> ConsumeInventoryItem(UniqueId entryId, UniqueId itemId);
  Reply<HandlerResponses::UserDrone> GiveFreeDrone();
  TaskPtr<bool> FixedTankGiveReward();

  // Reports (reports.cpp).
  TaskPtr<bool> ReportAbuse(UniqueId offenderPublicId, std::optional<AbuseReason> reason = {},
                            Json metadata = {});
  TaskPtr<HandlerResponses::BotDetectorCaptchaAnswer> ClearBotFlag(std::string_view answer);
  Reply<HandlerResponses::UserBattleHistory> GetBattleHistory(UniqueId publicId);
  // `result` is what the battle's `CreatePlayerJson` makes.
  TaskPtr<bool> OfflineMatchEnd(Json result);

  // The tutorial (tutorials.cpp). The profile has set a flag before it is reported.
#define TUTORIAL_FLAG(Name, key, Report, route) TaskPtr<bool> Report();
#include "metagame/session/tutorial_flags.def"
  TaskPtr<bool> FinishTutorial();
  TaskPtr<bool> FinishChestsTutorial();
  TaskPtr<bool> UpdateLevelClanTutorialDone();
  TaskPtr<bool> ViewPurchaseReward();
  // Adds the step to the profile's; nothing is sent for one that is on record when its turn comes.
  TaskPtr<bool> RecordTutorialStepDate(TutorialType tutorial, int step);
  // These two leave the profile as it is.
  TaskPtr<bool> FinishAllTutorialStepDate(std::string_view category, const std::vector<int>& steps);
  TaskPtr<bool> ResetTutorialStep(std::string_view category);

  // The search for a battle (matchmaking.cpp). The room itself comes by a push.
  TaskPtr<AsyncRoomResponse> FindMatch(UniqueId modeId, UniqueId mapId);
  TaskPtr<AsyncRoomResponse> FindPartyMatch(UniqueId partyId, UniqueId clanId);
  TaskPtr<AsyncRoomResponse> FindTeamMatch(UniqueId teamId);
  TaskPtr<AsyncRoomResponse> FindTournamentMatch(UniqueId tournamentId);
  TaskPtr<AsyncRoomResponse> FindChampionshipMatch(UniqueId championshipId);
  TaskPtr<AsyncRoomResponse> FindBountyWarMatch(UniqueId championshipId);
  // The hosts of each region.
  Reply<TextMap<std::vector<std::string>>> GetRoomServerIps();
  // Every search names it, unless it is empty.
  std::string ChosenRegion;

  // Friendly parties and teams (parties.cpp). The empty map id stands for any map.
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
  TaskPtr<bool> UpdateEquippedTanks(UniqueId teamId);

  // Tournaments (tournaments.cpp).
  Reply<HandlerResponses::UserTournaments> GetTournaments(UniqueId publicId);
  Reply<HandlerResponses::UserTournament> EnterTournament(UniqueId publicId, UniqueId tournamentId);
  Reply<HandlerResponses::TournamentChestRewards> CollectTournamentRewards(UniqueId publicId,
                                                                           UniqueId tournamentId);

  // Clans and their members (clans.cpp).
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
  // Aids for development.
  void CreateClanGiftCheat(std::string_view type, int value);
  void CreateClanChestCheat();

  // The clan's store (clan_store.cpp). The caller applies the result.
  using ClanCards = std::vector<HandlerResponses::Clans::ClanUserCard>;
  Reply<HandlerResponses::Clans::ClanStore> GetClanStore(UniqueId clanId);
  Reply<HandlerResponses::Metagame::ClanStore> GetClanStoreConfig();
  TaskPtr<bool> BuyClanItem(UniqueId itemId, int amount);
  Reply<std::vector<HandlerResponses::Clans::ClanPackBox>> GetClanPackBoxs(UniqueId clanId);
  // By the id of the box, not of its definition.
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

  // The clan war (clan_war.cpp). The current one is null also while there is none.
  Reply<HandlerResponses::Clans::ClanWarResult> GetCurrentClanWar(UniqueId clanId);
  Reply<HandlerResponses::Clans::SetClanWarParticipation> SetClanWarParticipation(UniqueId clanId,
                                                                                  bool participate);
  Reply<HandlerResponses::Clans::ClanWarRewardsSummary> GetClanWarRewards();
  Reply<HandlerResponses::Clans::ClanWarRewards> ClaimClanWarRewards();
  Reply<HandlerResponses::Clans::ClanWarContributions> GetClanWarContributions(UniqueId clanId);
  Reply<HandlerResponses::Clans::ClanWarResults> GetLastClanWarsResults(UniqueId clanId);

  // Missions (missions.cpp). Time zones are in minutes.
  Reply<HandlerResponses::Missions> AskForMissions(double timeZone);
  // Hands the new missions to their manager.
  Reply<HandlerResponses::NewMissionsData> AskForNewMissions(double timeZone);
  Reply<HandlerResponses::DailyMissions> CollectDailyMissionReward(UniqueId missionId);
  Reply<HandlerResponses::FullClanMission> AskForClanMission();
  Reply<HandlerResponses::ClanMissions> CollectClanMissionReward();
  Reply<HandlerResponses::ClanContribution> GetClanMissionContributions();
  TaskPtr<int> GetClanMissionIndex();

  // Chests and the battle pack (chests.cpp). The caller applies the result.
  Reply<HandlerResponses::ChestSlots> GetChestSlots();
  Reply<HandlerResponses::UserChestSlot> StartOpeningChest(int slot);
  Reply<HandlerResponses::ChestRewards> OpenChest(int slot);
  Reply<HandlerResponses::ChestRewards> OpenChestEarlier(int slot);
  Reply<HandlerResponses::BattlePack> GetBattlePack();
  Reply<HandlerResponses::BattlePackRewards> OpenBattlePack();

  // Calendars (check_in.cpp). The two that take a time zone leave their result with `App`.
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
  Reply<HandlerResponses::Metagame::FirstPayRewards> GetFirstPayResponse();

  // Energy and tokens (energy_tokens.cpp). The exchange answers with how many tokens it took.
  TaskPtr<bool> RefilEnergy();
  TaskPtr<int> ExchangeToken(UniqueId tokenId, int amount);

  // Rankings (rankings.cpp).
  Reply<HandlerResponses::Leaderboards> GetBestPlayers(int start, int end);
  Reply<HandlerResponses::Leaderboards> GetBestPlayersLocale(UniqueId flagId, int start, int end);
  Reply<HandlerResponses::Leaderboards> GetPlayerLeague(std::string_view subLeague, int start,
                                                        int end);
  Reply<HandlerResponses::Leaderboards> GetWeeklyTournament(int start, int end, int week);
  Reply<HandlerResponses::UserInRank> GetPlayerInBestPlayers();
  // Faulted for a player without a flag.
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
  // For the keys of a body. Without a user it is the null user, whom the envelope refuses.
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
  int _tasksUnderWay = 0;
  std::vector<std::pair<std::string, Json>> _pushes;

  std::shared_ptr<IUser> _user;
  Framework::Lock _profileLock;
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
