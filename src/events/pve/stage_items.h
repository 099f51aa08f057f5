// What the page of a campaign is made of: its tiers, its stages, and the chest at the end of a
// tier.
#pragma once

#include "engine/world/event.h"
#include "events/pve/campaign.h"
#include "events/pve/reward_panel.h"
#include "ui/kit/marks.h"

class StarListItem;

// A tier of the campaign: its number and its stars.
class CommanderTrailTierBtnItem final : public ui::Widget {
 public:
  enum class BtnState { none, Lock, Select, UnSelect };

  Event<int> Opened;

  void SetUp(int tier, const PveAllStageData& campaign);
  void SetSelected(bool selected);
  int Tier() const { return _tier; }
  BtnState State() const { return _state; }

 private:
  void Wire(Wiring& w) override;

  int _tier = 0;
  BtnState _state = BtnState::none;

  Ref<SceneObject> _selectObj, _unlockObj;
  Ref<Text> _title, _starNum;
  Ref<ui::RedDot> _alert;
  FIELDS(_selectObj, _unlockObj, _title, _starNum, _alert)
};

// A stage on the path, with the stretch that leads on from it.
class CommanderTrailStageItem final : public ui::Widget {
 public:
  Event<CommanderTrailStageItem&> Chosen;

  void SetUp(const PveAllStageData::StageData& stage, const PveAllStageData& campaign);
  void SetSelected(bool selected);
  const PveAllStageData::StageData& StageData() const { return _stage; }
  // The replay of the player's progress: the stretch that leads on from this stage goes dark, and
  // lights up again piece by piece.
  void InitLinePrevious();
  Routine PreviousAnimator(float pieceSeconds);
  // This stage looks locked until the stretch has reached it.
  void InitLineNext();
  Routine StartNextAnimator(float selectSeconds);

 private:
  void Wire(Wiring& w) override;

  void ShowLooks(bool isOpen);

  PveAllStageData::StageData _stage;
  bool _isOpen = false, _leadsOn = false, _selected = false;

  Ref<Image> _point, _hightLine;
  Ref<Text> _title;
  Ref<StarListItem> _stars;
  Ref<SceneObject> selectGo, lockBattle, notBattle;
  FIELDS(_point, _hightLine, _title, _stars, selectGo, lockBattle, notBattle)
};

// The chest that waits for all stars of a tier, with what it holds until the player has it.
class CommanderTrailStageChestItem final : public ui::Widget {
 public:
  enum class PveChestState { CanReceive, NotReceive, Received };

  Event<> Chosen;

  void Setup(int tier);
  void Refresh();
  void SetSelect(bool selected);
  // Shows the chest in this state, whatever the stars say.
  void ControllState(PveChestState state);
  void ReceiveChest();
  PveChestState State() const { return currState; }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  int _tier = 0;
  PveChestState currState = PveChestState::NotReceive;

  Ref<Image> _chest;
  Ref<Text> _stars, _note;
  Ref<SceneObject> _select, _shine, _receivedChestGo;
  Ref<CommanderModeRewardPanel> _rewardContent;
  FIELDS(_chest, _stars, _note, _select, _shine, _receivedChestGo, _rewardContent)
};
