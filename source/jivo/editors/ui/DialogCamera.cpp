/*
 * Blurs the existing cameras while a dialog is open and gives the dialog a camera of its own. The
 * caller makes one shader with makeBlur(), passes it to open(), and later hands the same shader
 * and the same list to close(), which takes the blur away again. Cameras that already carry this
 * blur are skipped, so each dialog's list holds just the cameras that it blurred itself.
 */
#include "jivo/editors/ui/DialogCamera.h"

#include "flixel/FlxG.h"
#include "flixel/tweens/FlxEase.h"
#include "flixel/tweens/FlxTween.h"
#include "jivo/backend/OverlayCamera.h"
#include "jivo/options/Options.h"
#include "openfl/filters/ShaderFilter.h"
#include "openfl/utils/Assets.h"

namespace jivo::editors::ui::dialog {

using backend::shaders::CustomShader;
using flixel::FlxCamera;
using flixel::FlxG;
using flixel::tweens::FlxEase;
using flixel::tweens::FlxTween;
using openfl::display::ShaderInput;

Ref<CustomShader> makeBlur() {
  if (options::Options::intensiveBlur) return make<CustomShader>("engine/editorBlur");
  Ref<CustomShader> fast = make<CustomShader>("engine/editorBlurFast");
  auto picture = openfl::utils::Assets::getBitmapData("assets/shaders/noise256.png");
  auto noise = fast->data->get<Ref<ShaderInput>>("noiseTexture"_s);
  auto size = fast->data->get<Ref<openfl::display::ShaderParameter>>("noiseTextureSize"_s);
  // A mod may have replaced the image or the shader by an invalid one.
  if (!picture || !noise || !size) return make<CustomShader>("engine/editorBlur");
  noise->input = picture;
  // With REPEAT, texture coordinates beyond the image wrap around instead of sticking to its edge:
  // 1.25 reads the same place as 0.25.
  noise->wrap = openfl::display3D::Context3DWrapMode::REPEAT;
  size->value = {picture->width, picture->height};
  return fast;
}

// Compares paths, not objects, because each dialog may bring its own shader object from
// makeBlur().
static bool isBlurred(FlxCamera* camera, const Ref<CustomShader>& blur) {
  if (!camera->filters) return false;
  for (const Ref<openfl::filters::BitmapFilter>& one : camera->filters)
    if (auto filter = one.as<openfl::filters::ShaderFilter>())
      if (auto shader = filter->shader.as<CustomShader>(); shader && shader->path == blur->path) return true;
  return false;
}

Ref<FlxCamera> open(Cameras& blurred, const Ref<CustomShader>& blur) {
  for (const Ref<FlxCamera>& camera : FlxG::cameras->list)
    if (camera && !isBlurred(camera, blur)) {
      camera->addShader(blur);
      blurred.push(camera);
    }
  // Created after the loop, so that the loop can't blur the dialog's own camera.
  const Ref<FlxCamera> camera = backend::overlayCamera();
  camera->alpha = 0;
  camera->zoom = 0.1;
  FlxTween::tween(camera, {{"alpha", 1}}, 0.25, {{"ease", Function(&FlxEase::cubeOut)}});
  FlxTween::tween(camera, {{"zoom", 1}}, 0.66, {{"ease", Function(&FlxEase::elasticOut)}});
  return camera;
}

void close(const Ref<FlxCamera>& own, const Cameras& blurred, const Ref<CustomShader>& blur) {
  for (const Ref<FlxCamera>& camera : blurred)
    if (!camera->destroyed) camera->removeShader(blur);
  // The tweens of open() run for up to 0.66 seconds and would go on changing the removed camera if
  // the dialog closes earlier.
  if (own) FlxTween::cancelTweensOf(own);
  FlxG::cameras->remove(own);
}

void alignCamera(const Ref<FlxCamera>& camera, const Ref<FlxCamera>& view, double x, double y) {
  // Each camera zooms around its own centre, so find out where the zoom of "view" moves the centre of "camera".
  auto place = [&](double at, double scroll, double size, double outer) {
    // Distance between the two centres before zooming. With at = 200, scroll = 0, size = 100 and
    // outer = 400 it is 50; a zoom of 0.5 shrinks it to 25, and the result is 200 + 25 - 50 = 175.
    const double middle = at - scroll + size / 2 - outer / 2;
    return outer / 2 + middle * view->zoom - size / 2;
  };
  camera->zoom = view->zoom;
  camera->alpha = view->alpha;
  camera->setPosition(view->x + place(x, view->scroll->x, camera->width, view->width),
                      view->y + place(y, view->scroll->y, camera->height, view->height));
}

}  // namespace jivo::editors::ui::dialog
