// A window with one item for each entry of a list of definitions. The items are made once, a frame
// after the window is created.
#pragma once

#include "core/types/unique_id.h"
#include "core/types/uniquely_identified_list.h"
#include "core/utils/scene_objects.h"
#include "ui/window.h"

class ListItemBase : public ui::Widget {
 public:
  bool Selected() const { return _selected; }
  virtual void Refresh() = 0;
  // The rank that the item shows, if it is a rank's card.
  virtual std::optional<UniqueId> RankId() const { return std::nullopt; }

 protected:
  bool _selected = false;
  FIELDS(_selected)
};

template <class T>
class ListItem : public ListItemBase {
 public:
  void SetUp(T data) {
    _data = std::move(data);
    _hasData = true;
    Refresh();
  }
  void Refresh() final {
    if (_hasData) Configure(_data);
  }

 protected:
  virtual void Configure(const T& data) = 0;

  T _data{};

 private:
  bool _hasData = false;
};

class ListWindowBase : public GameScreen::Window {
 public:
  void Show() override;
  void Refresh();

  // Makes the next snap go to the card of this rank.
  void JumpData(UniqueId rankId, bool isJumprank);
  // Scrolls to that card, or else to the selected item, or else to the first.
  void SnapToSelected();
  void SnapTo(const ListItemBase& item);

 protected:
  void OnCreated() override;
  virtual void AddItems(SceneObject& content) = 0;

  Ref<RectTransform> _content;
  Ref<ScrollView> _scrollRect;
  Ref<SceneObject> LoadPanel;

 private:
  void InitListWindow();
  std::vector<ListItemBase*> Items() const;
  Routine ScrollTo(Ref<RectTransform> item);

  std::optional<UniqueId> _jumpRank;
  FIELDS_AND(GameScreen::Window, _content, _scrollRect, LoadPanel)
};

template <class T, std::derived_from<ListItem<T>> IT>
class ListWindow : public ListWindowBase {
 protected:
  virtual const UniquelyIdentifiedList<T>& GetAll() const = 0;

  Template<IT> _listItem;

 private:
  void AddItems(SceneObject& content) final {
    for (const T& entry : GetAll()) Utils::InstantiateListItem(*_listItem, content).SetUp(entry);
  }
  FIELDS_AND(ListWindowBase, _listItem)
};
