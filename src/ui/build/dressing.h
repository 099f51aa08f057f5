// The looks that parts have until a layout file says otherwise.
#pragma once

#include "platform/localization/localization_key.h"
#include "ui/theme.h"

namespace ui {

// Where the default arrangement puts a part, from the top down. A window in a window is an overlay.
enum class Slot { Pictures, Texts, Items, Wide, Buttons, Unseen, Overlay };

// Completes an object according to the engine's component on it: a button, for example, gets a face
// and a label. No value for an object without such a component.
std::optional<Slot> DressStock(SceneObject& object, bool hasLayout = false);
// For a field that asks for no more than an object: an empty container, or a labelled chip.
Slot DressPlain(SceneObject& object, bool hasLayout);
// Removes everything that was added only because there was no layout: captions, chips, the look of
// a card.
void Undress(SceneObject& object);

Image& Paint(SceneObject& object, Theme::Surface surface);
Text& AddText(SceneObject& parent, std::string name, Theme::TextStyle style);
// Makes the label show this key, also after a change of language. An empty key clears the label.
void ShowKey(Text& label, const LocalizationKey& key);
// Beside the button's label, or alone where that is empty.
void ShowIcon(Button& button, Asset<Sprite> icon);

// The sprite that a field of this name starts with. It has the field's name.
Asset<Sprite> StandInSprite(std::string_view name);
bool IsStandIn(const Asset<Sprite>& sprite);

}  // namespace ui
