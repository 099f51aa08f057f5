/*
 * Draws one level of the pass: its bar, its badge, and a normal and an extra side with rewards.
 * Setup draws everything and remembers the row and its state. ShowScore can then follow a changing
 * score cheaply, since it moves only the bar until the state changes and a full Setup is due.
 */
#include "events/passport/passport_list_item.h"

#include "data/activity/activity.h"
#include "engine/canvas/canvas_group.h"
#include "events/passport/passport_util.h"
#include "garage/rewards/items/reward_looks.h"
#include "metagame/records/events/military_merit.h"
#include "ui/theme.h"

REGISTER_COMPONENT(PassportListItem);

namespace {

// A received reward stays claimed whatever the score or ownership; the other two conditions matter
// only before that.
ui::RewardState StateOf(bool reached, bool owned, bool received) {
  if (received) return ui::RewardState::Claimed;
  if (!owned || !reached) return ui::RewardState::Locked;
  return ui::RewardState::Ready;
}

}  // namespace

void PassportListItem::Wire(Wiring& w) {
  w.Click(_normalButton, [this] { OnSelect(false); });
  w.Click(_extraButton, [this] { OnSelect(true); });
  w.StartsHidden(_normalSelectGo, _extraSelectGo);
}

// Gives the filled share of this level's own stretch. With a target of 300 and a need of 100, a
// score of 250 gives 1 - 50 / 100 = 0.5, and anything below 200 gives 0. The test of `need` also
// prevents a division by zero.
float PassportListItem::SetSliderInfo(int totalScores, int target, int need) {
  if (totalScores >= target) return 1;
  if (need <= 0 || totalScores < target - need) return 0;
  return 1 - static_cast<float>(target - totalScores) / static_cast<float>(need);
}

// LastLevel here means that the target has been reached. With a target of 300 and a need of 100,
// scores from 200 to 299 are the current level.
PassportListItem::LevelProgress PassportListItem::ProgressAt(int totalScores) const {
  const int target = _row.content.target;
  return totalScores >= target               ? LevelProgress::LastLevel
         : totalScores >= target - _row.need ? LevelProgress::CurrentLevel
                                             : LevelProgress::FutureLevel;
}

void PassportListItem::Setup(const Row& row, const HandlerResponses::MilitaryMerit& pass,
                             int totalScores) {
  _row = row;
  // Set before the sides are faded, because AlphaOf reads it.
  levelState = ProgressAt(totalScores);
  const bool reached = levelState == LevelProgress::LastLevel;

  _levelProgress->SetFillAmount(SetSliderInfo(totalScores, row.content.target, row.need));
  _levelText->SetText(std::to_string(row.level));
  _levelText->SetColor(reached ? _levelTextActivateColor : _levelTextNonActivateColor);
  _levelBadge->SetColor(*ui::Theme::ColorNamed(reached ? "gold" : "steel"));
  _handleObj->SetActive(levelState == LevelProgress::CurrentLevel);
  _specialLevelBGObj->SetActive(row.level % kMilestone == 0);

  SetRewardItems(_normalItems, row.content.rewards, StateOf(reached, true, row.received));
  SetRewardItems(_extraItems, row.content.extraRewards,
                 StateOf(reached, pass.hasExtraRewards, row.receivedExtra));
  const auto fade = [&](const Ref<Button>& side, bool received) {
    side->Object().GetOrAddComponent<CanvasGroup>().SetAlpha(AlphaOf(received, pass.category));
  };
  fade(_normalButton, row.received);
  fade(_extraButton, row.receivedExtra);
}

// The honour road keeps what has been collected bright.
float PassportListItem::AlphaOf(bool received, int category) const {
  const bool isHonour = category == User::Activity::MilitaryMeritCategory_1;
  // A reached level dims only a collected side, and only outside the honour road.
  if (levelState == LevelProgress::LastLevel) return received && !isHonour ? 0.6f : 1;
  return levelState == LevelProgress::CurrentLevel && !isHonour ? 0.5f : 0.6f;
}

void PassportListItem::SetRewardItems(std::vector<Ref<ui::RewardTile>>& tiles,
                                      const LocalAnnex& rewards, ui::RewardState state) {
  const auto entries = PassportUtil::GetList(rewards, true);
  // Spare tiles are hidden, and entries beyond the number of tiles are not shown.
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->SetActive(i < entries.size());
    if (i < entries.size()) tiles[i]->Show(Rewards::LookOf(entries[i], state));
  }
}

void PassportListItem::ShowScore(const HandlerResponses::MilitaryMerit& pass, int totalScores) {
  // Setup assigns its argument to `_row`, so it gets a copy instead of a reference to that same
  // member.
  if (ProgressAt(totalScores) != levelState) return Setup(Row(_row), pass, totalScores);
  _levelProgress->SetFillAmount(SetSliderInfo(totalScores, _row.content.target, _row.need));
}

void PassportListItem::ShowSelection(const std::optional<SelectData>& selected) {
  const int target = _row.content.target;
  // A side is recognised by its target score and its kind. An empty selection equals neither side,
  // so both marks go out.
  _normalSelectGo->SetActive(selected == SelectData{target, false});
  _extraSelectGo->SetActive(selected == SelectData{target, true});
}
