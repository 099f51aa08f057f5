#include "engine/canvas/controls/stock_controls.h"

#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/touch_area.h"
#include "engine/canvas/graphics/vector_art.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"

namespace engine::Stock {
namespace {

constexpr float kMargin = 12, kMarkSide = 28, kTrackHeight = 8, kRowHeight = 44;

struct Shapes {
  static std::shared_ptr<Sprite> Of(VectorShape shape, float border = 0) {
    return VectorArt{Vector2(32), Padding::All(border), {std::move(shape)}}.ToSprite();
  }

  std::shared_ptr<Sprite> box = Of({.box = {0, 0, 32, 32}, .radius = 8}, 10);
  std::shared_ptr<Sprite> knob = Of({.circle = {16, 16, 15}});
  std::shared_ptr<Sprite> check = Of({.line = {{8, 17}, {14, 23}, {24, 10}}, .width = 4});
  std::shared_ptr<Sprite> arrow = Of({.line = {{9, 13}, {16, 20}, {23, 13}}, .width = 3});
};

Image& Paint(SceneObject& object, const Asset<Sprite>& sprite, Color color) {
  Image& image = object.GetOrAddComponent<Image>();
  image.SetSprite(sprite);
  image.SetColor(color);
  return image;
}

RectTransform& AddPicture(SceneObject& parent, std::string name, const Asset<Sprite>& sprite,
                          Color color) {
  RectTransform& part = AddPart(parent, std::move(name));
  Paint(part.Object(), sprite, color);
  part.Stretch();
  return part;
}

Text& AddLabel(SceneObject& parent, std::string name, const Look& look, std::string text,
               Padding margin) {
  Text& label = AddPart<Text>(parent, std::move(name));
  label.SetText(std::move(text));
  label.SetColor(look.text);
  label.SetFontSize(look.fontSize);
  label.SetAlignment(Alignment::MiddleLeft);
  label.Rectangle().Stretch(margin);
  return label;
}

// Shrinks before it is cut.
Text& Fitted(Text& label) {
  label.SetBestFit(true);
  label.SetBestFitRange(label.FontSize() * 7 / 10, label.FontSize());
  label.SetOverflow(Text::Overflow::Ellipsis);
  return label;
}

// Of a fixed height, across the parent's middle, top (1) or bottom (0).
void Band(RectTransform& part, float anchor, float pivot, float height, float margin = 0) {
  part.SetAnchors({0, anchor}, {1, anchor});
  part.SetPivot({0.5f, pivot});
  part.SetSizeDelta({-2 * margin, height});
}

RectTransform& AddOptionList(SceneObject& object, const Look& look) {
  RectTransform& list = AddPicture(object, "List", look.box, look.raised);
  Band(list, 0, 1, 6.5f * kRowHeight);
  list.SetAnchoredY(-4);
  ScrollView& view = list.Object().AddComponent<ScrollView>();
  view.movement = ScrollView::Movement::Clamped;

  Toggle& item = AddPart<Toggle>(view.Content().Object(), "Item");
  Band(item.Rectangle(), 1, 1, kRowHeight);
  // A mere tint of the accent, on which the label stays readable.
  const Color chosen = Lerp(look.raised, look.accent, 0.35f);
  item.SetCheckmark(&AddPicture(item.Object(), "Checkmark", look.box, chosen).Object());
  item.Object().AddComponent<TouchArea>();
  Fitted(AddLabel(item.Object(), "Label", look, "", {kMargin, kMargin}));
  return list;
}

}  // namespace

Look::Look() {
  const Shapes& shapes = Service<Shapes>();
  box = shapes.box;
  knob = shapes.knob;
  check = shapes.check;
  arrow = shapes.arrow;
}

Button& MakeButton(SceneObject& object, const Look& look, std::string label) {
  Paint(object, look.box, look.accent);
  Text& text = Fitted(AddLabel(object, "Label", look, std::move(label), {kMargin, kMargin}));
  text.SetAlignment(Alignment::MiddleCenter);
  text.SetStyle(FontStyle::Bold);
  return object.GetOrAddComponent<Button>();
}

Toggle& MakeToggle(SceneObject& object, const Look& look, std::string label) {
  RectTransform& box = AddPicture(object, "Box", look.box, look.well);
  box.Place(Alignment::MiddleLeft, {0, 0}, Vector2(kMarkSide));
  RectTransform& mark = AddPicture(box.Object(), "Checkmark", look.box, look.accent);
  AddPicture(mark.Object(), "Tick", look.check, look.text);
  Fitted(AddLabel(object, "Label", look, std::move(label), {.left = kMarkSide + kMargin}));
  Toggle& toggle = object.GetOrAddComponent<Toggle>();
  toggle.SetCheckmark(&mark.Object());
  return toggle;
}

Slider& MakeSlider(SceneObject& object, const Look& look) {
  if (!object.GetComponent<Graphic>()) object.AddComponent<TouchArea>();
  RectTransform& track = AddPicture(object, "Track", look.box, look.well);
  Band(track, 0.5f, 0.5f, kTrackHeight);
  RectTransform& slide = AddPart(object, "Slide");
  Band(slide, 0.5f, 0.5f, kMarkSide, kMarkSide / 2);
  RectTransform& handle = AddPicture(slide.Object(), "Handle", look.knob, look.text);
  handle.SetSizeDelta({kMarkSide, 0});
  Slider& slider = object.GetOrAddComponent<Slider>();
  slider.SetParts(&AddPicture(track.Object(), "Fill", look.box, look.accent), &handle);
  return slider;
}

InputField& MakeInputField(SceneObject& object, const Look& look, std::string placeholder) {
  Paint(object, look.box, look.well);
  Mask& area = AddPart<Mask>(object, "Area");
  area.Rectangle().Stretch({kMargin, kMargin, 4, 4});
  Text& hint = Fitted(AddLabel(area.Object(), "Placeholder", look, std::move(placeholder), {}));
  hint.SetColor(look.faintText);
  InputField& field = object.GetOrAddComponent<InputField>();
  field.SetParts(&AddLabel(area.Object(), "Label", look, "", {}), &hint);
  return field;
}

Dropdown& MakeDropdown(SceneObject& object, const Look& look) {
  Paint(object, look.box, look.raised);
  Text& caption = Fitted(AddLabel(object, "Caption", look, "", {kMargin, kMarkSide + kMargin}));
  AddPicture(object, "Arrow", look.arrow, look.faintText)
      .Place(Alignment::MiddleRight, {-kMargin / 2, 0}, Vector2(kMarkSide));
  Dropdown& dropdown = object.GetOrAddComponent<Dropdown>();
  dropdown.SetParts(&caption, &AddOptionList(object, look));
  return dropdown;
}

}  // namespace engine::Stock
