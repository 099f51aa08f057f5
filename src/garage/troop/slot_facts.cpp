/*
 * Turns the state of a slot without a tank into an icon, a text and a progress, and writes them
 * into the widgets of a view. `DescribeSlot` asks the factory manager for the status and, for a
 * locked slot, for what is lacking. `ShowEmptySlot` puts the result on the view and hands the time
 * label to `CountDownSlot` while the slot is being built. Nothing is cached, so a view has to ask
 * again when the state changes.
 */
#include "garage/troop/slot_facts.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "profile/local_profile.h"
#include "ui/kit/labels.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"

namespace {

template <class... Parameters>
std::string SlotText(const char* key, const Parameters&... parameters) {
  return LocalizationKey(key).GetLocalized(parameters...);
}

// `lacks` names only unmet requirements, so a rank that the player has already reached does not
// appear here.
void DescribeNeed(int slot, SlotFacts& facts) {
  const User::BattleStats& stats = App::UserProfile().Stats();
  const auto lacks = TankSlotBuildFactoryManager::GetUnlockData(slot);
  const auto& levels = Catalogue::Current().playerLevels;
  // Only an exact match turns battles into a player level. If a level needs 50 battles, a
  // requirement of 50 names that level, while 60 finds none and is told as battles, such as 42 of
  // 60.
  const auto level = std::ranges::find(levels, lacks.battleTotal, &PlayerLevelData::BattlesNeeded);
  const bool needsLevel = lacks.battleTotal > 0 && level != levels.end();
  if (lacks.rank) {
    const std::string rank = lacks.rank->TitleWithoutGrade();
    facts.text = needsLevel ? SlotText("troop.needsRankAndLevel", rank, (*level)->Level())
                            : SlotText("troop.needsRank", rank);
    // A missing rank is measured in score, even if the text also names a level.
    facts.value = stats.Score;
    facts.goal = lacks.rank->ScoreNeeded();
  } else if (needsLevel) {
    facts.text = SlotText("troop.needsLevel", (*level)->Level());
  } else {
    facts.text = SlotText("troop.needsBattles", lacks.battleTotal);
    facts.value = stats.Battles;
    facts.goal = lacks.battleTotal;
  }
}

}  // namespace

SlotFacts DescribeSlot(int slot) {
  using enum TankSlotStatus;
  SlotFacts facts{.status = TankSlotBuildFactoryManager::GetTankSlotStatus(slot)};
  const auto show = [&](std::string_view icon, const char* key) {
    facts.icon = ui::Theme::Icon(icon);
    facts.text = SlotText(key);
  };
  switch (facts.status) {
    case Locked:
      facts.icon = ui::Theme::Icon("lock");
      DescribeNeed(slot, facts);
      break;
    case CanUnlock:
      show("wrench", "troop.canBuild");
      break;
    case Unlocking:
      show("hourglass", "troop.building");
      break;
    case CanClaim:
      show("gift", "troop.built");
      break;
    case Unlocked:
      show("plus", "troop.empty");
      break;
  }
  return facts;
}

void ShowEmptySlot(int slot, const EmptySlotView& view, std::function<void()> ended) {
  const SlotFacts facts = DescribeSlot(slot);
  const bool isBuilding = facts.status == TankSlotStatus::Unlocking;
  view.icon->SetSprite(facts.icon);
  view.state->SetText(facts.text);
  ui::ShowOrHide(*view.progress,
                 facts.goal > 0 ? fmt::format("{} / {}", facts.value, facts.goal) : "");
  view.time->SetActive(isBuilding);
  // A view may be shown again for a slot in another state, so a countdown left on the label must
  // be stopped.
  if (isBuilding)
    CountDownSlot(view.time, slot, std::move(ended));
  else
    ui::StopCountdown(view.time);
}

void CountDownSlot(const Ref<Text>& label, int slot, std::function<void()> ended,
                   std::function<void(float)> progressed) {
  const HandlerResponses::BuildSolt* record = TankSlotBuildFactoryManager::GetRecord(slot);
  // Without a record or an end time there is nothing to count, and `ended` does not run.
  if (!record || !record->buildOverTime) return ui::StopCountdown(label);
  // The total is copied into `tick`, which therefore does not need the record later.
  const double total = TankSlotBuildFactoryManager::GetBuildTotalSeconds(*record);
  const auto tick = [label, total, progressed](TimeSpan left) {
    // With 150 of 600 seconds left, the progress is 1 - 150 / 600 = 0.75. The clamp covers a
    // remaining time longer than the total, and a total of 0 counts as finished instead of being
    // divided by.
    const float progress =
        total > 0 ? static_cast<float>(Clamp(1 - left.TotalSeconds() / total, 0.0, 1.0)) : 1;
    label->SetColor(TankSlotBuildFactoryManager::GetCountDownColor(progress));
    if (progressed) progressed(progress);
  };
  ui::StartCountdown(label, *record->buildOverTime, {.ticked = tick, .ended = std::move(ended)});
}
