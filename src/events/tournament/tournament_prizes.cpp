/*
 * Turns a tournament's reward into things that can be shown. `List` makes one entry for each kind
 * with an amount above 0, and `Show` puts such a list into a row of views that it reuses.
 * `ExtraOf` is the short form for a cell with room for a single kind. The small functions at the
 * top read one amount each and share a signature, so that `List` can apply the same one to the
 * reward and to what is subtracted.
 */
#include "events/tournament/tournament_prizes.h"

#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_rules.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "platform/localization/localization_key.h"
#include "ui/theme.h"

namespace TournamentPrizes {
namespace {

using HandlerResponses::TournamentReward;

// All kinds of ammunition together; 0 if there is none.
int ShellsOf(const TournamentReward& reward) {
  int sum = 0;
  for (const auto& ammo : reward.ammos) sum += ammo.amount;
  return sum;
}
int TechOf(const TournamentReward& reward) { return reward.techTreePoints; }
int GemsOf(const TournamentReward& reward) { return reward.hardCurrency; }
int CoinsOf(const TournamentReward& reward) { return reward.softCurrency; }
int CardsOf(const TournamentReward& reward) { return reward.nCards; }

// The highest tier of the cards that a tournament of this tier can give.
int HighestCardTier(int tournamentTier) {
  // With cards of tiers 1, 3 and 5, a tournament of tier 4 gives 3. It stays 0 if no card fits,
  // and the view then hides the tier.
  int highest = 0;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards)
    if (card->Tier() <= tournamentTier) highest = std::max(highest, card->Tier());
  return highest;
}

// The tier -1 marks a prize that has none.
TournamentPrize PrizeOf(const char* icon, const char* name, int count, int tier = -1) {
  return {count, ui::Theme::Icon(icon), LocalizationKey(name).GetLocalized(), tier};
}

}  // namespace

std::vector<TournamentPrize> List(const TournamentReward& reward, const TournamentReward* less,
                                  int tier, bool collected) {
  std::vector<TournamentPrize> prizes;
  const auto add = [&](const char* icon, const char* name, int (*amount)(const TournamentReward&),
                       int ofTier = -1) {
    // With 500 coins in the full prize and 200 in `less`, the line says 300. If both hold the same
    // amount, the difference is 0 and the line is left out.
    const int count = amount(reward) - (less ? amount(*less) : 0);
    if (count > 0) prizes.push_back(PrizeOf(icon, name, count, ofTier));
  };
  add("global_tech", "tournament.tech", TechOf);
  add("gem", "tournament.gems", GemsOf);
  add("coin", "tournament.coins", CoinsOf);
  add("rank", "tournament.score", TournamentRules::ScoreOf);
  if (collected) {
    // `less` isn't subtracted here, and ammunition that the catalogue doesn't know is skipped.
    for (const auto& [id, amount] : reward.ammos) {
      if (const Def<AmmoData> ammo = Catalogue::Current().ammo.Get(id))
        prizes.push_back({amount, ammo->Thumbnail3D(), ammo->Title()});
    }
  } else {
    add("ammo", "tournament.shells", ShellsOf);
  }
  add("cards", "tournament.cards", CardsOf, HighestCardTier(tier));
  return prizes;
}

void Show(const std::vector<TournamentPrize>& prizes,
          std::vector<Ref<TournamentRewardInfoItem>>& views,
          const TournamentRewardInfoItem& original, SceneObject& container) {
  // Views are only added, never removed, so a later call can use them again.
  while (views.size() < prizes.size())
    views.emplace_back(&Utils::InstantiateListItem(original, container));
  for (size_t i = 0; i < views.size(); ++i) {
    // After 5 prizes, a list of 3 fills the first three views and hides the other two.
    views[i]->SetActive(i < prizes.size());
    if (i < prizes.size()) views[i]->SetUp(prizes[i]);
  }
}

std::optional<ExtraReward> ExtraOf(const TournamentReward& reward) {
  // The order is the priority: a reward with 20 shells and 5 gems shows the shells.
  const std::pair<const char*, int> kinds[] = {{"ammo", ShellsOf(reward)},
                                               {"rank", reward.baseScore},
                                               {"global_tech", reward.techTreePoints},
                                               {"gem", reward.hardCurrency},
                                               {"coin", reward.softCurrency}};
  for (const auto& [icon, count] : kinds) {
    if (count > 0) return ExtraReward{ui::Theme::Icon(icon), count};
  }
  return std::nullopt;
}

}  // namespace TournamentPrizes
