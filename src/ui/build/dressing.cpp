/*
 * Gives a part its default look, going by the component it has and the words in its name, and
 * returns the slot in which the default arrangement puts it. `DressStock` chooses by component and
 * passes on to a function for that kind, while `DressPlain` goes by the name alone. Where no
 * layout dresses the part, a child named `StandIn` may be added to explain it, and `Undress` takes
 * that away again. The helpers at the end paint surfaces and set texts and icons for these
 * functions and for other code.
 */
#include "ui/build/dressing.h"

#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/controls/stock_controls.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "platform/localization/localized_text.h"
#include "ui/build/arrange.h"
#include "ui/build/part_names.h"
#include "ui/widgets/scrolling/scroll_companions.h"
#include "ui/widgets/scrolling/scroll_hint.h"

namespace ui {
namespace {

using Theme::Surface;
using Theme::TextStyle;

constexpr std::string_view kStandIn = "StandIn";
constexpr Vector2 kIconSize{56}, kButtonSize{190, 56};
constexpr float kLineHeight = 30, kControlHeight = 48, kViewHeight = 300;

// Adds nothing to a sprite but its type, by which `IsStandIn` tells a guessed picture from one
// that was set on purpose.
struct GuessedSprite final : Sprite {
  using Sprite::Sprite;
};

bool IsProse(const PartName& name) {
  return name.Has({"desc", "des", "description", "message", "msg", "content", "tip", "tips", "info",
                   "hint", "warning", "status", "detail", "details", "text", "label"});
}

// A number says little by itself, so it stands behind its field's name.
void AddCaption(Text& value, const PartName& name) {
  // The caption is a child stretched over the value's own rectangle, so both share one line: the
  // name on the left, the value on the right.
  value.SetAlignment(Alignment::MiddleRight);
  Text& caption = AddText(value.Object(), std::string(kStandIn), TextStyle::Caption);
  caption.SetText(name.Caption());
  caption.SetAlignment(Alignment::MiddleLeft);
  caption.Rectangle().Stretch();
  ElementOf(value.Object()).SetMinHeight(kLineHeight);
}

Slot DressText(Text& text, const PartName& name, bool hasLayout) {
  const bool heads = name.Has({"title", "name", "header"});
  const bool prose = IsProse(name) || text.GetComponent<LocalizedText>();
  // Heading words win over prose words, so a name with both "title" and "text" is a heading. What
  // matches neither list and is not localized counts as a number, and gets a caption unless a
  // layout dresses it.
  Theme::Apply(text, heads ? TextStyle::Heading : prose ? TextStyle::Body : TextStyle::Number);
  if (name.Has({"warning", "error"})) text.SetColor(Theme::kRed);
  if (!heads && !prose && !hasLayout) AddCaption(text, name);
  if (auto* localized = text.GetComponent<LocalizedText>()) localized->SetKey(text.Object().name);
  return Slot::Texts;
}

Slot DressImage(Image& image, const PartName& name) {
  SceneObject& object = image.Object();
  // Tested before the backgrounds, so a name with both "progress" and "frame" becomes a bar. It is
  // 12 high and leaves its width open, so that a column can stretch it.
  if (name.Has({"progress", "fill", "bar"})) {
    Paint(object, Surface::Round).SetColor(Theme::kGold);
    Want(object, {0, 12});
    return Slot::Wide;
  }
  if (name.Has({"bg", "background", "frame", "border"})) {
    // A background fills its parent outside of the group's order, and must not take the taps meant
    // for what is around it.
    Paint(object, Surface::Card).SetCatchesTouches(false);
    Loosen(object).Stretch();
    return Slot::Unseen;
  }
  image.SetSprite(StandInSprite(object.name));
  image.SetPreserveAspect(true);
  Want(object, kIconSize);
  return Slot::Pictures;
}

Slot DressButton(SceneObject& object, const PartName& name) {
  using enum Theme::ButtonStyle;
  const bool goesOn =
      name.Has({"ok", "confirm", "sure", "yes", "accept", "claim", "receive", "get", "create",
                "join", "play", "start", "battle", "upgrade", "use", "send", "save"});
  // The first match wins: a name with both "buy" and "confirm" is gold, one with both "leave" and
  // "confirm" is a danger button. Without a match it is secondary.
  const auto style = name.Has({"buy", "purchase", "pay"})                      ? Gold
                     : name.Has({"delete", "remove", "kick", "leave", "quit"}) ? Danger
                     : goesOn                                                  ? Primary
                                                                               : Secondary;
  Theme::Apply(Stock::MakeButton(object, Theme::Controls(), name.Caption()), style);
  Want(object, kButtonSize);
  return Slot::Buttons;
}

Slot DressSlider(SceneObject& object, const PartName& name) {
  Slider& slider = Stock::MakeSlider(object, Theme::Controls());
  // Such a slider just displays a value, so it loses its handle and takes no input. The white tint
  // keeps the locked state from changing its colours, and being locked is also what makes it 16
  // high below instead of 48.
  if (name.Has({"progress", "bar", "exp", "xp", "hp", "health"})) {
    slider.HandleRect()->SetActive(false);
    slider.SetInteractable(false);
    slider.lockedTint = Color::White();
    RectOf(*object.Find("Track")).Stretch();
  }
  Want(object, {0, slider.Interactable() ? kControlHeight : 16});
  return Slot::Wide;
}

Slot DressView(SceneObject& object) {
  Paint(object, Surface::Well);
  if (auto* list = object.GetComponent<ListView>()) {
    object.GetOrAddComponent<ScrollHint>();
    object.GetOrAddComponent<ScrollerSound>();
    list->spacing = Theme::kGap / 2;
    list->padding = Padding::All(Theme::kGap / 2);
  } else {
    MakeFlow(MakeScrolled(object), Theme::kGap).SetPadding(Padding::All(Theme::kGap));
  }
  Want(object, {0, kViewHeight});
  // `Want` leaves the width open, so this 600 is merely a starting width that a surrounding column
  // may change.
  RectOf(object).SetWidth(2 * kViewHeight);
  return Slot::Wide;
}

Slot Sized(const Component& part, Vector2 size, Slot slot) {
  Want(part.Object(), size);
  return slot;
}

}  // namespace

std::optional<Slot> DressStock(SceneObject& object, bool hasLayout) {
  const PartName name(object.name);
  const Vector2 line{0, kControlHeight};
  // The controls are tested before images and texts, because a control's object may have an image
  // too and would otherwise be dressed as a mere picture.
  if (object.GetComponent<Button>()) return DressButton(object, name);
  if (object.GetComponent<Slider>()) return DressSlider(object, name);
  if (object.GetComponent<Toggle>())
    return Sized(Stock::MakeToggle(object, Theme::Controls(), name.Caption()),
                 {180, kControlHeight}, Slot::Items);
  if (object.GetComponent<InputField>())
    return Sized(Stock::MakeInputField(object, Theme::Controls(), name.Caption()), line,
                 Slot::Wide);
  if (object.GetComponent<Dropdown>())
    return Sized(Stock::MakeDropdown(object, Theme::Controls()), line, Slot::Wide);
  if (object.GetComponent<ListView>() || object.GetComponent<ScrollView>())
    return DressView(object);
  if (auto* image = object.GetComponent<Image>()) return DressImage(*image, name);
  if (auto* image = object.GetComponent<RawImage>())
    return Sized(*image, Vector2(160), Slot::Pictures);
  // A localized text or a mesh effect has nothing to work on by itself, so the object gets the
  // text that belongs to it.
  if (object.GetComponent<Text>() || object.GetComponent<LocalizedText>() ||
      object.GetComponent<MeshEffect>())
    return DressText(object.GetOrAddComponent<Text>(), name, hasLayout);
  if (object.GetComponent<LayoutGroup>()) return Slot::Wide;
  return std::nullopt;
}

Slot DressPlain(SceneObject& object, bool hasLayout) {
  const PartName name(object.name);
  // The image is added in each case and at most switched off, so that it can be enabled later.
  // `Undress` also counts on finding it.
  Image& image = Paint(object, Surface::Pill);
  if (name.Has({"content", "contents", "container", "parent", "root", "grid", "list", "holder",
                "layout", "group"})) {
    image.SetEnabled(false);
    MakeFlow(object, Theme::kGap);
    return Slot::Wide;
  }
  if (hasLayout) {
    image.SetEnabled(false);
    MakeColumn(object, Theme::kGap);
    return Slot::Items;
  }
  // Code may look for an image or a text below a plain object.
  SceneObject& chip = AddPart(object, std::string(kStandIn)).Object();
  MakeRow(object, 0);
  MakeRow(chip, 6).SetPadding({10, 12, 5, 5});
  Image& icon = AddPart<Image>(chip, "Icon");
  icon.SetSprite(Theme::Icon(name.Icon().empty() ? "dot" : name.Icon()));
  Want(icon.Object(), Vector2(18));
  Text& label = AddText(chip, "Label", TextStyle::Caption);
  label.SetText(name.Caption());
  label.SetWrap(false);
  return Slot::Items;
}

void Undress(SceneObject& object) {
  SceneObject* standIn = object.Find(kStandIn);
  if (!standIn) return;
  standIn->DestroyNow();
  if (auto* text = object.GetComponent<Text>()) {
    text->SetAlignment(Alignment::MiddleCenter);
    Want(object, Axis::Vertical, 0);
  } else {
    object.GetComponent<Image>()->SetEnabled(false);
    MakeColumn(object, Theme::kGap);
  }
}

// This also switches a disabled image on again, so a caller that wants it off has to do that
// afterwards. The same goes for a colour of its own, which follows the theme's.
Image& Paint(SceneObject& object, Surface surface) {
  Image& image = object.GetOrAddComponent<Image>();
  image.SetEnabled(true);
  Theme::Apply(image, surface);
  return image;
}

Text& AddText(SceneObject& parent, std::string name, TextStyle style) {
  Text& text = AddPart<Text>(parent, std::move(name));
  Theme::Apply(text, style);
  return text;
}

// An empty key blanks the label. Otherwise the text is set at once, and the key is also handed to
// a localized text on the same object.
void ShowKey(Text& label, const LocalizationKey& key) {
  label.SetText(key ? key.GetLocalized() : "");
  if (key) label.Object().GetOrAddComponent<LocalizedText>().SetKey(key);
}

void ShowIcon(Button& button, Asset<Sprite> icon) {
  SceneObject& object = button.Object();
  // A second call finds the icon of the first and replaces its picture, so a button does not
  // collect icons.
  SceneObject* known = object.Find("Icon");
  Image& image = known ? known->GetOrAddComponent<Image>() : AddPart<Image>(object, "Icon");
  image.SetSprite(std::move(icon));
  image.SetPreserveAspect(true);
  image.Object().SetAsFirstSibling();
  // The icon takes 55% of the button's height, but 40 at most: 30.8 on a button of 56, and 40 on
  // one of 80.
  Want(image.Object(), Vector2(std::min(button.Rectangle().Height() * 0.55f, 40.f)));
  MakeRow(object, 8);
  // An empty label would still take its place in the row and push the icon off centre.
  if (SceneObject* label = object.Find("Label"))
    label->SetActive(!label->GetComponent<Text>()->GetText().empty());
}

Asset<Sprite> StandInSprite(std::string_view name) {
  const std::string_view icon = PartName(name).Icon();
  const std::shared_ptr<Sprite> shown =
      Sprite::LoadOrStandIn(Theme::Icon(icon.empty() ? "emblem" : icon).Path());
  auto sprite =
      std::make_shared<GuessedSprite>(shown->size, [shown] { return shown->GetTexture(); });
  sprite->name = name;
  return std::shared_ptr<Sprite>(sprite);
}

bool IsStandIn(const Asset<Sprite>& sprite) {
  // Guessed sprites are made in memory and have no path. Testing that first spares a call of `Get`
  // for assets that have one.
  return sprite.Path().empty() && dynamic_cast<GuessedSprite*>(sprite.Get().get());
}

}  // namespace ui
