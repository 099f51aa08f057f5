#include "ui/build/layout/layout_file.h"

#include <ranges>

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/graphic.h"
#include "engine/world/component_class.h"
#include "ui/build.h"
#include "ui/build/arrange.h"
#include "ui/build/layout/layout_library.h"
#include "ui/build/layout/layout_pieces.h"
#include "ui/build/layout/layout_properties.h"
#include "ui/widget.h"

namespace ui {
namespace {

// Walks the nodes of a file. A key is a part of the class, a property, a field of the class, or a
// child that the node has or is to get.
class LayoutReading final : public Reading {
 public:
  explicit LayoutReading(Blueprint& blueprint)
      : Reading(UnknownKeys::Refuse), _blueprint(blueprint) {}

  void Run(const Json& root) {
    SceneObject& object = _blueprint.component.Object();
    auto& frame = _blueprint.frame;
    if (!frame && IsDialog(root)) _blueprint.body = frame.emplace(object).body;
    Visit({*this, _blueprint, frame ? *frame->panel : object, *_blueprint.body, true,
           frame ? &*frame : nullptr},
          root);
    if (root["rest"].AsString() == "hide") HideRest();
  }

 private:
  void Visit(const LayoutNode& node, const Json& json) {
    if (!json.IsObject()) return Mismatch("an object", json);
    std::vector<const Json*> values(LayoutProperties().size());
    for (const auto& [key, value] : json.Members()) {
      if (const auto index = LayoutPropertyIndex(key); index && !IsPart(key, value))
        values[*index] = &value;
    }
    for (size_t i = 0; i < values.size(); ++i) {
      const LayoutProperty& property = LayoutProperties()[i];
      const Json* value = values[i];
      if (!value) continue;
      Inside inside(*this, property.name);
      if (property.rootOnly && !node.isRoot)
        Report("this belongs at the top of the file");
      else
        property.apply(node, *value);
    }
    for (const auto& [key, value] : json.Members()) VisitMember(node, key, value);
    if (!node.isRoot && !json.Contains("grow")) Widen(node.object);
  }

  void VisitMember(const LayoutNode& node, const std::string& key, const Json& value) {
    if (node.isRoot && !IsPart(key, value) && IsValueField(key) && !IsProperty(key))
      return ReadFields(_blueprint.component, Json::Object{{key, value}}, *this);
    Inside inside(*this, key);
    if (IsPart(key, value)) return VisitPart(node, *_blueprint.Find(key), value);
    if (key == "each") return VisitEach(node, value);
    if (IsProperty(key)) return;
    if (node.frame && node.frame->kind != Frame::None && (key == "Header" || key == "Footer"))
      return VisitObject(key == "Header" ? node.frame->Header() : node.frame->Footer(), value);
    if (SceneObject* child = FindChild(node, key)) return VisitObject(*child, value);
    if (key.empty() || !std::isupper(key[0])) return Report("unknown field");
    VisitObject(AddPart(HolderOf(node), key).Object(), value);
  }

  void VisitObject(SceneObject& object, const Json& json) {
    if (!IsDialog(json)) return Visit({*this, _blueprint, object, object}, json);
    WindowFrame frame(object);
    Visit({*this, _blueprint, object, *frame.body, false, &frame}, json);
  }

  static bool IsDialog(const Json& json) { return json["frame"].AsString() == "dialog"; }

  void VisitPart(const LayoutNode& node, Blueprint::Part& part, const Json& json) {
    if (json.IsNull())
      return part.optional ? part.LeaveOut() : Report("only an optional part can be left out");
    if (node.object.IsChildOf(*part.object)) return Report("a part cannot stand inside itself");
    // The dialog's title and close button stay in its header, unless they are put somewhere.
    const WindowFrame* frame = node.frame;
    const bool inHeader = frame && (part.object == frame->title || part.object == frame->close);
    // An entry that is named in its own list keeps its place there.
    const bool inList =
        !node.isRoot && part.object->Parent() == &node.Holder() && part.name.contains('[');
    if (!inList && !inHeader) {
      part.object->SetParent(&HolderOf(node));
      part.object->SetAsLastSibling();
    }
    part.placed = true;
    if (part.slot == Slot::Unseen && GivesShape(json))
      ElementOf(*part.object).SetIgnoreLayout(false);
    Undress(*part.object);
    VisitObject(*part.object, json);
  }

  void VisitEach(const LayoutNode& node, const Json& json) {
    for (SceneObject* entry : node.Holder().Children()) {
      Undress(*entry);
      VisitObject(*entry, json);
    }
  }

  // An object that shows nothing itself gets a column for its children, unless the layout says
  // otherwise.
  static SceneObject& HolderOf(const LayoutNode& node) {
    SceneObject& holder = node.Holder();
    if (!holder.GetComponent<LayoutGroup>() && !holder.GetComponent<Graphic>())
      MakeColumn(holder, Theme::kGap);
    return holder;
  }

  SceneObject* FindChild(const LayoutNode& node, const std::string& name) const {
    SceneObject* child = node.Holder().Find(name);
    // The parts of a widget are found however deep its own layout has put them.
    if (!child && name.starts_with('_') && !node.isRoot && node.object.GetComponent<IWired>())
      return FindPart(node.object, name);
    // A window's "Stage" holds its frame, which the layout must not change.
    if (child || !node.isRoot || name == "Stage") return child;
    return _blueprint.component.Object().Find(name);
  }

  bool IsPart(std::string_view key, const Json& value) const {
    return _blueprint.Find(key) && (value.IsObject() || value.IsNull() || !IsProperty(key));
  }

  // Parts such as backgrounds and canvas groups take no room in a layout group. They do when the
  // layout gives them a size or children.
  static bool GivesShape(const Json& json) {
    return std::ranges::any_of(json.Members(), [](const JsonMember& member) {
      const std::string& key = member.key;
      return key == "size" || key == "width" || key == "height" || key == "grow" ||
             (member.value.IsObject() && key != "set");
    });
  }

  static bool IsProperty(std::string_view key) { return LayoutPropertyIndex(key).has_value(); }

  bool IsValueField(std::string_view key) const {
    const ComponentClass& kind = ComponentClass::Of(_blueprint.component);
    const std::span<const Field> fields = kind.type->fields(kind.cast(_blueprint.component));
    return std::ranges::find(fields, key, &Field::name) != fields.end();
  }

  // Puts the remaining parts into an invisible group. They stay active, since code may run routines
  // on them.
  void HideRest() {
    CanvasGroup& rest = AddPart<CanvasGroup>(_blueprint.component.Object(), "Rest");
    rest.SetAlpha(0);
    rest.SetBlocksTouches(false);
    Loosen(rest.Object());
    ArrangeRest(_blueprint, rest.Object());
  }

  // A value for a field that refers to an object names one of the parts.
  void ReadReference(const Type& type, AnyRef& reference, const Json& json) override {
    const Blueprint::Part* part = _blueprint.Find(json.AsString());
    SceneObject* object = json.AsString() == "." ? &_blueprint.component.Object()
                          : part                 ? part->object.Get()
                                                 : nullptr;
    if (!object) return Mismatch("the name of a part", json);
    if (type.target() == TypeName<SceneObject>()) return void(reference = object);
    const ComponentClass* kind = ComponentClass::Find(type.target());
    for (const auto& component : object->Components() | std::views::reverse) {
      if (kind && kind->cast(*component)) return void(reference = component.get());
    }
    Report(fmt::format("\"{}\" has no {}", json.AsString(), type.target()));
  }

  Blueprint& _blueprint;
};

// The keys of the nodes, which parts are among. Any other value can be a part's name, too.
void CollectNames(const Json& node, std::set<std::string, std::less<>>& names) {
  for (const auto& [key, value] : node.Members()) {
    if (value.IsObject()) names.insert(key);
    if (value.IsString()) names.insert(value.AsString());
    CollectNames(value, names);
  }
}

}  // namespace

Expected<std::shared_ptr<LayoutFile>> LayoutFile::Decode(std::string_view bytes,
                                                         std::string_view file) {
  Expected<Json> root = Json::Parse(bytes);
  if (!root) return std::unexpected(root.error());
  auto layout = std::make_shared<LayoutFile>();
  layout->_file = file;
  layout->_text = bytes;
  Reading reading;
  layout->_root = ExpandPieces(std::move(*root), reading);
  layout->_expanded = reading.Result(file, bytes);
  CollectNames(layout->_root, layout->_names);
  return layout;
}

std::shared_ptr<LayoutFile> LayoutFile::Find(std::string_view name) {
  const auto layout = Service<Resources>().Load<LayoutFile>(Service<LayoutLibrary>().PathOf(name));
  return layout && !layout->_refused ? layout : nullptr;
}

std::optional<Frame> LayoutFile::FrameKind() const {
  return ParseEnum<Frame>(_root["frame"].AsString(), true);
}

Expected<> LayoutFile::LayOver(Blueprint& blueprint) {
  _refused = !_expanded;
  if (_refused) return _expanded;
  LayoutReading reading(blueprint);
  reading.Run(_root);
  _refused = !reading.Problems().empty();
  return reading.Result(_file, _text);
}

}  // namespace ui
