#pragma once

#include <vector>

#include "metagame/records/fwd.h"
#include "social/clans/war/rewards/clan_war_claim_reward_popup.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

namespace ui {
class TimerChip;
}

// One day of the Christmas check-in, or one of its big rewards.
class XmasEventCell : public ui::Widget {
 public:
  // The player has tapped a big reward that is due.
  Event<> Collected;

  // `active` is a reward still to come, `isReward` the one that arrives now.
  void Setup(const HandlerResponses::XmasEventReward& reward, int index, bool active,
             bool collected, bool isReward, int checkins);
  void Stamp();

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _bgImage, _bgHighLightImage, _thumbnail, _progressBar;
  Ref<SceneObject> _basePanel, _collectedPanel, _notCollectedPanel;
  Ref<Button> _collectPanel;
  Ref<Text> _dayLabel, _titleLabel, _checkinsNeededLabel;
  LocalizationKey _dayX = "checkIn.day", _checkinsNeededKey = "xmas.checkIns";
  FIELDS(_bgImage, _bgHighLightImage, _thumbnail, _progressBar, _basePanel, _collectedPanel,
         _notCollectedPanel, _collectPanel, _dayLabel, _titleLabel, _checkinsNeededLabel, _dayX,
         _checkinsNeededKey)
};

// The same with another layout.
class XmasBigCell final : public XmasEventCell {};

class XmasEventWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void Setup(const HandlerResponses::XmasEvent& data);
  void CollectBigReward();
  // The big reward with this index has been paid: its cell is stamped.
  void CollectedBigReward(int index);
  // Hands out crates that have been booked, one at each tap.
  static void HandOut(std::vector<HandlerResponses::ChestRewards> crates);

 private:
  void OnCreated() override;
  void ShowCalendar();
  void UpdateBigCells();
  // Today's reward arrives as a cell of its own, which lands on today's.
  Routine PresentReward();
  void PlaceArrival();
  void ShowArrival(float height);
  void ApplyReward();

  std::vector<Ref<XmasEventCell>> _cells, _bigCells;
  Ref<XmasEventCell> _todaysCell, _arrival;
  RoutineHandle _presentation;

  Template<XmasEventCell> _baseCheckinCell;
  Template<XmasBigCell> _bigBaseCheckinCell;
  Ref<SceneObject> _checkinParent, _bigCheckinParent, _arrivalParent;
  Ref<ui::TimerChip> _endsIn;
  Ref<Text> _hint;
  FIELDS_AND(GameScreen::Window, _baseCheckinCell, _bigBaseCheckinCell, _checkinParent,
             _bigCheckinParent, _arrivalParent, _endsIn, _hint)
};

namespace Windows {
// Hands out the crates of the calendar.
inline const ui::Key<ClanWarClaimRewardPopUp> ClaimXmasRewardsPopup{"ClaimXmasRewardsPopup"};
}  // namespace Windows
