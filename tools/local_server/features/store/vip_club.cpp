// What the VIP club gives each day: points for signing in, and a box for members.
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"
#include "local_server/world/time_zone.h"
#include "metagame/records/store/vip.h"

namespace LocalServer {
namespace {

struct DeviceZone {
  static constexpr char kKey[] = "deviceZone";
  std::optional<int> minutes;  // As the device has told it last.
  bool isFollowed = false;     // The record has had a time zone of the device.
  FIELDS(minutes, isFollowed)
};

// The record's time zone follows the device's at a sign-in, where the client learns of it. When the
// player moves, it waits while the device's day overlaps with one whose gifts have been taken, so
// no day comes twice.
void FollowDeviceZone(Ledger& ledger) {
  HandlerResponses::UserProfile& user = ledger.user;
  DeviceZone& device = ledger.State<DeviceZone>();
  if (!device.minutes) return;
  const bool wasFollowed = std::exchange(device.isFollowed, true);
  const DateTime midnight = LastMidnight(ledger.now, *device.minutes);
  for (const auto& taken :
       {user.lastLoginDate, user.lastVipLoginDate, user.lastVipChestClaimDate}) {
    if (wasFollowed && taken && taken->IsSet() &&
        midnight < LastMidnight(*taken, user.lastLoginTimezoneOffset) + TimeSpan::FromDays(1))
      return;
  }
  user.lastLoginTimezoneOffset = *device.minutes;
}

// The day is that of the record's time zone, by which the client also decides.
bool IsNewDaySince(const Ledger& ledger, std::optional<DateTime> last) {
  const TimeSpan zone = TimeSpan::FromMinutes(ledger.user.lastLoginTimezoneOffset);
  return !last || !last->IsSet() || (ledger.now + zone).Date() > (*last + zone).Date();
}

// The client grants this bonus by the same rule, just before it asks for the day's points.
void GrantFirstLoginBonus(Ledger& ledger, int bonus) {
  const HandlerResponses::UserProfile& user = ledger.user;
  const auto missions = user.tutorials.find("Missions");
  const bool taught = user.tutorials.contains("skipTutorials") ||
                      (missions != user.tutorials.end() && std::ranges::count(missions->second, 1));
  if (user.vipPoints < bonus && user.totalBattles == 2 && !taught)
    ledger.Apply(VipPointsChange(bonus));
}

Json AskForVipPointsLogin(Ledger& ledger, const Json& body) {
  ledger.State<DeviceZone>().minutes = ZoneMinutesIn(body);
  HandlerResponses::UserProfile& user = ledger.user;
  const UserLocalProfileData& rules = *Catalogue::Current().userProfileData;
  GrantFirstLoginBonus(ledger, rules.LoginBonusNoVip());
  const int before = user.vipPoints;
  int points = 0;
  if (IsNewDaySince(ledger, user.lastLoginDate)) {
    user.lastLoginDate = ledger.now;
    points += rules.LoginBonusNoVip();
  }
  if (ledger.Vip() && IsNewDaySince(ledger, user.lastVipLoginDate)) {
    user.lastVipLoginDate = ledger.now;
    points += rules.LoginBonusVip();
  }
  // Even none make the client claim the packs that are due.
  ledger.Apply(VipPointsChange(points));
  return WriteJson(HandlerResponses::VipLoginPoints{before, user.vipPoints, *user.lastLoginDate,
                                                    user.lastVipLoginDate.value_or(DateTime())});
}

Json AskForVipChestClaim(Ledger& ledger, const Json&) {
  const Def<VipLevelData> level = ledger.Vip();
  if (!level || !IsNewDaySince(ledger, ledger.user.lastVipChestClaimDate))
    throw Refusal{"nothing to claim"};
  ledger.user.lastVipChestClaimDate = ledger.now;

  const auto& daily = level->DailyReward();
  LocalAnnex reward;
  reward.techTreePoints = daily.techTreePoints;
  for (const std::string& id : daily.chests) {
    if (const auto chest = Catalogue::Current().chests.Get(IdIn(Json(id))))
      reward.chests.push_back(chest);
  }
  ledger.Grant(reward);
  const auto chests = ledger.receipt.chestRewards;
  GrantScore(ledger, daily.score);
  return WriteJson(HandlerResponses::Metagame::VipChestRewardsContent{
      ledger.now, daily.techTreePoints, daily.score, {chests}});
}

const Routes kVipClubRoutes("metagame.storeHandler",
                            {{"askForVipPointsLogin", Booked(AskForVipPointsLogin)},
                             {"askForVipChestClaim", Booked(AskForVipChestClaim)}});

const OnSignIn kFollowDeviceZone(FollowDeviceZone);

// The veteran is half-way to the third level, and has never been a member.
const OnVeteran kVeteranVipPoints([](Ledger& ledger) { ledger.user.vipPoints = 220; });

}  // namespace
}  // namespace LocalServer
