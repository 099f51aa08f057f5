/*
 * Derives the facts that the war screens share from the session's war, contributions, rewards and
 * sign-up date, and from the player's profile. Nothing is cached: each call reads the current
 * state and the server's clock, so an answer can change between two calls. HasClanWar and
 * IsRunning are the basic tests on which RoleInClanWar builds.
 */
#include "social/clans/war/war_facts.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "data/clans/clan_war_data.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"

using HandlerResponses::Clans::ClanWarResult;

// Both sides get the same bonus percentage, so that Won, Lost and Share compare like with like.
ClanWarScore::ClanWarScore(const ClanWarResult& war) {
  const int bonus = App::ClanWarData().SyncBattleWinBonusPercentage();
  own = war.ClanModifiedScore(bonus);
  other = war.OpponentModifiedScore(bonus);
}

float ClanWarScore::Share() const { return ClanWarData::ShareOf(own, other); }

ClanBadgeInfo OwnBadge(const ClanWarResult& war) {
  return {.Shape = war.clanBadgeShape,
          .Overlay = war.clanBadgeOverlay,
          .Symbol = war.clanBadgeSymbol,
          .ShapeColor = war.clanBadgeShapeColor,
          .OverlayColor = war.clanBadgeOverlayColor,
          .SymbolColor = war.clanBadgeSymbolColor};
}

ClanBadgeInfo OpponentBadge(const ClanWarResult& war) {
  return {.Shape = war.opponentBadgeShape,
          .Overlay = war.opponentBadgeOverlay,
          .Symbol = war.opponentBadgeSymbol,
          .ShapeColor = war.opponentBadgeShapeColor,
          .OverlayColor = war.opponentBadgeOverlayColor,
          .SymbolColor = war.opponentBadgeSymbolColor};
}

// The medals of this war are taken off first: with 1200 medals, 50 of them from this war, the tier
// is looked up with 1150.
const ClanWarData::ChestReward* ReachedTier(const ClanWarResult& war) {
  return App::ClanWarData().ReachedTier(ClanWarScore(war).own,
                                        war.clanMedals - war.clanDeltaMedals);
}

// The end is exclusive: at the very moment of endDate the war is over. The test for endDate must
// come before it is read.
bool IsRunning(const ClanWarResult& war) {
  return war.valid && war.endDate && *war.endDate > App::ServerTime();
}

// Without contributions for the clan the answer is true. Once they are there, the player must be
// among them with more than 0.
bool BringsChests(const ClanWarResult& war) {
  const auto* clan = App::ClanWarContributionsDict().Find(war.clanId);
  if (!clan) return true;
  return std::ranges::any_of(clan->contributions, [](const auto& member) {
    return member.publicId == App::UserProfile().PublicId() && member.contribution > 0;
  });
}

namespace App {

bool HasClanWar() { return ClanWar() && ClanWar()->endDate; }

ClanWarRole RoleInClanWar() {
  if (!HasClanWar() || !IsRunning(*ClanWar())) return ClanWarRole::None;
  const auto* clan = ClanWarContributionsDict().Find(ClanWar()->clanId);
  if (!clan) return ClanWarRole::None;
  // A member with a timeout waits. A player who is not in the list has no role, even though his
  // clan's war is running.
  for (const auto& member : clan->contributions) {
    if (member.publicId == UserProfile().PublicId())
      return member.timeout ? ClanWarRole::Waits : ClanWarRole::Fights;
  }
  return ClanWarRole::None;
}

bool HasClanWarRewards() {
  const auto& rewards = ClanWarRewards();
  return ClanWar() && rewards && rewards->enoughContribution && !rewards->chests.empty();
}

bool IsClanWarSignUp() {
  return ClanWarDate() && ClanWarDate()->isWarDefinitionDay && UserProfile().HasClan();
}

}  // namespace App
