/*
 * Holds the account side of the local player's profile: which profile is current, the dates and
 * flags kept in `State`, and the text form used for output. Many accessors only read or write
 * `State`. The setters for the nickname, its remaining changes and the flag raise an event only
 * when the value really changes. Bans are measured against the server's clock, not the device's.
 */
#include "data/rewards/ads_placement_data.h"
#include "engine/world/world.h"
#include "profile/local/state.h"

namespace User {
namespace {

// Gives the shared pointer a type of its own, by which `Service` is asked for it.
struct CurrentPlayer {
  std::shared_ptr<LocalProfile> profile;
};

}  // namespace

LocalProfile::LocalProfile(UniqueId id, UniqueId publicId, UniqueId clanIdContributingTo,
                           DateTime lastClanContribution)
    : Profile(publicId), _state(std::make_unique<State>()) {
  _state->id = id;
  _state->clanContributingTo = clanIdContributingTo;
  _state->lastClanContribution = lastClanContribution;
  // Placement states are created only here, one for each placement listed at this moment.
  // `GetAdsPlacementStateByUniqueId` finds nothing for a placement that is missing from this list.
  for (const auto& placement : AdsPlacements()) _state->adsStates.push_back({placement});
}

LocalProfile::~LocalProfile() { Retire(); }

// The reference is to the holder's own pointer, so it shows the new profile after `SetCurrent`.
// Copy the pointer to keep a profile alive across a switch.
const std::shared_ptr<LocalProfile>& LocalProfile::Current() {
  return Service<CurrentPlayer>().profile;
}

void LocalProfile::SetCurrent(std::shared_ptr<LocalProfile> profile) {
  Service<CurrentPlayer>().profile = std::move(profile);
}

std::string LocalProfile::GetFieldsString(bool hideId) const {
  return fmt::format(
      "{}, Id={}, SoftCurrency={}, HardCurrency={}, Energy={}, NextEnergyTime={}, "
      "TutorialDone={}, CustomsTutorialDone={}, EditUserTutorialDone={}, Inventory={}, Orders={}",
      Profile::GetFieldsString(), hideId ? UniqueId::Empty : Id(), SoftCurrency(), HardCurrency(),
      Energy(), NextEnergyTime().ToString(), TutorialDone(), CustomsTutorialDone(),
      EditUserTutorialDone(), Inventory().ToString(), Orders().ToString());
}

std::string LocalProfile::ToString() const {
  return fmt::format("LocalProfile [{}]", GetFieldsString(false));
}

// "P" or "p" prints `UniqueId::Empty` in place of the player's id. An empty format prints the real
// id, and any other format throws.
std::string LocalProfile::ToString(std::string_view format) const {
  if (format.empty()) return ToString();
  if (format != "P" && format != "p") throw FormatError("Unsupported format");
  return fmt::format("LocalProfile [{}]", GetFieldsString(true));
}

UniqueId LocalProfile::Id() const { return _state->id; }
bool LocalProfile::AccountSynced() const { return _state->accountSynced; }
void LocalProfile::SetAccountSynced(bool synced) { _state->accountSynced = synced; }
DateTime LocalProfile::CreatedAtDate() const { return _state->createdAt; }
void LocalProfile::SetCreatedAtDate(DateTime date) { _state->createdAt = date; }
DateTime LocalProfile::LastLoginDate() const { return _state->lastLogin; }
void LocalProfile::SetLastLoginDate(DateTime date) { _state->lastLogin = date; }
int LocalProfile::LastLoginTimezoneOffset() const { return _state->lastLoginTimezoneOffset; }
void LocalProfile::SetLastLoginTimezoneOffset(int offset) {
  _state->lastLoginTimezoneOffset = offset;
}

// The names are compared after the base class has stored the new one, so what counts is the stored
// result, not the argument. Setting the same name again uses up no change and raises nothing.
void LocalProfile::SetNickname(std::string_view nickname) {
  const std::string before = Nickname();
  Profile::SetNickname(nickname);
  if (Nickname() == before) return;
  // Going through the setter raises `AvaiableNicknameChanged` before `NicknameChanged`, so
  // listeners of the latter already read the reduced count: 2 changes left become 1.
  SetAvaiableNicknameChanges(SaturatingAdd(AvaiableNicknameChanges(), -1));
  NicknameChanged.Raise();
}

int LocalProfile::AvaiableNicknameChanges() const { return _state->nicknameChanges; }

void LocalProfile::SetAvaiableNicknameChanges(int changes) {
  // `Changes` has to store the new value as well as tell whether it differs, since nothing else
  // here writes it.
  if (Changes(_state->nicknameChanges, changes)) AvaiableNicknameChanged.Raise();
}

void LocalProfile::SetCountryFlag(Def<FlagData> flag) {
  const Def<FlagData> before = CountryFlag();
  Profile::SetCountryFlag(std::move(flag));
  if (CountryFlag() != before) FlagChanged.Raise();
}

std::optional<DateTime> LocalProfile::BannedUntil() const { return _state->bannedUntil; }
void LocalProfile::SetBannedUntil(std::optional<DateTime> date) { _state->bannedUntil = date; }
std::optional<DateTime> LocalProfile::BannedFromChatUntil() const {
  return _state->bannedFromChatUntil;
}
void LocalProfile::SetBannedFromChatUntil(std::optional<DateTime> date) {
  _state->bannedFromChatUntil = date;
}
// An empty optional is never greater than a date, so a player without a ban date is not banned.
// The ban is over at the exact moment of its date.
bool LocalProfile::IsBanned() const { return BannedUntil() > ServerClock::Now(); }
bool LocalProfile::IsBannedFromChat() const { return BannedFromChatUntil() > ServerClock::Now(); }

// Both limits must be reached. With minimums of 5 kills and 10 battles, a player with 20 kills and
// 9 battles still cannot chat.
bool LocalProfile::CanUseChat() const {
  const ProfileHost::ChatLimits limits = ProfileHost::Current().ChatHostInfo();
  return Stats().Kills >= limits.minKills && Stats().Battles >= limits.minBattles;
}

bool LocalProfile::Praise() const { return _state->praise; }
void LocalProfile::SetPraise(bool praised) { _state->praise = praised; }
bool LocalProfile::ConcernFb() const { return _state->concernFb; }
void LocalProfile::SetConcernFb(bool followed) { _state->concernFb = followed; }
DateTime LocalProfile::ConcernFbRewardEndDate() const { return _state->concernFbRewardEnd; }
void LocalProfile::SetConcernFbRewardEndDate(DateTime date) { _state->concernFbRewardEnd = date; }
bool LocalProfile::FixedTankReward() const { return _state->fixedTankReward; }
void LocalProfile::SetFixedTankReward(bool granted) { _state->fixedTankReward = granted; }

// Null until a record has been set. The pointer leads to the stored record itself, so callers can
// edit it in place, as `AddTankShredPackId` does.
HandlerResponses::UserExtendRecord* LocalProfile::ExtendRecordData() const {
  return _state->extendRecord ? &*_state->extendRecord : nullptr;
}

void LocalProfile::SetExtendRecordData(HandlerResponses::UserExtendRecord record) {
  // The start of today is compared with the time of the last claim, so the daily count restarts at
  // midnight on the server's clock. A claim at 23:00 yesterday is reset at 01:00; one made at
  // 00:30 today keeps its count.
  if (ServerClock::Now().Date() > record.adsFreeItem.claimTime)
    record.adsFreeItem.claimAdsFreeItemCount = 0;
  _state->extendRecord = std::move(record);
}

// Returns the optional itself, not a copy, so a caller can fill or empty it even through a const
// profile.
std::optional<HandlerResponses::BuildFactory>& LocalProfile::BuildFactory() const {
  return _state->buildFactory;
}
void LocalProfile::SetBuildFactory(std::optional<HandlerResponses::BuildFactory> factory) {
  _state->buildFactory = std::move(factory);
}

}  // namespace User
