#pragma once

#include "garage/rewards/cells/common_reward_item.h"
#include "metagame/records/common/local_annex.h"
#include "ui/kit/marks.h"

// A small reward of a list, with its title, its amount and a tip. Coins and gems are written out.
class FirstPaySmallItem final : public CommonRewardItem {
 public:
  void Setup(const PassportUtil::RewardEntry& reward);
};

// One of the days on which the offer for a first purchase pays.
class FirstPayItem final : public ui::Widget {
 public:
  enum class State { Offered, Claimed, Ready, Waiting };

  // Days count from 0, as in the server's list of claimed days.
  static State StateOf(int day);
  // The midnight that opens the day. The day of the purchase itself is open at once.
  static DateTime StartOf(int day);
  // The headline of a day is shown large: its tank, or else its chest, or its first reward.
  static size_t MainRewardOf(const std::vector<PassportUtil::RewardEntry>& rewards);

  void Setup(int day, const LocalAnnex& rewards);
  void ShowState();

 private:
  void Wire(Wiring& w) override;

  int _day = 0;
  std::vector<Ref<FirstPaySmallItem>> _cells;

  Ref<Text> _dayText, _tankTitleText;
  Ref<Image> _picture;
  Ref<SceneObject> _currentDayEffect, _claimedMark, _ready, _content;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Button> _seeTank, _seePattern, _seeDecal;
  Template<FirstPaySmallItem> _cell;
  FIELDS(_dayText, _tankTitleText, _picture, _currentDayEffect, _claimedMark, _ready, _content,
         _timeLeft, _seeTank, _seePattern, _seeDecal, _cell)
};
