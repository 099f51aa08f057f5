// The two windows of the daily login calendar: a new player's first week, and the month that
// follows.
#pragma once

#include "garage/rewards/cells/common_reward_item.h"
#include "ui/window.h"

// A day of the month, and a day of the first week. They differ from their base only in their
// layouts.
class DailyLoginCell final : public CommonRewardItem {};
class NewPersonLoginCell final : public CommonRewardItem {};

// What both windows share. Without a calendar the window asks for one, and closes if none comes.
class DailyLoginWindowBase : public GameScreen::Window {
 public:
  using Calendar = HandlerResponses::Metagame::DailyCheckInResult;

  void Show() override;
  // Grants the tutorial's pack on the device, unless that tutorial is over.
  void TryCollectTutorialPackReward();
  void ClaimAccumulativeActivityReward() {}

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  virtual bool IsFor(const Calendar& calendar) const = 0;
  virtual void ShowDays(const Calendar& calendar) = 0;
  virtual void ReportTutorialPack() {}
  // Shows the day's number and its most notable reward, or hides a cell that has no day.
  static bool ShowDay(CommonRewardItem& cell, const Calendar& calendar, int day, bool groupsAmmo);

  Ref<Button> _receiveButton;
  Ref<SceneObject> _nextDayText;
  Ref<Text> _daytime;
  Color selectColor{0.96f, 0.75f, 0.25f, 1}, defaultColor{0.97f, 0.96f, 0.77f, 1};

 private:
  void Refresh();
  void Leave();
  FIELDS_AND(GameScreen::Window, _receiveButton, _nextDayText, _daytime, selectColor, defaultColor)
};

// Each day has its own reward, which is lost if the player stays away.
class DailyLoginWindow final : public DailyLoginWindowBase {
 public:
  // Whether today's reward has been collected.
  bool IsReceive() const { return isReceive; }

 private:
  void Defaults() override { _dailyLoginRwardItems.resize(28); }
  bool IsFor(const Calendar& calendar) const override;
  void ShowDays(const Calendar& calendar) override;

  std::vector<Ref<DailyLoginCell>> _dailyLoginRwardItems;
  bool isReceive = false;
  Ref<Text> _about;
  FIELDS_AND(DailyLoginWindowBase, _dailyLoginRwardItems, _about)
};

// The rewards are collected in order, one on each day that the player comes.
class NewPersonDailyLoginWindow final : public DailyLoginWindowBase {
  void Defaults() override { _dailyLoginRwardItems.resize(7); }
  bool IsFor(const Calendar& calendar) const override;
  void ShowDays(const Calendar& calendar) override;
  void ReportTutorialPack() override;

  std::vector<Ref<NewPersonLoginCell>> _dailyLoginRwardItems;
  Ref<Text> _time;  // The time until the calendar ends.
  Color maskColor{0.6f, 0.6f, 0.6f, 1};
  FIELDS_AND(DailyLoginWindowBase, _dailyLoginRwardItems, _time, maskColor)
};

// A plain cell of a day, for a calendar that needs no tip.
class DailyLoginRwardItem final : public ui::Widget {
 public:
  void SetUp(Asset<Sprite> sprite, int amount);
  void IsReceive(bool isSelect, bool hasReceive);

  Ref<Text> Number, Days;
  Ref<Image> Icon;
  Ref<SceneObject> SelectBg, ReceiveImage;
  FIELDS(Number, Days, Icon, SelectBg, ReceiveImage)
};
