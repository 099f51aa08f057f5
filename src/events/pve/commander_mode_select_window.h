#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/kit/marks.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

struct PlayingMode;

// One campaign: whose it is, and until when it runs or when it starts.
class CommanderModeItem final : public ui::Cell {
 public:
  // A tap on a campaign that runs.
  Event<UniqueId> Chosen;
  // Its period has ended, or has begun.
  Event<> Expired;

  void Setup(const CommanderModeWindowItem& item);
  // The card that the player has chosen last stands out a little.
  void SetSelected(bool selected);
  CommanderModeState State() const { return _state; }

 private:
  void Wire(Wiring& w) override;

  CommanderModeWindowItem _item;
  CommanderModeState _state = CommanderModeState::NotOpen;

  Ref<Image> _bg, _icon, _fragment;
  Ref<Text> _title, _description, _nextStart;
  Ref<SceneObject> _newBanner, _activeBanner, _notOpen;
  Ref<ui::TimerChip> _time;
  FIELDS_AND(ListCell, _bg, _icon, _fragment, _title, _description, _nextStart, _newBanner,
             _activeBanner, _notOpen, _time)
};

// The list of the commanders' campaigns.
class CommanderModeSelectWindow final : public GameScreen::Window, public ITopBarPage {
 public:
  void Setup(std::shared_ptr<PlayingMode> mode) { modeData = std::move(mode); }
  const std::shared_ptr<PlayingMode>& CurrentModeData() const { return modeData; }
  // Leads past the campaigns, to a single battle of this mode.
  void BattleSelected();
  void Show() override;
  void ShowRules() override { App::CommanderReplicaManager().OnClickRule(); }

 private:
  void OnAssembled() override;
  void OnCreated() override;
  void OnDisabled() override;
  void SortCell();
  void MarkNewSeen();
  void Choose(UniqueId commanderId);
  void ShowSelectStageWindow();

  std::shared_ptr<PlayingMode> modeData;
  ui::BoundList<CommanderModeWindowItem> _items;
  UniqueId _currentSelected;
  bool _opening = false;  // The player has chosen a campaign, and its progress is on the way.

  Ref<ListView> _scroller;
  Template<CommanderModeItem> item;
  FIELDS_AND(GameScreen::Window, _scroller, item)
};

namespace Screens {
inline const ui::ScreenKey CommanderModeSelectScreen{
    "CommanderModeSelectScreen",
    ui::Windows<CommanderModeSelectWindow>(),
    {.title = "campaign.title", .hasRuleIcon = true, .fullScreen = true}};
}
