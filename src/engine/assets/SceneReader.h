#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Scenes.h"

// Scenes, panels and object templates as text. One element is one object; those of its children that have the name of a
// class are its components, with their listed fields as attributes:
//
//     <object name="btn_go" at="0 -200" size="340 96">
//         <Image sprite="kit/button_main"/>
//         <Button pressed="UI_LevelSelect.BtnGo"/>
//         <object name="text" fill="0"><Text text="Go"/></object>
//     </object>
//
// assets/README.md describes all of it.
namespace engine {

struct Mistake {
    std::string source;  // "panels/kit/button.xml:12"
    std::string text;
};

// Builds the tree asleep: no hook has run on it. `Lifecycle::Wake` or `Lifecycle::MarkTemplate` comes next.
// Mistakes go to the list, or to the log when there is none; what is wrong keeps its default.
Object& BuildTree(std::string_view text, std::vector<Mistake>* mistakes = nullptr);
std::vector<Object*> BuildScene(std::string_view text, std::vector<Mistake>* mistakes);  // its roots

// Makes the scene a part of the world, with all its hooks.
void BuildScene(std::string_view text);
Scenes::Source SceneOf(std::string name, std::string text);  // which does so at a switch

// Classes have a capital letter in their names, other elements have none.
bool IsClassName(std::string_view element);

// The packer notes in this attribute where an element was written.
constexpr const char* sourceAttribute = "_at";

// Whether an attribute says where and how an object stands, as "at" and "size" do.
bool IsPlacement(std::string_view attribute);

}  // namespace engine
