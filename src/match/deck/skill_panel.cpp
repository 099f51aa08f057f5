/*
 * Shows the skills of the tank and the drone and explains them on demand. The two setters store
 * the skills that a click later describes in the tip; ShowDetails uses a popup for a whole list
 * instead, and opening either one closes the other. Both close again through named delayed calls,
 * which are cancelled before they are scheduled anew. The panel doesn't count the drone's clocks
 * itself but draws the values it is given.
 */
#include "match/deck/skill_panel.h"

#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/skills/skill_details_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SkillPanel);

namespace {

constexpr float kSkillTipSeconds = 4;
// The number changes when the animated label is at its largest.
constexpr float kAdditionDelay = 0.067f;

}  // namespace

void SkillPanel::Wire(Wiring& w) {
  // The member is read at the time of the click, so a skill that is set later needs no new
  // binding.
  w.Click(_tankSkill, [this] { Describe(_ofTank); });
  w.Click(_techDroneContent, [this] { Describe(_ofDrone); });
  w.Click(_closeTip, [this] { _tip->SetActive(false); });
  w.StartsHidden(_tip, _techDroneContent, _droneSkillAdditionChangeAnim, _cd.mask, _cd.text,
                 _duration.mask, _duration.text);
}

void SkillPanel::SetTankSkillState(const TankItem& tank) {
  _ofTank = tank.EquippedTechSkill();
  _skillImage->SetSprite(_ofTank ? _ofTank->Thumbnail() : _noSkillSprite);
  _skillImage->SetColor(_ofTank ? Color::White() : _noSkillColor);
}

void SkillPanel::SetDroneSkillState(const DroneItem* drone) {
  _ofDrone = drone ? drone->Data()->DroneSkill() : nullptr;
  _techDroneContent->SetActive(static_cast<bool>(_ofDrone));
  if (!_ofDrone) return;
  _skillDroneImage->SetSprite(_ofDrone->Thumbnail());
  ResetDroneSkillAdditionText();
  _cd.Show(0, 0);
}

void SkillPanel::Describe(const Def<SkillData>& skill) {
  _skillDetails->Dismiss();
  _tipText->SetWrap(true);
  _tipText->SetText(
      fmt::format("<b>{}</b>\n{}", skill ? skill->Title() : _noSkillNameKey.GetLocalized(),
                  skill ? skill->Description() : _noSkillIntroductionKey.GetLocalized()));
  _tip->SetActive(true);
  // A call left from an earlier tip would close this one too soon: after a second tap at 3
  // seconds, only 1 second would remain.
  CancelInvoke("HideTip");
  Invoke("HideTip", kSkillTipSeconds, [this] { _tip->SetActive(false); });
}

void SkillPanel::Teach() {
  Describe(_ofTank);
  // Describe has just scheduled the hiding, so the order of these two calls matters.
  CancelInvoke("HideTip");
}

bool SkillPanel::IsDescribing() const { return _tip->ActiveSelf(); }

void SkillPanel::ShowDetails(const std::vector<Def<SkillData>>& skills) {
  _tip->SetActive(false);
  _skillDetails->Setup(skills);
  _skillDetails->Show();
  CancelInvoke("HideDetails");
  // Three skills stay for 3 * 4 = 12 seconds.
  Invoke("HideDetails", kSkillTipSeconds * static_cast<float>(skills.size()),
         [this] { _skillDetails->Dismiss(); });
}

void SkillPanel::Readout::Show(float seconds, float full) const {
  const bool running = seconds != 0;
  // Zero has to be let through, so that Show(0, 0) hides the clock instead of leaving it as it
  // was.
  if (running && seconds >= full) return;
  mask->SetActive(running);
  text->SetActive(running);
  if (!running) return;
  // With 5.9 of 10 seconds left, the mask is filled to 0.59 and the text says 5, as the fraction
  // is cut off.
  mask->SetFillAmount(seconds / full);
  text->SetText(LocalizationKey("hud.seconds").GetLocalized(TruncateToInt(seconds)));
}

void SkillPanel::SetDroneSkillAdditionText(int percent) {
  _droneSkillAdditionChangeAnim->SetActive(false);  // Switching it on plays it.
  _droneSkillAdditionChangeAnim->SetActive(true);
  // The percentage is captured by value because the call runs after this method has returned.
  Invoke("ChangeAddition", kAdditionDelay,
         [this, percent] { _droneSkillAdditionPercentText->SetText(fmt::format("{}%", percent)); });
}

void SkillPanel::ResetDroneSkillAdditionText() { _droneSkillAdditionChangeAnim->SetActive(false); }
