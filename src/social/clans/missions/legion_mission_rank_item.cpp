/*
 * Shows one row of the ranking and remembers its last place and score between updates. SetUp
 * compares the new score with the remembered one to decide whether the number counts up. ShowPlace
 * and SetOffset change only what is seen, so the window can animate a row without touching its
 * real place.
 */
#include "social/clans/missions/legion_mission_rank_item.h"

#include "data/progress/flag_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"

REGISTER_COMPONENT(LegionMissionRankItem);

bool LegionMissionRankItem::SetUp(int rank, const PlayerLeaderboardInfo& member, int score,
                                  bool hasReward, float delayJump, float jumpTime) {
  currentRank = rank;
  _rewardObj->SetActive(hasReward);
  _userName->Setup(Utils::EscapeTags(member.name.value_or("")),
                   member.vipinfor.value_or(HandlerResponses::VipInfo()));
  ui::ShowOrHide(*_country, member.flag ? member.flag->Sprite() : nullptr);
  // Must be set before ShowPlace, which reads it to keep the medal background off the player's own
  // row.
  _selfBg->SetActive(member.isPlayer);
  ShowPlace(rank);
  const std::optional<int> before = std::exchange(lastScore, score);
  // A count still running would overwrite the text that is set below.
  _counting.Stop();
  const bool counts = member.isPlayer && before && *before < score && ActiveInHierarchy();
  if (counts)
    _counting = Start(CountUp(*before, score, delayJump, jumpTime));
  else
    _score->SetText(std::to_string(score));
  return counts;
}

void LegionMissionRankItem::ShowPlace(int place) {
  constexpr const char* kMedals[] = {"gold", "silver", "bronze"};
  _rank->SetText(std::to_string(place));
  const bool isTop = place <= std::ssize(kMedals) && !_selfBg->ActiveSelf();
  _topBg->SetActive(isTop);
  if (isTop) _topBg->SetColor(*ui::Theme::ColorNamed(kMedals[place - 1]));
}

void LegionMissionRankItem::SetOffset(float offset) {
  RectOf(_child).SetAnchoredPosition({0, offset});
}

Routine LegionMissionRankItem::CountUp(int from, int to, float delay, float time) {
  _score->SetText(std::to_string(from));
  co_await Seconds{delay};
  for (float passed = 0; passed < time; passed += Time::UnscaledDeltaTime()) {
    // From 100 to 140 in 0.25 seconds, the row shows 120 after 0.125. The loop ends without
    // reaching the last value, so it is written once more afterwards.
    _score->SetText(
        std::to_string(from + TruncateToInt(static_cast<float>(to - from) * passed / time)));
    co_await NextFrame{};
  }
  _score->SetText(std::to_string(to));
}
