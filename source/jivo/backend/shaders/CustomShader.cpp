/*
 * Reads shader sources from asset files and tracks live instances in a list of raw pointers, which
 * construct() joins and the destructor leaves. reloadChanged() walks that list and assigns only
 * the sources whose file text differs from the remembered text.
 */
#include "jivo/backend/shaders/CustomShader.h"

#include <vector>

#include "jivo/backend/assets/Paths.h"
#include "jivo/backend/system/Logs.h"
#include "openfl/utils/Assets.h"

namespace jivo::backend::shaders {

using assets::Paths;
using openfl::utils::Assets;
using system::Logs;

static std::vector<CustomShader*>& allShaders() {
  static auto& all = *new std::vector<CustomShader*>();  // never freed: shaders may be destroyed after static objects
  return all;
}

static String textOf(const String& path) { return Assets::exists(path) ? Assets::getText(path) : nullptr; }

void CustomShader::construct(const String& name, const String& version) {
  fragmentPath_ = Paths::fragShader(name);
  vertexPath_ = Paths::vertShader(name);
  fragmentText_ = textOf(fragmentPath_);
  vertexText_ = textOf(vertexPath_);
  path = fragmentPath_ + vertexPath_;
  // One file is enough. With neither, the error is logged but construction still goes on with the
  // default sources.
  if (!fragmentText_ && !vertexText_)
    Logs::trace("Shader \""_s + name + "\" couldn't be found."_s, system::Level::ERROR);
  allShaders().push_back(this);
  JivoShader::construct(fragmentText_, vertexText_, version);
}

CustomShader::~CustomShader() { std::erase(allShaders(), this); }

void CustomShader::reloadChanged() {
  const auto& all = allShaders();
  // Holds strong references during the loop, because a shader destroyed meanwhile would erase
  // itself from the list being walked.
  for (const Ref<CustomShader>& shader : std::vector<Ref<CustomShader>>(all.begin(), all.end())) {
    const String fragment = textOf(shader->fragmentPath_), vertex = textOf(shader->vertexPath_);
    // A deleted file reads as null, which differs from the old text and so brings the default
    // source back.
    if (fragment != shader->fragmentText_) shader->glFragmentSource = shader->fragmentText_ = fragment;
    if (vertex != shader->vertexText_) shader->glVertexSource = shader->vertexText_ = vertex;
  }
}

String CustomShader::place(bool fragment, int line) const {
  return (fragment ? fragmentPath_ : vertexPath_) + ":"_s + std::to_string(lineOf(fragment, line));
}

}  // namespace jivo::backend::shaders
