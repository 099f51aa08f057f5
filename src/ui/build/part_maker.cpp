/*
 * Gives the empty fields of a blueprint's component something to start with. Run goes through the
 * fields, and Fill picks the treatment by the kind of type, calling itself for lists and records,
 * so that names such as "rows[0].icon" arise on the way. References become new objects, entered in
 * the blueprint's parts; lists gather theirs in a group. Finally Wire runs with this maker as its
 * builder, and can call back for further siblings and controls.
 */
#include "ui/build/part_maker.h"

#include "engine/animation/curve.h"
#include "engine/audio/audio_clip.h"
#include "engine/graphics/material.h"
#include "ui/build/arrange.h"
#include "ui/build/lineage.h"
#include "ui/build/part_names.h"
#include "ui/window.h"

namespace ui {
namespace {

// The number of entries that an empty list gets.
constexpr size_t kListLength = 3;

bool IsOwned(const Type& type) {
  // Links are left out: they point to something that exists elsewhere, and Connect looks them up.
  return type.kind == Type::Kind::Reference && type.role != Type::Role::Link;
}

const ComponentClass* ClassToBuild(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> kStandIns[] = {
      {"Graphic", "Image"},
      {"Control", "Button"},
      {"LayoutGroup", "VerticalLayout"},
      {"LinearLayout", "VerticalLayout"}};
  // General classes are swapped for one that can be created, so a field of type Graphic gets an
  // Image. The result is null for a name that is not registered or has no create function.
  for (const auto& [general, special] : kStandIns) {
    if (name == general) name = special;
  }
  const ComponentClass* kind = ComponentClass::Find(name);
  return kind && kind->create ? kind : nullptr;
}

template <class T>
T* IfEmpty(const Type& type, void* value) {
  // Gives the value only if its type is T and it still equals a fresh T. Anything already set
  // gives null and is so left alone.
  return type.Is<T>() && *static_cast<T*>(value) == T() ? static_cast<T*>(value) : nullptr;
}

template <class T>
Asset<T> Named(std::shared_ptr<T> resource, const std::string& name) {
  resource->name = name;
  return resource;
}

void FillValue(const Type& type, void* value, const std::string& name) {
  if (auto* key = IfEmpty<LocalizationKey>(type, value)) *key = name;
  if (auto* sprite = IfEmpty<Asset<Sprite>>(type, value)) *sprite = StandInSprite(name);
  if (auto* curve = IfEmpty<Curve>(type, value)) *curve = Curve::Linear(0, 0, 1, 1);
  // The clip holds a single sample of zero, so it is silent.
  if (auto* clip = IfEmpty<Asset<AudioClip>>(type, value))
    *clip = Named(std::make_shared<AudioClip>(std::vector<float>(1)), name);
  if (auto* material = IfEmpty<Asset<Material>>(type, value)) {
    // The name of the field decides: one with the word "bw", "grey" or "gray" gets the theme's
    // grey material.
    const bool grey = PartName(name).Has({"bw", "grey", "gray"});
    *material = grey ? Theme::Grey() : Named(std::make_shared<Material>("Transparent"), name);
  }
}

}  // namespace

void PartMaker::Run() {
  Component& component = _blueprint.component;
  auto* wired = dynamic_cast<IWired*>(&component);
  // Defaults must run before the fields are filled, since only empty ones are touched; Wire must
  // run after, when the parts exist.
  if (wired) wired->Defaults();
  void* record = ComponentClass::Of(component).cast(component);
  for (const Field& field : Lineage::Of(component).fields)
    Fill(field.type(), field.In(record), std::string(field.name));
  Wiring wiring(component, this);
  if (wired) wired->Wire(wiring);
}

void PartMaker::Fill(const Type& type, void* value, const std::string& name) {
  // A link matches none of these branches and stays empty.
  if (IsOwned(type)) {
    FillReference(type, *static_cast<AnyRef*>(value), name);
  } else if (type.kind == Type::Kind::List) {
    FillList(type, value, name);
  } else if (type.kind == Type::Kind::Value) {
    FillValue(type, value, name);
  } else if (type.kind == Type::Kind::Record) {
    for (const Field& field : type.fields(value))
      Fill(field.type(), field.In(value), fmt::format("{}.{}", name, field.name));
  }
}

void PartMaker::FillList(const Type& type, void* list, const std::string& name) {
  const Type& element = type.element();
  // Only lists whose entries can be made up are lengthened; an empty list of numbers, for
  // instance, stays empty. A list that already has entries keeps its length.
  const bool guessable =
      IsOwned(element) || element.Is<LocalizationKey>() || element.Is<Asset<Sprite>>();
  if (guessable && type.size(list) == 0) type.resize(list, kListLength);
  // Parts from this index on were made by this list. Keys and pictures make none, and then no
  // group is added.
  const size_t firstPart = _blueprint.parts.size();
  for (size_t i = 0; i < type.size(list); ++i)
    Fill(element, type.at(list, i), fmt::format("{}[{}]", name, i));
  if (_blueprint.parts.size() > firstPart) Gather(firstPart, name);
}

// The entries of a list stand together in an object named like it.
void PartMaker::Gather(size_t firstPart, const std::string& name) {
  SceneObject& group = AddPart(_blueprint.component.Object(), name).Object();
  // The first entry's slot speaks for the whole list: texts and wide parts are stacked in a
  // column, others flow.
  const Slot slot = _blueprint.parts[firstPart].slot;
  slot == Slot::Texts || slot == Slot::Wide ? MakeColumn(group, Theme::kGap)
                                            : MakeFlow(group, Theme::kGap);
  for (Blueprint::Part& entry : std::span(_blueprint.parts).subspan(firstPart)) {
    // Entries already placed stay where they are. With a list inside a list, the inner entries
    // were marked by the inner Gather, so only the inner group, not yet placed, moves into the
    // outer one.
    if (std::exchange(entry.placed, true)) continue;
    entry.object->SetParent(&group);
    Widen(*entry.object);
  }
  // The group is added after the loop, because push_back may move the parts that the span points
  // to. It is itself unplaced, so an outer list or the layout can still place it.
  _blueprint.parts.push_back({name, &group, slot >= Slot::Unseen ? Slot::Items : slot});
}

void PartMaker::FillReference(const Type& type, AnyRef& field, const std::string& name) {
  if (field) return;
  // An optional part remembers the address of its field.
  Blueprint::Part part{.name = name,
                       .optional = type.role == Type::Role::Optional ? &field : nullptr};
  const bool wantsObject = type.target() == TypeName<SceneObject>();
  if (wantsObject || type.target() == TypeName<RectTransform>()) {
    RectTransform& rectangle = AddPart(_blueprint.component.Object(), name);
    part.object = &rectangle.Object();
    part.slot = DressPlain(*part.object, _blueprint.IsNamed(name));
    field = wantsObject ? AnyRef(part.object) : AnyRef(&rectangle);
  } else {
    const ComponentClass* kind = ClassToBuild(type.target());
    // The maker sets the slot through the reference. If it makes nothing, the field stays empty
    // and no part is listed.
    Component* made = kind ? _make(*kind, name, part.slot) : nullptr;
    if (!made) return;
    part.object = &made->Object();
    field = made;
  }
  const bool isTemplate = type.role == Type::Role::Template;
  // Templates and windows start hidden; other parts are switched on.
  part.object->SetActive(!isTemplate && !part.object->GetComponent<GameScreen::Window>());
  part.isTemplate = isTemplate;
  _blueprint.parts.push_back(std::move(part));
}

void PartMaker::AddSibling(const std::string& className) {
  SceneObject& object = _blueprint.component.Object();
  const ComponentClass* kind = ClassToBuild(className);
  if (!kind) throw InvalidOperationError(className + " is no registered class that can be made");
  const auto isOne = [&](const auto& component) {
    // The test uses the name that was asked for, not its replacement: for "Graphic" an existing
    // Text is enough, and only without any graphic is an Image added.
    return ComponentClass::Find(className)->cast(*component) != nullptr;
  };
  if (std::ranges::none_of(object.Components(), isOne)) object.AddComponent(kind->create());
}

void PartMaker::AddControl(std::string_view name) {
  // A part of that name made from a field serves as the control, so Wire does not get a second
  // one.
  if (_blueprint.Find(name)) return;
  SceneObject& object = AddPart<Button>(_blueprint.component.Object(), std::string(name)).Object();
  _blueprint.parts.push_back({object.name, &object, *DressStock(object)});
}

}  // namespace ui
