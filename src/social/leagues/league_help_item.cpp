/*
 * Fills one row with a league's icon, title and two clan help rewards, and recolours its three
 * texts when the selection changes.
 */
#include "social/leagues/league_help_item.h"

#include "core/text/amount_texts.h"
#include "data/progress/league_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(LeagueHelpItem);

void LeagueHelpItem::Setup(Def<LeagueData> league) {
  // The argument has been moved from after this, so the reads below all go through the member.
  _league = std::move(league);
  _leagueIcon->SetSprite(_league->Sprite());
  _leagueText->SetText(_league->Title());
  _leagueHelpRewardText->SetText(Utils::MinifyLong(_league->ClanHelpReward()));
  _leagueMaxHelpRewardText->SetText(Utils::MinifyLong(_league->MaxClanHelpRewardPerDay()));
}

void LeagueHelpItem::SetSelected(bool selected) {
  _selectedObj->SetActive(selected);
  for (const auto& text : {_leagueText, _leagueHelpRewardText, _leagueMaxHelpRewardText})
    text->SetColor(selected ? _selectColor : _normalColor);
}
