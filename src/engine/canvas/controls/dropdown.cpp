#include "engine/canvas/controls/dropdown.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/events/pointer_events.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

namespace engine {

REGISTER_COMPONENT(Dropdown);

namespace {

constexpr int kAboveAllWindows = 30000;
constexpr float kBeyondAnyScreen = 100000;

// An open list covers the screen, so there is only one.
struct OpenedLast {
  Ref<Dropdown> dropdown;
};

}  // namespace

void Dropdown::SetOptions(std::vector<std::string> options) {
  _options = std::move(options);
  Close();
  SetValueSilently(_value);
}

void Dropdown::AddOption(std::string option) {
  _options.push_back(std::move(option));
  SetValueSilently(_value);
}

void Dropdown::SetValue(int index) {
  const int before = _value;
  SetValueSilently(index);
  if (_value != before) Changed.Raise(_value);
}

void Dropdown::SetValueSilently(int index) {
  _value = _options.empty() ? 0 : Clamp(index, 0, _options.size() - 1);
  if (_caption) _caption->SetText(_options.empty() ? "" : _options[_value]);
}

Text* Dropdown::Caption() const { return _caption.Get(); }

void Dropdown::SetParts(Text* caption, RectTransform* list) {
  _caption = caption;
  _list = list;
  if (list) list->SetActive(false);
  SetValueSilently(_value);
}

// The list stands on a sheet that covers the screen, and closes at any tap beside it.
void Dropdown::Open() {
  if (IsOpen() || _options.empty() || !_list || !_list->Object().GetComponentInChildren<Toggle>())
    return;
  Canvas& sheet = AddPart<Canvas>(Object(), "Open list");
  _openList = &sheet.Object();
  Service<OpenedLast>().dropdown = this;
  sheet.SetSortingOrder(kAboveAllWindows);
  sheet.Rectangle().Stretch();
  _openList->AddComponent<PressEvents>().Clicked.Bind(this, &Dropdown::Close);
  _openList->AddComponent<DragEvents>();
  AddPart<TouchArea>(*_openList, "Blocker").Rectangle().SetSize(Vector2(kBeyondAnyScreen));

  RectTransform& list = Instantiate(*_list, _openList.Get());
  FillList(list, *list.Object().GetComponentInChildren<Toggle>());
  list.SetActive(true);
  KeepOnScreen(list);
  if (auto* view = list.Object().GetComponentInChildren<ScrollView>()) {
    view->SetNormalizedPosition(Axis::Vertical, 1 - InverseLerp(0, _options.size() - 1, _value));
  }
}

void Dropdown::Close() {
  if (const Ref sheet = std::exchange(_openList, {})) {
    sheet->SetActive(false);
    sheet->Destroy();
  }
}

bool Dropdown::CloseOpenList() {
  const Ref<Dropdown> last = std::exchange(Service<OpenedLast>().dropdown, {});
  if (!last || !last->IsOpen()) return false;
  last->Close();
  return true;
}

void Dropdown::FillList(RectTransform& list, Toggle& item) {
  SceneObject& content = *item.Object().Parent();
  const float rowHeight = item.Rectangle().Height();
  for (int i = 0; i < std::ssize(_options); ++i) {
    Toggle& row = Instantiate(item, &content);
    row.Object().name = fmt::format("Item {}", i);
    row.Rectangle().SetSpan(Axis::Vertical, i * rowHeight, rowHeight);
    if (auto* label = row.Object().GetComponentInChildren<Text>()) label->SetText(_options[i]);
    row.SetIsOnSilently(i == _value);
    row.Changed.Bind(this, [this, i] {
      Close();
      SetValue(i);
    });
  }
  item.Object().DestroyNow();
  const float height = rowHeight * _options.size();
  RectOf(content).SetHeight(height);
  list.SetHeight(std::min(list.Height(), height));
}

// A list that would leave the screen at the bottom opens upwards.
void Dropdown::KeepOnScreen(RectTransform& list) const {
  if (list.ScreenRect().y >= 0) return;
  list.SetAnchors({list.AnchorMin().x, 1 - list.AnchorMax().y},
                  {list.AnchorMax().x, 1 - list.AnchorMin().y});
  list.SetPivot({list.Pivot().x, 1 - list.Pivot().y});
  list.SetAnchoredY(-list.AnchoredPosition().y);
}

void Dropdown::OnPointerClick(const PointerEvent& event) {
  if (AcceptsInput()) Open();
}

void Dropdown::OnAssembled() {
  Control::OnAssembled();
  SetParts(_caption.Get(), _list.Get());
}

void Dropdown::OnDisabled() {
  Control::OnDisabled();
  Close();
}

}  // namespace engine
