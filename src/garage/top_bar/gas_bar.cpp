/*
 * Moves the energy fill toward a target share and chooses which of three panels is on. Profile
 * events set the target through SetEnergy, and OnFrame steps energyFill to it frame by frame,
 * while the text jumps to the new numbers at once. FakeEnergyChanged moves the target alone, until
 * ResetEnergy returns it to the energy the player really has.
 */
#include "garage/top_bar/gas_bar.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/modes/mode_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(GasBar);

namespace {

float ShareOfMaximum(int energy) {
  const int maximum = App::UserProfile().MaxEnergy();
  // A maximum of 0 gives an empty bar instead of a division by zero. Clamping covers both ends: 12
  // of 10 gives 1, and a mode that costs more than the player holds gives 0.
  return maximum > 0 ? Clamp01(static_cast<float>(energy) / static_cast<float>(maximum)) : 0;
}

}  // namespace

void GasBar::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EnergyChanged.Bind(this, &GasBar::EnergyChanged);
    profile.EnergyBonusChanged.Bind(this, &GasBar::EnergyChanged);
    SyncEnergy();
  });
}

void GasBar::SyncEnergy() {
  // This sets the target that the next line copies, so it must come first. The copy spares the bar
  // a run from its old fill when a profile is taken up.
  EnergyChanged();
  energyFill = _targetEnergy;
}

void GasBar::EnergyChanged() {
  ResetEnergy();
  const User::LocalProfile& profile = App::UserProfile();
  _textEnergy->SetText(fmt::format("{}/{}", profile.Energy(), profile.MaxEnergy()));
}

void GasBar::SetEnergy(float share) {
  // A new target tops the delay up to one whole step, so the fill moves at the next Step instead
  // of waiting. The same share again leaves the pace alone.
  if (std::exchange(_targetEnergy, share) != share) _energyDelay = _rechargeTimePerEnergy;
}

void GasBar::FakeEnergyChanged(const Def<ModeData>& mode) {
  if (mode) SetEnergy(ShareOfMaximum(App::UserProfile().Energy() - mode->EnergyCost()));
}

void GasBar::ResetEnergy() { SetEnergy(ShareOfMaximum(App::UserProfile().Energy())); }

void GasBar::OnFrame() {
  const User::LocalProfile& profile = App::UserProfile();
  _textEnergy->SetActive(!profile.HasFreeEnergy());
  _fill->SetFillAmount(profile.HasFreeEnergy() ? 1 : energyFill);
  // The order of these tests is the priority: free energy, then a fill in motion, then a full bar,
  // and last the countdown.
  if (profile.HasFreeEnergy()) return ShowPanel(_unlimitedPanel);
  if (energyFill != _targetEnergy) {
    ShowPanel(_energyPanel);
    return Step();
  }
  if (profile.Energy() >= profile.MaxEnergy()) return ShowPanel(_energyPanel);
  ShowPanel(_outOfEnergyPanel);
  ShowCountdown();
}

// A step never passes the target, so the fill always comes to rest on it.
void GasBar::Step() {
  const float point = 1 / static_cast<float>(std::max(App::UserProfile().MaxEnergy(), 1));
  _energyDelay += Time::UnscaledDeltaTime();
  // A long frame makes up for several steps. At 0.05 seconds a point, a delay of 0.12 moves two
  // points and leaves 0.02 for the next frame.
  while (_energyDelay >= _rechargeTimePerEnergy && energyFill != _targetEnergy) {
    const float way = _targetEnergy - energyFill;
    // The margin keeps a rounding error from costing a further step.
    energyFill =
        std::abs(way) < point * 1.01f ? _targetEnergy : energyFill + std::copysign(point, way);
    _energyDelay -= _rechargeTimePerEnergy;
  }
}

void GasBar::ShowPanel(const Ref<SceneObject>& panel) {
  for (const auto* each : {&_energyPanel, &_outOfEnergyPanel, &_unlimitedPanel})
    (*each)->SetActive(*each == panel);
}

void GasBar::ShowCountdown() {
  const int seconds = std::max(FloorToInt(App::UserProfile().TimeToNextEnergy().TotalSeconds()), 0);
  // The text is rebuilt only when the whole second changes. The initial -1 matches no real value,
  // so the first call writes: 125 seconds become 02:05.
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  _timeForNextEnergy->SetText(fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60));
}
