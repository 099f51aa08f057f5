#include "events/championship/championship_texts.h"

#include "events/championship/championship_data.h"

std::string ChampionshipTexts::Rules(const ChampionshipData& championship, bool byPlace) {
  const ChampionshipRoundData &first = championship.round1, &second = championship.round2;
  return LocalizationKey(byPlace ? "championship.rules.lastTank" : "championship.rules.ffa")
      .GetLocalized(first.numberOfMatches, first.numberOfPlayers, second.numberOfMatches,
                    second.numberOfPlayers);
}
