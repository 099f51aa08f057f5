/*
 * Gives a tap on a control the default click sound if nothing else was heard by the end of the
 * frame phase.
 */
#include "ui/widgets/input/tap_sound.h"

#include "engine/audio/audio.h"
#include "engine/canvas/controls/control.h"
#include "engine/canvas/events/event_system.h"
#include "ui/garage_audio.h"

namespace ui {

TapSound::TapSound() {
  Service<EventSystem>().Clicking.Bind(this, &TapSound::OnClicking);
  // A battle's buttons have sounds of their own.
  Service<Audio>().Played.Bind(this, [this](const AudioSource& source, const AudioClip&, float) {
    // A flat sound that does not loop counts as the tap's own and cancels the default one.
    if (source.spatialBlend <= 0 && !source.loop) _playedBeforeTap.reset();
  });
  World::Current().On(Phase::End).Bind(this, &TapSound::PlayIfStillSilent);
}

void TapSound::OnClicking(SceneObject& object) {
  const auto* control = object.GetComponent<Control>();
  // Controls that handle dragging are left out.
  if (control && control->AcceptsInput() && !dynamic_cast<const IDragHandler*>(control))
    _playedBeforeTap = Sounds().PlayedCount();
}

void TapSound::PlayIfStillSilent() {
  // Clears the note whatever follows, so one tap is judged once. An unchanged count means that the
  // garage sounds were silent since the tap.
  const std::optional<int> before = std::exchange(_playedBeforeTap, std::nullopt);
  if (before && *before == Sounds().PlayedCount()) Sounds().PlayBottomBarButtons();
}

}  // namespace ui
