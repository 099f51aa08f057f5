// What code tells the popup builder to show.
#pragma once

#include <functional>
#include <optional>
#include <variant>

#include "core/types/currency.h"
#include "engine/fields/fields.h"
#include "engine/math/color.h"
#include "platform/localization/localization_key.h"
#include "ui/fwd.h"

using PopUpAction = std::function<void()>;

// A fixed text, or one that is asked for again in every frame.
class PopUpLabel {
 public:
  PopUpLabel(std::string text) : _str(std::move(text)) {}
  PopUpLabel(const char* text) : _str(text) {}
  // The key is looked up once, here, so a later change of language does not reach this label.
  PopUpLabel(const LocalizationKey& key) : _str(key.GetLocalized()) {}
  // Explicit, unlike the other three, which let callers pass a plain text or a key where a label
  // is expected.
  explicit PopUpLabel(std::function<std::string()> getContent)
      : _getContent(std::move(getContent)) {}

  void Apply(Text& text) const;
  // May be called in every frame: a fixed text is left as `Apply` has written it.
  void Reapply(Text& text) const {
    if (_getContent) Apply(text);
  }

 private:
  std::string _str;
  // If this is set, it wins over `_str`, which is then empty.
  std::function<std::string()> _getContent;
};
using PopUpStaticLabel = PopUpLabel;
using PopUpDynamicLabel = PopUpLabel;

struct PopUpImgElement {
  Currency type;
};
using PopupDataElement = std::variant<PopUpLabel, PopUpImgElement>;

//   PopUpButtonData{OK, buy, {"1,200", PopUpImgElement{Currency::Hard}}}.WithCaption(_buyKey)
struct PopUpButtonData {
  enum class StyleType { OK, CANCEL };

  // These three change the object itself and return it, so that calls can be chained.
  PopUpButtonData& WithCaption(PopUpLabel label) { return caption = std::move(label), *this; }
  PopUpButtonData& WithAction(PopUpAction call) { return action = std::move(call), *this; }
  PopUpButtonData& WithStyle(StyleType type) { return style = type, *this; }

  StyleType style = StyleType::OK;
  PopUpAction action;
  // Shown in this order. The button has a limited number of slots for texts and for icons.
  std::vector<PopupDataElement> elements;
  std::optional<PopUpLabel> caption;
};

// The popup's check box.
struct PopUpShowToggleData {
  std::function<void(bool)> action;
};

struct PopUpLocalizationKeys {
  // These four look the text up again on each call, and hand out a plain string that no longer
  // follows the key.
  std::string OK() const { return _ok.GetLocalized(); }
  std::string Cancel() const { return _cancelKey.GetLocalized(); }
  std::string No() const { return _noKey.GetLocalized(); }
  std::string Yes() const { return _yesKey.GetLocalized(); }

  LocalizationKey _cancelKey = "popup.cancel", _yesKey = "popup.yes", _noKey = "popup.no",
                  _ok = "popup.ok";
  FIELDS(_cancelKey, _yesKey, _noKey, _ok)
};

// For templates that colour their buttons by style; the builder does not.
struct PopUpStyleGuide {
  struct ButtonStyle {
    PopUpButtonData::StyleType style{};
    Color color;
    FIELDS(style, color)
  };

  // Clear for a style that is not listed.
  Color GetColor(PopUpButtonData::StyleType style) const {
    // The first match counts: if a style were listed as red and then again as green, the result
    // would be red.
    const auto found = std::ranges::find(_buttonStyles, style, &ButtonStyle::style);
    return found == _buttonStyles.end() ? Color::Clear() : found->color;
  }

  std::vector<ButtonStyle> _buttonStyles;
  FIELDS(_buttonStyles)
};
