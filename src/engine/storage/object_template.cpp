/*
 * Turns trees of scene objects into JSON and back. Reading lays a stored tree over a live one: a
 * first walk finds or adds the objects and components, and a second, matching them by the same
 * rules, fills in the values. Problems are gathered along the way and do not end the walk. Writing
 * goes down the tree once, leaves out default values and gives references as paths from the top.
 * `Decode` joins the steps for a resource: it reads into a new template, then assembles it.
 */
#include "engine/storage/object_template.h"

#include "engine/base/strings.h"
#include "engine/world/component_class.h"

namespace engine {
namespace {

// Two passes: all objects and components are made first, so that a field can name any of them.
class ObjectReading final : public Reading {
 public:
  explicit ObjectReading(SceneObject& top) : Reading(UnknownKeys::Refuse), _top(top) {}

  // The first pass says nothing of what it cannot use, so a problem is reported once, by the
  // second.
  void Run(const Json& stored) {
    Visit(_top, stored);
    _allMade = true;
    Visit(_top, stored);
  }

 private:
  void Visit(SceneObject& object, const Json& stored) {
    if (!stored.IsObject()) return _allMade ? Mismatch("an object", stored) : void();
    for (const auto& [key, value] : stored.Members()) {
      Inside inside(*this, key);
      if (key == "children" || key == "components") {
        if (_allMade && !value.IsArray()) Mismatch("a list", value);
        VisitEntries(object, value, key == "children");
      } else if (_allMade) {
        ReadProperty(object, key, value);
      }
    }
  }

  void VisitEntries(SceneObject& object, const Json& entries, bool children) {
    // Made anew for each list and each pass, so that the second pass can match the same objects
    // again.
    std::set<const Tracked*> taken;
    for (size_t i = 0; const Json& entry : entries.Items()) {
      Inside inside(*this, i++);
      children ? Visit(ChildFor(object, entry, taken), entry)
               : VisitComponent(object, entry, taken);
    }
  }

  // Entries of one name take different children. Over a single child "Wheel", two entries "Wheel"
  // take that child and then add another, since `insert` refuses the one already taken. The second
  // pass finds both and adds nothing.
  static SceneObject& ChildFor(SceneObject& object, const Json& entry,
                               std::set<const Tracked*>& taken) {
    const std::string& name = entry["name"].AsString();
    for (SceneObject* child : object.Children()) {
      if (child->name == name && taken.insert(child).second) return *child;
    }
    SceneObject& added = object.AddChild(name);
    taken.insert(&added);
    return added;
  }

  static Component& ComponentFor(SceneObject& object, const ComponentClass& kind,
                                 std::set<const Tracked*>& taken) {
    for (const auto& component : object.Components()) {
      // The class entry itself is compared, so a component of a derived class with its own entry
      // does not match.
      if (ComponentClass::Find(*component) == &kind && taken.insert(component.get()).second)
        return *component;
    }
    Component& added = object.AddComponent(kind.create());
    taken.insert(&added);
    return added;
  }

  void VisitComponent(SceneObject& object, const Json& entry, std::set<const Tracked*>& taken) {
    const ComponentClass* kind = ComponentClass::Find(entry["type"].AsString());
    // The entry is skipped, and the rest of the tree is still read.
    if (!kind || !kind->create) {
      if (_allMade) Report(fmt::format("\"{}\" is no component class", entry["type"].AsString()));
      return;
    }
    Component& component = ComponentFor(object, *kind, taken);
    if (!_allMade) return;
    // "type" and "enabled" are no fields of the class. Left in, they would count as unknown keys,
    // which this reading refuses.
    Json fields = entry;
    fields.Remove("type");
    if (fields.Remove("enabled")) {
      Inside inside(*this, "enabled");
      component.SetEnabled(Over(true, entry["enabled"]));
    }
    // Must be set before the fields are read: `ReadReference` starts from here for a path without
    // a leading "/".
    _owner = &object;
    Read(*kind->type, kind->cast(component), fields);
  }

  void ReadProperty(SceneObject& object, std::string_view key, const Json& value) {
    if (key == "name") return Read(object.name, value);
    if (key == "tag") return Read(object.tag, value);
    if (key == "layer") return Read(object.layer, value);
    // The transform is reached through getters and setters, so `Over` reads into a copy of the
    // present value, which is then set.
    if (key == "position") return object.SetLocalPosition(Over(object.LocalPosition(), value));
    if (key == "rotation") return object.SetLocalRotation(Over(object.LocalRotation(), value));
    if (key == "scale") return object.SetLocalScale(Over(object.LocalScale(), value));
    if (key != "active") return Report("unknown key");
    // Activating a half-read tree would run its hooks.
    const bool active = Over(true, value);
    // So "active": true at the top changes nothing, while false is applied. Objects below may be
    // activated at once, because the top is still inactive.
    if (!active || &object != &_top) object.SetActive(active);
  }

  template <class T>
  T Over(T value, const Json& json) {
    Read(value, json);
    return value;
  }

  // Runs in the second pass only, so a path may lead to an object that stands later in the file.
  void ReadReference(const Type& type, AnyRef& reference, const Json& json) override {
    if (!json.IsString()) return Mismatch("the path of an object", json);
    const std::vector<std::string_view> parts = Split(json.AsString(), ':');
    SceneObject* object = (parts[0].starts_with('/') ? _top : *_owner).Find(parts[0]);
    if (!object) return Report(fmt::format("there is no object \"{}\"", parts[0]));
    if (type.target() == TypeName<SceneObject>()) return void(reference = object);

    const ComponentClass* needed = ComponentClass::Find(type.target());
    // Without a class after the colon, the field's own class decides. With one, as in
    // "Turret:Music", a component must be of both classes, or it would not fit the field. The
    // first that fits is taken.
    const ComponentClass* picked = parts.size() > 1 ? ComponentClass::Find(parts[1]) : needed;
    for (const auto& component : object->Components()) {
      if (!needed || !picked || !needed->cast(*component) || !picked->cast(*component)) continue;
      return void(reference = component.get());
    }
    Report(fmt::format("\"{}\" has no registered {}", json.AsString(), type.target()));
  }

  SceneObject& _top;
  SceneObject* _owner = nullptr;
  bool _allMade = false;
};

// A reference that leads out of the tree cannot be stored.
Json WriteReference(const AnyRef& reference, const SceneObject& top) {
  auto* component = dynamic_cast<Component*>(reference.Untyped());
  auto* object = component ? &component->Object() : dynamic_cast<SceneObject*>(reference.Untyped());
  if (!object || !object->IsChildOf(top)) return {};
  // Cutting off the top's own path leaves the slash that marks a path from the top: under
  // "Level/Tank", "Level/Tank/Turret" becomes "/Turret".
  const std::string path = object == &top ? "/" : object->Path().substr(top.Path().size());
  return component ? path + ':' + TypeName(typeid(*component)) : path;
}

Json WriteComponent(Component& component, const SceneObject& top) {
  const ComponentClass& kind = ComponentClass::Of(component);
  Json stored = Json::Object{{"type", kind.name}};
  if (!component.Enabled()) stored.Set("enabled", false);
  Json fields = WriteJson(*kind.type, kind.cast(component),
                          [&](const AnyRef& to) { return WriteReference(to, top); });
  // The fields lie flat beside "type" and "enabled", which is why `VisitComponent` takes those two
  // out again.
  for (auto& [key, value] : fields.MakeObject()) stored.Set(key, std::move(value));
  return stored;
}

// Reading leaves alone what has no key, so an omitted default comes back only on an object that
// still has it. Layer 0 is not stored, and an object on layer 8 would stay there.
Json Write(const SceneObject& object, const SceneObject& top) {
  Json stored = Json::Object{{"name", object.name}};
  if (!object.tag.empty()) stored.Set("tag", object.tag);
  if (object.layer != 0) stored.Set("layer", object.layer);
  if (!object.ActiveSelf()) stored.Set("active", false);
  if (object.LocalPosition() != Vector3(0))
    stored.Set("position", WriteJson(object.LocalPosition()));
  if (object.LocalRotation() != Quaternion())
    stored.Set("rotation", WriteJson(object.LocalRotation()));
  if (object.LocalScale() != Vector3(1)) stored.Set("scale", WriteJson(object.LocalScale()));
  for (const auto& component : object.Components())
    stored.Member("components").Add(WriteComponent(*component, top));
  for (SceneObject* child : object.Children()) stored.Member("children").Add(Write(*child, top));
  return stored;
}

}  // namespace

// Adds to the problems that the caller already has. What could be read stays applied, whatever was
// found.
void ReadObject(SceneObject& object, const Json& stored, std::vector<Problem>& problems) {
  ObjectReading reading(object);
  reading.Run(stored);
  problems.insert(problems.end(), reading.Problems().begin(), reading.Problems().end());
}

// Text that is no JSON leaves the object untouched. Problems found later do not: the tree has been
// changed by then.
Expected<> ReadObject(SceneObject& object, std::string_view text, std::string_view file) {
  const Expected<Json> stored = Json::Parse(text);
  if (!stored) return Failure("{}: {}", file, stored.error());
  ObjectReading reading(object);
  reading.Run(*stored);
  return reading.Result(file, text);
}

Json WriteObject(const SceneObject& object) { return Write(object, object); }

void Assemble(SceneObject& object) {
  // The search must include inactive objects, since a tree that was just read is still inactive.
  for (Component* component : object.GetComponentsInChildren<Component>(Search::IncludeInactive)) {
    component->NotifyAssembled();
  }
}

Expected<std::shared_ptr<ObjectTemplate>> ObjectTemplate::Decode(std::string_view bytes,
                                                                 std::string_view file) {
  // The template owns the tree from the start, so the early return below destroys it too. The
  // file's stem is only a first name, as "Heavy" for "tanks/Heavy.json"; a stored "name" replaces
  // it.
  auto loaded = std::make_shared<ObjectTemplate>(
      World::Current().CreateTemplate(std::filesystem::path(file).stem()));
  if (Expected<> read = ReadObject(loaded->Root(), bytes, file); !read)
    return std::unexpected(read.error());
  Assemble(loaded->Root());
  return loaded;
}

ObjectTemplate::~ObjectTemplate() {
  // A part leaves its tree to the template that it belongs to, which `_whole` keeps loaded.
  if (_root && !_whole) _root->DestroyNow();
}

}  // namespace engine
