#pragma once

#include <vector>

#include "metagame/records/fwd.h"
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
  // The big reward has been paid: marks its cell, and shows what it brought.
  void CollectedBigReward(const HandlerResponses::XmasEventReward& reward);

 private:
  void OnCreated() override;
  void ShowCalendar();
  void UpdateBigCells();
  // Today's reward arrives in its cell.
  Routine PresentReward();
  void AnimationStarted();
  void ApplyReward();

  std::vector<Ref<XmasEventCell>> _cells, _bigCells;
  RoutineHandle _presentation;

  Template<XmasEventCell> _baseCheckinCell;
  Template<XmasBigCell> _bigBaseCheckinCell;
  Ref<SceneObject> _checkinParent, _bigCheckinParent;
  Ref<ui::TimerChip> _endsIn;
  Ref<Text> _hint;
  FIELDS_AND(GameScreen::Window, _baseCheckinCell, _bigBaseCheckinCell, _checkinParent,
             _bigCheckinParent, _endsIn, _hint)
};
