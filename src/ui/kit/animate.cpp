/*
 * Looks up an animation by name and makes it the object's clip for the shown state. An unknown or
 * unreadable one is logged, and the object keeps what it had.
 */
#include "ui/kit/animate.h"

#include "engine/fields/mapping.h"
#include "engine/world/world.h"
#include "ui/build/layout/layout_library.h"
#include "ui/widgets/motion/keyframes.h"

namespace ui {

void Animate(SceneObject& object, std::string_view name, float delay) {
  const Json* fields = Service<LayoutLibrary>().Animations().Find(name);
  Keyframes::Clip clip{.state = Keyframes::kShown};
  if (!fields || !ReadJson(clip, *fields)) return Log::Error("There is no animation \"{}\"", name);
  Keyframes& keyframes = object.GetOrAddComponent<Keyframes>();
  // Without this, each further call would add another clip for the same state.
  std::erase_if(keyframes.clips, [&](const auto& old) { return old.state == clip.state; });
  keyframes.clips.push_back(std::move(clip));
  keyframes.Replay(delay);
}

void StopAnimating(SceneObject& object) {
  if (auto* keyframes = object.GetComponent<Keyframes>()) keyframes->Forget();
}

}  // namespace ui
