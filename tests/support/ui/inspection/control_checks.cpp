#include "engine/canvas/controls/slider.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "support/ui/inspection/checks.h"

namespace ui {
namespace {

// How far controls may reach over an edge or each other, in canvas units.
constexpr float kControlSlack = 2;

struct TouchTarget {
  const ShownObject* shown;
  Rect area;  // Around everything through which the control is touched.

  Rect Seen() const { return shown->Clipped(area); }
};

// A dialog's backdrop, a page, or a mask of the tutorial: what lies behind it is out of reach on
// purpose. It takes the touches on most of the screen, or says that it covers.
bool IsVeil(const ScreenContents& screen, const ShownObject& shown) {
  const Rect seen = shown.Clipped(shown.box).Intersection(screen.area);
  return shown.Intends(Flaw::Covered) ||
         seen.width * seen.height >= 0.75f * screen.area.width * screen.area.height;
}

// What takes a touch at this pixel before the control, the topmost first.
std::vector<const ShownObject*> CatchersOver(const ScreenContents& screen,
                                             const ShownObject& control, Vector2 pixel) {
  std::vector<const ShownObject*> catchers;
  for (const ShownObject* shown = &screen.objects.back(); shown != &control; --shown) {
    if (!shown->catchesTouches || !shown->Clipped(shown->box).Contains(pixel)) continue;
    if (shown->object->IsChildOf(*control.object)) break;
    catchers.push_back(shown);
  }
  return catchers;
}

std::vector<TouchTarget> FindTargets(const ScreenContents& screen) {
  std::vector<TouchTarget> targets;
  for (const ShownObject& shown : screen.objects) {
    if (!shown.control || &shown.control->Object() != shown.object || !shown.IsSeen()) continue;
    const bool isProgressBar =
        dynamic_cast<Slider*>(shown.control) && !shown.control->Interactable();
    std::optional<Rect> area;
    for (const ShownObject& part : screen.objects) {
      if (part.control != shown.control || !part.catchesTouches || part.box.IsEmpty()) continue;
      const Rect known = area.value_or(part.box);
      area = Rect::FromCorners(glm::min(known.Min(), part.box.Min()),
                               glm::max(known.Max(), part.box.Max()));
      if (&part == &shown) break;
    }
    if (area && !isProgressBar) targets.push_back({&shown, *area});
  }
  return targets;
}

void CheckOnScreen(ScreenContents& screen, const ShownObject& shown, const Rect& area) {
  const float excess = Excess(area, shown.screenRoom) / screen.unit;
  if (excess > kControlSlack)
    screen.Report(shown, Flaw::OffScreen, fmt::format("leaves the screen by {:.0f}", excess));
}

void CheckSizeAndPlace(ScreenContents& screen, const TouchTarget& target) {
  const Rect reachable = target.area.Intersection(target.shown->maskRoom);
  if (reachable.IsEmpty()) return;
  const Vector2 size = reachable.Size() / screen.unit;
  if (std::min(size.x, size.y) < kSmallestControl - 0.5f)
    screen.Report(*target.shown, Flaw::SmallControl,
                  fmt::format("measures {:.0f} x {:.0f}", size.x, size.y));
  CheckOnScreen(screen, *target.shown, reachable);
}

// Tells whether the control is within the player's reach, and not behind a veil.
bool CheckUncovered(ScreenContents& screen, const TouchTarget& target) {
  const Rect seen = target.Seen();
  const ShownObject* cover = nullptr;
  for (const Vector2& share :
       {Vector2(0.5f), Vector2(0.2f), Vector2(0.8f), Vector2(0.2f, 0.8f), Vector2(0.8f, 0.2f)}) {
    for (const ShownObject* catcher :
         CatchersOver(screen, *target.shown, seen.Min() + seen.Size() * share)) {
      if (IsVeil(screen, *catcher) || catcher->inMovingWindow) return false;
      if (!cover && !catcher->control) cover = catcher;
    }
  }
  if (cover) screen.Report(*target.shown, Flaw::Covered, "lies under " + cover->object->Path());
  return true;
}

// A control may hold another, as a card holds its button.
void CheckApart(ScreenContents& screen, const TouchTarget& upper, const TouchTarget& lower) {
  const Rect shared = upper.Seen().Intersection(lower.Seen());
  if (std::min(shared.width, shared.height) <= kControlSlack * screen.unit) return;
  if (upper.shown->object->IsChildOf(*lower.shown->object) || upper.shown->Intends(Flaw::Covered) ||
      lower.shown->Intends(Flaw::Overlap) || lower.shown->inMovingWindow)
    return;
  screen.Report(*upper.shown, Flaw::Overlap, "lies on the control " + lower.shown->object->Path());
}

}  // namespace

void CheckControls(ScreenContents& screen) {
  std::vector<TouchTarget> reachable;
  for (const TouchTarget& target : FindTargets(screen)) {
    const bool isBackdrop = !target.shown->Intends(Flaw::Covered) && IsVeil(screen, *target.shown);
    if (isBackdrop) continue;
    CheckSizeAndPlace(screen, target);
    if (target.Seen().IsEmpty() || !CheckUncovered(screen, target)) continue;
    for (const TouchTarget& lower : reachable) CheckApart(screen, target, lower);
    reachable.push_back(target);
  }
  for (const ShownObject& shown : screen.objects) {
    if (shown.catchesTouches && shown.IsSeen() && shown.object->GetComponent<ScrollView>())
      CheckOnScreen(screen, shown, shown.box);
  }
}

}  // namespace ui
