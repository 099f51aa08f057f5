#pragma once

#include "metagame/records/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

class ClanBadge;
class ClanWarChestDetails;
namespace ui {
class Meter;
}

// Which tier of chests the clan's score and medals reach, and what the next one takes.
class ClanWarTiers final : public ui::Widget {
 public:
  // Null when there is no war.
  void Init(const HandlerResponses::Clans::ClanWarResult* clanWar);

 private:
  Ref<ClanBadge> _badge;
  Ref<Text> _clanName, _clanTrophies, _unlockAtTrophies, _currentWarChestLevel, _nextWarChestLevel;
  Ref<ui::Meter> _progressBar;
  Ref<SceneObject> _deactivateIfUnlocked;
  Ref<ClanWarChestDetails> _bigChest, _smallChest;
  LocalizationKey _levelKey = "clanWar.level", _nextLevelKey = "clanWar.nextLevel",
                  _KillProgressWithNextLevel = "clanWar.killsOf",
                  _KillProgressWithoutNextLevel = "clanWar.kills";
  FIELDS(_badge, _clanName, _clanTrophies, _unlockAtTrophies, _currentWarChestLevel,
         _nextWarChestLevel, _progressBar, _deactivateIfUnlocked, _bigChest, _smallChest, _levelKey,
         _nextLevelKey, _KillProgressWithNextLevel, _KillProgressWithoutNextLevel)
};

// `ClanWarTiers` as a dialog.
class ClanWarRewardsPopUp final : public GameScreen::Window {
 public:
  void Init(const HandlerResponses::Clans::ClanWarResult* clanWar);

 private:
  Ref<ClanWarTiers> _tiers;
  FIELDS_AND(GameScreen::Window, _tiers)
};
