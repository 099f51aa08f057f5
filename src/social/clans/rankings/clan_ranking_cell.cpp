/*
 * Fills one row of a member ranking from a place and an entry: medal or number, tint, scores,
 * flag, military rank and name. Setup also stores the id that a later tap raises through
 * EventItemClicked. The parts that depend on the place or the player are switched both on and off,
 * so the same cell can be filled again for another entry.
 */
#include "social/clans/rankings/clan_ranking_cell.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_ladder.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanRankingCell);

namespace {

constexpr struct {
  std::string_view medal, color;
} kTopPlaces[] = {{"medal", "gold"}, {"medal_silver", "silver"}, {"medal_bronze", "bronze"}};

// The tint of a row's background.
Color TintOf(int rank, bool isOwn) {
  // The place must be at least 1, because place 1 reads index 0. A medal tint wins over the blue
  // of the player's own row: at place 2 he gets silver, at place 7 blue.
  if (rank <= std::ssize(kTopPlaces))
    return ui::Theme::ColorNamed(kTopPlaces[rank - 1].color)->WithAlpha(0.28f);
  return isOwn ? ui::Theme::kBlue.WithAlpha(0.2f) : Color::Clear();
}

}  // namespace

void ClanRankingCell::Wire(Wiring& w) { w.OwnClick(&ClanRankingCell::ItemClick); }

void ClanRankingCell::Setup(int rank, const HandlerResponses::ClanRankingEntry& entry,
                            bool isButton) {
  // An empty id makes the row inert, since ItemClick raises nothing for it. The check for the own
  // row must therefore use the entry's id.
  _publicId = isButton ? entry.publicId : UniqueId();
  const bool isTop = rank <= std::ssize(kTopPlaces);
  const bool isOwn = entry.publicId == App::UserProfile().PublicId();
  _rank->SetActive(!isTop);
  _rank->SetText(std::to_string(rank));
  _medal->SetActive(isTop);
  if (isTop) _medal->SetSprite(ui::Theme::Icon(kTopPlaces[rank - 1].medal));
  _bg->SetColor(TintOf(rank, isOwn));
  _currentScore->SetText(Format("{0:N0}", entry.scoreCurrent));
  _lastScore->SetText(Format("{0:N0}", entry.scoreLast));
  _allTimeScore->SetText(Format("{0:N0}", entry.scoreAllTime));
  _border->SetActive(isOwn);

  const Def<FlagData> flag = App::Flags().Get(entry.flag);
  ui::ShowOrHide(*_flag, flag ? flag->Sprite() : App::Flags()[0]->Sprite());
  const Def<RankData> military = App::Ranks().Get(entry.rankId);
  ui::ShowOrHide(*_rankImage, military ? military->Sprite() : nullptr);
  _rankEffect->SetActive(RankLadder::Glows(military));
  _playerName->Setup(Utils::EscapeTags(entry.name), entry.vipInfo);
  _playerName->SetNameColor(RankLadder::NameColor(military));
}

void ClanRankingCell::ItemClick() {
  if (!_publicId.IsEmpty()) EventItemClicked.Raise(_publicId);
}
