/*
 * Keeps a local copy of the clan's help requests and of the helps that the player has given.
 * Requests come in through a full sync, the answer to the player's own request and pushes, and
 * callers hear of changes through events. A help is booked locally before the server answers:
 * `Record` notes it with a promised reward, `CountHelp` raises the request's count, and `PayFor`
 * later puts the confirmed amount in place. When one of the calls that ask for or give help fails,
 * the manager asks for a resync instead of undoing its steps one by one.
 */
#include "social/clans/clan_help_manager.h"

#include "app/clock.h"
#include "app/requests/forward.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/analytics/events/clans.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/progression.h"
#include "data/chests/user_chest_slots.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/league_data.h"
#include "data/store/order_collection.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/storage/settings.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "social/clans/help/clan_help_perks_popup.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(ClanHelpManager);

namespace {

using HandlerResponses::ClanHelp;
using HandlerResponses::ClanHelpRequest;
using Request = ClanHelpRequestData;

constexpr char kSeenKey[] = "LastNotificationClanHelp";

// The mark is a 64-bit tick count kept as text. Text that is not a number reads as 0, so a mate's
// request then counts as unseen.
int64_t SeenTicks() {
  return ParseNumber<int64_t>(Service<Settings>().GetString(kSeenKey)).value_or(0);
}

// Upgrades and tech nodes run as store orders, each found by its own kind of id. A chest has no
// order, so it yields null here and callers must look for it in the chest slots.
OrderPtr OrderFor(const Request& request) {
  const OrderCollection& orders = App::UserProfile().Orders();
  if (request.ItemType() == ClanHelpManager::ITEM_TYPE_TECHUPGRADE)
    return orders.FindByTechNodeId(request.ItemId());
  if (request.ItemType() == ClanHelpManager::ITEM_TYPE_UPGRADE)
    return orders.FindByTankUpgradeId(request.ItemId());
  return nullptr;
}

void ReportRequest(const Request& request) {
  TimeSpan whole, left;
  // The order is tried first, and the chest in delivery is used just for a chest request. If
  // neither fits, both spans go into the report with their default values.
  if (const OrderPtr order = OrderFor(request)) {
    whole = App::Store().GetOrderDeliveryTime(*order);
    left = App::Store().GetActualOrderRemainingTime(*order);
  } else if (const auto chest = App::UserProfile().ChestSlots().GetDeliveringChest();
             chest && request.ItemType() == ClanHelpManager::ITEM_TYPE_CHEST) {
    whole = chest->GetDeliveryTime();
    left = chest->RemainingTime();
  }
  if (request.ItemType() == ClanHelpManager::ITEM_TYPE_TECHUPGRADE)
    Analytics::SendTankSkillBoostThinkingLogEvent();
  App::MissionsManager().UpdateMainMissionProgress(MainMissionType::EXPEDITE, 1);
  Analytics::RequestClanHelp(request.ClanId(), request.ItemId(), whole, left, request.ItemType());
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWAPPLYCLANHELP, 0);
}

}  // namespace

bool ClanHelpRequestData::IsMyRequest() const {
  return _record.requester.publicId == App::UserProfile().PublicId();
}

// The comparison is strict: at the very moment of `expiresAt` the request still counts as running.
bool ClanHelpRequestData::HasExpired() const { return App::ServerTime() > _record.expiresAt; }

// The leading double makes the whole product floating-point, so large counts can't overflow an
// int. With 600 seconds per help and 3 helps the result is 1800 seconds, half an hour.
TimeSpan ClanHelpRequestData::TimeReduced() const {
  return TimeSpan::FromSeconds(double{1} * _record.secondsToReducePerHelp * _record.helpsReceived);
}

void ClanHelpManager::OnCreated() {
  // Expiry is found by this repeated sweep, so a mate's request leaves the list even when no push
  // announces its end.
  InvokeRepeating("DropExpired", 1, 1, [this] { DropExpired(); });
}

bool ClanHelpManager::IsFeatureEnabled() const {
  using namespace ZRV::Modules;
  // The limit itself is not enough: with 6 battles the feature is still off, with 7 it is on.
  constexpr int kBattlesBefore = 6;
  return RemoteConfig::Get<BasicEnabledRemoteConfig>("ClanHelp").Enabled &&
         App::UserProfile().Stats().Battles > kBattlesBefore;
}

std::vector<Request> ClanHelpManager::PlayerHelps() const {
  // Filters a copy, so the caller may keep the result while the manager's list changes. The order
  // of the list is kept, and requests that have ended are included.
  std::vector<Request> own = _clanHelps;
  std::erase_if(own, [](const Request& request) { return !request.IsMyRequest(); });
  return own;
}

// The player's own requests and those he has already helped stay in the result; what falls out is
// inactive or has all its helps.
std::vector<Request> ClanHelpManager::VisibleClanHelps() const {
  std::vector<Request> visible = _clanHelps;
  std::erase_if(visible,
                [](const Request& request) { return !request.Active() || request.IsFulfilled(); });
  return visible;
}

// The pointer leads into `_clanHelps`, so it must not be kept across anything that adds, sorts or
// removes requests.
const Request* ClanHelpManager::GetPlayerHelpByItemId(UniqueId itemId) const {
  const auto found = std::ranges::find_if(_clanHelps, [&](const Request& request) {
    return request.ItemId() == itemId && request.IsMyRequest();
  });
  return found == _clanHelps.end() ? nullptr : &*found;
}

// A request from before the chest was started belongs to an earlier chest of the same kind.
const Request* ClanHelpManager::GetPlayerHelpByChest(const HeldChest& chest) const {
  const auto found = std::ranges::find_if(_clanHelps, [&](const Request& request) {
    // `OpenTime` is tested before it is read: a chest that has not been started has none and so
    // matches no request.
    return request.ItemId() == chest.ItemId() && request.IsMyRequest() && chest.OpenTime() &&
           request.CreatedAt() > *chest.OpenTime();
  });
  return found == _clanHelps.end() ? nullptr : &*found;
}

// Looks at the local list, which `Record` fills before the server answers. A second tap on the
// same request is therefore refused while the first is still under way.
bool ClanHelpManager::HasAlreadyHelped(UniqueId helpId) const {
  return std::ranges::count(_helpsGiven, helpId, &ClanHelp::helpRequestId) > 0;
}

bool ClanHelpManager::CanHelpRequest(UniqueId helpId, bool doLogging) const {
  const auto found = std::ranges::find(_clanHelps, helpId, &Request::Id);
  const std::string id = helpId.ToString();
  // The first reason that applies wins, and an empty text means that helping is possible. The
  // order matters: `found` is compared with the end of the list before the later tests read
  // through it.
  const std::string problem =
      !App::UserProfile().HasClan() ? "User without a clan should not call this!"
      : found == _clanHelps.end()   ? "Did not find clan help with id " + id
      : !found->Active()            ? "Clan help with id " + id + " is not active"
      : found->IsFulfilled()        ? "Clan help with id " + id + " is already fulfilled"
      : found->IsMyRequest()        ? "Cannot help own request"
      : HasAlreadyHelped(helpId)    ? "Already helped this request"
                                    : "";
  if (doLogging && !problem.empty()) Log::Error("[ClanHelpManager] {}", problem);
  return problem.empty();
}

bool ClanHelpManager::HasHelpableRequestsAvailable() const {
  // Logging is off because a refusal is normal when the whole list is tried; otherwise each own or
  // finished request would write an error.
  return std::ranges::any_of(
      _clanHelps, [this](const Request& request) { return CanHelpRequest(request.Id(), false); });
}

int ClanHelpManager::RewardPerHelp() const {
  const Def<LeagueData>& league = App::UserProfile().League();
  // Without a league helping pays nothing, and the daily limit is 0 as well.
  return league ? league->ClanHelpReward() : 0;
}

int ClanHelpManager::MaxRewardsPerDay() const {
  const Def<LeagueData>& league = App::UserProfile().League();
  return league ? league->MaxClanHelpRewardPerDay() : 0;
}

// Adds up the rewards since the start of the server's day, so a help given at 23:50 no longer
// counts after midnight. Rewards that are still promised count too, which keeps several quick
// helps within the limit.
int ClanHelpManager::CurrentHelpRewardsToday() const {
  int today = 0;
  for (const ClanHelpData& help : _helpsGiven)
    if (help.createdAt > App::ServerTime().Date()) today += help.softReward;
  return today;
}

int ClanHelpManager::RemainingRewardAmount() const {
  // The sum can exceed the limit, for instance if the player's league changes during the day. With
  // a limit of 100 and 120 already booked the result is 0, not -20.
  return std::max(0, MaxRewardsPerDay() - CurrentHelpRewardsToday());
}

// Gives the default `DateTime` when no mate has an active request, so callers compare against the
// earliest value instead of testing for none.
DateTime ClanHelpManager::HelpAvailableMaxCreatedAtTime() const {
  DateTime newest;
  for (const Request& request : _clanHelps)
    if (request.Active() && !request.IsMyRequest()) newest = std::max(newest, request.CreatedAt());
  return newest;
}

// Two things must hold: a mate's request is open to be shown, and the newest active one is later
// than the stored mark.
bool ClanHelpManager::HasNewRequests() const {
  const auto isMates = [](const Request& request) { return !request.IsMyRequest(); };
  return App::UserProfile().HasClan() && std::ranges::any_of(VisibleClanHelps(), isMates) &&
         SeenTicks() < HelpAvailableMaxCreatedAtTime().Ticks();
}

void ClanHelpManager::UpdateLastTimeVisited() {
  // The mark must not move back. If it stands at 500 and the newest request left is from 300, it
  // stays at 500; otherwise requests between the two would look new again.
  const int64_t newest = std::max(HelpAvailableMaxCreatedAtTime().Ticks(), SeenTicks());
  Service<Settings>().SetString(kSeenKey, std::to_string(newest));
}

void ClanHelpManager::SetLastTimeVisited() {
  // The mark is stored before the event is raised, so a listener that asks `HasNewRequests` gets
  // the new state.
  UpdateLastTimeVisited();
  ClanHelpSeenUpdated.Raise();
}

TaskPtr<bool> ClanHelpManager::ClanHelpServerSync() {
  auto loaded = Framework::MakeTask<Framework::ActionTask<bool>>();
  // With the feature off or no clan there is nothing to load. That counts as success, and the
  // lists are emptied so that requests of a former clan don't linger.
  if (!IsFeatureEnabled() || !App::UserProfile().HasClan()) {
    _clanHelps.clear();
    _helpsGiven.clear();
    ClanHelpsLoaded.Raise();
    loaded->Complete(true);
    return loaded;
  }
  App::GetMetagameHandlerClient().GetClanHelps()->OnFinished(this, [this,
                                                                    loaded](const auto& task) {
    const auto answer = task.ResultOr(nullptr);
    // On failure the old lists stay as they are and no event is raised.
    if (!answer) return loaded->Complete(false);
    const UniqueId own = App::UserProfile().PublicId();
    _clanHelps.clear();
    // Inactive requests of others are left out, while the player's own are kept even when
    // inactive.
    for (const ClanHelpRequest& record : answer->requestsAvailable)
      if (record.active || record.IsRequestFromLocalUser(own)) _clanHelps.emplace_back(record);
    _helpsGiven = answer->clanHelps;
    // The answer may hold helps from other members. They must go, because `HasAlreadyHelped` and
    // the daily sum take each entry as the player's own.
    std::erase_if(_helpsGiven, [&](const ClanHelp& help) { return help.helper.publicId != own; });
    // Sorting has to come after `_helpsGiven` is filled, since the sort key asks
    // `HasAlreadyHelped`.
    SortHelps();
    ClanHelpsLoaded.Raise();
    loaded->Complete(true);
  });
  return loaded;
}

// False sorts before true, so the player's own requests lead, then those he has not helped, then
// those he has; within each group the oldest comes first.
void ClanHelpManager::SortHelps() {
  std::ranges::stable_sort(_clanHelps, {}, [this](const Request& request) {
    return std::tuple(!request.IsMyRequest(), HasAlreadyHelped(request.Id()), request.CreatedAt());
  });
}

// The player's own requests stay until the server ends them.
void ClanHelpManager::DropExpired() {
  const auto isOver = [](const Request& request) {
    return request.HasExpired() && !request.IsMyRequest();
  };
  // The sweep runs again and again, so the event is raised just when something was removed.
  if (std::erase_if(_clanHelps, isOver) > 0) ClanHelpChanged.Raise();
}

Request* ClanHelpManager::Find(UniqueId helpId) {
  const auto found = std::ranges::find(_clanHelps, helpId, &Request::Id);
  return found == _clanHelps.end() ? nullptr : &*found;
}

void ClanHelpManager::InsertOrUpdate(const ClanHelpRequest& record) {
  // A known request takes the server's record whole, including its count of helps, and keeps its
  // place. A new one is appended and needs the sort.
  if (Request* known = Find(record.id)) {
    known->UpdateWithData(record);
  } else {
    _clanHelps.emplace_back(record);
    SortHelps();
  }
  ClanHelpChanged.Raise();
}

void ClanHelpManager::RequestHelp(UniqueId itemId, std::string_view itemType) {
  if (!App::UserProfile().HasClan())
    return Log::Error("[ClanHelpManager] User without a clan should not call this!");
  // `insert` reports false when the item is already being asked for, which stops a double tap from
  // sending twice.
  if (!_asking.insert(itemId).second) return;
  App::GetMetagameHandlerClient()
      .RequestClanHelp(itemId, itemType)
      ->OnFinished(this, [this, itemId](const auto& task) {
        // Freed before the result is looked at, so that after a failure the player can ask again.
        _asking.erase(itemId);
        const auto record = task.ResultOr(nullptr);
        if (!record) return App::ResyncServer();
        InsertOrUpdate(*record);
        ReportRequest(Request(*record));
      });
}

// Until the server has confirmed the help, its reward is what the rules promise.
void ClanHelpManager::Record(UniqueId helpId) {
  const User::LocalProfile& player = App::UserProfile();
  // The reward is worked out before the entry joins the list, so it doesn't count against itself.
  // With 100 a day, 95 booked and 10 per help, the entry gets 5. The entry must be in place before
  // `CountHelp` raises its events, or listeners would still see the request as open to help.
  _helpsGiven.push_back(
      {.helpRequestId = helpId,
       .helper = {.publicId = player.PublicId(),
                  .countryFlagId =
                      player.CountryFlag() ? player.CountryFlag()->UniqueId() : UniqueId(),
                  .name = player.Nickname()},
       .createdAt = App::ServerTime(),
       .softReward = std::min(RemainingRewardAmount(), RewardPerHelp())});
  CountHelp(helpId);
}

void ClanHelpManager::CountHelp(UniqueId helpId) {
  Request* request = Find(helpId);
  if (!request) return Log::Info("[Clan Help] trying to increase helps in a null object");
  request->IncreaseHelps();
  if (request->IsMyRequest()) ShortenTimer(*request);
  // The last help that was needed raises `ClanHelpRemoved` in place of `ClanHelpChanged`. The
  // request stays in the list, marked inactive.
  if (!request->IsFulfilled()) return ClanHelpChanged.Raise();
  request->SetActive(false);
  ClanHelpRemoved.Raise();
}

// Takes the time of one help off the running timer. `request` must be an element of `_clanHelps`,
// not a copy, because the chest search compares addresses.
void ClanHelpManager::ShortenTimer(const Request& request) {
  if (const OrderPtr order = OrderFor(request))
    order->ReduceDeliveryTime(request.SecondsToReduce());
  if (request.ItemType() != ITEM_TYPE_CHEST) return;
  UserChestSlots& slots = App::UserProfile().ChestSlots();
  for (int slot = 0; slot < slots.Count(); ++slot) {
    // Two slots may hold chests of the same kind. Asking which request belongs to the slot's
    // chest, and comparing it with this one, picks the chest that was started before the request.
    if (slots[slot] && GetPlayerHelpByChest(*slots[slot]) == &request)
      slots[slot]->ReduceDeliverTime(request.SecondsToReduce());
  }
  slots.EventChestsUpdated.Raise();
}

// Books what the server has paid for these helps, and returns it.
int ClanHelpManager::PayFor(const std::vector<ClanHelpData>& confirmed) {
  int total = 0;
  for (const ClanHelpData& help : confirmed) {
    const auto known = std::ranges::find(_helpsGiven, help.helpRequestId, &ClanHelp::helpRequestId);
    // Replaces the promised reward with the paid one, so the daily sum follows the server: 10
    // promised and 5 paid leaves 5.
    if (known != _helpsGiven.end()) known->softReward = help.softReward;
    total += help.softReward;
  }
  // Past the daily limit a help can pay nothing; then there is no booking and no popup.
  if (total <= 0) return 0;
  Analytics::ChangeCurrencyAnalytics(Currency::Soft, total, "ClanHelpReward");
  User::LocalProfile& player = App::UserProfile();
  player.SetSoftCurrency(player.SoftCurrency() + total);
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.Add(CommonData(ItemType::SoftCurrency, total));
  popup->FinishAdd();
  return total;
}

void ClanHelpManager::SendHelpToRequest(UniqueId helpId) {
  if (!CanHelpRequest(helpId, true)) return;
  // Booked before the call is sent, so the screen reacts at once.
  Record(helpId);
  App::GetMetagameHandlerClient().SendHelpToRequest(helpId)->OnFinished(
      this, [this, helpId](const auto& task) {
        const auto help = task.ResultOr(nullptr);
        if (!help) return App::ResyncServer();
        const bool paid = PayFor({*help}) > 0;
        // Looked up again by id, because the list may have been reloaded or sorted while the call
        // was under way.
        if (const Request* request = Find(helpId))
          Analytics::GiveClanHelp(request->ClanId(), helpId, request->RequesterInfo().publicId,
                                  request->ItemType(), request->HelpsReceived(), paid);
      });
}

void ClanHelpManager::HelpAllRequest() {
  if (!App::UserProfile().HasClan())
    return Log::Info("[ClanHelpManager] User without a clan should not call this!");
  if (!HasHelpableRequestsAvailable()) return Log::Info("[ClanHelpManager] no helps available");
  std::vector<UniqueId> helped;  // A copy, because `Record` may change the list.
  for (const Request& request : _clanHelps)
    if (CanHelpRequest(request.Id(), false)) helped.push_back(request.Id());
  // All helps are booked first, and a single call then covers them.
  for (const UniqueId id : helped) Record(id);

  App::GetMetagameHandlerClient().HelpAllRequest()->OnFinished(this, [this](const auto& task) {
    const auto answer = task.ResultOr(nullptr);
    if (!answer) return App::ResyncServer();
    App::GameEventsController().UnlockTankSlot(_helpSuccessKey.GetLocalized());
    // The server's answer may also contain requests that this client did not know yet.
    for (const ClanHelp& help : answer->clanHelps)
      if (CanHelpRequest(help.helpRequestId, false)) Record(help.helpRequestId);
    // Must follow the loop above: helps recorded there carry a promised reward, which this
    // replaces with the server's amount.
    const int total = PayFor(answer->clanHelps);
    Analytics::GiveAllClanHelps(App::UserProfile().ClanId(), answer->clanHelps.size(), total > 0,
                                total);
  });
}

void ClanHelpManager::ProcessPush(const Json& push) {
  Log::Info("[ClanHelpManager] Received push: {}", push.ToString());
  const std::string& action = push["action"].AsString();
  if (action == "request_created") {
    if (const auto record = FromJson<ClanHelpRequest>(push["data"])) InsertOrUpdate(*record);
  } else if (action == "request_helped") {
    // This action carries a list of helps, while the other two carry one request.
    const auto helps = FromJson<std::vector<ClanHelp>>(push["data"]);
    if (!helps) return;
    for (const ClanHelp& help : *helps) {
      // The player's own helps were counted when he gave them.
      if (help.helper.publicId == App::UserProfile().PublicId() || !Find(help.helpRequestId))
        continue;
      CountHelp(help.helpRequestId);
      // `CountHelp` raises events whose listeners may change the list, so the request is searched
      // anew.
      const Request* request = Find(help.helpRequestId);
      if (request && request->IsMyRequest())
        App::GameEventsController().ClanHelp(help.helper.name, request->ItemType());
    }
  } else if (action == "request_ended") {
    const auto record = FromJson<ClanHelpRequest>(push["data"]);
    Request* request = record ? Find(record->id) : nullptr;
    if (!request) return;
    // The request is marked, not erased; `VisibleClanHelps` then leaves it out.
    request->SetActive(false);
    ClanHelpRemoved.Raise();
  }
}

void ClanHelpManager::ShowHelpPerks() {
  App::ScreenManager()->AppendWindow(ui::Get<ClanHelpPerksPopup>());
}
