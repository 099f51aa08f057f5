// Whole controls with all their parts, put on an object that keeps its own rectangle:
//   Stock::MakeButton(object, look, "Battle").Clicked.Bind(this, &Garage::Play);
// A control of the kind (or of a derived class) that the object has already is the one completed.
#pragma once

#include "engine/canvas/fwd.h"
#include "engine/canvas/geometry.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"

namespace engine::Stock {

// The sprites are white, and tinted by the colours.
struct Look {
  // With simple built-in shapes.
  Look();

  Asset<Sprite> box, knob, check, arrow;
  Color accent = Color::Rgb(0x2F80ED), well = Color::Rgb(0x10161F), raised = Color::Rgb(0x2B3646);
  Color text = Color::Rgb(0xF2F5F9), faintText = Color::Rgb(0x8793A5);
  int fontSize = 20;
};

// The children are named in the comments.
Button& MakeButton(SceneObject& object, const Look& look, std::string label);  // Label
Toggle& MakeToggle(SceneObject& object, const Look& look,
                   std::string label);                      // Box/Checkmark, Label
Slider& MakeSlider(SceneObject& object, const Look& look);  // Track/Fill, Slide/Handle
// Area/Label, Area/Placeholder
InputField& MakeInputField(SceneObject& object, const Look& look, std::string placeholder);
Dropdown& MakeDropdown(SceneObject& object, const Look& look);  // Caption, Arrow, List/Content/Item

}  // namespace engine::Stock
