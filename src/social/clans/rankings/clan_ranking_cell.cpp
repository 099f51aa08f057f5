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

void ClanRankingCell::Wire(Wiring& w) { w.OwnClick(&ClanRankingCell::ItemClick); }

void ClanRankingCell::Setup(int rank, const HandlerResponses::ClanRankingEntry& entry,
                            bool isButton) {
  constexpr const char* kMedals[] = {"gold", "silver", "bronze"};
  _publicId = isButton ? entry.publicId : UniqueId();
  const bool isTop = rank <= std::ssize(kMedals);
  _rank->SetText(std::to_string(rank));
  _medal->SetActive(isTop);
  if (isTop) _medal->SetColor(*ui::Theme::ColorNamed(kMedals[rank - 1]));
  _currentScore->SetText(Format("{0:N0}", entry.scoreCurrent));
  _lastScore->SetText(Format("{0:N0}", entry.scoreLast));
  _allTimeScore->SetText(Format("{0:N0}", entry.scoreAllTime));
  _border->SetActive(entry.publicId == App::UserProfile().PublicId());

  const Def<FlagData> flag = App::Flags().Get(entry.flag);
  ui::ShowOrHide(*_flag, flag ? flag->Sprite() : App::Flags()[0]->Sprite());
  const Def<RankData> military = App::Ranks().Get(entry.rankId);
  ui::ShowOrHide(*_rankImage, military ? military->Sprite() : nullptr);
  _rankEffect->SetActive(RankLadder::Glows(military));
  _playerName->Setup(Utils::EscapeTags(entry.name), entry.vipInfo);
  _playerName->SetNameColor(RankLadder::Glows(military) ? Color::Rgb(0xFFFF58) : Color::White());
}

void ClanRankingCell::ItemClick() {
  if (!_publicId.IsEmpty()) EventItemClicked.Raise(_publicId);
}
