#include "engine/display/display.h"

#include <SDL.h>
#include <dlfcn.h>

#include "engine/device/device.h"
#include "engine/device/graphics_device.h"
#include "engine/display/frame_painter.h"
#include "engine/display/window_events.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
using DriverLeaksExcused = __lsan::ScopedDisabler;
#else
struct DriverLeaksExcused {};
#endif

namespace engine {
namespace {

constexpr int kSmoothSamples = 4;

bool DrawsInSoftware() {
  const std::string_view driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return driver.contains("llvmpipe") || driver.contains("softpipe");
}

// Addresses come from servers too, and the system would just as well open a file or start a
// program.
void OpenInBrowser(const std::string& url) {
  if (SDL_OpenURL(url.c_str()) != 0) Log::Warning("Cannot open the browser: {}", SDL_GetError());
}

std::string ReadClipboard() {
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

// The desktop's bars and the window's own title take their part of a small screen.
bool FitsDesktop(int width, int height) {
  constexpr int kTitle = 40;
  SDL_Rect room;
  return SDL_GetDisplayUsableBounds(0, &room) != 0 ||
         (width <= room.w && height + kTitle <= room.h);
}

// An icon begins with its uppermost row, a texture with its lowest.
void SetIcon(SDL_Window* window, const Texture& picture) {
  const int width = picture.Width(), height = picture.Height(), stride = 4 * width;
  std::vector<uint8_t> pixels;
  for (int y = height - 1; y >= 0; --y)
    std::ranges::copy(picture.Bytes().subspan(static_cast<size_t>(y) * stride, stride),
                      std::back_inserter(pixels));
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32,
                                                            stride, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

// Called in the middle of drawing. The driver would crash if it went on without its window, and so
// would the threads of a program that leaves them behind with `exit`.
int EndWithoutDesktop(void*) {
  if (World::HasCurrent()) World::Current().Quit();
  Log::Error("The connection to the desktop is lost");
  std::_Exit(EXIT_FAILURE);
}

// The library of X11 is there only if the window uses it, and its headers define too many macros.
void WatchDesktop() {
  using SetHandler = void* (*)(int (*handler)(void*));
  if (void* function = dlsym(RTLD_DEFAULT, "XSetIOErrorHandler"))
    reinterpret_cast<SetHandler>(function)(EndWithoutDesktop);
}

}  // namespace

Expected<std::unique_ptr<Display>> Display::Open(World& world, const Options& options) {
  const World::Scope scope(world);
  std::unique_ptr<Display> display(new Display(world, options.offscreen));
  if (auto connected = display->Connect(options); !connected)
    return std::unexpected(connected.error());
  return display;
}

Display::Display(World& world, bool offscreen) : _world(world), _offscreen(offscreen) {}

Display::~Display() {
  if (_context) {
    SDL_GL_MakeCurrent(_window, _context);
    _painter.reset();
    SDL_GL_DeleteContext(_context);
  }
  if (_window) SDL_DestroyWindow(_window);
}

Expected<> Display::Connect(const Options& options) {
  // The software driver never frees some of what it allocates while it starts.
  [[maybe_unused]] const DriverLeaksExcused excused;
  if (_offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    return Failure("Cannot reach the screen: {}", SDL_GetError());
  const std::string_view video = SDL_GetCurrentVideoDriver();
  if (!_offscreen && video == "offscreen") return Failure("There is no screen to open a window on");

  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  // For good: unloading the driver with the last window would lose what its globals hold.
  if (SDL_GL_LoadLibrary(nullptr) != 0) return Failure("Cannot load OpenGL ES: {}", SDL_GetError());
  const Screen& screen = _world.Service<Screen>();
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (!_offscreen && !FitsDesktop(screen.Width(), screen.Height())) flags |= SDL_WINDOW_MAXIMIZED;
  _window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                             screen.Width(), screen.Height(), flags);
  if (!_window) return Failure("Cannot open a window: {}", SDL_GetError());
  _context = SDL_GL_CreateContext(_window);
  if (!_context) return Failure("Cannot draw with OpenGL ES 3: {}", SDL_GetError());

  _painter = std::make_unique<FramePainter>(
      options.smoothEdges.value_or(!DrawsInSoftware()) ? kSmoothSamples : 1);
  _world.On(Phase::Render).Bind(this, &Display::Render);
  if (_offscreen) return {};

  SDL_SetWindowMinimumSize(_window, 480, 270);
  if (!options.icon.empty()) SetIcon(_window, *Texture::LoadOrStandIn(options.icon));
  SDL_GL_SetSwapInterval(1);
  float dpi = 0;
  SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window), nullptr, &dpi, nullptr);
  if (dpi > 0) _world.Service<Screen>().dpi = dpi;
  FollowWindow();
  WatchDesktop();
  ServeWishes();
  return {};
}

void Display::ServeWishes() {
  auto& device = _world.Service<Device>();
  device.UrlOpened.Bind(this, [](const std::string& url) { OpenInBrowser(url); });
  // A phone keeps the game in the background. Whoever leaves it on a computer wants it to end.
  device.MovedToBackground.Bind(this, [this, &device] {
    device.platform == Platform::Linux ? _world.Quit() : SDL_MinimizeWindow(_window);
  });
  const std::string_view vendor = reinterpret_cast<const char*>(glGetString(GL_VENDOR));
  if (vendor.contains("Intel")) _world.Service<GraphicsDevice>().vendorId = GraphicsDevice::kIntel;
  SDL_DisableScreenSaver();
  auto& input = _world.Service<Input>();
  input.readSystemClipboard = ReadClipboard;
  input.writeSystemClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
}

void Display::PumpEvents(double seconds) {
  const World::Scope scope(_world);
  if (!_offscreen) FollowInput();
  int width = 1, height = 1;
  SDL_Event event;
  for (int wait = CeilToInt(seconds * 1000); SDL_WaitEventTimeout(&event, wait); wait = 0) {
    // An offscreen window's comings and goings mean nothing.
    if (_offscreen && event.type == SDL_WINDOWEVENT) continue;
    SDL_GetWindowSize(_window, &width, &height);
    Deliver(event, Vector2(width, height), _world);
  }
  if (!_offscreen) FollowWindow();
}

void Display::FollowInput() {
  const Input& input = _world.Service<Input>();
  if (input.typing != static_cast<bool>(SDL_IsTextInputActive()))
    (input.typing ? SDL_StartTextInput : SDL_StopTextInput)();
  if (input.mouseCaptured != static_cast<bool>(SDL_GetRelativeMouseMode()))
    SDL_SetRelativeMouseMode(static_cast<SDL_bool>(input.mouseCaptured));
}

void Display::FollowWindow() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(_window, &width, &height);
  if (width > 0 && height > 0) _world.Service<Screen>().SetSize(width, height);
}

void Display::Render() {
  if (!drawsEveryFrame) return;
  SDL_GL_MakeCurrent(_window, _context);
  const gl::Surface& frame = _painter->Paint(_world);
  // Offscreen nothing else makes the driver do the work.
  if (_offscreen) return glFinish();
  frame.CopyToWindow();
  SDL_GL_SwapWindow(_window);
}

Texture Display::TakePicture() {
  const World::Scope scope(_world);
  SDL_GL_MakeCurrent(_window, _context);
  Texture picture = _painter->Paint(_world).Read();
  if (const GLenum error = glGetError()) Log::Error("OpenGL reports error {:#x}", error);
  return picture;
}

}  // namespace engine
