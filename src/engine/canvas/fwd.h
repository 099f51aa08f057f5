// The canvas's classes, for headers that only hold a `Ref` to them.
#pragma once

#include "engine/fwd.h"

namespace engine {

class Button;
class Canvas;
class CanvasGroup;
class ContentSizeFitter;
class Control;
class Dropdown;
class Font;
class GradientEffect;
class Graphic;
class GridLayout;
class HorizontalLayout;
class Image;
class InputField;
class LayoutElement;
class LayoutGroup;
class ListCell;
class ListView;
class Mask;
class Material;
class Outline;
class RawImage;
class RectTransform;
class ScrollView;
class Shadow;
class Slider;
class Sprite;
class Text;
class Texture;
class Toggle;
class ToggleGroup;
class VerticalLayout;
struct PointerEvent;

}  // namespace engine
