#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/game_mode.h"
#include "data/fwd.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class MapLoader;

// One tip of the loading screen.
struct LoadingMessageData {
  // The presentations `Drag` and `Control` have their own content.
  enum class ExhibitionMode { TextAndIcon, Drag, Control, JustText };
  enum class SpecialRequirement { None, Touch3D };

  LocalizationKey Message;
  Asset<Sprite> Icon;
  ExhibitionMode Mode = ExhibitionMode::TextAndIcon;
  SpecialRequirement requirement = SpecialRequirement::None;
  // Shown in its place on a device that does not meet the requirement.
  std::shared_ptr<const LoadingMessageData> fallbackMessage;
};

// Covers every change of scene that has something to load. Before a battle it shows the map, the
// mode, a tip and a bar, which fills with time and hurries once the map has loaded.
class Loading final : public ui::Widget {
 public:
  struct LoadingMessage {
    LoadingMessageData Data;
    float ProbabilityToShow = 0;
  };
  struct MessageGroup {
    int MininumOfBattlesToShow = 0;
    std::vector<LoadingMessage> Messages;
  };

  // The group with the highest minimum that the count reaches, else the first; null without groups.
  static const MessageGroup* GroupFor(const std::vector<MessageGroup>& groups, int battles);
  // Draws by the probabilities, with `roll` from 0 to 1. What they leave over goes to the first.
  static const LoadingMessageData* GetMessage(const MessageGroup& group, float roll);

  // `delay` is how long the screen stays after the map has loaded, in seconds.
  void SetupLoading(Def<PlayData> data, float delay);
  void LoadedScene();
  void RemoveSplash();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Setup();
  void SetupFoMap();
  void ActivateTip(const LoadingMessageData& tip);
  void FinishedLoadingLevel();
  Routine FakeLoadProgress(float elapsed, float factor);

  Def<PlayData> _playdata;
  float _fadeOutDelay = 0;

  Ref<Image> _splash, _loadProgress, _mapImage, _mapPlan, _modeIcon, _iconTip;
  Ref<SceneObject> _loadProgressObject, _mapInfoObject, _tipsObject;
  Ref<Text> _mapName, _mapDes, _battleMode, _goal, _textTip, _justTextTip;
  Ref<SceneObject> _textAndIconTipObject, _controlTipObject, _dragTipObject;
  bool _keepSpash = false;
  float _maxLoadingTime = 5;
  FIELDS(_splash, _loadProgress, _mapImage, _mapPlan, _modeIcon, _iconTip, _loadProgressObject,
         _mapInfoObject, _tipsObject, _mapName, _mapDes, _battleMode, _goal, _textTip, _justTextTip,
         _textAndIconTipObject, _controlTipObject, _dragTipObject, _keepSpash, _maxLoadingTime)
};
