/*
 * Draws one match of a round as a tile. Setup paints a match that has a score and Deactivate one
 * that has none yet, and either can be called again on the same tile. Setup hands the cover and
 * the backgrounds to ChangeMatch, which can also be called alone to switch just those.
 */
#include "events/championship/rankings/championship_scorecard_cell.h"

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipScorecardCell);

namespace {

// A part that is not set in the layout is skipped, so a tile may lack the marker or the double
// battle icons.
void ShowIfThere(const auto& part, bool shown) {
  if (part) part->SetActive(shown);
}

}  // namespace

void ChampionshipScorecardCell::Wire(Wiring& w) {
  w.StartsHidden(_badMatchBg1, _badMatchBg2, _qualifiedTopBg, _oddMatch, _doubleBattleBg, _selectGo,
                 _doubleIcon);
}

void ChampionshipScorecardCell::ChangeMatch(bool badMatch, bool qualified) {
  _qualifiedTopBg->SetActive(badMatch && qualified);
  _notPlayedCover->SetActive(!badMatch);
  _badMatchBg1->SetActive(badMatch);
  _badMatchBg2->SetActive(badMatch);
}

void ChampionshipScorecardCell::Setup(int battleNumber, int kills, bool badMatch, bool qualified,
                                      int selectIndex, bool doubleBattle) {
  _battleNumber->SetText(std::to_string(battleNumber));
  _kills->SetText(std::to_string(kills));
  _kills->SetColor(doubleBattle ? ui::Theme::kGold : Color::White());
  // Odd numbers get an extra layer, so match 3 has it and match 4 does not.
  _oddMatch->SetActive(battleNumber % 2 == 1);
  _topBarHalfCover->SetActive(true);
  ChangeMatch(badMatch, qualified);
  // Match numbers count from 1, and -1 means that no match is marked.
  ShowIfThere(_selectGo, selectIndex != -1 && selectIndex == battleNumber);
  ShowIfThere(_doubleBattleBg, doubleBattle);
  ShowIfThere(_doubleIcon, doubleBattle);
  ShowIfThere(_normalIcon, !doubleBattle);
}

void ChampionshipScorecardCell::Deactivate(int battleNumber, bool isNextBattle) {
  _battleNumber->SetText(std::to_string(battleNumber));
  _kills->SetText("0");
  _kills->SetColor(ui::Theme::kFaint);
  _notPlayedCover->SetActive(true);
  _badMatchBg1->SetActive(false);
  _badMatchBg2->SetActive(false);
  _oddMatch->SetActive(false);
  _topBarHalfCover->SetActive(false);
  ShowIfThere(_selectGo, isNextBattle);
}
