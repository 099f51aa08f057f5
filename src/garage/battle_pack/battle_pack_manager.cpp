/*
 * Keeps the client's copy of the pack, replaces it with what the server sends, and runs the paid
 * opening. A sync and an opening both store the server's record through Keep, which finds the
 * definition by level. The opening takes the cost from the local profile first and then waits for
 * the reply. Events come last, so that listeners find the pack already replaced.
 */
#include "garage/battle_pack/battle_pack_manager.h"

#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/requests/chests.h"
#include "app/session.h"
#include "core/analytics/events/commerce/chests.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/store.h"
#include "core/tasks/routine_task.h"
#include "data/catalogue.h"
#include "data/missions/new_mission_data.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/records/store/battle_pack_rewards.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(BattlePackManager);

float BattlePackManager::BattlePack::FillPercentage() const {
  // A definition that needs no points counts as filled, which also avoids a division by zero. With
  // 30 of 120 points the result is 0.25.
  return PointsToOpen() > 0 ? Clamp01(static_cast<float>(Points) / PointsToOpen()) : 1;
}

TimeSpan BattlePackManager::BattlePack::GetTimeToExpire() const {
  if (!FullAt) return TimeSpan::Zero();
  // The time runs from the moment the pack became full. With 3600 seconds allowed and 600.5 gone,
  // 2999.5 are left, which is cut to 2999. The last fraction of a second thus already counts as
  // expired.
  const double left = Metadata->ExpirationTime() - (App::ServerTime() - *FullAt).TotalSeconds();
  return TimeSpan::FromSeconds(std::floor(std::max(left, 0.0)));
}

void BattlePackManager::BattlePack::SetPoints(int points) {
  // Reaching the upper limit does not make the pack full, because IsFull looks at FullAt and this
  // leaves it alone.
  Points = Clamp(points, 0, PointsToOpen());
}

bool BattlePackManager::HasPack() const {
  return _pack && App::UserProfile().Stats().Battles >= NeedBattles;
}

bool BattlePackManager::HasLoaded() const {
  // IsFull must be asked first: the time left is also zero for a pack that is still filling, and
  // such a pack has not expired.
  return HasPack() && _pack->Metadata &&
         (!_pack->IsFull() || _pack->GetTimeToExpire() > TimeSpan::Zero());
}

Def<BattlePackData> BattlePackManager::GetPackByLevel(int level) {
  const auto& packs = Catalogue::Current().battlePacks;
  // Levels count from 1, so level 1 is packs[0]. A level outside the catalogue gives null, and
  // HasLoaded then hides the pack.
  return level >= 1 && level <= packs.Count() ? packs[level - 1] : nullptr;
}

void BattlePackManager::Keep(const HandlerResponses::BattlePack& record) {
  _pack = BattlePack{record.id,
                     record.level,
                     record.startedAt,
                     record.fullAt,
                     record.pointsAccumulated,
                     GetPackByLevel(record.level)};
}

TaskPtr<bool> BattlePackManager::BattlePackServerSync() {
  return Framework::StartTask(*this, BattlePackServerSyncTask());
}

RoutineOf<bool> BattlePackManager::BattlePackServerSyncTask() {
  const auto record = (co_await App::GetBattlePack())->ResultOr(nullptr);
  if (!record) co_return false;
  Keep(*record);
  BattlePackSynced.Raise();
  co_return true;
}

bool BattlePackManager::OpenBattlePack() {
  if (!HasLoaded()) return false;
  User::LocalProfile& player = App::UserProfile();
  const int cost = _pack->CostToOpen();
  if (player.HardCurrency() < cost) {
    Log::Error("Player does not have enough hard currency");
    return false;
  }
  // The lock is taken before the balance changes, so a refusal costs the player nothing.
  auto lock = App::ClaimLock::Take(*this, {}, nullptr, false);
  if (!lock) return false;
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, -cost, "OpenBattlePack");
  player.SetHardCurrency(player.HardCurrency() - cost);
  // The task gets its own copy of the pack, because _pack may be replaced before the reply
  // arrives, and the booking needs the cost and level that were paid for.
  Start(OpenBattlePackTask(*_pack, std::move(lock)));
  return true;
}

Routine BattlePackManager::OpenBattlePackTask(BattlePack pack,
                                              std::shared_ptr<App::ClaimLock> lock) {
  const Ref<User::LocalProfile> payer = &App::UserProfile();
  const auto reply = (co_await App::GetMetagameHandlerClient().OpenBattlePack())->ResultOr(nullptr);
  lock->Release();
  // The cost has already left the local balance and is not added back here; a resync with the
  // server is requested instead.
  if (!reply) {
    Log::Error("[Battle Pack] Purchase failed");
    lock->Fail([this] { BattlePackFailed.Raise(); });
    App::ExpectMissedRewards(Currency::Hard, pack.CostToOpen());
    App::ResyncServer();
    co_return;
  }
  // An empty id means that no pack follows the opened one.
  reply->battlePack.id.empty() ? _pack.reset() : Keep(reply->battlePack);
  // A profile that was loaded meanwhile may hold the rewards already, and only the server knows.
  payer == &App::UserProfile() ? Book(pack, *reply) : App::ResyncServer();
  BattlePackOpened.Raise(*reply);
  BattlePackReloaded.Raise();
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWCHEST, 0);
  App::GetInventory();
}

void BattlePackManager::Book(const BattlePack& opened,
                             const HandlerResponses::BattlePackRewards& reply) {
  Analytics::BattlePackOpened(opened);
  Analytics::SendStoreBuyThinkingLogEvent("", "battlePack", IdOf(opened.Metadata).ToString(),
                                          fmt::format("battlePack{}", opened.Metadata->Level()), 1,
                                          "Hard", opened.CostToOpen());
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, reply.chestRewards.hardCurrency,
                                     "ClaimBattlePackReward");
  User::LocalProfile& player = App::UserProfile();
  // The reply's balances don't know of what was spent or received while it was on its way.
  player.Reward(reply.chestRewards);
  player.ApplyTechPointsChange(TechPointsChange(reply.chestRewards.techTreePoints));
  // This is an end date, not an amount, so it replaces the old one instead of being added like the
  // rewards above.
  if (reply.user.freeEnergyEndingDate)
    player.SetFreeEnergyEndingDate(*reply.user.freeEnergyEndingDate);
}
