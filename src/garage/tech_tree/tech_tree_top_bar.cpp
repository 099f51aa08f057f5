/*
 * Keeps the bar's labels in step with one tank and the player's profile. Changes of the profile's
 * points, the tank's points and the tank's skill node all lead to Refresh, which rewrites
 * everything from the current data. OnCreated binds to the profile, while SetUp moves the other
 * bindings from tank to tank.
 */
#include "garage/tech_tree/tech_tree_top_bar.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TechTreeTopBar);

void TechTreeTopBar::Wire(Wiring& w) {
  w.Click(_convertButton, [this] { ConvertTapped.Raise(); });
}

void TechTreeTopBar::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.TechPointsChanged.Bind(this, &TechTreeTopBar::Refresh);
  });
}

void TechTreeTopBar::SetUp(std::shared_ptr<TankItem> tank) {
  // Without this the former tank would go on calling Refresh, and a second call with the same tank
  // would bind twice.
  if (_tank) {
    _tank->TechPointsChanged.RemoveAll(this);
    _tank->TechTreeState().TechSkillNodeChanged.RemoveAll(this);
  }
  _tank = std::move(tank);
  // The new tank must not be null, since it is used at once.
  _tank->TechPointsChanged.Bind(this, &TechTreeTopBar::Refresh);
  _tank->TechTreeState().TechSkillNodeChanged.Bind(this, &TechTreeTopBar::Refresh);
  Refresh();
}

void TechTreeTopBar::Refresh() {
  // Enabling the bar or a change in the profile can come before the first SetUp.
  if (!_tank) return;
  const std::string title = ToUpper(_tank->Title());
  const Def<SkillData> skill = _tank->EquippedTechSkill();
  _convertButton->SetActive(Standing(_tank->Data()) == TankStanding::Owned);
  _globalTechPoints->SetText(Format("{0:N0}", App::UserProfile().TechPoints()));
  _localTechPoints->SetText(Format("{0:N0}", _tank->TechPoints()));
  _tankThumbnail->SetSprite(_tank->Data()->Thumbnail());
  _techSkillLabel->SetText(skill ? skill->Title() : "-");
  // The title goes in with a space after it here, but without one in the label of the skill below.
  _localTechPointsLabel->SetText(_localTechPointsKey.GetLocalized(title + " "));
  _globalTechPointsLabel->SetText(_globalTechPointsKey.GetLocalized());
  _equippedTechLabel->SetText(_equippedTechKey.GetLocalized(title));
}
