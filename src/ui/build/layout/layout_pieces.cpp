/*
 * Replaces nodes that name pieces with the content of those pieces, so that the result holds plain
 * nodes. ExpandPieces starts at the root. Expand handles a node's children first, then has
 * Instance fill in the parameters of each named piece and expand the outcome in turn. LayNodeOver
 * joins the pieces in the order of their list and lays the node's own keys over them last, so that
 * these win. Problems go to the Reading, and the expansion carries on after them.
 */
#include "ui/build/layout/layout_pieces.h"

#include "engine/world/world.h"
#include "ui/build/layout/layout_library.h"

namespace ui {
namespace {

constexpr size_t kDeepestNesting = 12;

// Objects under "set" and "animate" are values of the node, so they are neither searched for
// children nor expanded.
bool IsChildNode(const JsonMember& member) {
  return member.value.IsObject() && member.key != "set" && member.key != "animate";
}

bool IsGroupKey(std::string_view key) {
  return key == "row" || key == "column" || key == "flow" || key == "grid";
}

// The topmost node at or below `root` that has a child of this name.
Json* FindParentOf(Json& root, std::string_view name) {
  // Breadth first, so that of two children with the same name the upper one is found. The pointers
  // stay valid because the search adds and removes nothing.
  std::vector<Json*> queue{&root};
  for (size_t i = 0; i < queue.size(); ++i) {
    for (JsonMember& member : queue[i]->MakeObject()) {
      if (!IsChildNode(member)) continue;
      if (member.key == name) return queue[i];
      queue.push_back(&member.value);
    }
  }
  return nullptr;
}

// A second component of a type changes the fields of the first.
void LayComponentOver(Json::Array& components, const Json& component) {
  const auto known = std::ranges::find_if(
      components, [&](const Json& other) { return other["type"] == component["type"]; });
  if (known == components.end()) return components.push_back(component);
  for (const auto& [field, value] : component.Members()) known->Set(field, value);
}

void LayPropertyOver(Json& node, const std::string& key, Json value) {
  if (key == "components") {
    for (const Json& component : value.Items())
      LayComponentOver(node.Member(key).MakeArray(), component);
  } else if (key == "set") {
    for (const auto& [field, setting] : value.Members()) node.Member(key).Set(field, setting);
  } else {
    // A node keeps one kind of group: a "column" laid over a piece with a "row" takes the row
    // away, where otherwise both would remain.
    if (IsGroupKey(key))
      std::erase_if(node.MakeObject(), [](const JsonMember& old) { return IsGroupKey(old.key); });
    node.Set(key, std::move(value));
  }
}

// A child of the piece, however deep, is changed by an object, renamed by a text, dropped by null.
void LayNodeOver(Json& node, Json changes) {
  // The first piece meets an empty node and becomes its content as it is.
  if (node.Members().empty()) return void(node = std::move(changes));
  Json::Object added;  // Added last, so that a later key is not taken for one of their children.
  for (JsonMember& change : changes.MakeObject()) {
    auto& [key, value] = change;
    // An existing child goes before a property of the same name. Where there is no such child, an
    // object becomes a new child and any other value a property.
    Json* parent = FindParentOf(node, key);
    if (!parent && IsChildNode(change))
      added.push_back(std::move(change));
    else if (!parent)
      LayPropertyOver(node, key, std::move(value));
    else if (value.IsString())
      std::ranges::find(parent->MakeObject(), key, &JsonMember::key)->key = value.AsString();
    else if (value.IsObject())
      LayNodeOver(parent->Member(key), std::move(value));
    else
      parent->Remove(key);
  }
  for (auto& [key, child] : added) node.Set(key, std::move(child));
}

class PieceExpansion {
 public:
  PieceExpansion(const Json& localPieces, Reading& reading)
      : _localPieces(localPieces), _reading(reading) {}

  // Splits the node into piece names, "$" arguments and its own keys. Children among the own keys
  // are expanded before they are laid over the pieces.
  Json Expand(Json node) {
    Json own = Json::Object{}, arguments = Json::Object{};
    std::optional<Json::Array> names;
    for (JsonMember& member : node.MakeObject()) {
      auto& [key, value] = member;
      if (key == "pieces") continue;
      if (key == "piece") {
        names = value.IsArray() ? std::move(value.MakeArray()) : Json::Array{std::move(value)};
        continue;
      }
      Reading::Inside inside(_reading, key);
      if (key.starts_with('$'))
        arguments.Set(key, std::move(value));
      else
        own.Set(key, IsChildNode(member) ? Expand(std::move(value)) : std::move(value));
    }
    // Done for a node without a piece too: nothing can take its arguments then, so each one is
    // reported.
    RefuseUnknownArguments(arguments, names.value_or(Json::Array()));
    if (!names) return own;

    Reading::Inside inside(_reading, "piece");
    Json whole = Json::Object{};
    for (const Json& name : *names) LayNodeOver(whole, Instance(name.AsString(), arguments));
    LayNodeOver(whole, std::move(own));
    return whole;
  }

 private:
  // A piece defined in the layout itself hides a shared one of the same name.
  const Json& Definition(std::string_view name) const {
    const Json* local = _localPieces.Find(name);
    return local ? *local : Service<LayoutLibrary>().Pieces()[name];
  }

  void RefuseUnknownArguments(const Json& arguments, const Json::Array& names) {
    for (const JsonMember& argument : arguments.Members()) {
      const bool taken = std::ranges::any_of(names, [&](const Json& name) {
        const Json& piece = Definition(name.AsString());
        // An unknown piece takes any argument, so that Instance reports the missing piece without
        // a further report for each argument.
        return piece.IsNull() || piece["params"].Contains(argument.key);
      });
      Reading::Inside inside(_reading, argument.key);
      if (!taken) _reading.Report("the node's piece has no such parameter");
    }
  }

  Json Instance(const std::string& name, const Json& arguments) {
    const Json& piece = Definition(name);
    // Twelve pieces can be open inside one another, and the next is refused. This is what ends the
    // recursion of a piece that contains itself.
    if (!piece.IsObject() || _depth == kDeepestNesting) {
      _reading.Report(piece.IsObject() ? fmt::format("the piece \"{}\" contains itself", name)
                                       : fmt::format("there is no piece \"{}\"", name));
      return {};
    }
    // Starts from the declared defaults: with "$gap": 8 in "params", a node that gives "$gap": 12
    // gets 12, and one that gives none gets 8.
    Json values = piece["params"];
    for (auto& [parameter, value] : values.MakeObject()) {
      if (const Json* given = arguments.Find(parameter)) value = *given;
    }
    ++_depth;
    // Filled before it is expanded, so that a piece can hand its parameters on as arguments to the
    // pieces inside it.
    Json instance = Expand(Filled(piece, values));
    --_depth;
    return instance;
  }

  // "$color" becomes the parameter's value, and "$color/40" that text with "/40" behind it.
  Json FilledText(const std::string& text, const Json& values) {
    if (!text.starts_with('$')) return text;
    const size_t end = std::min(text.find('/'), text.size());
    const Json* value = values.Find(text.substr(0, end));
    if (!value) _reading.Report(fmt::format("the piece does not declare \"{}\"", text));
    // Null even with a suffix, so that the key is left out instead of getting a bare "/40".
    if (!value || value->IsNull()) return {};
    // Alone, a parameter keeps its type, such as a number or an object. With a suffix, the result
    // is text.
    return end == text.size() ? *value : Json(value->AsString() + text.substr(end));
  }

  // A key whose parameter is null is left out, and so is a node whose "if" is null or false.
  Json Filled(const Json& json, const Json& values) {
    if (json.IsString()) return FilledText(json.AsString(), values);
    if (json.IsArray()) {
      Json items = Json::Array{};
      for (const Json& item : json.Items()) items.Add(Filled(item, values));
      return items;
    }
    if (!json.IsObject()) return json;
    Json node = Json::Object{};
    for (const auto& [key, value] : json.Members()) {
      if (key == "params") continue;
      Json filled = Filled(value, values);
      if (key == "if" && (filled.IsNull() || !filled.AsBool(true))) return {};
      // A null written in the piece itself stays, because LayNodeOver drops a child on it. Only a
      // null that came from filling leaves the key out.
      if (key != "if" && (!filled.IsNull() || value.IsNull())) node.Set(key, std::move(filled));
    }
    return node;
  }

  const Json& _localPieces;
  Reading& _reading;
  size_t _depth = 0;
};

}  // namespace

Json ExpandPieces(Json layout, Reading& reading) {
  if (!layout.IsObject()) return layout;
  // A copy, since Expand takes over the layout while the definitions are needed until it returns.
  const Json localPieces = layout["pieces"];
  return PieceExpansion(localPieces, reading).Expand(std::move(layout));
}

}  // namespace ui
