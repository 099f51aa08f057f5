#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

class SkillDetailsPopup;

// The tank's skill and the drone's, with the drone's clocks. A tap on one tells what it does.
class SkillPanel final : public HudPanel {
 public:
  void SetTankSkillState(const TankItem& tank);
  // Null hides the part that shows the drone's skill.
  void SetDroneSkillState(const DroneItem* drone);
  // Shows the description for a few seconds. Null tells that there is no skill.
  void Describe(const Def<SkillData>& skill);
  // Describes the tank's skill until the player closes it.
  void Teach();
  bool IsDescribing() const;
  // The same for several skills, such as a commander's.
  void ShowDetails(const std::vector<Def<SkillData>>& skills);

  // `cd` 0 hides a clock. A clock that has not started yet doesn't change.
  void UpdateDroneSkillCD(float cd, float full) { _cd.Show(cd, full); }
  void UpdateDroneSkillDuration(float duration, float full) { _duration.Show(duration, full); }
  void SetDroneSkillAdditionText(int percent);
  void ResetDroneSkillAdditionText();

 private:
  struct Readout {
    void Show(float seconds, float full) const;

    Ref<Image> mask;
    Ref<Text> text;
    FIELDS(mask, text)
  };

  void Wire(Wiring& w) override;

  Ref<Button> _tankSkill, _techDroneContent, _closeTip;
  Ref<Image> _skillImage, _skillDroneImage;
  Ref<SceneObject> _tip;
  Ref<SkillDetailsPopup> _skillDetails;
  Ref<Text> _tipText, _droneSkillAdditionPercentText;
  Ref<Animator> _droneSkillAdditionChangeAnim;
  Readout _cd, _duration;
  Asset<Sprite> _noSkillSprite;
  Color _noSkillColor;
  LocalizationKey _noSkillNameKey = "hud.skill.none",
                  _noSkillIntroductionKey = "hud.skill.none.hint";

  Def<SkillData> _ofTank, _ofDrone;
  FIELDS(_tankSkill, _techDroneContent, _closeTip, _skillImage, _skillDroneImage, _tip,
         _skillDetails, _tipText, _droneSkillAdditionPercentText, _droneSkillAdditionChangeAnim,
         _cd, _duration, _noSkillSprite, _noSkillColor, _noSkillNameKey, _noSkillIntroductionKey)
};
