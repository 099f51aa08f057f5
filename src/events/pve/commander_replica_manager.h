#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "core/tasks/task.h"
#include "data/fwd.h"
#include "engine/canvas/fwd.h"
#include "engine/storage/asset.h"
#include "events/pve/campaign.h"

// One campaign in the list of campaigns.
struct CommanderModeWindowItem {
  Def<CommanderData> commanderData;
  Asset<Sprite> bg, fragmentSprite;
};

enum class CommanderModeState { New, Active, Close, NotOpen };

// The commanders' campaigns against bots. One runs at a time. The server keeps the stars and the
// day's attempts.
class CommanderReplicaManager final : public Component {
 public:
  CommanderReplicaManager();

  // The places that mark a commander's event as new.
  enum class AlerState { ModeItem, MainMenuBattleButton };

  // The period of this commander's campaign; null if there is none.
  const HandlerResponses::Pve::PveEvent* GetPveEvent(UniqueId commanderId) const;
  // The event that runs now, else the next one to start; null when there is neither.
  const HandlerResponses::Pve::PveEvent* GetActivePveEvent() const;
  CommanderModeState GetCommanderModeState(UniqueId commanderId) const;
  // The player has seen that this commander's campaign runs.
  void SaveStateNew(UniqueId commanderId);

  // Whether the campaigns can be entered. Every entry to them stays hidden while this is false.
  static bool IsAvailable() { return true; }
  // The enabled commanders.
  std::vector<CommanderModeWindowItem> CommanderUIConfig() const;
  // The pictures of the active event's commander and of the fragment; empty without an event.
  Asset<Sprite> ActiveEventPicture() const;
  Asset<Sprite> ActiveEventFragment() const;
  // The level from which the campaigns are open.
  int LimitLevel() const;
  // Whether the campaigns forbid this card.
  bool IsLimit(UniqueId cardId) const;
  void OnClickRule();

  // Selects this commander's campaign. Returns null and selects nothing if the server has not sent
  // the campaign.
  const HandlerResponses::Pve::Replica* GetCommanderConfig(UniqueId commanderId);
  const HandlerResponses::Pve::Replica* ChosenCampaign() const;
  // Chooses the stage for the next battle, and its campaign.
  void ChooseStage(UniqueId stageId);
  const HandlerResponses::Pve::Stage* GetStage(UniqueId commanderId, UniqueId stageId) const;

  // Fetches the configuration, and then the chosen commander's progress. It runs by itself when a
  // campaign begins or ends, and at midnight.
  TaskPtr<> RefreshMetadata();
  // Null while no campaign is chosen.
  TaskPtr<> RefreshInfo();
  // The price of the next purchase of attempts.
  int CostPrice() const;
  void BuyTimes(int price);
  bool IsClaimTierReward(int tier) const;
  // The rewards are booked even if the windows have been closed. Only one claim runs at a time.
  void ClaimTier(int tier);
  // For developers.
  void FinishTierBattleCheatUse(UniqueId commanderId, int tier, int star);

  // What the player has seen, kept on the device: the end of a tier, and a newly opened tier.
  bool hasSeeFinalReward(UniqueId stageId) const;
  void SaveSeeFinalReward(UniqueId stageId);
  bool IsTierNew(int tier) const;
  void MarkTierSeen(int tier);
  // Whether an event runs whose mark at this place has not been read.
  bool StartNewCommanderBattle(AlerState place) const;
  void ReadNewTip(AlerState place);

  Event<> CommanderModeNewTip;
  // Raised when the configuration, the progress, the attempts or the chests have changed.
  Event<> UpdateCommanderConfigAction, CommanderReplicaUpadePveInfo, CommanderReplicaBuyTimesEvent,
      CommanderReplicaClaimTierChestEvent, FinishTierBattleCheat;

  // Null until it has been fetched.
  std::shared_ptr<HandlerResponses::Pve::PveConfig> Config;
  HandlerResponses::Pve::PveInfo pveInfo;
  PveAllStageData AllData;
  // The commander and the stage of the next battle; empty if it does not belong to a campaign.
  UniqueId CommanderId, CommanderStageId;
  int CurrentTier = 0;
  // The player is on his way back from a battle of a campaign.
  bool isBattleBack = false;
  // The stages whose progress has been replayed since the start of the program.
  std::vector<UniqueId> StageAnimatorIds;

 private:
  void OnCreated() override;
  void TakeConfig();
  void TakeInfo(const HandlerResponses::Pve::PveInfo& info);
  std::string SeenKey(UniqueId commanderId) const;
  std::string StageKey(UniqueId stageId) const;

  bool _claiming = false, _buying = false;
  App::Feed<std::shared_ptr<HandlerResponses::Pve::PveConfig>> _configFeed;
};

namespace App {

inline ::CommanderReplicaManager& CommanderReplicaManager() {
  return Get<::CommanderReplicaManager>();
}

}  // namespace App
