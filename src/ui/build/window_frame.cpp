/*
 * Builds the objects around a window's parts and leaves `panel` and `body` pointing to where more
 * can be added. A dialog and a page get a panel that is a column with a scrolling body; without a
 * frame, both pointers name one plain column. The header, footer and title are made when first
 * asked for, and they need `panel` to be set by then. A part that a window brings itself goes
 * through the same methods as the stock one, which it replaces.
 */
#include "ui/build/window_frame.h"

#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/deliberate.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "ui/build/arrange.h"
#include "ui/build/backdrop.h"
#include "ui/build/dressing.h"
#include "ui/build/part_names.h"
#include "ui/build/window_motion.h"
#include "ui/window.h"

namespace ui {
namespace {

using Theme::Surface;

constexpr float kDialogWidth = 720, kHeaderHeight = 64, kCloseSide = 48, kShadowReach = 32;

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

// Paint supplies the image with a plain surface, and the sprite from the surfaces folder then
// takes the place of that look.
Image& PaintSurface(SceneObject& object, std::string_view name) {
  Image& image = Paint(object, Surface::Plain);
  image.SetSprite(fmt::format("ui/surfaces/{}", name));
  return image;
}

// `place` is a reference to the frame's own pointer, so the frame knows the new part from here on.
// The old part is destroyed at once, unless it is the very part being passed in, which must
// survive a second call.
void TakePlace(SceneObject*& place, SceneObject& part, SceneObject& header) {
  if (place && place != &part) place->DestroyNow();
  place = &part;
  part.SetParent(&header);
}

}  // namespace

WindowFrame::WindowFrame(GameScreen::Window& window, Frame kind) : kind(kind) {
  SceneObject& root = window.Object();
  RectOf(root).Stretch();
  root.GetOrAddComponent<Canvas>();
  if (kind == Frame::Dialog) {
    SceneObject& backdrop = AddStretched(root, "Backdrop");
    Paint(backdrop, Surface::Plain).SetColor(Theme::kInk.WithAlpha(0.72f));
    // Has to be set before UseAsClose runs below, which hands its button to the backdrop only if
    // there is one.
    _backdrop = &backdrop.AddComponent<Backdrop>();
  }
  // "Stage", "Frame", "Header" and "CloseWindow" make up kCloseButtonPath, so a change to one of
  // these names must be made there too.
  SceneObject& stage = AddStretched(root, "Stage");
  // Only a dialog passes its stage, so only a dialog grows into place. Its backdrop is outside the
  // stage and just fades with the root.
  WindowMotion::AddTo(root, kind == Frame::Dialog ? &stage : nullptr);

  if (kind == Frame::Dialog) {
    LayoutGroup& centred = MakeColumn(stage, 0);
    centred.SetChildAlignment(Alignment::MiddleCenter);
    centred.SetPadding(Padding::All(Theme::kMargin));
    MakeDialog(AddPart(stage, "Frame").Object());
    // A window that can't be escaped gets no cross from the frame, and `close` stays null.
    if (!window.AllowEscape()) return;
    SceneObject& button = AddPart<Button>(Header(), "CloseWindow").Object();
    DressStock(button);
    UseAsClose(button);
  } else if (kind == Frame::Page) {
    Paint(stage, Surface::Page);
    // The page's surface fills the whole stage, but its panel begins below the top bar.
    panel = &AddStretched(stage, "Frame", {.top = Theme::kTopBarHeight});
    MakeColumn(*panel, 0);
    AddView();
  } else {
    panel = body = &AddStretched(stage, "Body");
    MakeColumn(*body, Theme::kGap);
  }
}

// `kind` keeps its default, Dialog, which the header and the title depend on. The backdrop is null
// if no parent has one.
WindowFrame::WindowFrame(SceneObject& object) : _backdrop(object.GetComponentInParent<Backdrop>()) {
  MakeDialog(object);
}

void WindowFrame::MakeDialog(SceneObject& object) {
  panel = &object;
  Paint(object, Surface::Panel);
  MakeColumn(object, 0).SetPadding(Padding::All(2));
  Want(object, {kDialogWidth, 0});
  ElementOf(object).SetFlexibleHeight(0);

  // The negative margin lets the shadow reach out 32 on each side, so behind a panel 720 wide it
  // is 784 wide.
  SceneObject& shadow = AddStretched(object, "Shadow", Padding::All(-kShadowReach));
  Loosen(shadow);
  // It lies partly outside the panel, where it would take touches meant for what is around it.
  PaintSurface(shadow, "shadow").SetCatchesTouches(false);
  AddView();
  Title();
}

void WindowFrame::AddView() {
  SceneObject& view = AddPart(*panel, "View").Object();
  body = &MakeBody(view);
  Widen(view);
  // The view takes the spare height of the panel, and the footer, with 0, takes none.
  ElementOf(view).SetFlexibleHeight(1);
}

SceneObject& WindowFrame::Header() {
  // Looked up by name, so repeated calls give the same row and a renamed one would be made again.
  if (SceneObject* known = panel->Find("Header")) return *known;
  SceneObject& header = AddPart(*panel, "Header").Object();
  // The view is already in the column by now, and the header must stand above it.
  header.SetAsFirstSibling();
  PaintSurface(header, kind == Frame::Page ? "page_header" : "header");
  LayoutGroup& row = MakeRow(header, kind == Frame::Page ? Theme::kMargin : Theme::kGap);
  row.SetChildAlignment(Alignment::MiddleLeft);
  // A dialog keeps 64 free at the right for its close button, which takes 58: a side of 48, and 10
  // to the edge.
  row.SetPadding({Theme::kMargin, kind == Frame::Page ? Theme::kMargin : kHeaderHeight, 0, 2});
  Want(header, {0, kHeaderHeight});
  Widen(header);
  return header;
}

SceneObject& WindowFrame::Footer() {
  if (SceneObject* known = panel->Find("Footer")) return *known;
  // Added after the view, which the constructors make, so it needs no move to stand below it.
  SceneObject& footer = AddPart(*panel, "Footer").Object();
  PaintSurface(footer, kind == Frame::Page ? "page_footer" : "footer");
  MakeRow(footer, 16).SetPadding({Theme::kMargin, Theme::kMargin, 14, 14});
  ElementOf(footer).SetFlexibleHeight(0);
  Widen(footer);
  return footer;
}

Text& WindowFrame::Title() {
  // A dialog gets here while it is being built, but a page has no title until somebody asks for
  // one.
  if (!title) UseAsTitle(AddText(Header(), "Title", Theme::TextStyle::Title).Object());
  return *title->GetComponent<Text>();
}

void WindowFrame::UseAsTitle(SceneObject& part) {
  TakePlace(title, part, Header());
  part.SetAsFirstSibling();
  Text& text = *part.GetComponent<Text>();
  Theme::Apply(text, Theme::TextStyle::Title);
  // A window object named "StorePage" is titled "Store page", and "FilterPopup" just "Filter". The
  // part is already under the header here, so the search upwards starts from its new place.
  // Without a window above, the text stays as it was.
  if (const auto* window = part.GetComponentInParent<GameScreen::Window>())
    text.SetText(PartName(window->Object().name).Caption());
  text.SetAlignment(Alignment::MiddleLeft);
  text.SetBestFit(true);
  Want(part, {0, kCloseSide});
  // A dialog's title pushes the rest of the header to the right; a page's tabs follow its title.
  ElementOf(part).SetFlexibleWidth(kind == Frame::Dialog ? 1 : 0);
}

void WindowFrame::UseAsClose(SceneObject& part) {
  TakePlace(close, part, Header());
  Button& button = *part.GetComponent<Button>();
  if (_backdrop) _backdrop->AddCross(button);
  // If the player taps twice, the second tap must not press a button that the first has brought
  // into view.
  part.GetOrAddComponent<Deliberate>();
  Theme::Apply(button, Theme::ButtonStyle::Flat);
  // The button is placed by hand at the right edge, in the room that the header's padding leaves
  // for it.
  Loosen(part).Place(Alignment::MiddleRight, {-10, 0}, Vector2(kCloseSide));
  // The icon stands in for the caption.
  if (SceneObject* label = part.Find("Label")) label->GetComponent<Text>()->SetText("");
  ShowIcon(button, Theme::Icon("close"));
}

}  // namespace ui
