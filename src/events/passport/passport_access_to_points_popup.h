#pragma once

#include "data/activity/feature_records.h"
#include "metagame/records/events/military_merit.h"
#include "ui/window.h"

namespace ui {
class Meter;
class TimerChip;
}  // namespace ui

// One way to earn points: what to do, how far the player is today, and the way there.
class PassportPointsItem final : public ui::Widget {
 public:
  using MissionType = HandlerResponses::IntegralMissionType;

  void Setup(MissionType type, std::string description, int currProgres, int targetProgres);
  // The way is closed; a tap on its lock still raises `GoTapped`.
  void SetLocked(bool locked);
  MissionType Type() const { return _type; }

  Event<MissionType> GoTapped;

 private:
  void Wire(Wiring& w) override;

  MissionType _type{};

  Ref<Image> _icon;
  Ref<Text> _description;
  Ref<ui::Meter> _progres;
  Ref<SceneObject> _completedBtn;
  Ref<Button> _gotoBattleBtn, _lockBtn;
  FIELDS(_icon, _description, _progres, _completedBtn, _gotoBattleBtn, _lockBtn)
};

// The ways to earn points in a battle pass, with the player's progress of the day.
class PassportAccessToPointsPopup final : public GameScreen::Window {
 public:
  using MissionType = PassportPointsItem::MissionType;

  void Setup(int category) { _category = category; }
  void Show() override;
  // Leads to where the points of this kind are earned.
  void GoTo(MissionType type);

 private:
  void OnCreated() override;
  void Init();
  void AddRow(MissionType type, std::string description, int current, int target);
  void ListDailyLimits(const HandlerResponses::MilitaryMerit& pass,
                       const User::MilitaryMeritLocalConfig& season);
  void ListMissions(const HandlerResponses::MilitaryMerit& pass,
                    const User::MilitaryMeritLocalConfig& season);

  void ListWarMissions();

  int _category = 0;
  size_t _shown = 0;
  std::vector<Ref<PassportPointsItem>> _rows;

  Ref<Text> _titleText;
  Ref<ui::TimerChip> _dailyResetTimeText;
  Ref<SceneObject> _battleItemParent;
  Template<PassportPointsItem> _battleTemplate;
  FIELDS_AND(GameScreen::Window, _titleText, _dailyResetTimeText, _battleItemParent,
             _battleTemplate)
};
