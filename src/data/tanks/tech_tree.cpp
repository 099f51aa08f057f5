/*
 * Builds the tech tree from a flat list of nodes and walks it. `OnLoaded` turns the depths into
 * links between parents and children, then fills the list of all nodes from the roots down.
 * `Plant` makes a small tree from types and passes through the same linking. The walks and lookups
 * by parent or child rely on those links.
 */
#include "data/tanks/tech_tree.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/gear/skill_data.h"

REGISTER_DEFINITION(TechTreeNodeTypeData);

std::string TechTreeNodeTypeData::Title() const {
  return _skill ? _skill->Title() : _title.GetLocalized();
}

std::string TechTreeNodeTypeData::TitleCn() const {
  return _skill ? _skill->TitleCn() : _title.GetLocalizedCn();
}

Asset<Sprite> TechTreeNodeTypeData::Thumbnail() const {
  return _skill ? _skill->Thumbnail() : _thumbnail;
}

std::vector<const TechTreeNode*> TechTreeNode::Path() const {
  std::vector<const TechTreeNode*> path;
  for (const TechTreeNode* node = this; node; node = node->_parent) path.push_back(node);
  return path;
}

std::vector<const TechTreeNode*> TechTreeNode::Leafs() const {
  // The walk begins with this node, so it is removed below even if it has a skill itself.
  std::vector<const TechTreeNode*> nodes = TankTechTree::RecurseNode(*this);
  std::erase_if(nodes,
                [this](const TechTreeNode* node) { return node == this || !node->IsLeaf(); });
  return nodes;
}

void TechTreeNode::Check(ContentCheck& check) const {
  check.NestedId(_uniqueId);
  check.Required("_type", _type);
  // Needs the links, so it is meaningful after `OnLoaded`. It reports a node that became a root
  // although its depth is not 0.
  check.Expect(_parent || _depth == 0, "_depth", "leaves the node without a parent");
  check.Record("_storeInfo", BaseStoreInfo());
}

std::vector<const TechTreeNode*> TankTechTree::RecurseNode(const Node& node) {
  std::vector<const Node*> nodes{&node};
  // Each child's whole branch is added before the next child, which keeps parents ahead of their
  // children.
  for (const Node* child : node.Children())
    std::ranges::copy(RecurseNode(*child), std::back_inserter(nodes));
  return nodes;
}

TechTreeNode* TankTechTree::Find(UniqueId id) {
  const auto found = std::ranges::find(_nodes, id, &Node::UniqueId);
  return found == _nodes.end() ? nullptr : &*found;
}

void TankTechTree::Plant(std::span<const Def<TechTreeNodeTypeData>> types) {
  for (const auto& type : types) {
    Node& node = _nodes.emplace_back();
    node._uniqueId = ::UniqueId::Generate();
    // The new node is already counted: the first sees a size of 1 and gets depth 0, the later ones
    // get depth 1.
    node._depth = _nodes.size() > 1;
    node._type = type;
  }
  // Linking waits until all nodes are in, because growing the vector can move them and leave
  // pointers to them dangling.
  OnLoaded();
}

void TankTechTree::OnLoaded() {
  // Holds the chain of nodes leading to the current one. For depths 0, 1, 2, 1 the last node
  // removes the 2 and the first 1, and finds the 0 as its parent. Links are appended, so this runs
  // once per tree.
  std::vector<Node*> above;
  for (Node& node : _nodes) {
    while (!above.empty() && above.back()->_depth >= node._depth) above.pop_back();
    Node* parent =
        !above.empty() && above.back()->_depth + 1 == node._depth ? above.back() : nullptr;
    node._parent = parent;
    (parent ? parent->_children : _roots).push_back(&node);
    above.push_back(&node);
  }
  // A doubled id is the content check's to name.
  for (const Node* root : _roots) {
    for (const Node* node : RecurseNode(*root)) {
      if (!_allNodes.Contains(node)) _allNodes.Add(node);
    }
  }
}

void TankTechTree::Check(ContentCheck& check) const { check.Records("_nodes", _nodes); }
