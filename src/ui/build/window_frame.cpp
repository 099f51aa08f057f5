#include "ui/build/window_frame.h"

#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "ui/build/arrange.h"
#include "ui/build/dressing.h"
#include "ui/build/part_names.h"
#include "ui/build/window_motion.h"
#include "ui/window.h"

namespace ui {
namespace {

using Theme::Surface;

constexpr float kDialogWidth = 680, kHeaderHeight = 64, kCloseSide = 48;

SceneObject& AddStretched(SceneObject& parent, std::string name, Padding margin = {}) {
  RectTransform& part = AddPart(parent, std::move(name));
  part.Stretch(margin);
  return part.Object();
}

// It scrolls only when there is too much in it.
SceneObject& MakeBody(SceneObject& view) {
  SceneObject& body = MakeScrolled(view);
  view.GetComponent<ScrollView>()->movement = ScrollView::Movement::Clamped;
  body.name = "Body";
  MakeColumn(body, Theme::kGap).SetPadding(Padding::All(Theme::kMargin));
  return body;
}

void TakePlace(SceneObject*& place, SceneObject& part, SceneObject& header) {
  if (place) place->DestroyNow();
  place = &part;
  part.SetParent(&header);
}

}  // namespace

WindowFrame::WindowFrame(GameScreen::Window& window, Frame kind) {
  SceneObject& root = window.Object();
  RectOf(root).Stretch();
  root.GetOrAddComponent<Canvas>();
  if (kind == Frame::Dialog)
    Paint(AddStretched(root, "Backdrop"), Surface::Plain).SetColor(Theme::kInk.WithAlpha(0.72f));
  SceneObject& stage = AddStretched(root, "Stage");
  WindowMotion::AddTo(root, kind == Frame::Dialog ? &stage : nullptr);

  if (kind == Frame::Dialog) {
    MakeDialog(window, stage);
  } else if (kind == Frame::Page) {
    Paint(stage, Surface::Page);
    panel = &AddStretched(stage, "Frame", {.top = Theme::kTopBarHeight});
    body = &MakeBody(*panel);
  } else {
    panel = body = &AddStretched(stage, "Body");
    MakeColumn(*body, Theme::kGap);
  }
}

void WindowFrame::MakeDialog(GameScreen::Window& window, SceneObject& stage) {
  LayoutGroup& centred = MakeColumn(stage, 0);
  centred.SetChildAlignment(Alignment::MiddleCenter);
  centred.SetPadding(Padding::All(Theme::kMargin));

  panel = &AddPart(stage, "Frame").Object();
  Paint(*panel, Surface::Panel);
  MakeColumn(*panel, 0).SetPadding(Padding::All(2));
  Want(*panel, {kDialogWidth, 0});
  ElementOf(*panel).SetFlexibleHeight(0);

  SceneObject& header = AddPart(*panel, "Header").Object();
  Paint(header, Surface::Header);
  Want(header, {0, kHeaderHeight});
  Widen(header);
  SceneObject& view = AddPart(*panel, "View").Object();
  body = &MakeBody(view);
  Widen(view);
  ElementOf(view).SetFlexibleHeight(1);

  Text& heading = AddText(header, "Title", Theme::TextStyle::Title);

  UseAsTitle(heading.Object());
  if (!window.AllowEscape()) return;
  SceneObject& button = AddPart<Button>(header, "CloseWindow").Object();
  DressStock(button);
  UseAsClose(button);
}

void WindowFrame::UseAsTitle(SceneObject& part) {
  TakePlace(title, part, *panel->Find("Header"));
  Text& text = *part.GetComponent<Text>();
  Theme::Apply(text, Theme::TextStyle::Title);
  text.SetText(PartName(part.GetComponentInParent<GameScreen::Window>()->Object().name).Caption());
  text.SetAlignment(Alignment::MiddleLeft);
  text.SetBestFit(true);
  text.Rectangle().Stretch({Theme::kMargin, kHeaderHeight, 8, 8});
}

void WindowFrame::UseAsClose(SceneObject& part) {
  TakePlace(close, part, *panel->Find("Header"));
  Button& button = *part.GetComponent<Button>();
  Theme::Apply(button, Theme::ButtonStyle::Flat);
  button.Rectangle().Place(Alignment::MiddleRight, {-10, 0}, Vector2(kCloseSide));
  if (SceneObject* label = part.Find("Label")) label->GetComponent<Text>()->SetText("");
  ShowIcon(button, Theme::Icon("close"));
}

}  // namespace ui
