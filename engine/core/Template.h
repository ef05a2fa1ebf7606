// Reads objects from XML files: scenes and templates.
//
//   <object name="Cover" active="false" at="fill">
//     <Image colour="paper"/>
//     <Button OnClick="LoadingScreen.Hide"/>
//     <template from="Prefabs/UI/PlayButton" name="Play" at="bottom" position="0 80">
//       <Text text="Play again"/>
//     </template>
//   </object>
//
// `object` and `template` elements are objects. Any other element is a component, and its attributes are the component's settings. Inside a
// `template` element, an `object` changes the template's object of the same name, and a component changes its component of the same class.
// If the template has no such object or component, it is added. docs/scenes.md describes the format.
#pragma once
#include "engine/core/Object.h"
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Scene;

// Reads an object and all of its descendants as a template: Created isn't called on its components, and instantiate() copies it. Throws if
// the XML is invalid or its root is no object. Other mistakes are logged and skipped. Messages contain file and line.
std::unique_ptr<Object> readTemplate(std::string text, const std::string& fileName);

// Reads the objects of a scene, and adds them to it. Throws if the XML is invalid or its root is no scene. Other mistakes are logged and
// skipped.
void readScene(Scene&, std::string text, const std::string& fileName);

// Returns the template at a resource path, from a cache after the first call. Null if it is missing or damaged; damaged ones are logged.
Ref<Object> loadTemplate(std::string_view path);

// A function that finds the file of a template: sets the file's text and name, or returns false if there is no such file.
using TemplateSource = std::function<bool(std::string_view path, std::string& text, std::string& fileName)>;
void setTemplateSource(TemplateSource);
void forgetTemplates();                        // clears the cache, so that templates are read again

// Copies an object and all of its descendants. The copy isn't in a scene yet. References between the copied objects point to the copies.
std::unique_ptr<Object> copyObject(const Object&);

}
