/*
 * Builds the localized rules text of a championship from the match and player counts of both
 * rounds, then adds the titles of its banned cards on a separate paragraph.
 */
#include "events/championship/championship_texts.h"

#include "events/championship/championship_data.h"

std::string ChampionshipTexts::Rules(const ChampionshipData& championship, bool byPlace) {
  const ChampionshipRoundData &first = championship.round1, &second = championship.round2;
  std::string rules =
      LocalizationKey(byPlace ? "championship.rules.lastTank" : "championship.rules.ffa")
          .GetLocalized(first.numberOfMatches, first.numberOfPlayers, second.numberOfMatches,
                        second.numberOfPlayers);
  std::vector<std::string> banned;
  for (const auto& card : championship.BannedCards()) banned.push_back(card->Title());
  // Without a banned card the paragraph is left out altogether, so no heading stands over an empty
  // list.
  if (!banned.empty())
    rules += "\n\n" + LocalizationKey("championship.rules.banned")
                          .GetLocalized(fmt::format("{}", fmt::join(banned, ", ")));
  return rules;
}
