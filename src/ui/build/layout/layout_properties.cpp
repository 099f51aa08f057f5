/*
 * Turns the keys of a layout node into changes on its scene object. Each key has an entry in
 * kProperties that pairs its name with a function taking the node and the key's JSON value.
 * Entries are listed in the order they are applied, and several rely on it: scrolling comes before
 * the groups, so that children and padding go to the scrolled content, and sizes come before
 * placement. The functions read their values through As, Named and AsSize, which look up gap and
 * size names in LayoutLibrary and send mistakes to node.reading. ReadFields does the same for
 * whole components, by their field tables.
 */
#include "ui/build/layout/layout_properties.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/grid_layout.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "ui/build.h"
#include "ui/build/arrange.h"
#include "ui/build/layout/layout_library.h"
#include "ui/intended.h"
#include "ui/widget.h"
#include "ui/widgets/motion/keyframes.h"

namespace ui {
namespace {

using Node = const LayoutNode&;

template <class T>
T As(Node node, const Json& value) {
  // The result starts value-initialised, so a value that cannot be read still leaves the caller
  // something defined, such as 0 for a float. An enum name that ParseEnum does not know goes on to
  // the general reader.
  T result{};
  if constexpr (std::is_enum_v<T>) {
    if (const auto named = ParseEnum<T>(value.AsString(), true)) return *named;
  }
  node.reading.Read(result, value);
  return result;
}

// Replaces a name, or each name in a list, by what it stands for in a table of the theme.
Json Named(Node node, const Json& table, std::string_view what, Json value) {
  // A list is resolved item by item, so names and numbers can be mixed in one padding. The table's
  // entry is returned as it stands; a name inside it is not looked up again.
  if (value.IsArray()) {
    for (Json& item : value.MakeArray()) item = Named(node, table, what, item);
  } else if (value.IsString()) {
    if (const Json* known = table.Find(value.AsString())) return *known;
    // An unknown name is reported, but still returned unchanged to the caller.
    node.reading.Report(fmt::format("there is no {} \"{}\"", what, value.AsString()));
  }
  return value;
}

template <class T>
T AsGap(Node node, const Json& value) {
  return As<T>(node, Named(node, Service<LayoutLibrary>().Gaps(), "gap", value));
}

// A single number is used for both width and height.
Vector2 AsSize(Node node, const Json& value) {
  // The name is resolved first, so a named size may itself be a single number: 48 gives 48 by 48,
  // while [120, 40] is read as width and height.
  const Json size = Named(node, Service<LayoutLibrary>().Sizes(), "size", value);
  return size.IsNumber() ? Vector2(As<float>(node, size)) : As<Vector2>(node, size);
}

// Lets the colour fields of components take the names of the palette.
Json WithPalette(Json json, bool isColor = false) {
  // A list passes isColor on to its items, while an object decides afresh for each key. Looking
  // for "olor" matches both "color" and "normalColor". A string that is no palette name stays as
  // it is, for the field's reader to judge.
  if (json.IsArray()) {
    for (Json& item : json.MakeArray()) item = WithPalette(std::move(item), isColor);
  } else if (json.IsObject()) {
    for (auto& [key, value] : json.MakeObject())
      value = WithPalette(std::move(value), key.contains("olor") || key.contains("Tint"));
  } else if (isColor && json.IsString()) {
    if (const auto color = Theme::ColorNamed(json.AsString())) return WriteJson(*color);
  }
  return json;
}

// An object has one graphic; it gets a T if it has none.
template <class T>
T* GraphicOf(Node node) {
  // The test is for any Graphic, not for a T: an object that already has a Text gets no Image
  // beside it, and asking for one is then reported and gives null. Callers must therefore check
  // the result.
  if (!node.object.GetComponent<Graphic>()) {
    if constexpr (std::same_as<T, Text>)
      Theme::Apply(node.object.AddComponent<Text>(), Theme::TextStyle::Body);
    else
      node.object.AddComponent<Image>();
  }
  T* graphic = node.object.GetComponent<T>();
  // Asking for the graphic also switches it on again, so a property that follows "panel": "none"
  // and comes through here shows the image once more.
  if (graphic)
    graphic->SetEnabled(true);
  else
    node.reading.Report(fmt::format("this needs an object with a {}", TypeName<T>()));
  return graphic;
}

// The object's own text, or a control's label.
Text* LabelOf(Node node) {
  if (node.object.GetComponent<Control>()) {
    // "Placeholder" is tried first, so a control that has both gets its text there. A part that is
    // found but has no Text gives null, not a new Text.
    for (std::string_view name : {"Placeholder", "Label"}) {
      if (SceneObject* label = FindPart(node.object, name)) return label->GetComponent<Text>();
    }
  }
  return GraphicOf<Text>(node);
}

LayoutGroup& GroupOf(Node node) {
  // Padding or alignment on a node without a group makes it a column. The group keys come earlier
  // in kProperties, so a row or grid asked for by the same node is already there.
  auto* group = node.Holder().GetComponent<LayoutGroup>();
  return group ? *group : MakeColumn(node.Holder(), Theme::kGap);
}

template <LayoutGroup& (*Make)(SceneObject&, float)>
void Group(Node node, const Json& gap) {
  // Once an image has children, it no longer has the default size of an icon.
  const auto* image = node.object.GetComponent<Image>();
  // The wanted size is cleared here, before "size", "width" and "height" are applied, so a size
  // given in the file still holds.
  if (image && image->PreserveAspect() && !node.isRoot) Want(node.object, {0, 0});
  Make(node.Holder(), AsGap<float>(node, gap));
}

void Grid(Node node, const Json& value) {
  const size_t count = value.Items().size();
  if (count != 2 && count != 3)
    return node.reading.Mismatch("[width, height, gap] or [size, gap]", value);
  // With three items the first two become one [width, height] pair: [80, 60, 8] gives cells of 80
  // by 60 with a gap of 8. With two, the first may be a number, a name or a pair, so [80, 8] gives
  // cells of 80 by 80.
  const Json cell =
      count == 2 ? value.Items()[0] : Json(Json::Array{value.Items()[0], value.Items()[1]});
  MakeGrid(node.Holder(), AsSize(node, cell), AsGap<float>(node, value.Items().back()));
}

// The words that "scroll" accepts. Vertical comes first and so is the value that As starts from.
enum class Way { Vertical, Horizontal };

void Scroll(Node node, const Json& value) {
  // Once the ScrollView exists, Holder() gives its content for a node whose body is this object.
  // Exactly one of the two directions is switched on, and content without a group becomes a
  // column.
  SceneObject& content = MakeScrolled(node.object);
  ScrollView& view = *node.object.GetComponent<ScrollView>();
  view.horizontal = As<Way>(node, value) == Way::Horizontal;
  view.vertical = !view.horizontal;
  if (!content.GetComponent<LayoutGroup>()) MakeColumn(content, Theme::kGap);
}

void Content(Node node, const Json& name) {
  Blueprint::Part* part = node.blueprint.Find(name.AsString());
  // A part that the node itself stands below is refused too, because taking it in as content would
  // close a loop in the tree.
  if (!part || node.object.IsChildOf(*part->object))
    return node.reading.Mismatch("the name of a part", name);
  UseAsContent(node.object, *part);
}

void Align(Node node, const Json& value) {
  const auto alignment = As<Alignment>(node, value);
  // Only a Text on the object itself is aligned as text. In all other cases, a button with a label
  // included, the value sets how the group places its children.
  Text* text = node.object.GetComponent<Text>();
  text ? text->SetAlignment(alignment) : GroupOf(node).SetChildAlignment(alignment);
}

template <Axis::Index kAxis>
void Extent(Node node, const Json& value) {
  // Going through AsSize lets a size name serve for one side: with a name that stands for [120,
  // 40], "height" takes 40.
  Want(node.object, kAxis, AsSize(node, value)[kAxis]);
}

void Grow(Node node, const Json& value) {
  LayoutElement& element = ElementOf(node.object);
  const float weight = As<float>(node, value);
  // The direction follows the direct parent: width in a HorizontalLayout, height in any other
  // parent or without one. Setting the minimum and preferred size to 0 takes away what an earlier
  // "width" or "height" set there, leaving the weight to decide.
  if (node.object.Parent() && node.object.Parent()->GetComponent<HorizontalLayout>()) {
    element.SetMinWidth(0);
    element.SetPreferredWidth(0);
    element.SetFlexibleWidth(weight);
  } else {
    element.SetMinHeight(0);
    element.SetPreferredHeight(0);
    element.SetFlexibleHeight(weight);
    if (node.object.Parent()) Widen(node.object);
  }
}

void At(Node node, const Json& value) {
  RectTransform& rectangle = Loosen(node.object);
  // Both sides must be given for the size to be kept: a preferred size of (200, 0) has a smallest
  // side of 0, so the wanted size is taken. This must happen before Place, which is handed the
  // rectangle's size at that moment. "offset" is applied later and replaces the {0, 0} position.
  const Vector2 given = ElementOf(node.object).PreferredSize();
  // A page that fills its window has the right size only once the whole window is laid out.
  if (std::min(given.x, given.y) <= 0) TakeWantedSize(node.object, false);
  rectangle.Place(As<Alignment>(node, value), {0, 0}, rectangle.Size());
}

void Picture(Node node, Asset<Sprite> sprite) {
  // The check comes before any change, so a wrong name leaves the object as it was.
  if (!sprite.Get())
    return node.reading.Report(fmt::format("there is no picture \"{}\"", sprite.Path()));
  if (auto* button = node.object.GetComponent<Button>())
    return ShowIcon(*button, std::move(sprite));
  Image* image = GraphicOf<Image>(node);
  if (!image) return;
  // A sliced sprite is meant to stretch, so only others keep their proportions. This line must
  // stay before the next one, which moves the sprite away.
  image->SetPreserveAspect(!sprite.Get()->IsSliced());
  image->SetSprite(std::move(sprite));
  // White removes an earlier tint from the image; "color" comes later in kProperties and can still
  // tint it.
  image->SetColor(Color::White());
}

void Panel(Node node, const Json& value) {
  // "none" disables an existing image but never adds one. Any other word starts from the plain
  // surface, and one other than "plain" then names a sprite under ui/surfaces/.
  if (value.AsString() == "none") {
    if (auto* image = node.object.GetComponent<Image>()) image->SetEnabled(false);
  } else if (Image* image = GraphicOf<Image>(node)) {
    Theme::Apply(*image, Theme::Surface::Plain);
    if (value.AsString() == "plain") return;
    image->SetSprite("ui/surfaces/" + As<std::string>(node, value));
    if (!image->GetSprite().Get())
      node.reading.Report(fmt::format("there is no surface \"{}\"", value.AsString()));
  }
}

void Style(Node node, const Json& value) {
  if (auto* button = node.object.GetComponent<Button>())
    Theme::Apply(*button, As<Theme::ButtonStyle>(node, value));
  else if (Text* text = LabelOf(node))
    Theme::Apply(*text, As<Theme::TextStyle>(node, value));
}

void Tint(Node node, const Json& value) {
  const std::optional<Color> color = Theme::ColorNamed(value.AsString());
  // The colour is checked first, so a bad one does not leave a new Image behind on an object
  // without a graphic.
  if (!color) return node.reading.Mismatch("a colour of the palette or \"#RRGGBB\"", value);
  if (Graphic* graphic = GraphicOf<Graphic>(node)) graphic->SetColor(*color);
}

void Label(Node node, const Json& key) {
  if (Text* text = LabelOf(node)) ShowKey(*text, As<LocalizationKey>(node, key));
}

void Fit(Node node, const Json& value) {
  Text* text = LabelOf(node);
  if (!text) return;
  text->SetBestFit(As<bool>(node, value));
  // Fitting and wrapping exclude each other: true gives one unwrapped text that ends in an
  // ellipsis if it is still too long, false gives a wrapped text that may run over its edge.
  text->SetWrap(!text->BestFit());
  text->SetOverflow(text->BestFit() ? Text::Overflow::Ellipsis : Text::Overflow::Show);
}

void CheckFrame(Node node, const Json& value) {
  // This only checks the value and builds no frame.
  if (As<Frame>(node, value) != Frame::Dialog && !node.isRoot)
    node.reading.Report("only a dialog can stand below the top of the file");
}

// The part of this name, if it has a T. It then counts as placed.
template <class T>
SceneObject* TakePart(Node node, const Json& name) {
  Blueprint::Part* part = node.blueprint.Find(name.AsString());
  // Finding nothing is not reported, since the same value can be something else: Title then reads
  // it as a localization key, and Close as true or false.
  if (!part || !part->object->GetComponent<T>()) return nullptr;
  part->placed = true;
  Undress(*part->object);
  return part->object.Get();
}

void Title(Node node, const Json& value) {
  if (!node.frame || node.frame->kind == Frame::None)
    return node.reading.Report("only a dialog or a page has a title");
  if (SceneObject* part = TakePart<Text>(node, value)) return node.frame->UseAsTitle(*part);
  // An empty title would only push the tabs in the header aside.
  if (node.frame->title || !value.AsString().empty())
    ShowKey(node.frame->Title(), As<LocalizationKey>(node, value));
}

void Close(Node node, const Json& value) {
  // Outside a dialog the key is passed over without a report, unlike "title".
  if (!node.frame || node.frame->kind != Frame::Dialog) return;
  if (SceneObject* part = TakePart<Button>(node, value)) return node.frame->UseAsClose(*part);
  const bool shown = As<bool>(node, value);
  if (node.frame->close) node.frame->close->SetActive(shown);
}

// An object that is hidden at the moment stays hidden.
void Touch(Node node, const Json& value) {
  Graphic* graphic = node.object.GetComponent<Graphic>();
  // Only an object without a graphic goes through GraphicOf, which would also enable a graphic
  // that was switched off.
  if (graphic || (graphic = GraphicOf<Graphic>(node)))
    graphic->SetCatchesTouches(As<bool>(node, value));
}

// A name, an object with a "name" and the fields of the clip that differ, or a list of these.
void Animate(Node node, const Json& value) {
  // Each item of a list adds a clip of its own, in the order of the list. The recursion ends
  // because a value that is not a list has no items.
  for (const Json& item : value.Items()) Animate(node, item);
  if (value.IsArray()) return;
  Json fields = Named(node, Service<LayoutLibrary>().Animations(), "animation",
                      value.IsObject() ? value["name"] : value);
  // The node's own fields are laid over those of the named animation; "name" served only for the
  // lookup and is left out of the clip.
  for (const auto& [key, field] : value.Members()) {
    if (key != "name") fields.Set(key, field);
  }
  Keyframes::Clip clip{.state = Keyframes::kShown};
  node.reading.Read(clip, fields);
  node.object.GetOrAddComponent<Keyframes>().clips.push_back(std::move(clip));
}

void Rest(Node node, const Json& value) {
  if (value.AsString() != "hide") node.reading.Mismatch("\"hide\"", value);
}

// The fields of the component that the object was made for.
void Set(Node node, const Json& fields) {
  const auto& components = node.object.Components();
  // A new node gets its size before its picture or text.
  const bool hasGraphic = node.object.GetComponent<Graphic>();
  // Takes the first component that is neither the RectTransform nor, if there is a graphic, a
  // LayoutElement. From RectTransform, LayoutElement and Image it picks the Image; without the
  // Image it picks the LayoutElement.
  const auto main = std::ranges::find_if(components, [&](const auto& c) {
    return !dynamic_cast<RectTransform*>(c.get()) &&
           !(hasGraphic && dynamic_cast<LayoutElement*>(c.get()));
  });
  if (node.isRoot)
    ReadFields(node.blueprint.component, fields, node.reading);
  else if (main != components.end())
    ReadFields(**main, fields, node.reading);
  else
    node.reading.Report("the object has no component");
}

void Components(Node node, const Json& list) {
  std::vector<Problem> problems;
  // For the root, the components belong on the blueprint's own object, because node.object may be
  // the panel of a frame.
  ReadObject(node.isRoot ? node.blueprint.component.Object() : node.object,
             Json::Object{{"components", WithPalette(list)}}, problems);
  const std::string path = node.reading.Path();
  // ReadObject names its problems from the wrapper object made above, so that leading word is cut
  // off: "components[1].x" becomes "[1].x" behind the node's path. A path shorter than that word
  // would make substr throw.
  for (Problem& problem : problems)
    node.reading.Report(path + problem.path.substr(std::string_view("components").size()),
                        std::move(problem.message));
}

void Intend(Node node, const Json& flaws) {
  SceneObject& object = node.isRoot ? node.blueprint.component.Object() : node.object;
  if (!flaws.IsArray()) return node.reading.Mismatch("a list of flaws", flaws);
  // The Intended component is added inside the loop, so an empty list adds none.
  for (const Json& flaw : flaws.Items())
    object.GetOrAddComponent<Intended>().flaws.push_back(As<Flaw>(node, flaw));
}

// clang-format off
constexpr LayoutProperty kProperties[] = {
    {"frame", CheckFrame}, {"title", Title}, {"close", Close}, {"rest", Rest, true},
    {"content", Content}, {"scroll", Scroll},
    {"column", Group<MakeColumn>}, {"row", Group<MakeRow>}, {"flow", Group<MakeFlow>}, {"grid", Grid},
    {"pad", [](Node n, const Json& v) { GroupOf(n).SetPadding(AsGap<Padding>(n, v)); }},
    {"size", [](Node n, const Json& v) { Want(n.object, AsSize(n, v)); }},
    {"width", Extent<Axis::Horizontal>}, {"height", Extent<Axis::Vertical>}, {"grow", Grow},
    {"panel", Panel}, {"style", Style}, {"text", Label},
    {"icon", [](Node n, const Json& v) { Picture(n, Theme::Icon(As<std::string>(n, v))); }},
    {"sprite", [](Node n, const Json& v) { Picture(n, As<std::string>(n, v)); }},
    {"color", Tint}, {"align", Align}, {"fit", Fit}, {"at", At},
    {"offset", [](Node n, const Json& v) { RectOf(n.object).SetAnchoredPosition(As<Vector2>(n, v)); }},
    {"fill", [](Node n, const Json& v) { Loosen(n.object).Stretch(AsGap<Padding>(n, v)); }},
    {"turn", [](Node n, const Json& v) { n.object.SetLocalEulerAngles({0, 0, As<float>(n, v)}); }},
    {"touch", Touch}, {"animate", Animate},
    {"order", [](Node n, const Json& v) { n.object.GetOrAddComponent<Canvas>().SetSortingOrder(As<int>(n, v)); }},
    {"hidden", [](Node n, const Json& v) { if (!n.isRoot) n.object.SetActive(!As<bool>(n, v)); }},
    {"intended", Intend}, {"set", Set}, {"components", Components},
};
// clang-format on

}  // namespace

SceneObject& LayoutNode::Holder() const {
  // This is asked anew on each call, so properties applied after "scroll" reach the content
  // without the node having to change.
  auto* view = body.GetComponent<ScrollView>();
  return view ? view->Content().Object() : body;
}

std::span<const LayoutProperty> LayoutProperties() { return kProperties; }

std::optional<size_t> LayoutPropertyIndex(std::string_view key) {
  static const std::unordered_map<std::string_view, size_t> kIndices = [] {
    std::unordered_map<std::string_view, size_t> indices;
    // The index is the map's size before the insertion, which equals the position in kProperties
    // only while all names there differ. A repeated name would not be inserted, and each later
    // index would be one too low.
    for (const LayoutProperty& property : kProperties)
      indices.emplace(property.name, indices.size());
    return indices;
  }();
  const auto found = kIndices.find(key);
  return found != kIndices.end() ? std::optional(found->second) : std::nullopt;
}

void ReadFields(Component& component, const Json& fields, Reading& reading) {
  const ComponentClass& kind = ComponentClass::Of(component);
  Json values = WithPalette(fields);
  // Not every colour field says so in its name.
  for (const Field& field : kind.type->fields(kind.cast(component))) {
    // For a list the type of its items decides, so a list of colours can use palette names too.
    // This covers the component's own fields; inside nested records only the key names tell.
    const Type& type =
        field.type().kind == Type::Kind::List ? field.type().element() : field.type();
    if (const Json* value = type.Is<Color>() ? values.Find(field.name) : nullptr)
      values.Set(std::string(field.name), WithPalette(*value, true));
  }
  reading.Read(*kind.type, kind.cast(component), values);
}

}  // namespace ui
