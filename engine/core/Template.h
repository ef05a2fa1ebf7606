// Objects written in XML: scene files and templates.
//
//   <object name="Cover" active="false" at="fill">
//     <Image colour="paper"/>
//     <Button OnClick="LoadingScreen.Hide"/>
//     <template from="Prefabs/UI/PlayButton" name="Play" at="bottom" position="0 80">
//       <Text text="Play again"/>
//     </template>
//   </object>
//
// `object` and `template` elements are objects; any other element is a component, and its attributes are its settings.
// Inside a `template` element, what already exists is changed, not added. docs/scenes.md tells all of it.
#pragma once
#include "engine/core/Object.h"
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Scene;

// Reads one object with all below it. Its components are not created: it is a template, to be copied by instantiate.
// A mistake throws an error with file and line.
std::unique_ptr<Object> readTemplate(std::string text, const std::string& fileName);

void readScene(Scene&, std::string text, const std::string& fileName);

// The template at a resource path, loaded once; none when it is missing or damaged, which is logged.
Ref<Object> loadTemplate(std::string_view path);

// Where loadTemplate and `from` find their files: the text and the file's name, or false.
using TemplateSource = std::function<bool(std::string_view path, std::string& text, std::string& fileName)>;
void setTemplateSource(TemplateSource);
void forgetTemplates();                        // they are read again when next asked for

// A new object with the same settings, in no scene yet. References within it point into the copy.
std::unique_ptr<Object> copyObject(const Object&);

}
