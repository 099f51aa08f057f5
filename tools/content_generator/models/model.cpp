/*
 * Turns models into Json: AddMesh stores the shapes under a path and returns a renderer that
 * refers to it by that path, and Node wraps such components into an object. Both keep the output
 * small by leaving out defaults.
 */
#include "content_generator/models/model.h"

#include "engine/fields/mapping.h"

namespace ContentGenerator {
namespace {

Json WithoutDefaults(const Shape& shape) {
  // Compares with a fresh Shape, so whoever reads the mesh must start from the same defaults.
  const Json defaults = WriteJson(Shape{});
  Json stored = WriteJson(shape);
  std::erase_if(stored.MakeObject(),
                [&](const JsonMember& field) { return field.value == defaults[field.key]; });
  return stored;
}

}  // namespace

Json Triple(Vector3 vector) { return Json::Array{vector.x, vector.y, vector.z}; }

Json AddMesh(Output& output, const std::string& path, const Model& model) {
  Json shapes;
  for (const Shape& shape : model) shapes.Add(WithoutDefaults(shape));
  output.Add(path, Json::Object{{"shapes", shapes}});
  return Json::Object{{"type", "MeshRenderer"}, {"_mesh", path}};
}

Json Node(std::string name, Vector3 position, Json::Array components, Json::Array children) {
  Json node = Json::Object{{"name", std::move(name)}};
  if (position != Vector3(0)) node.Set("position", Triple(position));
  if (!components.empty()) node.Set("components", std::move(components));
  if (!children.empty()) node.Set("children", std::move(children));
  return node;
}

}  // namespace ContentGenerator
