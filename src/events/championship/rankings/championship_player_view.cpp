/*
 * Draws a player's place, flag, rank, name and clan from a ranking record that may be missing.
 * Setup starts with ShowPlace, which can also be called alone to change just the place. Each call
 * sets every part again, so a view can be reused for another player.
 */
#include "events/championship/rankings/championship_player_view.h"

#include "app/catalogue.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_manager.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipPlayerView);

namespace {

constexpr Color kMedals[] = {ui::Theme::kGold, Color::Rgb(0xC4D0DC), Color::Rgb(0xC9742F)};

}  // namespace

void ChampionshipPlayerView::Wire(Wiring& w) { w.StartsHidden(_rankIcon, _rankEffect); }

void ChampionshipPlayerView::ShowPlace(int place) {
  // Places count from 1 and the colours from 0, so place 2 takes kMedals[1].
  const bool hasMedal = place >= 1 && place <= std::ssize(kMedals);
  _rankIcon->SetActive(hasMedal);
  if (hasMedal) _rankIcon->SetColor(kMedals[place - 1]);
  const bool isListed = place >= 1 && place != ChampionshipManager::kUnranked;
  _playerPlacement->SetText(isListed ? std::to_string(place) : "–");
  _playerPlacement->SetColor(hasMedal ? ui::Theme::kInk : ui::Theme::kText);
}

void ChampionshipPlayerView::Setup(const HandlerResponses::PlayerInfoInRank* info, int place) {
  ShowPlace(place);
  const auto& flags = App::Flags();
  Def<FlagData> flag = info ? flags.Get(info->countryFlagId) : nullptr;
  // A flag id that isn't found falls back on the first flag; without a record no flag is used.
  if (info && !flag && flags.Count() > 0) flag = flags[0];
  const Def<RankData> rank = info ? App::Ranks().Get(info->rankId) : nullptr;
  ui::ShowOrHide(*_countryFlag, flag ? flag->Sprite() : Asset<Sprite>());
  ui::ShowOrHide(*_rank, rank ? rank->Sprite() : Asset<Sprite>());
  // LevelNumber is raised by one for the comparison, so a limit of 18 glows from a LevelNumber of
  // 17.
  _rankEffect->SetActive(rank && rank->LevelNumber() + 1 >= _firstGlowingRank);
  // Escaped so that tags typed into a name aren't read as text markup.
  _name->Setup(info ? Utils::EscapeTags(info->name) : "–",
               info ? info->vipInfo : HandlerResponses::VipInfo());
  ui::ShowOrHide(*_clanName, info && !info->clanName.empty()
                                 ? fmt::format("[{}]", Utils::EscapeTags(info->clanName))
                                 : "");
}
