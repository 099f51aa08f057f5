// The stored form of a tree of scene objects. Every key may be left out:
//
//   {"name": "Tank", "tag": "", "layer": 8, "active": true,
//    "position": [0, 0, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//    "components": [{"type": "Framework.Music", "enabled": true, "_volume": 0.5, "_gun":
//    "Turret/Gun"}], "children": [{"name": "Turret", "children": []}]}
//
// A component's further keys are its fields. A reference is the path of an object, seen from the
// component's own ("." and ".." too) or, after "/", from the top of the tree; "path:Class" picks
// one of several components.
#pragma once

#include "engine/fields/mapping.h"
#include "engine/storage/resources.h"

namespace engine {

// Applies a stored tree to an inactive object: children are matched by name and components
// by class, and what is missing is added. The caller then calls `Assemble`.
void ReadObject(SceneObject& object, const Json& stored, std::vector<Problem>& problems);
// Like the above, from a file's text. An error message names the file, the line and the path.
Expected<> ReadObject(SceneObject& object, std::string_view text, std::string_view file);
Json WriteObject(const SceneObject& object);

// Runs `OnAssembled` throughout a tree that has just been built.
void Assemble(SceneObject& object);

// A stored tree as a resource: `Instantiate(loaded->Root())`.
class ObjectTemplate : public Resource {
 public:
  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<ObjectTemplate>> Decode(std::string_view bytes,
                                                          std::string_view file);

  // Takes over a tree from `World::CreateTemplate`.
  explicit ObjectTemplate(SceneObject& root) : _root(&root) {}
  // A part of another template, which it keeps loaded.
  ObjectTemplate(std::shared_ptr<ObjectTemplate> whole, SceneObject& part)
      : _root(&part), _whole(std::move(whole)) {
    name = part.name;
  }
  ~ObjectTemplate() override;

  SceneObject& Root() const { return *_root; }

 private:
  Ref<SceneObject> _root;
  std::shared_ptr<ObjectTemplate> _whole;
};

}  // namespace engine
