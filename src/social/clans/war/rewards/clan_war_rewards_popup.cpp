/*
 * Compares the clan's score and medals with the tiers of the war's chests, and shows the reached
 * tier, the way to the next one and the chests of the tier. ClanWarTiers does all of this in one
 * Init, which also works without a war by counting score and medals as 0. ClanWarRewardsPopUp only
 * passes the war on to it.
 */
#include "social/clans/war/rewards/clan_war_rewards_popup.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/war/rewards/clan_war_chest_details.h"
#include "social/clans/war/war_facts.h"
#include "ui/kit/progress_track.h"

REGISTER_COMPONENT(ClanWarTiers);
REGISTER_COMPONENT(ClanWarRewardsPopUp);

void ClanWarTiers::Init(const HandlerResponses::Clans::ClanWarResult* clanWar) {
  const int64_t score = clanWar ? ClanWarScore(*clanWar).own : 0;
  const int64_t medals = clanWar ? clanWar->clanMedals : 0;
  const auto& tiers = App::ClanWarData().ChestRewards();
  // The first and the last tier are read below, which an empty list does not have.
  if (tiers.empty()) return;
  // If the clan has not reached any tier, the first one is shown as the next tier.
  const auto* current = ReachedTier(clanWar ? *clanWar : HandlerResponses::Clans::ClanWarResult());
  // The reached tier has to point into this same list, as its successor is found by pointer
  // arithmetic. The last tier has no next one.
  const auto* next = !current ? &tiers.front() : current == &tiers.back() ? nullptr : current + 1;
  const int64_t from = current ? current->minScore : 0;

  _currentWarChestLevel->SetText(_levelKey.GetLocalized(current ? current->level : 0));
  _nextWarChestLevel->SetActive(next != nullptr);
  // The hint about trophies shows only while the medals are short of the next tier.
  _deactivateIfUnlocked->SetActive(next && medals < next->minTrophies);
  if (next) {
    _nextWarChestLevel->SetText(_nextLevelKey.GetLocalized(next->level));
    _unlockAtTrophies->SetText(Format("{0:N0}", next->minTrophies));
    // Progress counts from the reached tier, not from 0: between 100 and 300, a score of 150 gives
    // 50 / 200, a quarter. The minimum of 1 prevents a division by zero if two tiers need the same
    // score. A score of 350 is clamped to a full bar with 0 missing.
    const auto span = static_cast<float>(std::max<int64_t>(next->minScore - from, 1));
    _progressBar->ShowShare(Clamp01(static_cast<float>(score - from) / span),
                            _KillProgressWithNextLevel.GetLocalized(
                                Format("{0:N0}", score), Format("{0:N0}", next->minScore),
                                Format("{0:N0}", std::max<int64_t>(next->minScore - score, 0))));
  } else {
    _progressBar->ShowShare(1, _KillProgressWithoutNextLevel.GetLocalized(Format("{0:N0}", score)));
  }
  // Below the first tier, its chests are shown as a preview, while the level above reads 0.
  const auto& shown = current ? *current : tiers.front();
  _bigChest->Setup(App::Chests().Get(shown.bigChestId), shown.level);
  _smallChest->Setup(App::Chests().Get(shown.smallChestId), shown.level);

  _clanTrophies->SetText(Format("{0:N0}", medals));
  // The war's own record comes first, then the player's clan. With neither, badge and name stay
  // unchanged.
  if (clanWar) {
    _badge->Setup(OwnBadge(*clanWar));
    _clanName->SetText(clanWar->clanName);
  } else if (App::UserProfile().HasClan()) {
    const PlayerClan& clan = *App::UserProfile().PlayerClan()->Clan;
    _badge->Setup(clan.badgeInfo.value_or(ClanBadgeInfo()));
    _clanName->SetText(clan.name);
  }
}

void ClanWarRewardsPopUp::Init(const HandlerResponses::Clans::ClanWarResult* clanWar) {
  _tiers->Init(clanWar);
}
