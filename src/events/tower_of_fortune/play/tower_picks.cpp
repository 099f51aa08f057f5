/*
 * Computes the path of the running light and the cards that a board shows, without touching the
 * screen. FillTowerCards brings the unpicked cards up to a count, and PlaceTowerCards puts such a
 * list around the picked card, so its board has one place more than the list.
 */
#include "events/tower_of_fortune/play/tower_picks.h"

#include <algorithm>

std::vector<TowerLightStep> TowerLightWalk(const TowerLightPace& pace, int cards, int end) {
  std::vector<TowerLightStep> steps;
  float slow = 0;
  for (int lap = 0; lap < pace.fastLaps + pace.slowLaps; ++lap) {
    for (int i = 1; i <= cards; ++i) {
      // The extra time grows through all slow laps. With the default pace and 8 cards, the 24th
      // slow step waits 0.05 + 24 * 0.005 = 0.17 seconds.
      if (lap >= pace.fastLaps) slow += pace.slowdown;
      steps.push_back({(end + i) % cards, pace.pause + (lap < pace.fastLaps ? pace.fast : slow)});
    }
  }
  return steps;
}

std::vector<TowerOfFortuneCardData> FillTowerCards(std::vector<TowerOfFortuneCardData> notChosen,
                                                   const TowerOfFortuneCardData& chosen, int count,
                                                   bool comesFromBomb) {
  const TowerOfFortuneCardData bomb{TowerOfFortuneCardType::Defeat};
  if (notChosen.size() <= 2 && !comesFromBomb) notChosen.push_back(bomb);
  if (notChosen.empty()) notChosen.push_back(chosen);
  for (size_t i = 0; std::ssize(notChosen) < count; ++i) {
    const TowerOfFortuneCardData next = notChosen[i];
    // A type that is already there exactly twice is not copied. With A, B, a bomb and a count of
    // 7, the list grows by A, B, a bomb and then the chosen card.
    const bool isPair =
        std::ranges::count(notChosen, next.Type, &TowerOfFortuneCardData::Type) == 2;
    const bool lacksBomb =
        comesFromBomb && std::ranges::none_of(notChosen, &TowerOfFortuneCardData::IsBomb);
    notChosen.push_back(!isPair ? next : lacksBomb ? bomb : chosen);
  }
  return notChosen;
}

std::vector<TowerOfFortuneCardData> PlaceTowerCards(std::vector<TowerOfFortuneCardData> others,
                                                    const TowerOfFortuneCardData& chosen,
                                                    int picked, std::span<const int> bombs) {
  std::vector<TowerOfFortuneCardData> board(others.size() + 1);
  const auto isBombPlace = [&](int place) {
    return place != picked && std::ranges::count(bombs, place) > 0;
  };
  for (int place = 0; place < std::ssize(board); ++place) {
    if (!isBombPlace(place)) continue;
    board[place] = {TowerOfFortuneCardType::Defeat};
    // One of the new bombs lies here, if there is any.
    const auto drawn = std::ranges::find_if(others, &TowerOfFortuneCardData::IsBomb);
    // A kept bomb uses up a drawn one, so the board does not gain a bomb. For A, bomb, B with
    // place 0 picked and a bomb kept at 2, the board becomes chosen, A, bomb, B.
    if (drawn != others.end()) others.erase(drawn);
  }
  auto next = others.begin();
  for (int place = 0; place < std::ssize(board); ++place) {
    if (place == picked)
      board[place] = chosen;
    else if (!isBombPlace(place))
      board[place] = *next++;
  }
  return board;
}
