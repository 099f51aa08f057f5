/*
 * Gives pictures and fonts their content at run time. One component loads its own sprite by id,
 * one picks a sprite by platform, one draws glyphs ahead, and one scales a mesh to fill a camera's
 * view. The first three act once, when they are created or started, while the last measures the
 * camera again each frame. Loading and glyph drawing run as routines, so they can spread over many
 * frames.
 */
#include "ui/widgets/pictures/pictures.h"

#include "core/assets/asset_manager.h"
#include "core/assets/bundles_load_task.h"
#include "engine/canvas/rect_transform.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"
#include "ui/widgets/widget_host.h"

REGISTER_COMPONENT(RemoteLoadImage);
REGISTER_COMPONENT(SwitchSpritePlatform);
REGISTER_COMPONENT(PreCacheFont);
REGISTER_COMPONENT(SpriteFull);

void RemoteLoadImage::OnStart() {
  if (_spriteId == AssetSystem::SpriteId()) return;
  onStart.Raise();
  Start(Load());
}

Routine RemoteLoadImage::Load() {
  const auto bundles = co_await AssetSystem::AssetManager::LoadBundlesTask({_spriteId});
  if (bundles->IsFaulted()) {
    Log::Warning("sprite download failed {}", bundles->Exception().ToString());
  } else if (auto sprite = bundles->LoadAsset(_spriteId)) {
    SetSprite(std::move(sprite));
  } else {
    Log::Warning("sprite not found.");
  }
  // Raised after a failure too, so whoever waits for the end is told either way. With a default id
  // neither hook is raised, because `OnStart` returns first.
  onFinished.Raise();
}

void SwitchSpritePlatform::OnStart() {
  const auto entry =
      std::ranges::find(_images, Service<Device>().platform, &PlatformImage::Platform);
  if (Image* image = GetComponent<Image>(); image && entry != _images.end())
    image->SetSprite(entry->Sprite);
}

void PreCacheFont::OnCreated() {
  for (const CacheFont& font : _myCustomFonts) Start(PrecacheFontGlyphs(font));
}

// A hidden label's mesh puts its glyphs into the atlas like any other.
Routine PreCacheFont::PrecacheFontGlyphs(CacheFont font) {
  Log::Debug("PrecacheFontGlyphs");
  const Ref<Text> label = &AddPart<Text>(Object(), "Glyphs");
  label->SetEnabled(false);
  label->SetRichText(false);
  label->SetFont(font.theFont);
  label->SetFontSize(font.size);
  label->SetStyle(font.style);
  for (char character : kPrecacheFontGlyphsString) {
    label->SetText({character});
    label->GetMesh();
    // Each font has its own routine, so three fonts draw three glyphs in a frame.
    co_await NextFrame{};
  }
  label->Object().Destroy();
}

void SpriteFull::OnStart() {
  constexpr int kBehindOtherGlass = 2980;
  if (auto* renderer = GetComponent<MeshRenderer>())
    renderer->OwnMaterial().SetRenderQueue(kBehindOtherGlass);
}

void SpriteFull::OnFrame() {
  const Camera* camera = Service<ui::WidgetHost>().DroneCamera();
  const auto* renderer = GetComponent<MeshRenderer>();
  const auto mesh = renderer ? renderer->GetMesh() : nullptr;
  if (!camera || !mesh) return;
  const Vector2 size = mesh->LocalBounds().Size();
  if (size.x <= 0 || size.y <= 0) return;
  const Camera& main = Camera::Main() ? *Camera::Main() : *camera;
  // In perspective, the height seen at a distance is 2 * distance * tan(half the angle): 60
  // degrees at distance 1 gives about 1.15. An orthographic view is twice its size high at any
  // distance.
  const float height =
      2 * (camera->orthographic ? main.orthographicSize
                                : distance * std::tan(camera->fieldOfView / 2 * kDegToRad));
  Object().SetLocalPosition({Vector2(camera->Object().Position()), distance});
  // Divided by the mesh's own size, so a mesh 10 wide gets scale 0.2 to cover a width of 2.
  Object().SetLocalScale({Vector2(height * camera->Aspect(), height) / size, 0});
}
