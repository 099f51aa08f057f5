#pragma once

#include "events/championship/championship_data.h"
#include "ui/window.h"

class ChampionshipBannedCards;
class ChampionshipSubscriptionScrollerController;

// One day of a championship, on the strip above the sign-up.
class ChampionshipCalendarDayCell final : public ui::Widget {
 public:
  void Setup(int day, bool selected);
  void SetColor(Color color);
  void Select() { ShowSelected(true); }
  void Deselect() { ShowSelected(false); }

 private:
  void ShowSelected(bool selected);

  Ref<Image> _selected;
  Ref<Text> _day;
  FIELDS(_selected, _day)
};

// Where a player chooses a championship and joins it.
class ChampionshipSubscriptionPopupWindow final : public GameScreen::Window {
 public:
  void Refresh();
  // These queue the window until the player is at home, and remove it from the queue again.
  void Enqueue(std::function<void()> callback, float delay);
  void Dequeue();
  void SignedUpChampionship(UniqueId championshipId);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void ShowCalendar();

  std::vector<Ref<ChampionshipCalendarDayCell>> _dayCells;
  std::shared_ptr<ChampionshipData> _championship;
  bool _wasSignable = false;

  Ref<Text> _championshipTitle, _endingTimeText;
  Ref<SceneObject> _qualificationRoundText, _gapText, _eliminationRoundText, _remainingTime;
  Ref<SceneObject> _callendarContainer;
  Template<ChampionshipCalendarDayCell> _dayCell;
  Ref<ChampionshipSubscriptionScrollerController> _championships;
  Ref<ChampionshipBannedCards> _bannedCards;
  FIELDS_AND(GameScreen::Window, _championshipTitle, _endingTimeText, _qualificationRoundText,
             _gapText, _eliminationRoundText, _remainingTime, _callendarContainer, _dayCell,
             _championships, _bannedCards)
};
