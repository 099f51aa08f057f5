/*
 * Places the parts of a blueprint that nothing else has placed, and can turn a part into the
 * content of a scroll view. `ArrangeRest` goes through the parts in the order of their slots and
 * puts each into a section below the parent, which is made when its first part arrives. The
 * `placed` flag is what the steps share: a part that was claimed earlier is skipped, so
 * `ArrangeRest` has to run after the claims.
 */
#include "ui/build/blueprint.h"

#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "ui/build/arrange.h"
#include "ui/build/layout/layout_file.h"

namespace ui {
namespace {

// In a column, texts and wide parts need no section. In a row, the texts take the spare room.
SceneObject& SectionFor(Slot slot, SceneObject& parent) {
  const bool inRow = parent.GetComponent<HorizontalLayout>();
  const bool stacked = slot == Slot::Texts || slot == Slot::Wide;
  if (slot == Slot::Unseen || (stacked && !inRow)) return parent;

  // Texts and wide parts share one section in a row, so both look it up under the same name. Parts
  // that come later find the section that the first has made.
  const std::string name = EnumName(stacked ? Slot::Texts : slot);
  if (SceneObject* known = parent.Find(name)) return *known;
  SceneObject& section = AddPart(parent, name).Object();
  if (stacked) {
    MakeColumn(section, 0);
    ElementOf(section).SetFlexibleWidth(1);
  } else {
    LayoutGroup& flow = MakeFlow(section, Theme::kGap);
    if (slot == Slot::Buttons && !inRow) flow.SetPadding({.top = Theme::kGap / 2});
    Widen(section);
  }
  return section;
}

// Texts with another alignment keep it, such as numbers, which stand on the right behind their
// caption.
void AlignLeft(SceneObject& part) {
  auto* text = part.GetComponent<Text>();
  if (text && text->GetAlignment() == Alignment::MiddleCenter)
    text->SetAlignment(Alignment::MiddleLeft);
}

}  // namespace

bool Blueprint::IsNamed(std::string_view name) const {
  return std::ranges::any_of(layouts, [&](const auto& layout) { return layout->Names(name); });
}

void ArrangeRest(Blueprint& blueprint, SceneObject& parent) {
  // A stable sort keeps the order of the field table within a slot. It moves the parts, so a
  // pointer from `Find` may mean another part afterwards.
  std::ranges::stable_sort(blueprint.parts, {}, &Blueprint::Part::slot);
  for (Blueprint::Part& part : blueprint.parts) {
    if (std::exchange(part.placed, true) || !part.object) continue;
    const bool covers = part.slot == Slot::Overlay;
    part.object->SetParent(covers ? &blueprint.component.Object() : &SectionFor(part.slot, parent));
    part.object->SetAsLastSibling();
    if (parent.GetComponent<HorizontalLayout>()) AlignLeft(*part.object);
    // Each goes in front of the siblings placed so far, so of two backgrounds the later one lies
    // further back.
    if (part.slot == Slot::Unseen)
      part.object->SetAsFirstSibling();  // Backgrounds are among them.
    else
      Widen(*part.object);
  }
}

void UseAsContent(SceneObject& view, Blueprint::Part& part) {
  SceneObject& old = MakeScrolled(view);
  part.placed = true;
  // The part may be the view's content already. Going on would destroy it below.
  if (part.object == &old) return;
  Undress(*part.object);
  part.object->SetParent(&view);
  RectTransform& content = Loosen(*part.object);
  content.Place(Alignment::UpperLeft, {0, 0}, RectOf(view).Size());
  MakeFlow(content.Object(), Theme::kGap).SetPadding(Padding::All(Theme::kGap));
  view.GetComponent<ScrollView>()->SetContent(&content);
  old.DestroyNow();
}

}  // namespace ui
