/*
 * Draws the energy dial from three images: the base, the energy held and the energy an offer would
 * add. SetRefill stores the offer and redraws, and the profile's events redraw with the stored
 * offer, so either may come first.
 */
#include "garage/top_bar/gas_refill.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(GasRefill);

void GasRefill::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EnergyChanged.Bind(this, &GasRefill::UpdateEnergy);
    profile.EnergyBonusChanged.Bind(this, &GasRefill::UpdateEnergy);
    UpdateEnergy();
  });
}

void GasRefill::SetRefill(int toFill, bool full) {
  _toFill = toFill;
  _full = full;
  UpdateEnergy();
}

void GasRefill::UpdateEnergy() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool twelve = profile.Paying();
  const Asset<Sprite>& highlighted = twelve ? _12Highlighted : _10Highlighted;
  _base->SetSprite(twelve ? _12Empty : _10Empty);
  _fill->SetSprite(highlighted);
  _current->SetSprite(profile.IsEnergyFull() ? highlighted : twelve ? _12Colored : _10Colored);

  const auto maximum = static_cast<float>(std::max(profile.MaxEnergy(), 1));
  const float held = static_cast<float>(profile.Energy()) / maximum;
  _current->SetFillAmount(_full ? 0 : held);
  _fill->SetFillAmount(_full ? 1 : static_cast<float>(_toFill) / maximum);
  // The offer begins where the held energy ends: with 3 of 12 held, the origin is a quarter turn,
  // 90.
  _fill->SetFillOrigin(360 * held);
}
