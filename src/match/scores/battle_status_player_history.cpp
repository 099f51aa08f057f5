/*
 * Fills a row of a past battle's scoreboard from a stored result instead of the running session.
 * Flag, rank and skill are stored as ids and looked up in the current catalogue. The row remembers
 * its player's id, which a tap passes on through _playerSelected.
 */
#include "match/scores/battle_status_player_history.h"

#include "data/catalogue.h"
#include "data/gear/skill_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleStatusPlayerHistory);

namespace {

// An id that the catalogue doesn't know falls back to the first entry, so the list must not be
// empty.
auto GetOrFirst(const auto& list, UniqueId id) {
  const auto found = list.Get(id);
  return found ? found : *list.begin();
}

}  // namespace

void BattleStatusPlayerHistory::Wire(Wiring& w) {
  BattleStatusPlayerInfo::Wire(w);
  w.OwnClick(&BattleStatusPlayerHistory::OnClick);
}

void BattleStatusPlayerHistory::Setup(const ResultInfo& result, bool isTeams, int scoreboardIndex,
                                      bool isTeamForNew) {
  // Score column and spacing are set before the early return, so that empty rows line up with
  // filled ones.
  _score->SetActive(!isTeamForNew);
  Object().Child(0).GetComponent<HorizontalLayout>()->SetSpacing(Spacing(isTeamForNew));
  if (result.isEmptyResult) return SetEmpty();
  const Catalogue& catalogue = Catalogue::Current();
  const HandlerResponses::PlayerBattleHistoryInfo& past = result.result;
  _publicId = result.publicId;
  SetSideBarSprite(result.isAlly);
  // In team battles the place starts again after four rows: index 5 gives 5 % 4 + 1 = 2. Otherwise
  // the stored place is used.
  _rank->SetText(std::to_string(isTeams ? scoreboardIndex % 4 + 1 : past.battlefieldRank));
  ShowInsignia(GetOrFirst(catalogue.flags, past.flagId), GetOrFirst(catalogue.ranks, past.rankId));
  _userName->Setup(Utils::WithoutBreaks(Utils::EscapeTags(past.nickname)), past.isPrime);
  ShowClan(past.clanName.empty()
               ? ""
               : fmt::format("<color=#F7D03EFF>[{}]</color>",
                             Utils::WithoutBreaks(Utils::EscapeTags(past.clanName))));
  ShowNumbers(past.battleHistoryScore, past.kills, past.deaths);
  // Unlike flag and rank, a missing skill has no fallback; its icon is hidden.
  ShowSkill(catalogue.skills.Get(past.skillId));
  SetVipinfor(past.vipInfo.isVip, past.vipInfo.vipLevel);

  const Color color = result.isHistoryOwner ? ownColor : Color::White();
  SetTextColor(color);
  _userName->SetNameColor(Color::White());  // The colour comes from a gradient on top.
  _userName->IsVip(past.vipInfo.isVip, color);
}

void BattleStatusPlayerHistory::SetEmpty() {
  BattleStatusPlayerInfo::SetEmpty();
  // Without this, a reused row would still answer taps for its former player.
  _publicId = {};
}

void BattleStatusPlayerHistory::OnClick() {
  if (_publicId != UniqueId()) _playerSelected.Raise(_publicId);
}
