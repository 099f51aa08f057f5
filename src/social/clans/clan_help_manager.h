#pragma once

#include <set>

#include "app/managers.h"
#include "core/tasks/task.h"
#include "metagame/records/clans/clan_help.h"
#include "platform/localization/localization_key.h"

class HeldChest;

// One request for help, the player's own or that of a clan mate.
class ClanHelpRequestData {
 public:
  using Record = HandlerResponses::ClanHelpRequest;
  using RequesterData = HandlerResponses::ClanMemberCard;

  explicit ClanHelpRequestData(Record record) : _record(std::move(record)) {}
  void UpdateWithData(Record record) { _record = std::move(record); }

  UniqueId Id() const { return _record.id; }
  // The part upgrade, the node of the tech tree or the chest that the help is for.
  UniqueId ItemId() const { return _record.itemId; }
  UniqueId ClanId() const { return _record.clanId; }
  const std::string& ItemType() const { return _record.type; }
  const RequesterData& RequesterInfo() const { return _record.requester; }
  // Never more than `HelpsMax`.
  int HelpsReceived() const { return std::min(_record.helpsReceived, _record.helpsMax); }
  int HelpsMax() const { return _record.helpsMax; }
  int SecondsToReduce() const { return _record.secondsToReducePerHelp; }
  DateTime CreatedAt() const { return _record.createdAt; }
  DateTime ExpiresAt() const { return _record.expiresAt; }
  bool Active() const { return _record.active; }
  void SetActive(bool active) { _record.active = active; }

  bool IsMyRequest() const;
  bool IsFulfilled() const { return _record.helpsReceived >= _record.helpsMax; }
  bool HasExpired() const;
  // The time that all helps together have saved.
  TimeSpan TimeReduced() const;
  void IncreaseHelps() { ++_record.helpsReceived; }

 private:
  Record _record;
};

// The requests for help among a clan's members. The server owns them; this copy counts a help at
// once, and shortens the player's own timers as his clan mates help him. See docs/clans.md.
class ClanHelpManager final : public Component {
 public:
  using Request = ClanHelpRequestData;
  // One help that the player has given, with what it has paid.
  using ClanHelpData = HandlerResponses::ClanHelp;
  static constexpr std::string_view ITEM_TYPE_CHEST = "chest", ITEM_TYPE_UPGRADE = "upgrade",
                                    ITEM_TYPE_TECHUPGRADE = "techUpgrade";

  Event<> ClanHelpsLoaded, ClanHelpChanged, ClanHelpRemoved, ClanHelpSeenUpdated;

  // The server can switch the feature off; players get it after their sixth battle.
  bool IsFeatureEnabled() const;

  // The player's own requests first, then those that he can still help. A reference from here is
  // good until the next event.
  const std::vector<Request>& ClanHelps() const { return _clanHelps; }
  const std::vector<ClanHelpData>& HelpsGiven() const { return _helpsGiven; }
  std::vector<Request> PlayerHelps() const;
  std::vector<Request> VisibleClanHelps() const;
  // The player's own request for an upgrade or a tech node, or for a chest; null for none.
  const Request* GetPlayerHelpByItemId(UniqueId itemId) const;
  bool HasRequestedHelpForItemId(UniqueId itemId) const { return GetPlayerHelpByItemId(itemId); }
  const Request* GetPlayerHelpByChest(const HeldChest& chest) const;
  bool HasRequestedHelpForChest(const HeldChest& chest) const {
    return GetPlayerHelpByChest(chest);
  }

  bool HasAlreadyHelped(UniqueId helpId) const;
  // With `doLogging` it logs why not.
  bool CanHelpRequest(UniqueId helpId, bool doLogging) const;
  bool HasHelpableRequestsAvailable() const;

  // What helping pays, in coins. A league has a limit for each day.
  int RewardPerHelp() const;
  int MaxRewardsPerDay() const;
  int CurrentHelpRewardsToday() const;
  int RemainingRewardAmount() const;
  bool DidReachHelpDailyLimits() const { return CurrentHelpRewardsToday() >= MaxRewardsPerDay(); }

  // Whether a clan mate has asked for help since the player last looked.
  bool HasNewRequests() const;
  DateTime HelpAvailableMaxCreatedAtTime() const;
  void UpdateLastTimeVisited();
  // Does the same, and raises `ClanHelpSeenUpdated`.
  void SetLastTimeVisited();

  // Loads everything anew. The task tells whether that has worked.
  TaskPtr<bool> ClanHelpServerSync();
  // Asks the clan for help with an upgrade, a tech node or a chest. While a request for the item is
  // under way, another is ignored.
  void RequestHelp(UniqueId itemId, std::string_view itemType);
  void SendHelpToRequest(UniqueId helpId);
  void HelpAllRequest();
  // A "clan.clanHelpChange" push.
  void ProcessPush(const Json& push);
  // Appends the popup that tells what a clan's help does.
  void ShowHelpPerks();

 private:
  void OnCreated() override;
  Request* Find(UniqueId helpId);
  void SortHelps();
  void DropExpired();
  void InsertOrUpdate(const HandlerResponses::ClanHelpRequest& record);
  void Record(UniqueId helpId);
  void CountHelp(UniqueId helpId);
  void ShortenTimer(const Request& request);
  int PayFor(const std::vector<ClanHelpData>& confirmed);

  std::vector<Request> _clanHelps;
  std::vector<ClanHelpData> _helpsGiven;
  std::set<UniqueId> _asking;
  LocalizationKey _helpSuccessKey = "clanHelp.helpedAll";
};

namespace App {

inline ::ClanHelpManager& ClanHelpManager() { return Get<::ClanHelpManager>(); }

}  // namespace App
