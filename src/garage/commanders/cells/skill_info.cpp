/*
 * Shows a commander's skills as cards, locked or unlocked by his stars, and plays an unlocking
 * when a star brings a new one. The row hands each card its skill, and the card compares it with
 * what it showed before to tell a fresh unlocking from a mere change of commander. The state kept
 * in the card therefore matters: it must be read before it is overwritten.
 */
#include "garage/commanders/cells/skill_info.h"

#include "data/gear/skill_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/commanders/cells/attributes_info.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "platform/localization/localization_key.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CommanderSkillInfo);
REGISTER_COMPONENT(CommanderSkillRow);

void CommanderSkillInfo::Wire(Wiring& w) { w.OwnClick(&CommanderSkillInfo::OpenSkillInfoPop); }

void CommanderSkillInfo::Setup(const Def<CommanderData>& commander,
                               const CommanderData::CommanderSkillData& skill, int star) {
  const bool unlocked = star >= skill.UnlockStar;
  // The skill is new if the card showed the same commander before, without the star that unlocks
  // it.
  const bool isSame = _commander == commander && _skill.Skill == skill.Skill;
  // With a skill that unlocks at star 3, going from 2 to 3 makes it new. The next refresh at 3
  // finds _unlocked already set and does not play it again. A card that is not visible skips the
  // animation.
  const bool isNew = isSame && unlocked && !_unlocked && ActiveInHierarchy();
  _commander = commander;
  _skill = skill;
  _unlocked = unlocked;
  _title->SetText(skill.Skill->Title());
  _description->SetText(skill.Skill->Description());
  _skillIcon->SetSprite(skill.Skill->Thumbnail());
  _star->SetText(std::to_string(skill.UnlockStar));
  if (isNew) {
    // A refresh of the same skill during the animation leaves it running. Another commander or
    // skill stops it, or the old routine would later show the new card as unlocked.
    _unlocking = Start("Unlock", UnlockAni());
  } else if (!isSame || !_unlocking.IsRunning()) {
    _unlocking.Stop();
    ShowUnlocked(unlocked);
  }
}

void CommanderSkillInfo::ShowUnlocked(bool unlocked) {
  _title->SetColor(unlocked ? ui::Theme::kText : ui::Theme::kFaint);
  _skillIcon->SetMaterial(unlocked ? Asset<Material>() : ui::Theme::Grey());
  _lockGo->SetActive(!unlocked);
}

// The attributes count up first.
Routine CommanderSkillInfo::UnlockAni() {
  ShowUnlocked(false);
  co_await Seconds{CommanderAttributesInfo::kAnimationSeconds};
  ShowUnlocked(true);
  ui::Animate(_skillIcon->Object(), "stamp");
}

void CommanderSkillInfo::OpenSkillInfoPop() {
  // Before the first Setup there is neither a skill nor a commander to describe.
  if (!_skill.Skill) return;
  RewardItemTipsPopup::Get()->ShowText(
      _skill.Skill->Title(), _skill.Skill->Description(),
      LocalizationKey("commanders.skillFrom").GetLocalized(_commander->Title(), _skill.UnlockStar),
      _skill.Skill->Thumbnail(), &RectOf(*_skillbg));
}

void CommanderSkillRow::Setup(const Def<CommanderData>& commander, int star) {
  const auto skills = commander->AllSkillData();
  while (_skills.size() < skills.size())
    _skills.emplace_back(&Instantiate(_skillTemplate, _skillTemplate->Object().Parent()));
  for (size_t i = 0; i < _skills.size(); ++i) {
    _skills[i]->SetActive(i < skills.size());
    if (i < skills.size()) _skills[i]->Setup(commander, skills[i], star);
  }
  _none->SetActive(skills.empty());
}
