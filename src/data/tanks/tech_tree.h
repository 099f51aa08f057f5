// A tank's tech tree: nodes that are bought one by one, each after its parent.
#pragma once

#include <span>
#include <vector>

#include "core/types/uniquely_identified_list.h"
#include "data/identified_definition.h"
#include "data/overridable.h"
#include "data/store/buyable_info.h"

// What a node stands for. One with a skill shows the skill's title and picture.
class TechTreeNodeTypeData final : public IdentifiedDefinition, public ITitled, public IThumbnail {
 public:
  const Def<SkillData>& Skill() const { return _skill; }
  std::string Title() const override;
  std::string TitleCn() const;
  Asset<Sprite> Thumbnail() const override;

 private:
  Def<SkillData> _skill;
  Asset<Sprite> _thumbnail;
  LocalizationKey _title;
  FIELDS_AND(IdentifiedDefinition, _skill, _thumbnail, _title)
};

class TechTreeNode : public IOverridable {
 public:
  ::UniqueId UniqueId() const { return _uniqueId; }
  const std::string& Name() const { return _name; }
  int Depth() const { return _depth; }
  const Def<TechTreeNodeTypeData>& Type() const { return _type; }
  Def<SkillData> Skill() const { return _type ? _type->Skill() : nullptr; }
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo info) { _storeInfo.Override(std::move(info)); }

  const TechTreeNode* Parent() const { return _parent; }
  const std::vector<const TechTreeNode*>& Children() const { return _children; }
  const TechTreeNode* Root() const { return Path().back(); }
  // From this node up to its root.
  std::vector<const TechTreeNode*> Path() const;
  // A leaf is a node with a skill, whether it has children or not.
  bool IsLeaf() const { return static_cast<bool>(Skill()); }
  // The leaves below this node.
  std::vector<const TechTreeNode*> Leafs() const;

  void Check(ContentCheck& check) const;

 private:
  friend class TankTechTree;

  std::string _name;
  ::UniqueId _uniqueId;
  int _depth = 0;
  Def<TechTreeNodeTypeData> _type;
  Overridable<BuyableInfo> _storeInfo;
  const TechTreeNode* _parent = nullptr;
  std::vector<const TechTreeNode*> _children;
  FIELDS(_name, _uniqueId, _depth, _type, _storeInfo)
};

class TankTechState;

// `TankData::TechTree`. It is stored flat: a node, then all below it, each with its depth.
class TankTechTree {
 public:
  using Node = TechTreeNode;
  using State = TankTechState;

  TankTechTree() = default;
  // The nodes point at each other.
  TankTechTree(const TankTechTree&) = delete;
  TankTechTree& operator=(const TankTechTree&) = delete;

  // The node, then all below it.
  static std::vector<const Node*> RecurseNode(const Node& node);
  // The node, then its parent, and so on up to its root.
  static std::vector<const Node*> IterateParents(const Node& node) { return node.Path(); }

  const std::vector<const Node*>& Roots() const { return _roots; }
  // Parents come before their children.
  const UniquelyIdentifiedList<const Node*>& AllNodes() const { return _allNodes; }
  // For setting its price; null when there is none.
  Node* Find(UniqueId id);

  // Fills an empty tree: the first type becomes the root, the others its children, with new ids.
  void Plant(std::span<const Def<TechTreeNodeTypeData>> types);
  // Makes the links. A node that is more than one deeper than the one above it becomes a root.
  void OnLoaded();
  void Check(ContentCheck& check) const;

 private:
  std::vector<Node> _nodes;
  std::vector<const Node*> _roots;
  UniquelyIdentifiedList<const Node*> _allNodes;
  FIELDS(_nodes)
};
