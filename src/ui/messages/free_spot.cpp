#include "ui/messages/free_spot.h"

#include <algorithm>

#include "engine/canvas/canvas_system.h"
#include "engine/canvas/controls/control.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/text_layout.h"
#include "engine/graphics/screen.h"

namespace ui {
namespace {

// In canvas units.
constexpr float kStep = 20, kMargin = 6;
// A control that takes up more of the screen is a backdrop.
constexpr float kBackdropShare = 0.6f;
// On a page without a popup, a picture that takes up more of the screen may be covered.
constexpr float kIconShare = 0.01f;

Rect Widened(const Rect& rect, float by) {
  return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

float AreaOf(const Rect& rect) { return rect.width * rect.height; }

// The objects that are on the screen, with their places in screen pixels.
class TakenPlaces {
 public:
  const Rect screen = Rect::FromCorners({0, 0}, Service<Screen>().Size());

  explicit TakenPlaces(const SceneObject& banner) : _banner(banner) {
    for (const Canvas* root : Service<CanvasSystem>().Roots()) Gather(root->Object(), {});
    // Objects behind a popup's dimmed background may be covered, but none of the popup's pictures.
    std::ranges::stable_sort(_taken, {}, &Taken::order);
    const auto isVeil = [](const Taken& taken) { return taken.what == What::Veil; };
    const auto veil = std::find_if(_taken.rbegin(), _taken.rend(), isVeil);
    if (veil == _taken.rend())
      std::erase_if(_taken, [this](const Taken& taken) {
        return taken.what == What::Picture && AreaOf(taken.box) > kIconShare * AreaOf(screen);
      });
    else
      _taken.erase(_taken.begin(), veil.base());
  }

  // How much a banner would hide here. Texts and controls count more than pictures. A control that
  // is much larger than the banner, such as a card, stays recognisable below it.
  float HiddenBy(const Rect& place) const {
    constexpr float kWeightOfWords = 10, kMuchLarger = 3;
    float hidden = 0;
    for (const Taken& taken : _taken) {
      if (taken.what == What::Control && AreaOf(taken.box) > kMuchLarger * AreaOf(place)) continue;
      hidden += AreaOf(taken.box.Intersection(place)) *
                (taken.what == What::Picture ? 1 : kWeightOfWords);
    }
    return hidden;
  }

 private:
  enum class What { Words, Control, Picture, Veil };
  struct Taken {
    Rect box;
    int order;
    What what;
  };

  void Gather(SceneObject& object, Surroundings around) {
    if (!object.ActiveSelf() || &object == &_banner) return;
    around = around.Enter(object);
    if (!around.visible || around.tint.a <= 0) return;
    if (IsVeil(object, around))
      _taken.push_back({screen, around.order, What::Veil});
    else if (EnabledComponent<Image>(object))
      Add(RectOf(object).LocalRect(), around, What::Picture);
    if (const auto* text = EnabledComponent<Text>(object)) {
      for (const TextLayout::Line& line : text->Lines().Lines())
        Add({line.origin.x, line.origin.y - line.size / 4, line.width, line.size}, around);
    }
    if (EnabledComponent<Control>(object))
      Add(RectOf(object).LocalRect(), around, What::Control);
    for (int i = 0; i < object.ChildCount(); ++i) Gather(object.Child(i), around);
  }

  // A plain colour over the whole screen.
  bool IsVeil(SceneObject& object, const Surroundings& around) const {
    const auto* image = EnabledComponent<Image>(object);
    return image && !image->GetSprite() && image->Alpha() * around.tint.a > 0.5f &&
           BoxAround(RectOf(object).LocalRect(), around.toScreen).Intersection(screen) == screen;
  }

  void Add(const Rect& area, const Surroundings& around, What what = What::Words) {
    Rect box = BoxAround(area, around.toScreen).Intersection(screen);
    if (around.clip) box = box.Intersection(*around.clip);
    if (!box.IsEmpty() && AreaOf(box) < kBackdropShare * AreaOf(screen))
      _taken.push_back({box, around.order, what});
  }

  const SceneObject& _banner;
  std::vector<Taken> _taken;
};

}  // namespace

void MoveToFreeSpot(RectTransform& banner, Vector2 home) {
  const TakenPlaces taken(banner.Object());
  const float unit = BoxAround({0, 0, 1, 1}, banner.Object().LocalToWorld()).width;
  const Rect now = Widened(banner.ScreenRect(), kMargin * unit);
  if (now.IsEmpty() || taken.HiddenBy(now) <= 0) return;

  Vector2 best = home;
  float leastHidden = std::numeric_limits<float>::max(), leastWay = 0;
  const int columns = static_cast<int>(taken.screen.width / unit / kStep);
  const int rows = static_cast<int>(taken.screen.height / unit / kStep);
  for (int row = -rows; row <= rows; ++row) {
    for (int column = -columns; column <= columns; ++column) {
      const Vector2 way = Vector2(column, row) * kStep;
      Rect place = now;
      const Vector2 shift = (home + way - banner.AnchoredPosition()) * unit;
      place.x += shift.x;
      place.y += shift.y;
      if (place.Intersection(taken.screen) != place) continue;
      const float hidden = taken.HiddenBy(place), length = glm::length(way);
      if (hidden > leastHidden || (hidden == leastHidden && length >= leastWay)) continue;
      best = home + way;
      leastHidden = hidden;
      leastWay = length;
    }
  }
  banner.SetAnchoredPosition(best);
}

}  // namespace ui
