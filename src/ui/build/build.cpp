// An object is built hidden, in these steps:
//   1. its parts are made, each that is a class of its own in the same way    part_maker.h
//   2. it gets its own look: a window's frame, a control's face, or a card
//   3. its layout files place and dress parts                                 layout_file.h
//   4. the parts that are left get the default arrangement                    blueprint.h
// When the whole tree stands, links are looked up and bindings made.
#include "ui/build.h"

#include "engine/base/scope_exit.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/object_template.h"
#include "ui/build/arrange.h"
#include "ui/build/layout/flow_layout.h"
#include "ui/build/layout/layout_file.h"
#include "ui/build/lineage.h"
#include "ui/build/part_maker.h"
#include "ui/build/part_names.h"
#include "ui/widgets/input/tap_sound.h"
#include "ui/window.h"

namespace ui {
namespace {

using Part = Blueprint::Part;
using Layouts = std::vector<std::shared_ptr<LayoutFile>>;

constexpr float kCardWidth = 192, kRowWidth = 600;

// Finds the first part, in the order of the field table, that has a `T` and one of these words as
// its name. Parts that are placed already and templates are passed over. The pointer holds until
// the parts are sorted.
template <class T>
Part* FindNamed(Blueprint& blueprint, std::initializer_list<std::string_view> words) {
  for (Part& part : blueprint.parts) {
    if (!part.placed && !part.isTemplate && part.object->GetComponent<T>() &&
        PartName(part.name).Is(words))
      return &part;
  }
  return nullptr;
}

bool HasSlot(const Blueprint& blueprint, std::initializer_list<Slot> slots) {
  return std::ranges::any_of(
      blueprint.parts, [&](const Part& part) { return std::ranges::count(slots, part.slot) > 0; });
}

Slot DressWindow(Blueprint& blueprint, GameScreen::Window& window, const Layouts& layouts) {
  Frame kind = Frame::Dialog;
  // The layout of the class comes before that of the instance, so the last one that names a frame
  // decides.
  for (const auto& layout : layouts) kind = layout->FrameKind().value_or(kind);
  // An image on a window's own object is what lies behind it.
  if (auto* image = window.GetComponent<Image>()) image->SetColor(Theme::kInk.WithAlpha(0.6f));
  WindowFrame& frame = blueprint.frame.emplace(window, kind);
  blueprint.body = frame.body;
  Loosen(window.Object());
  if (kind != Frame::Dialog) return Slot::Overlay;

  // Title and cross move into the frame. Marking them as placed keeps `ArrangeRest` from pulling
  // them out into the body again.
  if (Part* title = FindNamed<Text>(blueprint, {"title"})) {
    frame.UseAsTitle(*title->object);
    title->placed = true;
  }
  if (Part* close = FindNamed<Button>(blueprint, {"close", "back"})) {
    frame.UseAsClose(*close->object);
    close->placed = true;
  }
  return Slot::Overlay;
}

// A row of a list reads from left to right, any other card from the top down.
Slot DressCard(Blueprint& blueprint, bool hasLayout) {
  SceneObject& object = blueprint.component.Object();
  const bool isRow = object.GetComponent<ListCell>();
  const bool isWide = isRow || HasSlot(blueprint, {Slot::Wide});
  LayoutGroup& group = isRow ? MakeRow(object, Theme::kGap) : MakeColumn(object, Theme::kGap / 2);
  if (hasLayout) {
    // The disabled image is a reserve: if the layout does not paint the card, `KeepTouchable`
    // turns it into an invisible surface for taps.
    if (object.GetComponent<Control>() && !object.GetComponent<Graphic>())
      object.AddComponent<Image>().SetEnabled(false);
    return Slot::Items;
  }
  if (!object.GetComponent<Text>()) Paint(object, Theme::Surface::Card);
  group.SetPadding(Padding::All(Theme::kGap));
  // A wide card just prefers 600, so `Widen` may still stretch it to its column. A narrow one is
  // fixed at 192, which `Widen` respects, and its content decides the height.
  if (isWide)
    ElementOf(object).SetPreferredWidth(kRowWidth);
  else
    Want(object, {kCardWidth, 0});
  return isWide ? Slot::Wide : Slot::Items;
}

// `isNamed` tells whether the layout around the object dresses it.
Slot DressSelf(Blueprint& blueprint, const Layouts& layouts, bool isNamed) {
  SceneObject& object = blueprint.component.Object();
  blueprint.body = &object;
  if (auto* window = object.GetComponent<GameScreen::Window>())
    return DressWindow(blueprint, *window, layouts);

  // Overlays and unseen parts do not count here. An object that has nothing but those is dressed
  // as if it had no parts.
  const bool showsParts =
      HasSlot(blueprint, {Slot::Pictures, Slot::Texts, Slot::Items, Slot::Wide, Slot::Buttons});
  const bool isView = object.GetComponent<ScrollView>() || object.GetComponent<ListView>();
  // These keep their stock look even if they have parts to show. A button is the exception: with
  // such parts it becomes a card, without them it gets the stock face.
  const bool ownsLook = isView ||
                        (object.GetComponent<Control>() && !object.GetComponent<Button>()) ||
                        object.GetComponent<Text>();
  if (ownsLook || !showsParts) {
    if (const std::optional<Slot> slot = DressStock(object, isNamed)) return *slot;
  }
  if (showsParts || !layouts.empty()) return DressCard(blueprint, !layouts.empty());
  // Nothing to show and no layout: the object just carries code, so it must not take up room in
  // its parent's group.
  Loosen(object);
  return Slot::Unseen;
}

// Joins a scroll view and a part named "content" that are separate fields of one component. A list
// view is not taken for the scroll view. This comes before the layouts, so they already find the
// content inside the view.
void PutContentIntoView(Blueprint& blueprint) {
  const auto view = std::ranges::find_if(blueprint.parts, [](const Part& part) {
    return part.object->GetComponent<ScrollView>() && !part.object->GetComponent<ListView>();
  });
  Part* content = FindNamed<FlowLayout>(blueprint, {"content"});
  if (view != blueprint.parts.end() && content) UseAsContent(*view->object, *content);
}

// A card that only its layout has dressed must still catch the taps on it.
void KeepTouchable(SceneObject& object) {
  // Runs after the layouts, since one of them may have painted the image and so enabled it. An
  // image that is still off is switched on in a clear colour, which catches taps without being
  // seen.
  auto* image = object.GetComponent<Image>();
  if (!image || image->Enabled() || !object.GetComponent<Control>()) return;
  image->SetEnabled(true);
  image->SetColor(Color::Clear());
}

// Builds the tree by recursion: `Make` creates an object and calls `Complete`, whose part maker
// calls `Make` again for each part that is a class of its own. `_underWay` holds the classes from
// the root down to the current one, and `_around` the blueprint one level up.
class TreeBuilder {
 public:
  explicit TreeBuilder(const BuildOptions& options) : _options(options) {}

  Component* Make(const ComponentClass& kind, const std::string& name, SceneObject* parent,
                  Slot& slot) {
    // The whole chain is checked, so A in B in A ends here too. For the root the chain is empty,
    // which is why `Build` can use the result without a test.
    if (std::ranges::count(_underWay, &kind)) return nullptr;  // It contains itself.
    _underWay.push_back(&kind);
    Component* made = nullptr;
    // A refused layout may have changed half of the tree, so the object is destroyed and made
    // anew. The loop ends when a round is not refused, so it relies on a refused layout not being
    // found again.
    while (!made) {
      SceneObject& object =
          parent ? parent->AddChild(name, false) : World::Current().Create(name, false);
      if (parent) object.layer = parent->layer;
      RectOf(object);
      made = &object.AddComponent(kind.create());
      const Expected<Slot> completed = Complete(*made);
      if (completed) {
        slot = *completed;
        break;
      }
      Log::Error("A layout is refused: {}", completed.error());
      object.DestroyNow();
      made = nullptr;
    }
    _underWay.pop_back();
    return made;
  }

 private:
  Layouts LayoutsFor(Component& component) const {
    Layouts layouts;
    const std::string& ofClass = Lineage::Of(component).layout;
    if (!ofClass.empty()) layouts.push_back(LayoutFile::Find(ofClass));
    // The instance's name counts for the root alone, where the chain has a length of one. A name
    // equal to the class's layout would lay the same file over twice.
    if (_underWay.size() == 1 && !_options.name.empty() && _options.name != ofClass)
      layouts.push_back(LayoutFile::Find(_options.name));
    std::erase(layouts, nullptr);
    return layouts;
  }

  Expected<Slot> Complete(Component& component) {
    const Layouts layouts = LayoutsFor(component);
    Blueprint blueprint{component, layouts};
    // While the parts are made, this blueprint is the one around them. The guard puts the outer
    // one back on the early return for a refused layout as well.
    const Blueprint* const around = std::exchange(_around, &blueprint);
    const ScopeExit left([&] { _around = around; });
    PartMaker(blueprint, [&](const ComponentClass& kind, const std::string& name, Slot& slot) {
      return Make(kind, name, &component.Object(), slot);
    }).Run();

    // The parts must exist by now, because their slots decide between a stock face, a card and no
    // look at all. `around` is still the blueprint outside of this component, whose layouts may
    // name it.
    const Slot slot =
        DressSelf(blueprint, layouts, around && around->IsNamed(component.Object().name));
    PutContentIntoView(blueprint);
    for (const auto& layout : layouts) {
      if (Expected<> laid = layout->LayOver(blueprint); !laid) return std::unexpected(laid.error());
    }
    ArrangeRest(blueprint, *blueprint.body);
    KeepTouchable(component.Object());
    for (const Part& part : blueprint.parts) {
      if (part.isTemplate) TakeWantedSize(*part.object);
      // Even a bare tree is built with its optional parts. They are then hidden and their fields
      // emptied, and since the options hold for the whole tree, this also reaches the components
      // inside it.
      if (part.optional && _options.parts == Parts::Bare) part.LeaveOut();
    }
    return slot;
  }

  // Just a reference, so the options must outlive the builder. In `Build` it lives for one
  // expression.
  const BuildOptions& _options;
  std::vector<const ComponentClass*> _underWay;
  const Blueprint* _around = nullptr;  // The blueprint of the component whose part is being made.
};

}  // namespace

Component& Build(std::string_view className, SceneObject* parent, const BuildOptions& options) {
  const ComponentClass* kind = ComponentClass::Find(className);
  if (!kind || !kind->create)
    throw InvalidOperationError(
        fmt::format("{} is no registered class that can be made", className));

  Service<TapSound>();
  Slot slot;
  const std::string name = options.name.empty() ? std::string(PlainName(className)) : options.name;
  Component& built = *TreeBuilder(options).Make(*kind, name, parent, slot);
  SceneObject& object = built.Object();
  if (options.prepare) options.prepare(built);
  // The tree is still hidden, so inactive objects have to be included. Links may point anywhere in
  // it, so connecting waits until the last part stands and `prepare` has run.
  for (Component* component : object.GetComponentsInChildren<Component>(Search::IncludeInactive)) {
    if (!Lineage::IsEngines(*component) && !dynamic_cast<IWired*>(component)) Connect(*component);
  }
  Assemble(object);
  // A window stays hidden until its caller shows it. Anything else gets its width and size first,
  // so that it does not appear in a wrong size.
  if (object.GetComponent<GameScreen::Window>()) return built;
  if (parent) Widen(object);
  TakeWantedSize(object);
  object.SetActive(true);
  return built;
}

}  // namespace ui
